/*
 * Registers the checkers manager with the game router on import.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCheckersMgr } from './online/manager.ts';

CGameMgr.register(GameKind.checkers, CCheckersMgr);
