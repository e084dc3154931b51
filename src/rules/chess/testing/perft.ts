import { MoveList } from '../moves.ts';
import type { Position } from '../position.ts';

/** Counts the lines of `depth` moves, which proves and times the move generator. */
export function perft(pos: Position, depth: number): number {
  const lists = Array.from({ length: depth }, () => new MoveList(pos));
  const count = (ply: number): number => {
    const list = lists[ply]?.generate();
    if (!list) return 1;
    if (ply === depth - 1) return list.length;
    let leaves = 0;
    for (let i = 0; i < list.length; i++) {
      pos.make(list.moves[i] ?? 0);
      leaves += count(ply + 1);
      pos.undo();
    }
    return leaves;
  };
  return count(0);
}
