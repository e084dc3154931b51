// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '../http/api.ts';
import { failure } from '../http/result.ts';
import { calculate } from './analytics.ts';

it('posts each count once the tap has been answered, and the rest as the page closes', async () => {
  // Faked before the first count, so that its wait runs on the test's clock.
  vi.useFakeTimers();
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  const post = vi.spyOn(LHttpAPI, 'sendClickBehavior').mockResolvedValue(failure());
  calculate.sendEvent('home_go');
  expect(post).not.toHaveBeenCalled();
  // 400 ms outlast the 300 that `sendEvent` waits.
  await vi.advanceTimersByTimeAsync(400);
  expect(post.mock.calls).toEqual([['home_go']]);
  calculate.sendEvent('home_match');
  hidden.mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  // The clock moves by 0 ms, so it is the hidden page, not the time, that releases 'home_match'.
  await vi.advanceTimersByTimeAsync(0);
  expect(post.mock.calls).toEqual([['home_go'], ['home_match']]);
  vi.useRealTimers();
});
