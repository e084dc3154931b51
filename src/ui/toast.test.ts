// @vitest-environment happy-dom
import { act } from 'preact/test-utils';
import { expect, it, onTestFinished, vi } from 'vitest';
import { mountStage } from './root.tsx';
import { Toast } from './toast.ts';

it('shows each flash on the stage for its own three seconds', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const stage = document.createElement('div');
  await act(() => mountStage(stage));
  const shownAfter = async (ms: number) => {
    await act(() => void vi.advanceTimersByTime(ms));
    return Array.from(stage.querySelectorAll('[role=status]'), (flash) => flash.textContent);
  };
  Toast.show('甲');
  expect(await shownAfter(2000)).toEqual(['甲']);
  // The second flash starts at 2000 ms, so the reads below fall at 2900, 3100 and 5100 ms, around
  // the ends at 3000 and 5000. Showing one flash must neither prolong nor cut short the time of
  // another.
  Toast.show('乙');
  expect(await shownAfter(900)).toEqual(['甲', '乙']);
  expect(await shownAfter(200)).toEqual(['乙']);
  expect(await shownAfter(2000)).toEqual([]);
});
