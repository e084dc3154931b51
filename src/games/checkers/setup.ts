import { BoardGameMgr } from '#play/online/manager.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCheckers } from './online/controller.ts';

CGameMgr.register(GameKind.checkers, new BoardGameMgr(GameKind.checkers, () => new CCheckers()));
