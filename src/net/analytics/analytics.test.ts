// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { LHttpAPI } from '../http/api.ts';
import { failure } from '../http/result.ts';
import { credentials } from '../session/credentials.ts';
import { calculate } from './analytics.ts';

it('posts counts a moment later or on leaving the app, but never under another login', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const post = vi.spyOn(LHttpAPI, 'sendClickBehavior').mockResolvedValue(failure());
  const posted = () => post.mock.calls.flat();

  calculate.sendEvent('home_go');
  expect(posted()).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(posted()).toEqual(['home_go']);

  calculate.sendEvent('home_chess');
  credentials.era++;
  calculate.sendEvent('home_sudoku');
  stageBus.event(UI_EVENT.UI_ENTER_GROUND, 0);
  expect(posted()).toEqual(['home_go', 'home_sudoku']);
});
