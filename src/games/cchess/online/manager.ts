/*
 * Creates the shared manager of online Chinese chess, with a factory for its rooms.
 */
import { BoardGameMgr } from '#play/online/manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CNChess } from './controller.ts';

export const CNChessMgr = new BoardGameMgr(GameKind.cchess, () => new CNChess());
