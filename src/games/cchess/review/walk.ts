import type { MoveCursor } from '#rules/cchess/cursor.ts';
import type { UICNChessBoard } from '../board/position-board.ts';

/** Plays move number `step` of a record on a board. */
export function playStep(board: UICNChessBoard, record: MoveCursor, step: number, slide: boolean): void {
  const move = record.getStepMove(step);
  if (move) board.pieceMove(move.from, move.to, slide);
}

/** Takes move number `step` back, and marks the one before it. */
export function undoStep(board: UICNChessBoard, record: MoveCursor, step: number, slide: boolean): void {
  const move = record.getStepMove(step);
  if (move) board.undoMove(move.from, move.to, slide, record.hasPieceEat(step, step - 1), record.getStepMove(step - 1));
}

export function setUpBoard(board: UICNChessBoard, record: MoveCursor, flip: boolean, steps = 0): void {
  board.resetBoard();
  board.startFen(record.fen);
  board.setFlip(flip);
  for (let step = 1; step <= steps; step++) playStep(board, record, step, false);
}
