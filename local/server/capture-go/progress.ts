/*
 * Keeps one record for each player, with his best passes by chapter and the losses of a single
 * day. Which levels are open is not stored but follows from the number of passes, through reached.
 * The games ask isOpen and lives before they begin and report back through recordPass or
 * recordLoss.
 */
import type { EatChapter, EatLevel, EatScoreRow } from '#protocol/replies/go-puzzles.ts';
import { dayOf } from '../calendar.ts';
import { Service } from '../context.ts';
import { type CaptureChapter, type CaptureLevel, captureChapters } from '../puzzles/go/capture/bank.ts';
import { refuse } from '../reply.ts';

export const DAILY_LIVES = 10;

type Pass = Omit<EatScoreRow, 'title'>;

interface Climb {
  /** The best pass of each level, by chapter. Levels are passed in order. */
  passes: Record<string, Pass[]>;
  /**
   * Only the latest day with a loss is kept. A count from another day is ignored, so the lives
   * renew themselves without a timer.
   */
  losses?: { day: number; count: number };
}

export const chapterOf = (bigCode: string): CaptureChapter =>
  captureChapters.find((chapter) => chapter.bigCode === bigCode) ?? refuse('关卡不存在');

const sum = (passes: readonly Pass[], field: keyof Pass) => passes.reduce((total, pass) => total + pass[field], 0);

/** How far each player has come in capture go, and the lives that he has left today. */
export class CaptureProgress extends Service {
  private readonly climbs = this.db.collection<Climb>('capture_go_progress');

  chapters(playerId: string): EatChapter[] {
    return captureChapters.map(({ bigCode, levels }) => {
      // With all 25 levels passed this is 26, so the current point below is held at 25.
      const reached = this.reached(playerId, bigCode);
      return {
        bigCode,
        open: Number(reached > 0),
        stopPoint: this.passes(playerId, bigCode).length,
        pointCount: levels.length,
        currentPoint: Math.min(reached, levels.length),
      };
    });
  }

  levels(playerId: string, bigCode: string): EatLevel[] {
    const reached = this.reached(playerId, bigCode);
    return chapterOf(bigCode).levels.map(({ smallCode, number }) => ({
      bigCode,
      smallCode,
      open: Number(number <= reached),
    }));
  }

  /**
   * Passed levels stay open and can be played again for a better score.
   */
  isOpen(playerId: string, { bigCode, number }: CaptureLevel): boolean {
    return number <= this.reached(playerId, bigCode);
  }

  /** A chapter's passed levels; without one, the sums of the chapters that he has begun. */
  scoreRows(playerId: string, bigCode: string | undefined): EatScoreRow[] {
    if (bigCode) {
      const { levels } = chapterOf(bigCode);
      // The passes have no gaps, so the index of a pass is also the index of its level, which
      // supplies the title.
      return this.passes(playerId, bigCode).map((pass, index) => ({ ...pass, title: levels[index]?.title ?? '' }));
    }
    return captureChapters.flatMap(({ bigCode, title }) => {
      const passes = this.passes(playerId, bigCode);
      // An empty array vanishes in flatMap, so a chapter without passes gets no row.
      if (passes.length === 0) return [];
      return {
        title,
        captureNum: sum(passes, 'captureNum'),
        passTime: sum(passes, 'passTime'),
        score: sum(passes, 'score'),
      };
    });
  }

  score(playerId: string, bigCode: string | undefined): number {
    return sum(this.scoreRows(playerId, bigCode), 'score');
  }

  lives(playerId: string): number {
    const { losses } = this.climbOf(playerId);
    // Three losses today leave 7 lives. Three from yesterday leave all 10.
    return DAILY_LIVES - (losses?.day === dayOf(this.clock.now()) ? losses.count : 0);
  }

  recordPass(playerId: string, { bigCode, number }: CaptureLevel, pass: Pass): void {
    const climb = this.climbOf(playerId);
    const passes = climb.passes[bigCode] ?? [];
    // Level 3 is kept at index 2. A repeated pass replaces the old one only with a higher score,
    // and then as a whole, so its stones and time always belong to that score.
    if (pass.score > (passes[number - 1]?.score ?? 0)) passes[number - 1] = pass;
    this.climbs.put(playerId, { ...climb, passes: { ...climb.passes, [bigCode]: passes } });
  }

  /** It counts against the day on which the game ended. */
  recordLoss(playerId: string, time: number): void {
    const climb = this.climbOf(playerId);
    const day = dayOf(time);
    // The first loss of a new day starts again at 1.
    const count = (climb.losses?.day === day ? climb.losses.count : 0) + 1;
    this.climbs.put(playerId, { ...climb, losses: { day, count } });
  }

  forget(playerId: string): void {
    this.climbs.remove(playerId);
  }

  private climbOf(playerId: string): Climb {
    return this.climbs.get(playerId) ?? { passes: {} };
  }

  private passes(playerId: string, bigCode: string): Pass[] {
    return this.climbOf(playerId).passes[bigCode] ?? [];
  }

  /** The first level that he has not passed; 0 until the chapter before is cleared. */
  private reached(playerId: string, bigCode: string): number {
    // The first chapter has none before it: index -1 gives undefined, and so it is open from the
    // start.
    const before = captureChapters[captureChapters.indexOf(chapterOf(bigCode)) - 1];
    if (before && this.passes(playerId, before.bigCode).length < before.levels.length) return 0;
    // Four passes make level 5 the next. This count is right only because a level cannot be begun
    // before the ones in front of it are passed.
    return this.passes(playerId, bigCode).length + 1;
  }
}
