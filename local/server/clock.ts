export type Cancel = () => void;

interface Timer {
  due: number;
  /** It keeps its time of the calendar while the machine sleeps. */
  dated?: boolean;
  interval?: number;
  task: () => unknown;
}

const BEAT = 1000;
/** A longer silence between two beats means that the machine has slept, or that its clock has been set. */
const LONGEST_SILENCE = 5000;

/** The server's time and timers. Nothing else in the server reads `Date.now()` or sets a timeout, so tests can move it. */
export class ServerClock {
  private readonly timers = new Set<Timer>();
  private readonly leapListeners: (() => void)[] = [];
  private readonly createdAt = Date.now();
  private lastBeat = this.createdAt;
  /** How far the machine's time has leapt so far. */
  private leapt = 0;
  private offset: number;
  private timeout: NodeJS.Timeout | undefined;
  private stopped = false;

  /** A `manual` clock moves only by `advance`. */
  constructor(
    private readonly onError: (error: unknown) => void,
    private readonly manual = false,
    startAt?: number,
  ) {
    this.offset = startAt === undefined ? 0 : startAt - this.createdAt;
    this.arm();
  }

  /** Milliseconds since the epoch. */
  now(): number {
    const time = this.manual ? this.createdAt : Date.now();
    const silence = time - this.lastBeat;
    this.lastBeat = time;
    if (Math.abs(silence) > LONGEST_SILENCE) this.leap(silence);
    return time + this.offset;
  }

  /** Milliseconds that do not pass while the machine sleeps, and that run on evenly when its clock is set. */
  awake(): number {
    return this.now() - this.leapt;
  }

  /** Once the server has been awake for so long. */
  after(delay: number, task: () => unknown): Cancel {
    return this.add({ due: this.now() + delay, task });
  }

  /** At a time of the calendar, or at once when it has passed. */
  at(time: number, task: () => unknown): Cancel {
    return this.add({ due: Math.max(time, this.now()), dated: true, task });
  }

  every(interval: number, task: () => unknown): Cancel {
    return this.add({ due: this.now() + interval, interval: Math.max(1, interval), task });
  }

  /** Runs after the machine has slept, or its clock has been set. */
  onLeap(listener: () => void): void {
    this.leapListeners.push(listener);
  }

  /** Moves time on. Each timer on the way runs in order and sees the time it was due at. */
  advance(ms: number): void {
    // A leap moves the timers, so it must be noticed before the first is chosen.
    this.now();
    let left = ms;
    for (let timer = this.next(); timer && timer.due <= this.now() + left; timer = this.next()) {
      const step = Math.max(0, timer.due - this.now());
      this.offset += step;
      left -= step;
      this.run(timer);
    }
    this.offset += left;
    this.arm();
  }

  stop(): void {
    this.stopped = true;
    this.timers.clear();
    this.arm();
  }

  private leap(ms: number): void {
    this.leapt += ms;
    for (const timer of this.timers) if (!timer.dated) timer.due += ms;
    for (const listener of this.leapListeners) this.after(0, listener);
  }

  private add(timer: Timer): Cancel {
    if (!this.stopped) this.timers.add(timer);
    this.arm();
    return () => void this.timers.delete(timer);
  }

  private next(): Timer | undefined {
    let first: Timer | undefined;
    for (const timer of this.timers) if (!first || timer.due < first.due) first = timer;
    return first;
  }

  private run(timer: Timer): void {
    if (timer.interval) timer.due = this.now() + timer.interval;
    else this.timers.delete(timer);
    try {
      Promise.resolve(timer.task()).catch(this.onError);
    } catch (error) {
      this.onError(error);
    }
  }

  /** It beats without timers too, or a quiet hour would pass for a sleep. */
  private arm(): void {
    clearTimeout(this.timeout);
    if (this.manual || this.stopped) return;
    const now = this.now();
    const wait = Math.min((this.next()?.due ?? Number.POSITIVE_INFINITY) - now, BEAT);
    this.timeout = setTimeout(() => this.advance(0), wait).unref();
  }
}
