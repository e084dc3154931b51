/*
 * Runs the timers on a fake clock, so that each advance yields exact ticks, and compares the
 * reported seconds with hand-counted ones. Each test gets a new owner and timer; releasing the
 * owner stops its loops before real time returns.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import { setServerTime } from './time.ts';
import { FTimer } from './timer.ts';

let owner: Owner;
let timer: FTimer;

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  owner = new Owner();
  timer = new FTimer(owner);
});

afterEach(() => {
  owner.release();
  vi.useRealTimers();
});

it('counts down to its target, leaving out a pause', () => {
  const seen: number[] = [];
  const reached = vi.fn();
  timer.initTimer(3, 0, 1000, (seconds) => seen.push(seconds), reached);
  vi.advanceTimersByTime(1000);
  timer.pauseTimer();
  vi.advanceTimersByTime(3000);
  // Ignored, since the timer already stands. Were the pause's start moved here, resuming would
  // take out 2 s instead of all 5.
  timer.pauseTimer();
  vi.advanceTimersByTime(2000);
  expect(timer.getDuration()).toBe(1);
  timer.resumeTime();
  vi.advanceTimersByTime(10_000);
  expect(seen).toEqual([2, 1, 0]);
  expect(reached.mock.calls).toEqual([[0, 0]]);
});

// Elapsed time comes from the page's own clock, which a changed system time does not move.
it.each([-3_600_000, 3_600_000])('runs on evenly when the phone’s clock is set by %i ms', (ms) => {
  const seen: number[] = [];
  timer.initTimer(10, 0, 1000, (seconds) => seen.push(seconds));
  vi.advanceTimersByTime(1000);
  vi.setSystemTime(Date.now() + ms);
  vi.advanceTimersByTime(2000);
  expect(seen).toEqual([9, 8, 7]);
});

it('counts a sleep once the server’s time tells of it, but no delay of a frame, and ends with its owner', () => {
  const seen: number[] = [];
  const serverTime = Date.now();
  setServerTime(serverTime);
  timer.initTimer(0, undefined, 1000, (seconds) => seen.push(seconds));
  const later = new FTimer(owner);
  // How far the server's time is ahead of the seconds run. The first 60,000 is a sleep, so the
  // third reading is 3 + 60 = 63. The -5000 and 55,000 stand for late messages and take nothing
  // back; the last 60,000 is already counted.
  for (const missed of [-5000, 0, 60_000, 55_000, 60_000]) {
    if (seen.length === 2) {
      vi.setSystemTime(Date.now() + 60_000);
      // Begun before the server has told of the sleep, but after it.
      later.initTimer(0);
    }
    setServerTime(serverTime + seen.length * 1000 + missed);
    vi.advanceTimersByTime(1000);
  }
  expect(later.getRecordTimeBySecond()).toBe(3);
  owner.release();
  vi.advanceTimersByTime(5000);
  expect(seen).toEqual([1, 2, 63, 64, 65]);
});

// The timer stops itself before it calls the handler; stopping afterwards would clear the loop
// just begun.
it('can be started again from its target handler', () => {
  const second = vi.fn();
  timer.initTimer(1, 0, 1000, undefined, () => timer.initTimer(1, 0, 1000, undefined, second));
  vi.advanceTimersByTime(2000);
  expect(second).toHaveBeenCalledOnce();
});

it('counts ticks down and ends one interval after zero', () => {
  const seen: unknown[] = [];
  timer.initCountTimer(
    1000,
    3,
    () => seen.push('end'),
    (left) => seen.push(left),
  );
  vi.advanceTimersByTime(3000);
  expect(seen).toEqual([2, 1, 0]);
  vi.advanceTimersByTime(5000);
  expect([seen, timer.countTimeIsRun()]).toEqual([[2, 1, 0, 'end'], false]);
});
