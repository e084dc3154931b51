import { useMemo } from 'preact/hooks';
import { MarkType } from '#play/marks/model.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { gameOf, readLine } from '../line.ts';
import { ChessBoard } from './board.tsx';
import { UIChessBoard } from './chess-board.ts';
import { takeMoves } from './input.ts';
import { TeachBoard, UITeachChessBoard } from './teach-board.tsx';

function sampleBoard(color: ICColor, record: string, selected: { x: number; y: number }): UIChessBoard {
  const board = new UIChessBoard();
  const line = readLine(record);
  board.mineColor = color;
  board.canTouch = true;
  board.showLine(line);
  takeMoves(board, { game: () => gameOf(line), play: () => {} });
  board.onTouch(board.locate(selected));
  return board;
}

/** Seen from Black's side: the queen and the bishop aim at f7. */
function markedBoard(): UITeachChessBoard {
  const board = new UITeachChessBoard();
  board.showLine(readLine('e4 e5 Bc4 Nc6 Qh5'));
  board.refreshCoordPoints(true);
  const [from, to] = [board.locate({ x: 2, y: 4 }), board.locate({ x: 5, y: 1 })];
  board.marks.showMark({ type: MarkType.ARROW, fromX: from.x, fromY: from.y, ...to });
  board.marks.showMark({ type: MarkType.TRIANGLE, x: 3, y: 7 });
  board.marks.showMark({ type: MarkType.LETTER, markName: 'A', x: 2, y: 6 });
  return board;
}

export function ChessBoards() {
  const marked = useMemo(markedBoard, []);
  const opening = useMemo(() => sampleBoard(ICColor.WHITE, 'e4 e5 Nf3 Nc6 Bc4 Nf6', { x: 5, y: 5 }), []);
  const check = useMemo(() => sampleBoard(ICColor.BLACK, 'e4 e5 Bc4 Nc6 Bxf7+', { x: 4, y: 0 }), []);
  return (
    <div style={{ display: 'grid', gap: 24, padding: 8, background: 'var(--teal-700)' }}>
      <ChessBoard board={opening} skinStyle="style0" />
      <ChessBoard board={check} skinStyle="style1" />
      <TeachBoard board={marked} skinStyle="style0" />
    </div>
  );
}
