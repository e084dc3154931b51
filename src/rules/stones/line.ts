import { type StoneColor, type StoneMove, StoneMoveType, type StonePoint } from './model.ts';

/** A move that follows `pre`. Only the backward link is made, so the line that `pre` is on stays as it is. */
export function moveAfter(pre: StoneMove | undefined, pt: StonePoint, color: StoneColor): StoneMove {
  const type = pt.x === -1 ? StoneMoveType.PASS : StoneMoveType.ACTUAL;
  return { pre, init: pre?.init, pt, color, type, index: (pre?.index ?? 0) + 1 };
}

/** Walks back to the first move, relinking `next` on the way so that it leads through the given move. */
export function getFirstMove(move: StoneMove | undefined): StoneMove | undefined {
  let first = move;
  while (first?.pre) {
    first.pre.next = first;
    first = first.pre;
  }
  return first;
}

export function getLastMove(move: StoneMove | undefined): StoneMove | undefined {
  let last = move;
  while (last?.next) last = last.next;
  return last;
}

/** The move `delta` steps later (or earlier, below 0); none when the walk leaves the line. */
export function getCurMove(move: StoneMove | undefined, delta: number): StoneMove | undefined {
  let reached = move;
  for (let step = 0; reached && step < Math.abs(delta); step++) reached = delta > 0 ? reached.next : reached.pre;
  return reached;
}

/** The given move and all that follow it along `next`. */
export function movesFrom(first: StoneMove | undefined): StoneMove[] {
  const moves: StoneMove[] = [];
  for (let move = first; move; move = move.next) moves.push(move);
  return moves;
}

/** The moves from the first up to the given one. No link is changed. */
export function movesUpTo(last: StoneMove | undefined): StoneMove[] {
  const moves: StoneMove[] = [];
  for (let move = last; move; move = move.pre) moves.push(move);
  return moves.reverse();
}
