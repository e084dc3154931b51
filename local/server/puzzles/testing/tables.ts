import { expect } from 'vitest';
import type { Puzzle, PuzzleBank } from '../bank.ts';
import { type Row, readRow, type Table } from '../table.ts';

export const levelsOf = (bank: PuzzleBank): Puzzle[] => bank.chapters.flatMap(({ levels }) => levels);

export const levelRows = (table: Table): Row[] => table.chapters.flatMap(({ levels }) => levels).map(readRow);

export const allRows = (table: Table): Row[] => [...levelRows(table), ...table.daily.map(readRow)];

/** Every puzzle is won by its solution and not by what the player is handed, and none comes twice. */
export function expectSolvable(bank: PuzzleBank): void {
  // An interrupted search leaves a short table.
  expect(bank.daily).toHaveLength(90);
  expect(Math.min(...bank.chapters.map(({ levels }) => levels.length))).toBeGreaterThanOrEqual(20);
  const puzzles = [...levelsOf(bank), ...bank.daily];
  for (const { judge, solution, moves } of puzzles) expect(judge(solution), solution).toBe(moves);
  for (const { judge, fields } of bank.daily) expect(judge(fields.chessBook), fields.chessBook).toBeUndefined();
  for (const junk of ['', '[FEN "', '(;B[', '1. 胜 {']) expect(puzzles[0]?.judge(junk), junk).toBeUndefined();
  expect(new Set(puzzles.map(({ fields }) => fields.chessBook)).size).toBe(puzzles.length);
}
