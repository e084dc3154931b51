import type { Opponent } from '../opponent.ts';
import { FCGame } from './game.ts';
import type { ChessAnswer, ChessQuestion } from './question.ts';
import { makeBestMove } from './search.ts';

export const chessOpponent: Opponent<ChessQuestion, ChessAnswer> = ({ fen, moves, depth, globalSum }, env) => {
  // As on the board that asks, a FEN that is refused leaves the start position.
  const game = new FCGame();
  game.loadFen(fen);
  for (const san of moves) {
    const move = game.move_from_san(san);
    if (!move) throw new Error(`Unreadable move in the game: ${san}`);
    game.make_move(move);
  }
  return makeBestMove(game, depth, globalSum, env.random);
};
