// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { DateWheels } from './date-wheels.ts';

// Each row names a start date, the wheel to turn, the slots it turns by and the text expected
// afterwards.
it.each([
  ['opens on today', [2024, 3, 31], 'day', 0, '2024-3-31'],
  ['a shorter month wraps the day', [2024, 3, 31], 'month', 1, '2024-4-1'],
  ['December is followed by January', [2024, 12, 5], 'month', 1, '2024-1-5'],
  ['the first day is preceded by the last', [2024, 2, 1], 'day', -1, '2024-2-29'],
  ['this year is followed by 1900, no leap year', [2024, 2, 29], 'year', 1, '1900-2-1'],
  ['2000 is a leap year', [2024, 2, 29], 'year', -24, '2000-2-29'],
] as const)('%s', (_, [year, month, day], wheel, slots, text) => {
  // The table counts months from 1, Date from 0.
  const wheels = new DateWheels(new Date(year, month - 1, day));
  wheels[wheel].turn(slots);
  expect(wheels.text).toBe(text);
  // `parseInt` drops the unit, so a label such as 31日 must show the same day as the text.
  expect(`${Number.parseInt(wheels.day.textAt(wheels.day.place) ?? '', 10)}`).toBe(text.split('-')[2]);
});
