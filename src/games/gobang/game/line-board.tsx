import { useLayoutEffect } from 'preact/hooks';
import type { BoardView } from '#play/screen/face.ts';
import { useBoardView } from '#play/stones/board.tsx';
import { ServerColor } from '#protocol/game.ts';
import { encodeGobangMove } from '#rules/gobang/gtp.ts';
import { GobangBoard } from '../board/board.tsx';
import type { UIGobangBoard } from '../board/gobang-board.ts';
import type { Opening } from '../online/opening.ts';

interface LineBoardProps {
  board: UIGobangBoard;
  view: BoardView;
  /** Given while the board shows the present position of a running online game. */
  opening?: Opening;
  skinStyle?: string;
}

/** Follows the view's line and the opening's step, and hands on what the player confirms. */
export function LineBoard({ board, view, opening, skinStyle }: LineBoardProps) {
  const { canMove, line, bottom } = view;
  const { stage, hitCount = 0, hitCountStr = '' } = opening ?? {};
  const frame = stage === 'framed' && bottom === ServerColor.Black ? line.moves.length : undefined;
  useBoardView(board, view);

  useLayoutEffect(() => (frame === undefined ? board.hideMatchKuang() : board.showMatchKuang(frame)), [board, frame]);
  useLayoutEffect(() => {
    // Candidates that are on their way to the server stay in view.
    if (stage === 'candidates' && !canMove && opening?.task) return;
    board.hidePoints();
    if (stage === 'candidates' && canMove) board.setHitPoints(hitCount);
    if (stage === 'pick') board.showHitPoint(hitCountStr);
    if (stage === 'pick' && canMove) board.setSelectHit();
  }, [board, opening, stage, canMove, hitCount, hitCountStr]);

  board.playCall = (x, y, color) => view.play(encodeGobangMove(color, { x, y }));
  board.selectPointCall = (x, y) => opening?.selecthitPoint(x, y);
  board.hitPointCall = (text) => opening?.hitPoint(text);
  return <GobangBoard board={board} skinStyle={skinStyle} />;
}
