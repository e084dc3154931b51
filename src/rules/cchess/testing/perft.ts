/*
 * Counts leaf positions depth first, making and unmaking moves on the caller's own position, with
 * one move list per ply so that a deeper call never overwrites a list still being walked.
 */
import { MoveList } from '../moves.ts';
import type { F_CCPos } from '../position.ts';

/** Counts the lines of `depth` moves, which proves and times the move generator. */
export function perft(pos: F_CCPos, depth: number): number {
  const lists = Array.from({ length: depth }, () => new MoveList(pos.squares));
  const count = (ply: number): number => {
    const list = lists[ply];
    // Reached for a depth of 0, which counts as one line.
    if (!list) return 1;
    list.generate(pos.sdPlayer);
    let leaves = 0;
    for (let i = 0; i < list.length; i++) {
      const mv = list.mvs[i] ?? 0;
      if (ply === depth - 1) leaves += Number(pos.keepsKingSafe(mv));
      else if (pos.makeMove(mv)) {
        leaves += count(ply + 1);
        pos.undoMakeMove();
      }
    }
    return leaves;
  };
  return count(0);
}
