import { methodsOf } from '#net/http/methods.ts';
import { ZoneType } from '#protocol/competitions.ts';
import { tournamentEndpoints } from '#protocol/endpoints/tournament.ts';
import { GameKind } from '#protocol/kinds.ts';

export const api = methodsOf(tournamentEndpoints);

export const zoneOf = (kind: GameKind) => (kind === GameKind.checkers ? ZoneType.checkers : ZoneType.cchess);
