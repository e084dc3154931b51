/*
 * Pins down the capture, ko, suicide and handicap rules of FGoBoard on small drawn positions and
 * empty boards.
 */
import { expect, it } from 'vitest';
import { FGoBoard } from './board.ts';
import { GoColor } from './model.ts';

/**
 * O becomes -1, a dot 0 and X 1.
 */
const drawn = (...rows: string[]) => new FGoBoard(rows.map((row) => [...row].map((mark) => 'O.X'.indexOf(mark) - 1)));

it('records a ko, which only the option enforces', () => {
  const before = drawn('.XO.', 'XO.O', '.XO.');
  const after = before.move(2, 1, GoColor.BLACK);
  expect(after.diff(before)?.join(' ')).toBe('1,1 2,1');
  expect([before.captures.black, after.captures.black]).toEqual([0, 1]);
  expect(after.canMove(1, 1, GoColor.WHITE)).toBe(true);
  expect(() => after.makeMove(-1, [1, 1], { preventKo: true })).toThrow('Ko prevented');
  // A move elsewhere has replaced the ko, so the same retake is now an ordinary capture.
  expect(after.move(0, 0, GoColor.BLACK).analyzeMove(-1, [1, 1])).toMatchObject({ ko: false, capturing: true });
});

it('captures before it tests for suicide, and counts a chain once', () => {
  const after = drawn('.OX', 'OOX', 'XX.').move(0, 0, GoColor.BLACK);
  expect(after.boardToString()).toBe('202002220');
  // The three white stones touch the new stone on two sides but form one chain, hence 3 and not 6.
  expect(after.captures).toEqual({ black: 3, white: 0 });
  expect(after.koInfo.sign).toBe(0);
});

it('removes a suicide and refuses it as a move', () => {
  const board = drawn('.XO', 'OO.', '...');
  expect(board.move(0, 0, GoColor.BLACK).captures).toEqual({ black: 0, white: 2 });
  // In turn a suicide, an occupied point and a vertex off the board.
  expect([0, 1, 3].map((x) => board.canMove(x, 0, GoColor.BLACK))).toEqual([false, false, false]);
});

// Seven lines take four stones even when five are asked for, as that size has no middle line.
it.each([
  [19, 5, 'D4 Q16 Q4 D16 K10'],
  [19, 7, 'D4 Q16 Q4 D16 D10 Q10 K10'],
  [19, 8, 'D4 Q16 Q4 D16 D10 Q10 K16 K4'],
  [7, 5, 'C3 E5 E3 C5'],
])('places a handicap on %i lines with %i stones', (size, count, texts) => {
  const board = FGoBoard.fromDimensions(size);
  expect(board.getHandicapPlacement(count)).toEqual(texts.split(' ').map((text) => board.parseVertex(text)));
});
