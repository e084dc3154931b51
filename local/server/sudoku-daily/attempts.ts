/*
 * Stores one attempt per player and puzzle, and derives the question list, verdicts, monthly
 * history and ranking from these records. An attempt goes from `start`, which stamps the time, to
 * `submit`, which checks the answer and closes the attempt with a verdict. Whether it is the first
 * decides if a solve pays feathers and enters the ranking. The ranking itself is never stored: it
 * is worked out at each call from house players and the solved first attempts, so an attempt has
 * to be stored before its place can be found.
 */
import { GameKind } from '#protocol/kinds.ts';
import {
  DAILY_DIFFICULTIES,
  type DailyHistory,
  type DailyVerdict,
  type DSudokuDailyQuestion,
} from '#protocol/replies/sudoku-daily.ts';
import { DMallSignScene, DMallSignType } from '#protocol/spending.ts';
import { seededRandom } from '#rules/opponent.ts';
import { range } from '#rules/range.ts';
import { dayText } from '../calendar.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { movesSolve } from '../puzzles/sudoku.ts';
import { refuse } from '../reply.ts';
import { Secrets } from '../secrets.ts';
import { type DailyPuzzle, monthText, readDay, SudokuDays } from './days.ts';

/** A player's latest attempt at one puzzle. */
interface Attempt {
  playerId: string;
  questionNo: number;
  day: number;
  /**
   * Set by `start` and carried along unchanged by `submit`, so a retry after a wrong answer stays
   * a retry.
   */
  isFirst: boolean;
  startedAt: number;
  /** Ends the attempt, and answers a submission that is repeated. */
  verdict?: DailyVerdict;
  /**
   * Present only once the puzzle is solved; `questions` hands it back as `answerSequence`.
   */
  moves?: string;
}

interface Standing {
  playerId: string;
  timeSpent: number;
  /** Only a house player's, who has no attempts to count. */
  solved?: number;
}

const REWARD = {
  type: DMallSignType.SUDOKU_DAILY_QUESTION,
  scene: DMallSignScene.FIVE_QUESTION,
  chessType: GameKind.sudoku,
};

/** The grid is gone with a reload, and the first attempt stays the first until something is submitted. */
const isFirst = (attempt: Attempt | undefined) => !attempt || (attempt.isFirst && !attempt.verdict);

const isSolved = (attempt: Attempt | undefined) => attempt?.verdict?.answerCorrect === true;

/** What the players have done with the daily puzzles. Only a first attempt ranks and earns feathers. */
export class SudokuAttempts extends Service {
  private readonly attempts = this.db.collection<Attempt>('sudoku_daily_attempts');
  private readonly days = this.ctx.service(SudokuDays);
  private readonly players = this.ctx.service(Players);

  /**
   * The solution leaves here sealed only, and the flags go out as 0 or 1. A future day is refused
   * by `SudokuDays.of`, and one before the first gives an empty list.
   */
  questions(playerId: string, day: number): DSudokuDailyQuestion[] {
    return this.days.of(day).map(({ questionNo, name, difficulty, puzzle, solution, feathers }) => {
      const attempt = this.attempt(playerId, questionNo);
      return {
        id: questionNo,
        questionNo,
        questionName: name,
        difficulty,
        subject: puzzle,
        answer: this.ctx.service(Secrets).sealAnswer(solution),
        awardNum: feathers,
        answerStatus: Number(isSolved(attempt)),
        answerSequence: attempt?.moves,
        first: Number(isFirst(attempt)),
        useTime: dayText(day),
      };
    });
  }

  /** The first attempt's time runs on, so that nothing is gained by starting again. */
  start(playerId: string, { questionNo, day }: DailyPuzzle): void {
    const earlier = this.attempt(playerId, questionNo);
    if (isSolved(earlier)) refuse('该题已完成');
    // An open first attempt keeps its `startedAt`. Anything else that is unsolved gets replaced: a
    // failed attempt by a retry, and an open retry by one whose time begins anew.
    if (earlier && isFirst(earlier)) return;
    this.store({ playerId, questionNo, day, isFirst: !earlier, startedAt: this.clock.now() });
  }

