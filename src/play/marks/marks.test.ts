/*
 * Checks how `teachMark` hands out letters and numbers after erasing, loading and undoing.
 */
import { beforeEach, expect, test } from 'vitest';
import { EOptionType, MarkType } from './model.ts';
import { teachMark } from './teach-mark.ts';

/**
 * No tag lies at 0, 0 in these tests, so each call takes a new letter from the sequence.
 */
const letters = (count: number) => Array.from({ length: count }, () => teachMark.getNextLetter(0, 0));

// All tests share one `teachMark`, so its sequences must start afresh.
beforeEach(() => teachMark.clearMarks());

test('erased letters come back smallest first, a point keeps its own, and they end at Z', () => {
  letters(3);
  teachMark.eraseLetter('C');
  teachMark.eraseLetter('A');
  expect(letters(3)).toEqual(['A', 'C', 'D']);
  teachMark.place({ x: 1, y: 1, type: MarkType.LETTER, markName: 'B' });
  expect(teachMark.getNextLetter(1, 1)).toBe('B');
  // "D" was the last letter given, so 22 remain, "E" to "Z", and the 23rd call gets nothing.
  expect(letters(23).slice(-2)).toEqual(['Z', undefined]);
});

test('numbering resumes in the gaps of loaded marks, and an undo never frees a number in use', () => {
  for (const markName of ['1', '2', '4']) teachMark.countMark({ type: EOptionType.NUMBER, markName });
  teachMark.setEraseList();
  expect([teachMark.getNextNumber(0, 0), teachMark.getNextNumber(0, 0)]).toEqual([3, 5]);
  // The undo restores the state before 5 was given: highest 4 and no gaps. So 5 comes again, and
  // the loaded 4 stays taken.
  teachMark.resetNumber();
  expect(teachMark.getNextNumber(0, 0)).toBe(5);
});
