import { clock, type Task } from './clock.ts';
import type { Emitter, EventMap, Handler } from './emitter.ts';
import { type WatchOptions, watch } from './observable.ts';
import { Tween, type TweenOptions } from './tween.ts';

/**
 * Holds listeners, watchers, timers, tweens and awaited answers, and ends them all with `release`. Screens, widgets
 * and controllers are owners. Handlers run on the owner, so a method can be passed as it is.
 */
export class Owner {
  private cleanups = new Set<() => void>();
  private readonly emitters = new Set<{ offAll(caller: object): void }>();
  private readonly tweens = new Set<Tween>();
  private readonly underWay = new Set<unknown>();
  private era = 0;

  listen<Events extends EventMap<Events>, Name extends keyof Events>(
    emitter: Emitter<Events>,
    name: Name,
    handler: Handler<Events[Name]>,
  ): void {
    this.emitters.add(emitter);
    emitter.on(name, this, handler);
  }

  watch<T>(read: () => T, act: (value: T) => void, options?: WatchOptions): void {
    const era = this.era;
    const stop = watch(read, (value) => act.call(this, value), options);
    // The first run may itself have released the owner.
    if (era === this.era) this.onRelease(stop);
    else stop();
  }

  /** Setting the same task again restarts its wait. */
  after(delay: number, task: Task): void {
    clock.once(delay, this, task);
  }

  every(interval: number, task: Task): void {
    clock.loop(interval, this, task);
  }

  clearTimer(task: Task): void {
    clock.clear(this, task);
  }

  /** Never resolves if the owner is released first. */
  delay(ms: number): Promise<void> {
    return new Promise((resolve) => this.after(ms, () => resolve()));
  }

  tween(options: TweenOptions): Tween {
    for (const tween of this.tweens) if (!tween.running) this.tweens.delete(tween);
    const tween = new Tween(options);
    this.tweens.add(tween);
    return tween;
  }

  /** The answer is dropped, and the awaiting code never goes on, once the owner is released or the call abandoned. */
  own<T>(promise: Promise<T>): Promise<T> {
    const era = this.era;
    return new Promise((resolve, reject) => {
      promise.then(
        (answer) => era === this.era && !isAbandoned(answer) && resolve(answer),
        (error: unknown) => era === this.era && reject(error),
      );
    });
  }

  /**
   * The guard against a second tap: does nothing while earlier work under the same key is unfinished, however long that
   * takes. A release lifts it.
   */
  async oneAtATime(work: () => Promise<unknown>, key: unknown = this): Promise<void> {
    if (this.underWay.has(key)) return;
    const era = this.era;
    this.underWay.add(key);
    try {
      await work();
    } finally {
      if (era === this.era) this.underWay.delete(key);
    }
  }

  /** Returns the way to withdraw the clean-up. */
  onRelease(cleanup: () => void): () => void {
    this.cleanups.add(cleanup);
    return () => this.cleanups.delete(cleanup);
  }

  /** Ends everything taken so far. The owner can be used again afterwards. */
  release(): void {
    this.era++;
    this.underWay.clear();
    clock.clearAll(this);
    for (const emitter of this.emitters) emitter.offAll(this);
    this.emitters.clear();
    for (const tween of this.tweens) tween.cancel();
    this.tweens.clear();
    const cleanups = this.cleanups;
    this.cleanups = new Set();
    for (const cleanup of cleanups) cleanup();
  }
}

function isAbandoned(answer: unknown): boolean {
  return typeof answer === 'object' && answer !== null && 'abandoned' in answer && answer.abandoned === true;
}
