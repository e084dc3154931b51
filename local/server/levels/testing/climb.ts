import type { PlayableKind } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import type { PuzzleBank } from '../../puzzles/bank.ts';
import type { Levels } from '../levels.ts';

/** Of a level of the first chapter. */
export const solutionOf = (bank: PuzzleBank, level: number): string =>
  bank.chapters[0]?.levels[level - 1]?.solution ?? '';

/** Has a player win the first `count` levels of the first chapter. */
export function climb(levels: Levels, playerId: string, kind: PlayableKind, bank: PuzzleBank, count: number): void {
  for (let level = 1; level <= count; level++) {
    const code = levelCode('A', level);
    levels.handOut(playerId, kind, code);
    levels.pass(playerId, kind, code, solutionOf(bank, level));
  }
}
