import { range } from '../range.ts';
import { type Grid, indexAt, type Point, sudokusAt } from './grid.ts';

/** A digit put into a cell; 0 empties it. */
export interface Placement extends Point {
  readonly digit: number;
}

/** One entry of a move list, such as `0734NT5200H`. */
export interface Move extends Placement {
  /** The digit that the cell held before. */
  readonly old: number;
  /** A digit written, a digit cleared, or all cleared. */
  readonly kind: 'N' | 'C' | 'A';
  /** Since the entry before, where moves are timed. */
  readonly millis?: number;
  readonly hint?: boolean;
}

export const CLEAR_ALL: Move = { old: 0, digit: 0, x: 0, y: 0, kind: 'A' };

/**
 * Only the conjoined grid has columns and rows 10 and 11. Those columns begin at row 3, and those rows at column 3, so a
 * 1 before another digit and a row begins a column. Older records have "a" and "b" for them.
 */
const COMMAND = /^(\d)(1[01](?=\d)|[\dab])(1[01]|[\dab])$/;
const ENTRY = /^(\d)(\d[\dab]+)([NCA])(?:T(\d+))?(H)?/;
const LETTERS: Record<string, number> = { a: 10, b: 11 };
const indexOf = (text: string): number => LETTERS[text] ?? Number(text);

/** The text of a single move on the wire: digit, column, row. */
export function writeCommand({ digit, x, y }: Placement): string {
  return `${digit}${x}${y}`;
}

export function readCommand(text: string): Placement | undefined {
  const [, digit, x, y] = COMMAND.exec(text) ?? [];
  if (!digit || !x || !y) return undefined;
  return { digit: Number(digit), x: indexOf(x), y: indexOf(y) };
}

export function writeMove(move: Move): string {
  const time = move.millis ? `T${move.millis}` : '';
  return `${move.old}${writeCommand(move)}${move.kind}${time}${move.hint && move.kind === 'N' ? 'H' : ''}`;
}

export function readMove(entry: string): Move | undefined {
  const [, old, command = '', kind, millis, hint] = ENTRY.exec(entry) ?? [];
  const placement = readCommand(command);
  if (!placement || (kind !== 'N' && kind !== 'C' && kind !== 'A')) return undefined;
  return { ...placement, old: Number(old), kind, millis: Number(millis ?? 0), hint: hint !== undefined };
}

export function splitMoves(list: string): string[] {
  return list ? list.split(',') : [];
}

/** Entries that cannot be read are passed over. */
export function readMoves(entries: readonly string[]): Move[] {
  return entries.flatMap((entry) => readMove(entry) ?? []);
}

export function undoOf({ old, digit, x, y }: Move): Move {
  return { old: digit, digit: old, x, y, kind: old === 0 ? 'C' : 'N' };
}

/** The player's own digit in every cell once the entries are played, 0 where there is none. */
export function digitsAfter(grid: Grid, entries: readonly string[]): number[] {
  const digits = range(grid.width ** 2).fill(0);
  for (const move of readMoves(entries)) {
    if (move.kind === 'A') digits.fill(0);
    else if (sudokusAt(grid, move) > 0) digits[indexAt(grid, move)] = move.kind === 'N' ? move.digit : 0;
  }
  return digits;
}
