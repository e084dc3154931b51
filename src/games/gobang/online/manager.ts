/*
 * Creates the manager for online gobang, with a factory that builds a fresh controller at each
 * call.
 */
import { BoardGameMgr } from '#play/online/manager.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CGoBang } from './controller.ts';

export const CGoBangMgr = new BoardGameMgr(GameKind.gobang, () => new CGoBang());
