/*
 * Registers the chess manager for its game kind when imported.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { ICChessMgr } from './online/manager.ts';

CGameMgr.register(GameKind.chess, ICChessMgr);
