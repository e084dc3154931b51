/*
 * Importing this module registers the manager for `GameKind.cchess` as a side effect.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CNChessMgr } from './online/manager.ts';

CGameMgr.register(GameKind.cchess, CNChessMgr);
