import { throwLater } from './throw-later.ts';

export type Task = () => unknown;

interface Job {
  owner: object;
  task: Task;
  /** Clock time of the next run; a frame job has none. */
  due?: number;
  interval?: number;
}

const FRAME_MS = 16;

/**
 * The one clock behind every timer, tween and frame hook. It stands still while the app is in the background; what
 * must run on there has a clock of its own. A job is known by its owner and task: setting it again replaces it.
 */
export class Clock {
  private readonly jobs = new Set<Job>();
  private pausedAt: number | undefined;
  private timePaused = 0;
  private timeout: ReturnType<typeof setTimeout> | undefined;
  private cancelFrame: (() => void) | undefined;

  /** Milliseconds that the clock has run. */
  get now(): number {
    return (this.pausedAt ?? performance.now()) - this.timePaused;
  }

  get paused(): boolean {
    return this.pausedAt !== undefined;
  }

  once(delay: number, owner: object, task: Task): void {
    this.add({ owner, task, due: this.now + delay });
  }

  loop(interval: number, owner: object, task: Task): void {
    this.add({ owner, task, due: this.now + interval, interval: Math.max(1, interval) });
  }

  frameLoop(owner: object, task: Task): void {
    this.add({ owner, task });
  }

  clear(owner: object, task: Task): void {
    if (this.drop((job) => job.owner === owner && job.task === task)) this.arm();
  }

  clearAll(owner: object): void {
    if (this.drop((job) => job.owner === owner)) this.arm();
  }

  pause(): void {
    this.pausedAt ??= performance.now();
    this.arm();
  }

  resume(): void {
    if (this.pausedAt === undefined) return;
    this.timePaused += performance.now() - this.pausedAt;
    this.pausedAt = undefined;
    this.arm();
  }

  /** Runs one frame and every timer that is due. The clock does so by itself; tests that move time call it too. */
  tick(): void {
    this.run([...this.jobs].filter((job) => job.due === undefined));
    this.runTimers();
  }

  private runTimers(): void {
    const now = this.now;
    const due = [...this.jobs].filter((job) => job.due !== undefined && job.due <= now);
    this.run(due.sort((a, b) => (a.due ?? 0) - (b.due ?? 0)));
  }

  private run(jobs: readonly Job[]): void {
    for (const job of jobs) {
      if (this.paused || !this.jobs.has(job)) continue;
      if (job.due !== undefined) {
        // A loop that fell behind skips the runs it missed.
        if (job.interval) job.due += job.interval * (1 + Math.floor((this.now - job.due) / job.interval));
        else this.jobs.delete(job);
      }
      try {
        job.task.call(job.owner);
      } catch (error) {
        throwLater(error);
      }
    }
    this.arm();
  }

  private add(job: Job): void {
    this.drop(({ owner, task }) => owner === job.owner && task === job.task);
    this.jobs.add(job);
    this.arm();
  }

  /** False if no job matched. */
  private drop(matches: (job: Job) => boolean): boolean {
    const before = this.jobs.size;
    for (const job of this.jobs) if (matches(job)) this.jobs.delete(job);
    return this.jobs.size < before;
  }

  /** Sleeps until the next timer, and asks for frames only while someone wants them. */
  private arm(): void {
    let next = Number.POSITIVE_INFINITY;
    let wantsFrames = false;
    for (const job of this.paused ? [] : this.jobs) {
      if (job.due === undefined) wantsFrames = true;
      else next = Math.min(next, job.due);
    }
    clearTimeout(this.timeout);
    if (Number.isFinite(next)) this.timeout = setTimeout(() => this.runTimers(), Math.ceil(next - this.now));
    if (wantsFrames) {
      this.cancelFrame ??= requestFrame(() => {
        this.cancelFrame = undefined;
        this.tick();
      });
    } else {
      this.cancelFrame?.();
      this.cancelFrame = undefined;
    }
  }
}

function requestFrame(run: () => void): () => void {
  if (typeof requestAnimationFrame === 'function') {
    const id = requestAnimationFrame(run);
    return () => cancelAnimationFrame(id);
  }
  const id = setTimeout(run, FRAME_MS);
  return () => clearTimeout(id);
}

export const clock = new Clock();
