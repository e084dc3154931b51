// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { lineUpTo } from '#play/model/line.ts';
import { Review } from '#play/screen/review.ts';
import { pointName } from '#play/stones/position.ts';
import { ServerColor } from '#protocol/game.ts';
import { GoColor } from '#rules/go/model.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { uicenter } from '#ui/uicenter.ts';
import { goNotation, readGoLine, sgfOfLine } from '../line.ts';
import { FGoAssist } from '../review/assist.ts';
import { FGoTry } from '../review/try.ts';
import { UIGoBoard } from './go-board.ts';

/**
 * Turns a grid point into local coordinates first, so that a test passes through the same
 * conversion as a real touch.
 */
const tap = (board: UIGoBoard, x: number, y: number) => board.onTouch(board.grid.coordToLocal({ x, y }));

/**
 * Lists stones as `A9:6`, point and move number, row by row from the top; a stone without a number
 * ends in the colon.
 */
const stones = ({ position }: UIGoBoard) =>
  position.stones.map((stone) => `${pointName(stone, position.size)}:${stone.number ?? ''}`).join(' ');

// Black's fourth move on A8 takes White's stone on A9, and Black's sixth is played on A9 again, so
// that point shows 6. The closing pass leaves no last-move mark.
test('a line is drawn over its handicap, with captures, passes and the latest numbers', () => {
  const board = new UIGoBoard();
  const empty = readGoLine('', { bs: 9, ha: 2 });
  expect(empty.turn).toBe(ServerColor.White);
  const line = readGoLine('(;SZ[9]HA[2];W[aa];B[ba];W[];B[ab];W[ee];B[aa];W[])');
  board.showLine(line);
  expect([stones(board), board.position.last]).toEqual(['A9:6 B9:2 A8:4 G7: E5:5 C3:', undefined]);
  expect(board.captureInfo).toEqual({ black: 1, white: 0 });
  // Three moves in, A8 is still empty and White's A9 stands, so the command below captures it.
  const earlier = lineUpTo(line, 3);
  board.showLine(earlier);
  expect(stones(board)).toBe('A9:1 B9:2 G7: C3:');
  expect(sgfOfLine(earlier)).toMatch(/;W\[aa];B\[ba];W\[]\)$/);
  expect(goNotation.play(earlier, { cmd: 'play black a8', s: 4 })?.effect).toBe('capture');
  for (const cmd of ['play black', 'play black k1', 'play red a1']) {
    expect(goNotation.play(earlier, { cmd, s: 4 }), cmd).toBeUndefined();
  }
});

test('a stone is aimed, nudged and confirmed; a refused one leaves nothing behind', async () => {
  const board = new UIGoBoard(9);
  const playCall = vi.fn(() => false);
  board.playCall = playCall;
  // Before `startPlay` a tap aims nothing.
  tap(board, 0, 0);
  expect(board.selectPos).toBeUndefined();
  board.startPlay(GoColor.WHITE);
  tap(board, 0, 0);
  // The aim already stands at the left edge, so this nudge has no effect; the next one moves it
  // down to (0, 1).
  board.moveChoicePos(-1, 0);
  board.moveChoicePos(0, 1);
  expect(playCall).not.toHaveBeenCalled();
  board.confirmChoicePos();
  expect(playCall).toHaveBeenCalledWith(0, 1, GoColor.WHITE);
  // The refusal is dealt with asynchronously, so the cleared aim has to be waited for.
  await vi.waitFor(() => expect([board.pending, board.selectPos]).toEqual([undefined, undefined]));
});

// The trial starts at step 1 and walks on to step 2, where E5 and F4 are tried. A later stone from
// step 2 replaces both, so the line ends as A9, B8, J1.
test('a tried line branches where the player chose, and gives the taps back', () => {
  const told = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue();
  const board = new UIGoBoard(9);
  const trial = new FGoTry(board);
  const line = readGoLine('(;SZ[9];B[aa];W[bb];B[cc];W[dd])');
  const review = new Review(() => [line]);
  review.transStep(1);
  trial.startTryGame({ gameId: 'g', ...review.place });
  trial.transLastStep();
  expect(trial.selectStep).toBe(4);
  trial.transFirstStep();
  trial.transStep(1);
  // A9 already holds the record's first stone, so the player is told and nothing is added.
  tap(board, 0, 0);
  expect(told).toHaveBeenCalledWith('当前位置无法下棋');
  tap(board, 4, 4);
  tap(board, 5, 5);
  trial.transFirstStep();
  // The way back now ends at step 2, where the tried stones branch off, not at the step the trial
  // began with.
  trial.transStep(-1);
  expect(trial.selectStep).toBe(2);
  tap(board, 8, 8);
  trial.transLastStep();
  expect(trial.line?.moves).toEqual(['play black a9', 'play white b8', 'play black j1']);
  // Once the trial is cleared, a tap only aims again instead of playing at once.
  trial.clear();
  board.startPlay(GoColor.BLACK);
  tap(board, 4, 4);
  expect([trial.returnStep, board.selectPos]).toEqual([1, { x: 4, y: 4 }]);
});

test('a line tried from the empty board can go back to it, and follows the last colour over a missing pass', () => {
  const board = new UIGoBoard(9);
  const trial = new FGoTry(board);
  const line = readGoLine('(;SZ[9];B[aa];W[bb];W[cc];B[dd])');
  trial.startTryGame({ gameId: 'g', line, step: 0 });
  trial.transStep(1);
  trial.transFirstStep();
  expect(trial.selectStep).toBe(0);
  // Two single steps lead to White's B8. The record goes on with White again, but a tried stone
  // after a white one is black.
  trial.transStep(1);
  trial.transStep(1);
  tap(board, 8, 8);
  expect(trial.line?.moves.at(-1)).toBe('play black j1');
});

test('the assist walks a record move by move, and tried stones leave it as it is', () => {
  const board = new UIGoBoard(9);
  const assist = new FGoAssist();
  const changed = vi.fn();
  assist.init(new FSgf('(;SZ[9]AB[ee];W[aa];B[bb];W[cc])').analysisGame(), GoColor.WHITE, board, changed);
  // The callback has run three times by now, as often as the record has moves, and only the set-up
  // stone is left.
  assist.goto(0);
  expect([changed.mock.calls.length, stones(board)]).toEqual([3, 'E5:']);
  assist.tryMode = true;
  // White is tried first, then Black. Stones are listed from left to right within a row, so
  // Black's at (7, 8) comes before White's at (8, 8).
  tap(board, 8, 8);
  tap(board, 7, 8);
  expect(board.position.stones.map(({ color }) => color)).toEqual([GoColor.BLACK, GoColor.BLACK, GoColor.WHITE]);
  assist.tryMode = false;
  // A step past the end stops at the last move, and the tried stones are gone.
  assist.goto(20);
  expect(stones(board)).toBe('A9:1 B8:2 C7:3 E5:');
});

test('numbers can begin at a later move', () => {
  const board = new UIGoBoard(9);
  board.drawFromSgf('(;SZ[9];B[aa];W[bb];B[cc])');
  // A9 was move 1, below the given 2, so it stays on the board but loses its number.
  board.showStepBeforeByStep(2);
  expect(stones(board)).toBe('A9: B8:2 C7:3');
});
