// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { switches } from '#core/storage/switches.ts';
import { Owner } from '#engine/owner.ts';
import { EGong, ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { CELL_COLOR, SUDOKU_NUM_COLOR, TOUCH_TYPE } from '#rules/sudoku/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISudokuBoard } from './board.ts';
import type { MatchRef } from './match-store.ts';
import { FSudokuPlayControl } from './play-control.ts';
import { ReviewStepper } from './review-stepper.ts';

/**
 * A given 1 in the top-left cell of a 4×4 board and 15 blanks.
 */
const PUZZLE = '1000'.padEnd(16, '0');
const TOOL_KEYS: Partial<Record<string, TOUCH_TYPE>> = {
  fill: TOUCH_TYPE.FILL_NUMBER,
  note: TOUCH_TYPE.FILL_RECORD,
  clear: TOUCH_TYPE.FILL_CLEAR,
  hint: TOUCH_TYPE.FILL_TIP,
};

/**
 * The order matters: `initGameBoard` builds the grid that `initBoard` lays the puzzle out on, and
 * it leaves the board locked, so `canPlay` is set after it.
 */
function open(game?: MatchRef, { puzzle = PUZZLE, gong = EGong.Four, mode = ESpecialMode.Normal } = {}) {
  const board = new UISudokuBoard();
  const control = new FSudokuPlayControl(board, game);
  const { input } = board;
  board.initGameBoard(gong, mode);
  control.initBoard(puzzle);
  board.canPlay = true;
  // Both callbacks pass only the cell: `fill` reads the digit that the input has just drawn, and
  // `erase` reads the old one, which must still be shown then.
  input.qucikClickPosCall = (cell) => control.fill(cell);
  input.clearCall = (cell) => control.erase(cell);
  /** "a" to "d" touch the cells of the top row, digits are keys, words are tools. */
  const play = (script: string) => {
    for (const step of script.split(' ')) {
      const tool = TOOL_KEYS[step];
      // Any other word gives index -1 and so no cell, which lets "ok" and digits fall through to
      // the last branches.
      const cell = board.cellArray[['a', 'b', 'c', 'd'].indexOf(step)];
      if (tool) input.selectTool(tool);
      else if (cell) input.onTouch(cell);
      else if (step === 'ok') input.confirm();
      else input.selectOptIndex(Number(step));
    }
  };
  /** The top row, with candidates in round and notes in square brackets. */
  const row = () =>
    board.cellArray
      .slice(0, 4)
      .map(({ number, cacheStr, noteArray }) => {
        const notes = noteArray.map((on, place) => (on ? place + 1 : '')).join('');
        // A cell with candidates has `number` 0, so its `cacheStr` is tried next, then its notes.
        return number || (cacheStr && `(${cacheStr})`) || (notes && `[${notes}]`) || '.';
      })
      .join('');
  return { board, control, input, play, row, moves: () => control.totalMoveList.join() };
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  // The switches outlive a test and `open` configures its input from them, so the cache is emptied
  // before they are read from it again.
  DCache.clear();
  switches.sudoku.setFromCache();
});

// Each case gives a script, the top row it leaves and the whole history. An entry holds the old
// digit, the new digit, x, y and the kind: "2010C" clears a 2 at x 1, y 0. Notes and added
// candidates leave no entry, and a candidate that is committed is recorded with old digit 0, as in
// "0310N,0210N".
test.each([
  ['a cell first', 'b 2 c 3', '123.', '0210N,0320N'],
  ['a digit first', '2 b c a', '122.', '0210N,0220N'],
  ['the order is chosen afresh', '2 b 2 c 3', '123.', '0210N,0320N'],
  ['a second touch clears', 'b 2 b', '1...', '0210N,2010C'],
  ['the same digit clears', 'b 2 2', '1...', '0210N,2010C'],
  ['other digits become candidates', 'b 2 3 4', '1(234)..', '0210N'],
  ['a candidate again commits it', '3 b 2 b b', '12..', '0310N,0210N'],
  ['the clear key spares candidates and givens', 'b 2 3 clear a clear', '1(23)..', '0210N'],
  ['the clear key acts at once on a selected cell', 'b 2 clear 3', '13..', '0210N,2010C,0310N'],
  ['the clear tool drops the digit key', '2 b c clear b fill d', '1.2.', '0210N,0220N,2010C'],
  ['notes toggle, and clear', 'note b 2 3 2 c 4 clear', '1[3]..', ''],
  ['a digit tidies the notes in range', 'note b 2 3 fill c 2', '1[3]2.', '0220N'],
])('%s', (_, script, shown, recorded) => {
  const { play, row, moves } = open();
  play(script);
  expect([row(), moves()]).toEqual([shown, recorded]);
});

