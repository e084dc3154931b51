/*
 * Fits the daily draughts puzzle into the shared daily screens: hall, history, play and result.
 * The play screen owns a puzzle on a local game, whose tally feeds the labels and whose judge
 * decides when an attempt ends. Here a win is looked for before the limit, so the player may still
 * succeed on the move that oversteps it.
 */
import { DailyHall, type DailyHallTable } from '#modes/daily/hall.tsx';
import { DailyHistory } from '#modes/daily/history.tsx';
import { type DailyLabels, DailyPlay, type DailyPlayTable } from '#modes/daily/play.tsx';
import { DailyResult } from '#modes/daily/result.tsx';
import type { DailyPlayData } from '#modes/daily/ways.ts';
import { recordStart } from '#modes/puzzles/local-puzzle.tsx';
import { readRecord } from '#play/model/record.ts';
import { GameResult } from '#play/model/result.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DailyAttempt } from '#protocol/replies/daily.ts';
import { BgmType } from '#ui/layers.ts';
import { FGameCheckersLocal } from '../game/local.ts';
import { readLine } from '../line.ts';
import { CheckersPuzzle, NO_MOVES, tallyLabels, taskNotes } from './game.tsx';

const kind = GameKind.checkers;

export class UICheckersDailyHall extends DailyHall {
  protected readonly table: DailyHallTable = {
    kind,
    music: BgmType.checkers,
    showsAuthor: false,
    submit: undefined,
    frameField: 'avatarBox',
    needsAnswer: true,
    refusesGiftsInCourt: true,
    // Counts every move of the answer, the computer's replies included, unlike the tally of the
    // player's own moves.
    countSteps: (answer) => readRecord(answer).moves.length,
  };
}

export class UICheckersDailyErr extends DailyHistory {
  protected readonly kind = kind;
}

/** Under the standard rules. It fails only once the limit has been passed, so it allows one move more. */
class CheckersDailyPuzzle extends CheckersPuzzle<DailyAttempt> {
  protected readonly local = new FGameCheckersLocal();

  protected judge(reachLimit: number, stepLimit: number): GameResult | undefined {
    // The target is tested first and at any move count. With a limit of 1, a first move that takes
    // too little gives undefined. The second wins if it reaches the target, and otherwise loses
    // because 2 > 1.
    if (this.tally.eatCount >= reachLimit) return GameResult.WIN;
    return this.tally.MoveCount > stepLimit ? GameResult.LOSS : undefined;
  }
}

export class UICheckersDailyGame extends DailyPlay {
  protected readonly game = new CheckersDailyPuzzle();

  protected readonly table: DailyPlayTable = {
    kind,
    hasMenuInTry: false,
    tellsOfEnds: false,
    readAnswer: readLine,
    // The data is read when the board is drawn, not when this table is built, since no puzzle has
    // been loaded by then.
    watchBoard: (line) => this.game.watchBoard(line, this.data),
  };

  /** Watching counts as the start of a game too. */
  override onLoadCompleted(data: DailyPlayData): void {
    // Recorded before the base class loads the data.
    if (data.isOb) recordStart();
    super.onLoadCompleted(data);
  }

  /**
   * During a review the counters stand at zero, because the tally belongs to the player's own
   * attempt.
   */
  protected labels(): DailyLabels {
    return {
      title: this.data.showName || '----',
      notes: taskNotes(this.data),
      facts: tallyLabels(this.review ? NO_MOVES : this.game.tally),
    };
  }
}

export class UICheckersDailyOver extends DailyResult {
  protected readonly picturesDraws = true;
}
