/*
 * Gives the shared manager a factory for new online draughts games.
 */
import { BoardGameMgr } from '#play/online/manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCheckers } from './controller.ts';

export const CCheckersMgr = new BoardGameMgr(GameKind.checkers, () => new CCheckers());
