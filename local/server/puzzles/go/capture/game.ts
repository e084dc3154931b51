/*
 * Adds a race for captures to the ordinary game of go. The board's own capture counts are the only
 * score: what each side still needs follows from them, and both the end of the game and the
 * computer's choice of move follow from that.
 */
import { GoGame } from '#rules/go/game.ts';
import type { GoColor } from '#rules/go/model.ts';
import type { GoPlay } from '#rules/go/replay.ts';
import { colorToSign, otherColor } from '#rules/stones/model.ts';
import type { GoTask } from '../position.ts';
import { chooseCaptureMove, type Needs } from './search.ts';

export interface CaptureTask extends Omit<GoTask, 'line'> {
  /** Whoever first captures so many stones wins. */
  readonly target: number;
}

export class CaptureGame extends GoGame {
  constructor(
    readonly task: CaptureTask,
    plays: readonly GoPlay[] = [],
  ) {
    super(task.size, 0, plays, task.setUp);
  }

  get captureNum(): number {
    return this.takenBy(this.task.color);
  }

  get aiCaptureNum(): number {
    return this.takenBy(otherColor(this.task.color));
  }

  /**
   * The player is the hunter, as the search expects when it moves for the computer. With a target
   * of 3 and one stone taken by the player, this is 2 for the hunter and 3 for the prey.
   */
  get needs(): Needs {
    return { hunter: this.task.target - this.captureNum, prey: this.task.target - this.aiCaptureNum };
  }

  /**
   * One move can take more stones than were needed, so the rest may fall below zero.
   */
  get isWon(): boolean {
    return this.needs.hunter <= 0;
  }

  get isLost(): boolean {
    return this.needs.prey <= 0;
  }

  /** A pass, where the computer has no move. */
  reply(): GoPlay {
    // Only chooses the move; the game is unchanged until the caller plays it.
    const color = otherColor(this.task.color);
    return { color, pt: chooseCaptureMove(this.board, color, this.needs) };
  }

  private takenBy(color: GoColor): number {
    return this.board.getCaptures(colorToSign(color)) ?? 0;
  }
}
