import { isValidElement, type VNode } from 'preact';
import type { BoardView } from '#play/screen/face.ts';
import type { LocalPuzzle } from '../local-puzzle.tsx';

export const hasView = (node: unknown): node is VNode<{ view: BoardView }> =>
  isValidElement(node) && 'view' in node.props;

/** As the board reports a move. Answers whether it was taken. */
export function playOnView(game: Pick<LocalPuzzle<never>, 'board'>, cmd: string): boolean {
  const board = game.board();
  return hasView(board) && board.props.view.play(cmd);
}
