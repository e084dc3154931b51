// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ServerColor } from '#protocol/game.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';
import { readLine } from '../line.ts';
import { MovePicker } from './move-picker.ts';

/**
 * White's 23 jumps 18 to land on 12, then 8 to land on 3, the far row, where it is crowned.
 */
const DOUBLE_CAPTURE = '[FEN "W:W23,50:B8,18,35"]';

/**
 * Leaving out `mayPlayAtOnce` passes undefined, so the picker's own default applies and an only
 * move is played at the first tap.
 */
function setUp(record: string, rules: Parameters<typeof readLine>[1] = {}, mayPlayAtOnce?: () => boolean) {
  const picker = new MovePicker(mayPlayAtOnce);
  const { board } = picker;
  // The mock only records the move text; the board changes when a test calls `show` with a longer
  // record, as it would on the server's echo.
  const play = vi.fn();
  const show = (text: string, canMove = true) =>
    picker.follow({ line: readLine(text, rules), bottom: ServerColor.White, canMove, play });
  const tap = (...squares: number[]) => {
    for (const square of squares) board.onTouch(board.locate(board.toGrid(square)));
  };
  // Gives names such as "WP12". They are sorted as strings, so "BP35" comes before "BP8".
  const pieces = () => board.pieces.map(({ kind, point }) => CK_PIECE[kind] + board.nameOf(point)).sort();
  show(record);
  return { picker, board, play, show, tap, pieces };
}

// Legs and slides run on timers, so a test decides how far a capture has come by advancing the
// clock.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('shows a capture leg by leg, crowns on landing, and takes it back at once', () => {
  const { show, pieces } = setUp(DOUBLE_CAPTURE);
  const before = pieces();
  show(`${DOUBLE_CAPTURE} 1. 23x12x3`);
  expect(pieces()).toEqual(['BP35', 'BP8', 'WP12', 'WP50']);
  // The second leg starts `LEG_MS` (300) after the first, so at 320 the man on 8 is gone and the
  // piece heads for 3, but it stays a man until its slide ends.
  vi.advanceTimersByTime(320);
  expect(pieces()).toEqual(['BP35', 'WP3', 'WP50']);
  vi.advanceTimersByTime(250);
  expect(pieces()).toEqual(['BP35', 'WK3', 'WP50']);
  show(DOUBLE_CAPTURE);
  expect(pieces()).toEqual(before);
});

it('finishes a capture that the next move interrupts', () => {
  const { show, pieces } = setUp(DOUBLE_CAPTURE);
  show(`${DOUBLE_CAPTURE} 1. 23x12x3`);
  // The capture is already in the board's record, so `play` redraws the finished position, crown
  // included, before it slides 35 to 40.
  show(`${DOUBLE_CAPTURE} 1. 23x12x3 35-40`);
  vi.advanceTimersByTime(1000);
  expect(pieces()).toEqual(['BP40', 'WK3', 'WP50']);
});

it('keeps a selection and a choice of routes while the line stands, and drops them with the turn', () => {
  // The king's captures lead round to 31 again, so a second tap on 31 is a tap on the target, and
  // more than one route fits it.
  const record = '[FEN "W:WK31:B13,23,24,27,32,33,36,37"]';
  const { picker, play, show, tap } = setUp(record);
  tap(31);
  show(record);
  tap(31);
  // The same line with `canMove` still true makes `follow` return early, which keeps the open
  // choice.
  show(record);
  const second = picker.routes[1]?.cmd;
  picker.moreSelect(1);
  expect(play.mock.calls).toEqual([[second]]);
  tap(31, 31);
  show(record, false);
  expect(picker.routes).toEqual([]);
});

// The capture 28x19 is forced, so it is the only move on offer. While `isMoving` holds, the second
// tap falls back to showing the target 19.
it('plays the only move of a position at the first tap, but not again before its echo', () => {
  let isMoving = false;
  const { board, play, tap } = setUp('[FEN "W:W28,45:B23"]', {}, () => !isMoving);
  tap(28);
  isMoving = true;
  tap(28);
  expect([play.mock.calls, board.targets]).toEqual([[['28x19']], [board.toGrid(19)]]);
});

it('marks the last move, the one before it when the player takes back, and none when a review steps back', () => {
  const { board, show } = setUp('1. 32-28 19-23 2. 28x19 14x23');
  const marked = () => board.lastMove && board.nameOf(board.lastMove.to);
  // The index doubles as the flag: 0 keeps `canMove` true, as for a player who takes back, and 1
  // makes it false, as in a review.
  const shown = ['1. 32-28 19-23', '1. 32-28'].map((record, reviewing) => {
    show(record, !reviewing);
    return marked();
  });
  expect(shown).toEqual(['23', undefined]);
});

it('takes the marks off at the end, and marks the last move again for the review', () => {
  const { picker, board } = setUp('1. 32-28');
  const view = { line: readLine('1. 32-28'), bottom: ServerColor.White, canMove: false, play: () => false };
  // The line stays the same throughout. The end clears the mark, and leaving the end resets the
  // board, so that the line is laid out and marked anew.
  const marked = [true, false].map((isEnd) => {
    picker.follow({ ...view, isEnd });
    return !!board.lastMove;
  });
  expect(marked).toEqual([false, true]);
});

it('takes a tap beyond the squares as one on nothing', () => {
  const { board, tap } = setUp(DOUBLE_CAPTURE);
  // A piece is picked up first, so that the tap outside has a selection to drop.
  tap(50);
  board.onTouch({ x: 2, y: 2 });
  expect(board.selected).toBeUndefined();
});

it('lets an examinee break a capture off, and shows him no targets', () => {
  const { board, play, tap } = setUp(DOUBLE_CAPTURE, { isExam: true });
  // 12 is only the first landing square; under exam rules the capture may stop there, and the text
  // sent is "23x12".
  tap(23, 12);
  expect([board.hidesTargets, play.mock.calls]).toEqual([true, [['23x12']]]);
});
