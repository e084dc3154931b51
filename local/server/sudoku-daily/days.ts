/*
 * Turns day numbers into the daily puzzles and decides which days are published. A question number
 * holds both day and difficulty, so `get` can check it and make the puzzle from it alone. The
 * published days run from `first` to `today`, both of which follow the clock.
 */
import { DAILY_DIFFICULTIES } from '#protocol/replies/sudoku-daily.ts';
import { seededRandom } from '#rules/opponent.ts';
import { generatePuzzle, gradeAt, type Puzzle } from '#rules/sudoku/generator.ts';
import { gridOf } from '#rules/sudoku/grid.ts';
import { DAY, dayOf, dayText } from '../calendar.ts';
import { Service } from '../context.ts';
import { refuse } from '../reply.ts';

const DAYS_BEFORE_START = 92;
/**
 * Indexed by difficulty minus 1. The length also scales the grade in `get`, so another name would
 * shift the grades of puzzles not yet made.
 */
const NAMES = ['简单', '普通', '困难', '极难', '地狱'];

export interface DailyPuzzle extends Puzzle {
  questionNo: number;
  day: number;
  difficulty: number;
  name: string;
  feathers: number;
}

export const monthText = (day: number): string => dayText(day).slice(0, 7);

/**
 * Unreadable text parses to NaN and is refused. Comparing with `dayText` also refuses text that
 * parses but is not how that day is written.
 */
export function readDay(text: string): number {
  const day = Date.parse(`${text}T00:00:00Z`) / DAY;
  return Number.isInteger(day) && dayText(day) === text ? day : refuse('日期格式不正确');
}

/** The published puzzles. One is made from its number when first asked for, and then stored, as reviews replay on it. */
export class SudokuDays extends Service {
  private readonly puzzles = this.db.collection<DailyPuzzle>('sudoku_daily_puzzles');
  /**
   * Kept as a setting, so that old days stay published while `today` moves on.
   */
  private readonly begun = this.db.setting<number>('sudoku_daily_first') ?? this.begin();

  get today(): number {
    return dayOf(this.clock.now());
  }

  /** The server may first have run while the machine's clock was ahead. */
  get first(): number {
    // If the clock goes back 200 days, the stored day lies in the future, and the window then
    // opens 92 days before the new today.
    return Math.min(this.begun, this.today - DAYS_BEFORE_START);
  }

  isPublished(day: number): boolean {
    return day >= this.first && day <= this.today;
  }

  of(day: number): DailyPuzzle[] {
    if (day > this.today) refuse('该日题目尚未发布');
    // Days before the first give an empty list here, whereas `get` refuses them.
    return day < this.first ? [] : DAILY_DIFFICULTIES.map((difficulty) => this.get(10 * day + difficulty));
  }

  /** A puzzle's number is its day followed by its difficulty. */
  get(questionNo: number): DailyPuzzle {
    const day = Math.floor(questionNo / 10);
    const difficulty = questionNo % 10;
    const name = NAMES[difficulty - 1];
    // Last digits 0 and 6 to 9 have no name and are refused. This comes before the look-up, so a
    // puzzle stored under a clock that was ahead stays hidden until its day.
    if (!name || !this.isPublished(day)) refuse('题目不存在');
    const stored = this.puzzles.get(questionNo);
    if (stored) return stored;
    // The grade runs from 0 to 1 in quarters, so difficulty 3 gets 0.5.
    const made = generatePuzzle(gridOf(), gradeAt((difficulty - 1) / (NAMES.length - 1)), seededRandom(questionNo));
    // The year is skipped, and `Number` drops leading zeros: 2026-03-10 becomes 3月10日.
    const [, month, date] = dayText(day).split('-').map(Number);
    const puzzle = {
      ...made,
      questionNo,
      day,
      difficulty,
      name: `${month}月${date}日·${name}`,
      feathers: 2 * difficulty,
    };
    return this.puzzles.put(questionNo, puzzle);
  }

  private begin(): number {
    const first = this.today - DAYS_BEFORE_START;
    this.db.setSetting('sudoku_daily_first', first);
    return first;
  }
}
