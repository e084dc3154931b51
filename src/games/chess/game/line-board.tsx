import { useLayoutEffect } from 'preact/hooks';
import { localColor } from '#play/model/colors.ts';
import type { BoardView } from '#play/screen/face.ts';
import { ChessBoard } from '../board/board.tsx';
import type { UIChessBoard } from '../board/chess-board.ts';
import { type MoveTaker, takeMoves } from '../board/input.ts';
import { CHESS_COLORS, gameOf } from '../line.ts';

interface LineBoardProps extends Pick<MoveTaker, 'targetsOf'> {
  board: UIChessBoard;
  view: BoardView;
}

/** A board that follows a game's line and turns taps into moves. */
export function LineBoard({ board, view, targetsOf }: LineBoardProps) {
  const { line, bottom, canMove, play } = view;

  useLayoutEffect(() => {
    board.mineColor = localColor(CHESS_COLORS, bottom);
    board.canTouch = canMove;
    if (!canMove) {
      board.unSelectPiece();
      board.hidePromotePanel();
    }
    board.showLine(line);
    if (view.isEnd) board.clearEffect();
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
