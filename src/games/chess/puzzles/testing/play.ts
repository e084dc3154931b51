/*
 * Lets a test play a move by its SAN text through the callback in the board's props.
 */
import { transSquareToChessPointByTs } from '#rules/chess/squares.ts';
import { gameOf, readLine } from '../../line.ts';
import type { ChessPuzzle } from '../game.tsx';

/** As the board reports a move. */
export function playOnBoard(game: Pick<ChessPuzzle<never>, 'answer' | 'board'>, san: string): void {
  const move = gameOf(readLine(game.answer)).move_from_san(san);
  if (!move) throw new Error(`${san} is no move`);
  const [from, to] = [transSquareToChessPointByTs(move.from), transSquareToChessPointByTs(move.to)];
  // The target goes first and the origin last, the reverse of the pair above.
  game.board().props.board.onSelectCallBack(to, false, true, from);
}
