// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '../http/api.ts';
import { failure } from '../http/result.ts';
import { calculate } from './analytics.ts';

it('posts each count once what was tapped has been answered', () => {
  vi.useFakeTimers();
  const post = vi.spyOn(LHttpAPI, 'sendClickBehavior').mockResolvedValue(failure());
  calculate.sendEvent('home_go');
  calculate.sendEvent('home_match');
  expect(post).not.toHaveBeenCalled();
  vi.advanceTimersByTime(300);
  expect(post.mock.calls).toEqual([['home_go'], ['home_match']]);
  vi.useRealTimers();
});