test('a duel leaves filled cells alone, and a locked board takes nothing', () => {
  const { board, play, row } = open();
  board.isPK = true;
  // Tries both orders: with b selected, 2 and 3 change nothing once it is filled; the next b only
  // drops the selection, and then 3 as the chosen digit is refused too.
  play('b 2 2 3 b 3 b 3');
  board.canPlay = false;
  play('c 4');
  expect(row()).toBe('12..');
});

test('the hint tool chooses and drops empty cells', () => {
  const { input, play, moves } = open();
  const chosen: unknown[] = [];
  input.tipClickCall = (cell) => chosen.push(cell?.index);
  // The given in a is not reported, and the digit key does nothing under this tool.
  play('hint a b 2 b');
  expect([chosen, moves()]).toEqual([[1, undefined], '']);
});

test('changed settings drop the selection and apply at once', () => {
  const { board, play, row } = open();
  const owner = new Owner();
  board.followSettings(owner);
  play('b');
  switches.sudoku.setOptType(1);
  // The earlier choice of b is gone and digits now come first, so b takes nothing and the 2 lands
  // in c.
  play('b 2 c');
  switches.sudoku.setIsNeed(0);
  // The 3 waits in b until the touch on d replaces it, so "ok" commits d alone.
  play('3 b d');
  expect(row()).toBe('1.2.');
  play('ok');
  expect(row()).toBe('1.23');
  owner.release();
});

test('undo and clear-all go into the timed history', () => {
  vi.useFakeTimers();
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const { control, play, row, moves } = open();
  control.initMoveTime();
  vi.advanceTimersByTime(2300);
  play('b 2 c 3');
  // `cancelMoveList` changes only the lists; the board follows when its entry is played.
  control.showEntry(control.cancelMoveList() ?? '');
  expect(row()).toBe('12..');
  control.allClear();
  expect(control.cancelMoveList()).toBeUndefined();
  // The first move carries the 2300 ms since `initMoveTime`; the later entries follow at the same
  // fake instant and get no time.
  expect([row(), moves()]).toEqual(['1...', '0210NT2300,0320N,3020C,0000A']);
  expect(toast).toHaveBeenCalledExactlyOnceWith('无可撤销步数');
  expect(localStorage).toHaveLength(0);
});

test('a match is restored with the notes made after a clear-all', () => {
  const before = open({ gameId: 7 });
  before.play('b 2');
  before.control.allClear();
  before.play('c 3 note d 4');
  const after = open({ gameId: 7 });
  // Replaying the history saves notes as it goes, so the stored note in d survives only because
  // `loadLocal` reads it beforehand. The undo list starts after the clear-all.
  after.control.loadLocal();
  expect([after.row(), after.control.moveList]).toEqual(['1.3[4]', ['0320N']]);
});

test.each([
  [true, '1[2]2.', false],
  [false, '1.2.', true],
])('without help (%s), notes are not tidied and no range is marked', (isUnaided, notes, hasRange) => {
  const { board, play, row } = open();
  board.isUnaided = isUnaided;
  // c stays selected after its digit is written, which is what marks a range.
  play('note b 2 fill c 2');
  const marks = board.cellArray.some((cell) => board.backgroundOf(cell) === CELL_COLOR.RANGE);
  expect([row(), marks]).toEqual([notes, hasRange]);
});

test('the conjoined board takes progress in the long form and is full without its corners', () => {
  const { board, control } = open(undefined, {
    puzzle: '0'.repeat(162),
    gong: EGong.Special,
    mode: ESpecialMode.NineConjoined,
  });
  // Two sudokus of 81 characters each; the last character belongs to the cell at 11, 11. Red is
  // painted after blue and replaces its 1 there.
  control.refreshBoard({ bmoveList: '1'.repeat(162), wmoveList: '2'.padStart(162, '0') });
  expect(board.cellAt(11, 11)).toMatchObject({ number: 2, color: SUDOKU_NUM_COLOR.RED });
  // The board is 12 cells wide, hence 144 digits; the cut-off corners hold 0 but do not count as
  // blanks.
  expect([board.checkWinEnd(), board.getBoardNum().length]).toEqual([true, 144]);
  control.showEntry('20bbC');
  expect(board.checkWinEnd()).toBe(false);
});

test('a review opens on the last record and steps within its ends', () => {
  const { board, row } = open();
  const stepper = new ReviewStepper(board);
  stepper.setReviewData(PUZZLE, '0210N,0000A,0320NT9,0430N,3020C');
  // Step n shows the board after n entries: step 2 is bare after the clear-all, -1 gives the
  // puzzle and 9 the end.
  const rows = [stepper.curStep, 4, 2, 1, -1, 9].map((step) => {
    stepper.transStep(step);
    return row();
  });
  expect(rows).toEqual(['1..4', '1.34', '1...', '12..', '1...', '1..4']);
});
