/*
 * Replays the given moves from the starting text, so that earlier repetitions count, then asks a
 * new search for one move; an illegal move throws before any thinking.
 */
import type { Opponent } from '../opponent.ts';
import { move2Iccs } from './notation.ts';
import { F_CCPos } from './position.ts';
import type { CChessQuestion } from './question.ts';
import { DISTANCE_LIMIT, FCCSearch } from './search.ts';

const HASH_EXPONENT = 16;

export const cchessOpponent: Opponent<CChessQuestion, number> = ({ fen, moves, millis }, env) => {
  const pos = new F_CCPos(fen);
  for (const mv of moves) if (!pos.tryMove(mv)) throw new Error(`Illegal move in the game: ${move2Iccs(mv)}`);
  return new FCCSearch(pos, HASH_EXPONENT, env).searchMain(DISTANCE_LIMIT, millis);
};
