export type Cancel = () => void;

interface Timer {
  due: number;
  interval?: number;
  task: () => unknown;
}

const LONGEST_SLEEP = 2 ** 31 - 1;

/** The server's time and timers. Nothing else in the server reads `Date.now()` or sets a timeout, so tests can move it. */
export class ServerClock {
  private readonly timers = new Set<Timer>();
  private readonly createdAt = Date.now();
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
  }

  /** Milliseconds since the epoch. */
  now(): number {
    return (this.manual ? this.createdAt : Date.now()) + this.offset;
  }

  after(delay: number, task: () => unknown): Cancel {
    return this.add({ due: this.now() + delay, task });
  }

  every(interval: number, task: () => unknown): Cancel {
    return this.add({ due: this.now() + interval, interval: Math.max(1, interval), task });
  }

  /** Moves time on. Each timer on the way runs in order and sees the time it was due at. */
  advance(ms: number): void {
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

  private arm(): void {
    clearTimeout(this.timeout);
    const next = this.next();
    if (!next || this.manual) return;
    this.timeout = setTimeout(() => this.advance(0), Math.min(next.due - this.now(), LONGEST_SLEEP)).unref();
  }
}
