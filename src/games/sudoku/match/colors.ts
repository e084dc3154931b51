/*
 * Turns the server's black and white into sudoku's blue and red; a missing colour becomes blue.
 */
import { ServerColor } from '#protocol/game.ts';
import { SudokuColor } from '#rules/sudoku/model.ts';

export const SIDE_NAMES = { [ServerColor.Black]: '蓝方', [ServerColor.White]: '红方' };

export function sudokuColor(color: ServerColor | undefined): SudokuColor {
  return color === ServerColor.White ? SudokuColor.RED : SudokuColor.BLUE;
}
