// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { clock } from '#engine/clock.ts';
import { GameKind } from '#protocol/kinds.ts';
import '#ui/dialogs/screens.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import './screens.ts';

// The fake timers must be in place before the dialogs start their countdowns.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('an offer and a countdown box have run out after a trip to the background', () => {
  const [answer, overCallBack] = [vi.fn(), vi.fn()];
  uicenter.show('GoAgainApply', UILayer.dialog, { data: { name: '听雨', gameKind: GameKind.go, answer } });
  uicenter.createWaitBox('申请裁判', 30, { overCallBack });

  // 60 s go by during the pause, twice the box's 30. The 100 ms after `resume` let both countdowns
  // notice that their time is over.
  clock.pause();
  vi.advanceTimersByTime(60_000);
  clock.resume();
  vi.advanceTimersByTime(100);

  // One refusal exactly, and neither dialog may be left open.
  expect(answer.mock.calls).toEqual([[false]]);
  expect(overCallBack).toHaveBeenCalledOnce();
  expect(uicenter.open).toEqual([]);
});
