/*
 * Draws two chess boards in fixed positions, each in its own skin and with a piece already
 * selected. The boards are real ones, set up and touched as in play, but their moves go nowhere.
 */
import { useMemo } from 'preact/hooks';
import { ICColor } from '#rules/chess/piece.ts';
import { gameOf, readLine } from '../line.ts';
import { ChessBoard } from './board.tsx';
import { UIChessBoard } from './chess-board.ts';
import { takeMoves } from './input.ts';

function sampleBoard(color: ICColor, record: string, selected: { x: number; y: number }): UIChessBoard {
  const board = new UIChessBoard();
  const line = readLine(record);
  board.mineColor = color;
  board.canTouch = true;
  board.showLine(line);
  takeMoves(board, { game: () => gameOf(line), play: () => {} });
  // Comes after `takeMoves`, whose callback answers this touch with the targets.
  board.onTouch(board.locate(selected));
  return board;
}

export function ChessBoards() {
  // Column 5, row 5 from the top is f3, the knight.
  const opening = useMemo(() => sampleBoard(ICColor.WHITE, 'e4 e5 Nf3 Nc6 Bc4 Nf6', { x: 5, y: 5 }), []);
  const check = useMemo(() => sampleBoard(ICColor.BLACK, 'e4 e5 Bc4 Nc6 Bxf7+', { x: 4, y: 0 }), []);
  return (
    <div style={{ display: 'grid', gap: 24, padding: 8, background: 'var(--teal-700)' }}>
      <ChessBoard board={opening} skinStyle="style0" />
      <ChessBoard board={check} skinStyle="style1" />
    </div>
  );
}
