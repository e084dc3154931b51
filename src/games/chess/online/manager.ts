/*
 * Creates the one chess room manager, with a factory for rooms.
 */
import { BoardGameMgr } from '#play/online/manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ICChess } from './controller.ts';

export const ICChessMgr = new BoardGameMgr(GameKind.chess, () => new ICChess());
