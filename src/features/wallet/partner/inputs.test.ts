// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest';
import { DateRange } from './date-range.ts';
import { tidyAmount } from './dialogs.tsx';

test.each([
  ['12.345', 200, '12.34'],
  ['1.2.', 200, '1.2'],
  ['05', 200, '5'],
  ['.', 200, ''],
  ['25', 20.5, '20.5'],
  ['30', 20.5, '30'],
  ['150.05', 200, '150.05'],
])('typing %s with %d to withdraw leaves %s', (keys, most, left) => {
  // Each key is added to the already tidied text, as in the field. For "150.05" the step "150.0"
  // has to survive unchanged.
  expect([...keys].reduce((text, key) => tidyAmount(text + key, most), '')).toBe(left);
});

test('a range reaches 182 days back and to the end of today, and never runs backwards', () => {
  // Months count from zero, so this is noon on 1 October.
  vi.useFakeTimers({ now: new Date(2026, 9, 1, 12) });
  onTestFinished(() => void vi.useRealTimers());
  const range = new DateRange();
  expect(range.choose('start', '2026-10-2')).toBe('请选择小于当前时间的时间段');
  // 1 April lies 183 whole days back and is refused; 2 April lies 182 back and passes.
  expect(range.choose('end', '2026-4-1')).toBe('仅限查询近半年售卡记录');
  expect(range.choose('end', '2026-4-2')).toBeUndefined();
  expect(range.choose('start', '2026-4-3')).toBe('开始时间要小于结束时间');
  expect(range.start).toBeUndefined();
  // The end moves first, since a start after the old end would be refused.
  range.choose('end', '2026-10-1');
  range.choose('start', '2026-10-1');
  expect([range.start?.time, range.end?.time]).toEqual([+new Date(2026, 9, 1), +new Date(2026, 9, 1, 23, 59, 59)]);
});
