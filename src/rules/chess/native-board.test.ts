/*
 * Takes back a white pawn's capture from 36 to 43 and checks through the FEN that the victim
 * stands on 35 or 43 again.
 */
import { expect, it } from 'vitest';
import { boardBefore, fenOfBoard } from './native-board.ts';
import { Piece } from './piece.ts';

it.each([
  ['a capture in passing', '36,43;-1;-1;35;-1;-1', '8/3pP3'],
  ['a capture', '36,43;-1;11;-1;-1;-1', '3b4/4P3'],
])('puts back what %s took', (_, undoText, placement) => {
  const board = Array<Piece>(64).fill(Piece.EMPTY);
  board[43] = Piece.WP;
  expect(fenOfBoard(boardBefore(board, undoText), 4)).toMatch(`8/8/${placement}/8`);
});
