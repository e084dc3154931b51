import { clock, type Task } from '#engine/clock.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { Logger } from '../log/log.ts';
import { timeAsleep } from './time.ts';

export type ChangeHandler = (seconds: number, secondsSinceLast: number, ms: number) => void;
export type TargetHandler = (seconds: number, ms: number) => void;

export type TimeSource = () => number;

/** For whatever a server also counts: it runs on in the background and in a sleep, however the phone's clock is set. */
export const wallTime: TimeSource = () => Math.trunc(performance.now() + timeAsleep());
/**
 * Gives the wall time since. The server may tell late of a sleep: it counts for nothing that began after it, and so saw no
 * leap of the phone's clock.
 */
export function stopwatch(): TimeSource {
  const phoneLead = () => Date.now() - performance.now();
  const [began, asleep, lead] = [wallTime(), timeAsleep(), phoneLead()];
  return () => wallTime() - began - Math.max(0, timeAsleep() - asleep - Math.max(0, phoneLead() - lead));
}

/** Stands still in the background. */
export const appTime: TimeSource = () => clock.now;

/**
 * Counts up or down by reading its clock, so late ticks cause no drift; or counts a number of ticks down.
 * Given an owner, it stops whenever that owner is released.
 */
class Timer {
  enabel = false;
  isPause = false;
  private curTime = 0;
  private changeValue: 1 | -1 = 1;
  private startStamp = 0;
  private pauseStartTime = 0;
  private leaveOwner?: () => void;
  private now = this.source;

  constructor(
    private readonly owner: Owner | undefined,
    private readonly source: TimeSource,
  ) {}

  /** `start` and `target` are seconds. Without a target it counts up without end. */
  initTimer(start: number, target?: number, interval = 200, onChange?: ChangeHandler, onTarget?: TargetHandler): void {
    Logger.debug(this, 'startTimer');
    this.curTime = start * 1000;
    this.changeValue = target === undefined || start < target ? 1 : -1;
    this.now = this.source === wallTime ? stopwatch() : this.source;
    this.startStamp = this.now();
    const span = target === undefined ? Number.POSITIVE_INFINITY : Math.abs(start - target) * 1000;
    let lastReport = this.startStamp;

    const tick = () => {
      if (this.isPause) return;
      const now = this.now();
      onChange?.(this.getRecordTimeBySecond(), (now - lastReport) / 1000, this.getRecordTimeByMs());
      lastReport = now;
      if (now - this.startStamp < span) return;
      // Stopped first, so that the handler can start the timer again.
      this.stopTimer();
      onTarget?.(this.getRecordTimeBySecond(), this.getRecordTimeByMs());
    };
    this.run(interval, tick);
  }

  pauseTimer(): void {
    Logger.debug(this, 'pauseTimer');
    if (this.isPause) return;
    this.pauseStartTime = this.now();
    this.isPause = true;
  }

  resumeTime(): void {
    Logger.debug(this, 'resumeTime');
    if (!this.isPause) return;
    this.startStamp += this.now() - this.pauseStartTime;
    this.isPause = false;
  }

  stopTimer(): void {
    Logger.debug(this, 'stopTimer');
    this.stopCountTimer();
  }

  /** A pause is taken out only when it ends. */
  getRecordTimeByMs(): number {
    return this.curTime + (this.now() - this.startStamp) * this.changeValue;
  }

  getRecordTimeBySecond(): number {
    // Just past zero the rounding gives -0.
    return Math.round(this.getRecordTimeByMs() / 1000) || 0;
  }

  /** Whole seconds run, without pauses. */
  getDuration(): number {
    const until = this.isPause ? this.pauseStartTime : this.now();
    return Math.round(until / 1000) - Math.round(this.startStamp / 1000);
  }

  /** Three ticks report 2, 1 and 0; `onEnd` comes one interval after that. */
  initCountTimer(interval: number, ticks: number, onEnd?: () => void, onTick?: (left: number) => void): void {
    let left = ticks;
    this.run(interval, () => {
      if (left > 0) {
        left--;
        onTick?.(left);
      } else {
        this.stopCountTimer();
        onEnd?.();
      }
    });
  }

  stopCountTimer(): void {
    this.enabel = false;
    clock.clearAll(this);
    this.leaveOwner?.();
  }

  countTimeIsRun(): boolean {
    return this.enabel;
  }

  private run(interval: number, tick: Task): void {
    this.stopCountTimer();
    this.enabel = true;
    this.isPause = false;
    clock.loop(interval, this, tick);
    this.leaveOwner = this.owner?.onRelease(() => this.stopCountTimer());
  }
}

export class FTimer extends Timer {
  constructor(owner?: Owner) {
    super(owner, wallTime);
  }
}

/** The time that is left, for a scene to draw. It keeps its last reading when it is stopped or its owner is released. */
export class Countdown extends Timer {
  /** Rounded. */
  @observable secondsLeft = 0;
  @observable msLeft = 0;

  constructor(
    owner: Owner,
    now: TimeSource,
    private readonly tickMs = 100,
  ) {
    super(owner, now);
  }

  /** By its clock, even before the next tick has noticed. */
  get isOver(): boolean {
    return this.getRecordTimeByMs() <= 0;
  }

  start(seconds: number, onEnd?: () => void): void {
    const show = (ms: number) => {
      this.msLeft = Math.max(0, ms);
      this.secondsLeft = Math.round(this.msLeft / 1000);
    };
    show(seconds * 1000);
    this.initTimer(
      Math.max(0, seconds),
      0,
      this.tickMs,
      (_seconds, _since, ms) => show(ms),
      () => onEnd?.(),
    );
  }
}
