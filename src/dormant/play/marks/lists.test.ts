/*
 * Runs cutting, regrouping and picking in a row, the way the three functions are meant to be
 * chained.
 */
import { expect, test } from 'vitest';
import { MarkType } from '#play/marks/model.ts';
import { cutOffMarkMap, parseMarkJosn, transformMarkStepToPos } from './lists.ts';

test('the marks in effect within a step are the latest of each point', () => {
  const mark = (cmd: string, step: number, count: number) => ({
    markName: null,
    type: MarkType.FORK,
    cmd,
    step,
    count,
  });
  const steps = new Map([
    [1, [mark('a', 1, 1), mark('b', 1, 2)]],
    [2, [mark('a', 2, 1), mark('b', 2, 2)]],
    [3, [mark('c', 3, 1)]],
  ]);
  // The second mark of step 2 is cut, so 'b' falls back to step 1; step 3 drops out whole.
  expect(parseMarkJosn(transformMarkStepToPos(cutOffMarkMap(steps, 2, 1)))).toEqual([mark('a', 2, 1), mark('b', 1, 2)]);
});
