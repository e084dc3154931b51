/*
 * Builds the chapters of capture go from the table once, when the module loads. Codes and numbers
 * come from a row's place in the table, so moving a row renames its level.
 */
import { readRow } from '../../table.ts';
import { type GoTask, taskOf } from '../position.ts';
import type { CaptureTask } from './game.ts';
import table from './table.json' with { type: 'json' };

export interface CaptureLevel extends CaptureTask, GoTask {
  readonly bigCode: string;
  readonly smallCode: string;
  /** From 1. */
  readonly number: number;
  readonly title: string;
}

export interface CaptureChapter {
  readonly bigCode: string;
  readonly title: string;
  readonly levels: readonly CaptureLevel[];
}

export const captureChapters: readonly CaptureChapter[] = table.chapters.map(({ title, levels }, index) => {
  const bigCode = String(index + 1);
  // The fifth row of the second chapter gets number 5 and the code "2-5"; numbers start again in
  // each chapter.
  const levelOf = (text: string, at: number): CaptureLevel => {
    const row = readRow(text);
    // A row without terms is won by the first stone captured.
    const [target = 1] = row.terms;
    const number = at + 1;
    const smallCode = `${bigCode}-${number}`;
    return { ...taskOf(row), target, bigCode, smallCode, number, title: `第${number}关 ${row.title}` };
  };
  return { bigCode, title, levels: levels.map(levelOf) };
});
