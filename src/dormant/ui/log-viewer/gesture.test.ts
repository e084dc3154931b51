// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { LogUI } from '#ui/log-viewer/log-viewer.tsx';
import { addLogUIEvent } from './gesture.ts';

it('opens the log viewer at the sixth quick tap in a row', () => {
  vi.useFakeTimers();
  const show = vi.spyOn(LogUI, 'show').mockReturnValue();
  const tap = (times: number, gap: number) => {
    for (let count = 0; count < times; count++) {
      vi.advanceTimersByTime(gap);
      document.body.click();
    }
  };
  addLogUIEvent();
  // A gap of 200 ms is not below the limit, so these eight taps leave the count at 0.
  tap(8, 200);
  tap(4, 199);
  expect(show).not.toHaveBeenCalled();
  // The fifth quick gap, which makes six taps with the last slow one.
  tap(1, 199);
  expect(show).toHaveBeenCalledOnce();
});
