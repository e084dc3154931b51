/*
 * Checks that the clock tells a sleeping machine or a changed system time from time that has
 * really passed. Fake timers stand in for the system's, so a leap can be made between two beats.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ServerClock } from './clock.ts';

const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ['slept for an hour', 60 * MINUTE],
  ['had its clock set back', -60 * MINUTE],
])('after the machine has %s, what was to wait a minute waits for the rest of it', (_, leap) => {
  const clock = new ServerClock((error) => expect.unreachable(String(error)));
  const [waited, dated, leapt] = [vi.fn(), vi.fn(), vi.fn()];
  clock.after(MINUTE, waited);
  clock.at(clock.now() + MINUTE, dated);
  clock.onLeap(leapt);
  vi.advanceTimersByTime(MINUTE / 2);
  // Moves the date without running any timers, as a sleep does.
  vi.setSystemTime(Date.now() + leap);
  // 58 seconds awake: the plain minute is not over, but the dated one is if the leap went forward.
  vi.advanceTimersByTime(MINUTE / 2 - 2000);
  expect([waited, dated, leapt].map(({ mock }) => mock.calls.length)).toEqual([0, Number(leap > 0), 1]);
  // Now 62 seconds awake, so the plain timer has run, and only once.
  vi.advanceTimersByTime(4000);
  expect(waited).toHaveBeenCalledOnce();
  expect(Math.round(clock.awake() / MINUTE)).toBe(Math.round((Date.now() - leap) / MINUTE));
  clock.stop();
  expect(vi.getTimerCount()).toBe(0);
});

test('a quiet hour is no sleep', () => {
  const clock = new ServerClock((error) => expect.unreachable(String(error)));
  const start = clock.awake();
  // The regular beats keep each silence short, so the whole hour counts as awake.
  vi.advanceTimersByTime(60 * MINUTE);
  expect(clock.awake() - start).toBe(60 * MINUTE);
  clock.stop();
});
