import { useLayoutEffect, useRef } from 'preact/hooks';
import { localColor } from '#play/model/colors.ts';
import { continues } from '#play/model/line.ts';
import type { BoardView } from '#play/screen/face.ts';
import { ChessBoard } from '../board/board.tsx';
import type { UIChessBoard } from '../board/chess-board.ts';
import { type MoveTaker, takeMoves } from '../board/input.ts';
import { CHESS_COLORS, gameOf } from '../line.ts';

interface LineBoardProps extends Pick<MoveTaker, 'targetsOf'> {
  board: UIChessBoard;
  view: BoardView;
  /** After a step back the move before it is marked; else nothing is. */
  marksStepBack?: boolean;
}

/** A board that follows a game's line and turns taps into moves. */
export function LineBoard({ board, view, targetsOf, marksStepBack }: LineBoardProps) {
  const { line, bottom, canMove, isEnd, play } = view;
  const shown = useRef({ line, isEnd });

  useLayoutEffect(() => {
    const before = shown.current;
    shown.current = { line, isEnd };
    // The review of a game that has just ended lays it out anew, with its last move marked.
    if (before.isEnd && !isEnd) board.resetBoard();
    board.mineColor = localColor(CHESS_COLORS, bottom);
    board.canTouch = canMove;
    if (!canMove) {
      board.unSelectPiece();
      board.hidePromotePanel();
    }
    board.showLine(line);
    const stepsBack = line.moves.length < before.line.moves.length && continues(before.line, line);
    if (isEnd || (stepsBack && !marksStepBack)) board.clearEffect();
    takeMoves(board, { game: () => gameOf(line), play, targetsOf });
  });

  useLayoutEffect(
    () => () => {
      board.onDestroy();
      board.resetBoard();
    },
    [board],
  );

  return <ChessBoard board={board} />;
}
