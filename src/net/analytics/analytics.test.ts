// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { LHttpAPI } from '../http/api.ts';
import { failure } from '../http/result.ts';
import { calculate } from './analytics.ts';

it('posts a count at once, so that a logout or a reload loses none', () => {
  const post = vi.spyOn(LHttpAPI, 'sendClickBehavior').mockResolvedValue(failure());
  calculate.sendEvent('home_go');
  expect(post.mock.calls).toEqual([['home_go']]);
});
