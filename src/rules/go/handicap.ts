import { FGoBoard } from './board.ts';
import type { GoPoint } from './model.ts';

const crossings = (...lines: number[]): GoPoint[] => lines.flatMap((y) => lines.map((x) => ({ x, y })));

/** Row by row from the top. */
const STARS: Record<number, readonly GoPoint[]> = {
  9: crossings(2, 6),
  13: [...crossings(3, 9).slice(0, 2), { x: 6, y: 6 }, ...crossings(3, 9).slice(2)],
  19: crossings(3, 9, 15),
};

/** The star points that two, three, ... stones take, as digits that index `STARS`. */
const HANDICAPS: Record<number, readonly string[]> = {
  9: ['12', '012', '0123'],
  13: ['13', '013', '0134', '01234'],
  19: ['26', '026', '0268', '02684', '023568', '0235684', '01235678', '012345678'],
};

export const starPoints = (size: number): readonly GoPoint[] => STARS[size] ?? [];

/** None for a count that the board does not take. */
export function getHandicapXY(count: number, size: number): GoPoint[] {
  return [...(HANDICAPS[size]?.[count - 2] ?? '')].flatMap((index) => starPoints(size)[Number(index)] ?? []);
}

export function handicapBoard(size: number, count: number): FGoBoard {
  const board = FGoBoard.fromDimensions(size);
  for (const { x, y } of getHandicapXY(count, size)) board.set([x, y], 1);
  return board;
}
