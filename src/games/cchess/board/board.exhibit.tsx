/*
 * Builds sample boards for display, one group for play and one for annotation. Positions come from
 * short records played from the start, then touches, targets and marks are added by the same calls
 * a screen would use. `useMemo` with no dependencies keeps each board, and thus its state, across
 * renders.
 */
import { useMemo } from 'preact/hooks';
import { MarkType } from '#play/marks/model.ts';
import { ServerColor } from '#protocol/game.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { START_FEN } from '#rules/cchess/notation.ts';
import { CChessBoard } from './board.tsx';
import { UICChessBoard } from './play-board.ts';
import { TeachBoard, UITeachCnChessBoard } from './teach-board.tsx';

function sampleBoard(color: CCColor, record: string): UICChessBoard {
  const board = new UICChessBoard();
  board.mineColor = color;
  board.canTouch = true;
  board.showLine({ start: START_FEN, moves: record.split(' '), turn: ServerColor.White, text: record });
  return board;
}

export function CChessBoards() {
  const opening = useMemo(() => {
    const board = sampleBoard(CCColor.RED, 'H2-E2 H9-G7');
    // After H2-E2 the red cannon stands at column 4, row 7, so this touch picks it up.
    board.onTouch(board.locate({ x: 4, y: 7 }));
    // Targets are row first: `{ x: 3, y: 4 }` is the pawn on E6, and the others are empty points
    // on row 7.
    board.showCanMoveStep([{ second: { x: 3, y: 4 } }, ...[2, 3, 5, 6].map((y) => ({ second: { x: 7, y } }))]);
    return board;
  }, []);
  // The last move puts a red cannon on E6 with the black cannon on E7 as its screen, which checks
  // the general on E9.
  const check = useMemo(() => sampleBoard(CCColor.BLACK, 'H2-E2 H7-E7 B2-B6 B7-B3 E2-E6'), []);
  return (
    <div
      style={{ display: 'grid', gap: 24, padding: 8, height: '100%', overflow: 'auto', background: 'var(--teal-700)' }}
    >
      <CChessBoard board={opening} skinStyle="style0" />
      <CChessBoard board={check} skinStyle="style1" />
      <CChessBoard board={opening} skinStyle="style3" />
    </div>
  );
}

export function AnnotatedBoard() {
  const board = useMemo(() => {
    const annotated = new UITeachCnChessBoard();
    const { CHECKMARK, FORK, SQUARE, TRIANGLE, NUMBER, LETTER, ARROW } = MarkType;
    annotated.startFen(START_FEN);
    for (const [x, type] of [CHECKMARK, FORK, SQUARE, TRIANGLE, NUMBER, LETTER].entries()) {
      annotated.marks.showMark({ x, y: 3, type, markName: type === NUMBER ? '1' : 'A' });
    }
    // An arrow is given in local coordinates at both ends, while the tags above use board points.
    const from = annotated.locate({ x: 7, y: 7 });
    annotated.marks.showMark({ ...annotated.locate({ x: 4, y: 7 }), fromX: from.x, fromY: from.y, type: ARROW });
    return annotated;
  }, []);
  return <TeachBoard board={board} />;
}