  submit(playerId: string, daily: DailyPuzzle, grid: string, moves: string): DailyVerdict {
    const attempt = this.attempt(playerId, daily.questionNo) ?? refuse('尚未开始答题');
    // A repeated submission gets the stored verdict, rank included, and is not paid again.
    if (attempt.verdict) return attempt.verdict;
    // The right grid is not enough, as the moves must lead to it too. A failure closes the
    // attempt, so the player has to call `start` again, and that attempt no longer counts as the
    // first.
    if (grid !== daily.solution || !movesSolve(daily.puzzle, moves)) {
      this.store({ ...attempt, verdict: { answerCorrect: false } });
      return { answerCorrect: false };
    }
    // Whole seconds, rounded down but at least 1: 7400 ms gives 7, and 300 ms gives 1.
    const timeSpent = Math.max(1, Math.floor((this.clock.now() - attempt.startedAt) / 1000));
    const verdict: DailyVerdict = { answerCorrect: true, awardNum: 0, timeSpent };
    // Credit and verdict belong together, since the stored verdict is what stops a second payment.
    return this.db.transaction(() => {
      if (attempt.isFirst) {
        verdict.awardNum = daily.feathers;
        this.players.credit(playerId, 'feather', daily.feathers, REWARD);
        // `placeOf` reads the stored attempts, so without this the player would be missing from
        // the standings and get no rank.
        this.store({ ...attempt, verdict });
        verdict.rank = this.placeOf(playerId, daily);
      }
      // Replaces the record once more, now with the rank and the moves. For a retry this is the
      // only write, with an award of 0 and no rank.
      this.store({ ...attempt, verdict, moves });
      return verdict;
    });
  }

  history(playerId: string, month = monthText(this.days.today)): DailyHistory {
    const { first, today } = this.days;
    const start = readDay(`${month}-01`);
    const solved = this.solvedBy(playerId);
    // Every month is tried with 31 days, and the month filter drops the surplus: for February 2026
    // the last three fall in March.
    const historyData = range(31)
      .map((date) => start + date)
      .filter((day) => this.days.isPublished(day) && monthText(day) === month)
      .map((day) => ({
        useTime: dayText(day),
        questionNum: DAILY_DIFFICULTIES.length,
        userCompleteNum: solved.filter((attempt) => attempt.day === day).length,
      }));
    return { historyData, currentDay: dayText(today), earliest: monthText(first), latest: monthText(today) };
  }

  /** `answerNum` counts all the daily puzzles that the player has solved. */
  ranking(daily: DailyPuzzle, choose: <Row>(rows: Row[]) => Row[]) {
    // Places are given before `choose` picks its rows, so a later page goes on counting where the
    // one before it ended.
    const placed = this.standings(daily).map((standing, index) => ({ ...standing, place: index + 1 }));
    return choose(placed).map(({ playerId, place, timeSpent, solved }) => {
      const { avatar, nickName } = this.players.get(playerId);
      return { place, avatar, nickName, answerNum: solved ?? this.solvedBy(playerId).length, timeSpent };
    });
  }

  /**
   * An absent player has index -1, which becomes 0 and then undefined; index 0 becomes place 1.
   */
  placeOf(playerId: string, daily: DailyPuzzle): number | undefined {
    return this.standings(daily).findIndex((standing) => standing.playerId === playerId) + 1 || undefined;
  }

  forget(playerId: string): void {
    this.attempts.removeWhere('playerId', playerId);
  }

  /** The harder the puzzle, the fewer house players solve it, and the slower. */
  private standings({ questionNo, difficulty }: DailyPuzzle): Standing[] {
    // Seeding with the question number gives the same house results at every call. The minus sign
    // keeps the seed apart from the one that `SudokuDays` makes the puzzle with. All times are
    // drawn before the filter draws, so a change in that order changes existing rankings.
    const random = seededRandom(-questionNo);
    const house = this.players
      .house()
      .map(({ playerId }, index) => ({
        playerId,
        timeSpent: Math.round((1 + difficulty) * (50 + 170 * random())),
        solved: 40 + ((index * 67) % 300),
      }))
      .filter(() => random() > 0.13 * (difficulty - 1));
    // With draws from 0 to 1, house times run from 100 to 440 seconds at difficulty 1 and from 300
    // to 1320 at difficulty 5, where about half of the house drops out.
    const others = this.attempts
      .where('questionNo', questionNo)
      .filter((attempt) => attempt.isFirst && isSolved(attempt))
      .map(({ playerId, verdict }) => ({ playerId, timeSpent: verdict?.timeSpent ?? 0 }));
    // The sort is stable, so at equal times a house player stands before a real one.
    return [...house, ...others].sort((a, b) => a.timeSpent - b.timeSpent);
  }

  /**
   * Counts retries too, unlike the standings.
   */
  private solvedBy(playerId: string): Attempt[] {
    return this.attempts.where('playerId', playerId).filter(isSolved);
  }

  private attempt(playerId: string, questionNo: number): Attempt | undefined {
    return this.attempts.get(`${playerId}:${questionNo}`);
  }

  /**
   * Replaces the whole record, so `submit` spreads the old one into it, while `start` relies on
   * this to drop an old verdict.
   */
  private store(attempt: Attempt): void {
    this.attempts.put(`${attempt.playerId}:${attempt.questionNo}`, attempt);
  }
}
