/*
 * Offers the club chess screen a sample visit, made by watching a sample chess table.
 */
import { watchSampleTable } from '#modes/clubs/samples.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Samples } from '#ui/registry.ts';

export const samples: Samples = { UIClubChessGame: () => watchSampleTable(GameKind.chess) };
