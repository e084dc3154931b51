/*
 * Exercises the clock, emitter, observable fields, loader and owner together, on fake time that
 * moves only when a test advances it. The clock is one object shared by the whole module, so a
 * test that pauses it must also resume it, or timers in later tests would never run.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { clock } from './clock.ts';
import { Emitter } from './emitter.ts';
import { loader } from './loader.ts';
import { observable } from './observable.ts';
import { Owner } from './owner.ts';

class Counter {
  @observable count = 0;
  @observable other = 0;
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('holds timers and tweens still while the clock is paused', () => {
  const owner = new Owner();
  const done = vi.fn();
  let value = 0;
  owner.after(1000, done);
  owner.tween({ duration: 1000, to: 100, onUpdate: (next) => (value = next), onComplete: done });
  vi.advanceTimersByTime(400);
  clock.pause();
  vi.advanceTimersByTime(60_000);
  // Precision -1 accepts a difference below 5, as a tween moves in frames. 400 of 1000 ms should
  // give about 40 of 100.
  expect(value).toBeCloseTo(40, -1);
  clock.resume();
  // 400 + 599 = 999 ms on the clock; the minute spent paused does not count.
  vi.advanceTimersByTime(599);
  expect(done).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  // `done` serves both the timer and the tween, hence two calls.
  expect([value, done.mock.calls.length]).toEqual([100, 2]);
});

it('counts one caller and handler once, and skips a handler removed during the event', () => {
  const emitter = new Emitter<{ move: [step: number] }>();
  const [first, second] = [new Owner(), new Owner()];
  const heard = vi.fn(() => second.release());
  first.listen(emitter, 'move', heard);
  first.listen(emitter, 'move', heard);
  second.listen(emitter, 'move', heard);
  // The repeated registration counts once, and that first call releases `second` before its turn,
  // so one call remains.
  emitter.event('move', 7);
  expect(heard.mock.calls).toEqual([[7]]);
});

it('runs a watcher inside the setter, for what it reads but not for what its action reads', () => {
  const owner = new Owner();
  const counter = new Counter();
  const seen: number[] = [];
  owner.watch(
    () => counter.count,
    (count) => seen.push(count + counter.other),
    { skipFirst: true },
  );
  counter.count = 1;
  // `other` was read only by the action, so this runs nothing. The single entry is 1 + 0, from the
  // line before.
  counter.other = 10;
  owner.release();
  counter.count = 2;
  expect(seen).toEqual([1]);
});

it('drops an abandoned answer', async () => {
  const went = vi.fn();
  void new Owner().own(Promise.resolve({ ok: false, abandoned: true })).then(went);
  await vi.advanceTimersByTimeAsync(0);
  expect(went).not.toHaveBeenCalled();
});

it('finishes a batch that has a failed item, and says so', async () => {
  const progress: number[] = [];
  const items = [() => Promise.reject(new Error('gone')), () => Promise.resolve()];
  expect(await loader.batch(items, (share) => progress.push(share))).toBe(false);
  expect(progress).toEqual([0.5, 1]);
});

it('waits only so long for a font whose request hangs', async () => {
  vi.stubGlobal('document', { fonts: { load: () => new Promise(() => {}) } });
  const batch = loader.batch([() => loader.font('Brush', '胜')]);
  // `font` has already read `document` by now, because a batch starts its items at once, so the
  // stub can go.
  vi.unstubAllGlobals();
  // The font request never settles, so the loader's own limit of 5000 ms has to reject it.
  await vi.advanceTimersByTimeAsync(5000);
  expect(await batch).toBe(false);
});
