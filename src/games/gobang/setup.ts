/*
 * Registers CGoBangMgr as the manager of gobang games on import.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CGoBangMgr } from './online/manager.ts';

CGameMgr.register(GameKind.gobang, CGoBangMgr);
