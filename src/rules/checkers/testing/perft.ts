/*
 * Counts move-tree leaves by applying and reverting each move on one shared position; a caller and
 * its recursive call use different list levels, since the remaining depth is the level.
 */
import type { FCKGame } from '../game.ts';
import { MOVEL } from '../position.ts';

/** Counts the lines of play of a given length. */
export function perft(game: FCKGame, depth: number): number {
  if (depth === 0) return 1;
  const { position, generator } = game;
  const { records, count } = generator.move_list(depth, position.playerColor);
  if (depth === 1) return count;
  let leaves = 0;
  for (let at = 0; at < count * MOVEL; at += MOVEL) {
    position.apply(records, at);
    leaves += perft(game, depth - 1);
    position.revert(records, at);
  }
  return leaves;
}
