/*
 * Holds the daily puzzles of one day by difficulty and keeps several screens in step about them.
 * changePuzzle alters a record in place and announces it, and a DaySlots that follows the event
 * copies the progress onto its own record of the same puzzle. openDailyGame passes the records
 * themselves to the play screen, so changes made there reach the holder.
 */
import { Dispatcher, SUDOKU_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { DAILY_DIFFICULTIES, type DailyDifficulty, type DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

declare module '#core/events.ts' {
  interface DispatcherEvents {
    [SUDOKU_EVENT.DAILY_TEST_CHANGE]: [changed: DSudokuDailyQuestion];
  }
}

export const DIFFICULTY_NAMES: Record<DailyDifficulty, string> = {
  1: '简单',
  2: '普通',
  3: '困难',
  4: '极难',
  5: '地狱',
};

/** By difficulty. The play screen and the result change these very records. */
export type DayPuzzles = Readonly<Partial<Record<number, DSudokuDailyQuestion>>>;

export type DailyGameData = readonly [difficulty: number, puzzles: DayPuzzles, isPractice?: boolean];

export function openDailyGame(data: DailyGameData): void {
  const [difficulty, puzzles] = data;
  // A difficulty without a puzzle gets a message and no screen, as the play screen throws on one.
  if (puzzles[difficulty])
    uicenter.show('SudokuDailyGame', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku, tween: false });
  else uicenter.createWaitBox('未布置题目');
}

type Progress = Pick<DSudokuDailyQuestion, 'answerStatus' | 'answerSequence' | 'first'>;

export function changePuzzle(puzzle: DSudokuDailyQuestion, change: Progress): void {
  Dispatcher.dispatch(SUDOKU_EVENT.DAILY_TEST_CHANGE, Object.assign(puzzle, change));
}

/** The five slots of one day, as a listing screen holds them. */
export class DaySlots {
  @observable puzzles: DayPuzzles = {};

  fill(list: readonly DSudokuDailyQuestion[] | null | undefined): void {
    // Sorts a copy, so the caller's list keeps its order. Difficulties 3, 1, 2 end up under keys
    // 1, 2, 3; of two with the same difficulty the later one stays.
    const sorted = [...(list ?? [])].sort((a, b) => a.difficulty - b.difficulty);
    this.puzzles = Object.fromEntries(
      sorted.slice(0, DAILY_DIFFICULTIES.length).map((puzzle) => [puzzle.difficulty, puzzle]),
    );
  }

  /** The list and the calendar may each hold a record of the same puzzle. */
  follow(owner: Owner, onChange?: (changed: DSudokuDailyQuestion) => unknown): void {
    owner.listen(Dispatcher, SUDOKU_EVENT.DAILY_TEST_CHANGE, (changed) => {
      const own = Object.values(this.puzzles).find((puzzle) => puzzle?.id === changed.id);
      // A puzzle of another day is ignored, and onChange is not called for it.
      if (!own) return;
      const { answerStatus, answerSequence, first } = changed;
      Object.assign(own, { answerStatus, answerSequence, first });
      // The record was changed in place, so a new outer object is assigned to make the observable
      // field itself change.
      this.puzzles = { ...this.puzzles };
      onChange?.(changed);
    });
  }
}
