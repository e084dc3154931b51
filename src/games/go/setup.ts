/*
 * Importing this module registers `CGOMgr` for go, and nothing is exported.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CGOMgr } from './online/manager.ts';

CGameMgr.register(GameKind.go, CGOMgr);
