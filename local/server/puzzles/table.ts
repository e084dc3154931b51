import { ServerColor } from '#protocol/game.ts';
import type { Puzzle, PuzzleBank, PuzzleMode } from './bank.ts';

/** A game's `table.json`, as `npm run puzzles` writes it. */
export interface Table {
  readonly chapters: readonly { readonly title: string; readonly levels: readonly string[] }[];
  readonly daily: readonly string[];
}

export interface Row {
  readonly title: string;
  readonly player: ServerColor;
  /** The position, in the game's own notation. */
  readonly start: string;
  /** Both sides' moves up to the win. */
  readonly line: readonly string[];
  /** Numbers that mean something to one game only. */
  readonly terms: readonly number[];
}

export function writeRow({ title, player, start, line, terms }: Row): string {
  return [title, player, start, line.join(' '), ...terms].join('|');
}

export function readRow(text: string): Row {
  const [title = '', color, start = '', line = '', ...terms] = text.split('|');
  const player = Number(color) === ServerColor.Black ? ServerColor.Black : ServerColor.White;
  return { title, player, start, line: line.split(' '), terms: terms.map(Number) };
}

export function bankOf(table: Table, puzzleOf: (row: Row, mode: PuzzleMode) => Puzzle): PuzzleBank {
  const read = (rows: readonly string[], mode: PuzzleMode) => rows.map((row) => puzzleOf(readRow(row), mode));
  return {
    chapters: table.chapters.map(({ title, levels }) => ({ title, levels: read(levels, 'level') })),
    daily: read(table.daily, 'daily'),
  };
}
