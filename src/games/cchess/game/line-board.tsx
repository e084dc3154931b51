import { useLayoutEffect, useRef } from 'preact/hooks';
import { localColor } from '#play/model/colors.ts';
import type { BoardView } from '#play/screen/face.ts';
import { pointsToStringWithBar } from '#rules/cchess/notation.ts';
import { CChessBoard } from '../board/board.tsx';
import type { UICChessBoard } from '../board/play-board.ts';
import { CCHESS_COLORS, getAllCanMove } from '../line.ts';

/** A board that follows a game's line and turns taps into moves. */
export function LineBoard({ board, view }: { board: UICChessBoard; view: BoardView }) {
  const { line, bottom, canMove, isEnd, play } = view;
  const wasEnd = useRef(isEnd);

  useLayoutEffect(() => {
    // The review of a game that has just ended lays it out anew, with its last move marked.
    if (wasEnd.current && !isEnd) board.resetBoard();
    wasEnd.current = isEnd;
    board.mineColor = localColor(CCHESS_COLORS, bottom);
    board.canTouch = canMove;
    if (!canMove) board.unSelectPiece();
    board.showLine(line);
    if (isEnd) board.clearEffect();
    board.onSelectCallBack = (point, selected, isTarget, previous) => {
      if (isTarget && previous) play(pointsToStringWithBar(previous, point));
      else if (selected) board.showCanMoveStep(getAllCanMove(line, point));
    };
  });

  useLayoutEffect(
    () => () => {
      board.onDestroy();
      board.resetBoard();
    },
    [board],
  );

  return <CChessBoard board={board} />;
}
