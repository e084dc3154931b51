/*
 * Registers the sudoku manager with the game router as soon as it is imported.
 */
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CsudokuMgr } from './match/manager.ts';

CGameMgr.register(GameKind.sudoku, CsudokuMgr);
