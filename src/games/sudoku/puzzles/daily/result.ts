/*
 * Gives the solo result screen the heading and the next step of a daily puzzle. On loading, a win
 * is noted on the puzzle itself unless it was practice. The one button leads on to a harder puzzle
 * after a win, or back to the same one after a loss.
 */
import type { ResultButton } from '#play/dialogs/result.tsx';
import { DAILY_DIFFICULTIES, type DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { SoloResult, type SoloResultData } from '../result.tsx';
import { changePuzzle, type DayPuzzles, openDailyGame } from './day.ts';

export interface DailyResultData extends SoloResultData {
  levelName: string;
  gameInfo: DSudokuDailyQuestion;
  gameArr: DayPuzzles;
  /** The puzzle's difficulty. */
  curLevel: number;
  answerSequence?: string;
  /** A practice attempt. */
  isRestart?: boolean;
}

export class UISudokuDailyGameOver extends SoloResult<DailyResultData> {
  override onLoadCompleted({ isWin, isRestart, gameInfo, answerSequence }: DailyResultData): void {
    if (isWin && !isRestart) changePuzzle(gameInfo, { answerStatus: 1, answerSequence });
  }

  protected heading(): string {
    return this.data.levelName;
  }

  protected buttons(): ResultButton[] {
    const { isWin, isRestart, curLevel, gameArr } = this.data;
    // Difficulties with no puzzle that day are passed over: with the list in ascending order, a
    // win at 2 with no 3 set leads to 4. After the hardest nothing is found, and no button is
    // shown.
    const next = isWin ? DAILY_DIFFICULTIES.find((harder) => harder > curLevel && gameArr[harder]) : curLevel;
    if (isRestart || !next) return [];
    const onTap = () => this.closeAfter(() => openDailyGame([next, gameArr]));
    return [{ name: 'btn_next', text: isWin ? '下一题' : '再试一次', main: true, onTap }];
  }
}
