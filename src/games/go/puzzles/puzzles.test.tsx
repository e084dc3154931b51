// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { clock } from '#engine/clock.ts';
import { open } from '#halls/testing/screen.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { GoColor } from '#rules/go/model.ts';
import { UIGoBoard } from '../board/go-board.ts';
import { UIEatGame } from './capture/game.tsx';
import { UIGoEndgameGame } from './levels/game.tsx';
import { LineGame } from './levels/line-game.ts';
import { UIGoEndgameOver } from './levels/over.tsx';
import { UIGoSolveQuestion } from './solve/question.tsx';

// The record has one set-up stone and three moves: Black aa, White bb, Black cc. Starting at step
// 2 makes the player White and leaves the last move to the computer.
it('plays a level from its start step to a last move of the computer, and never restores the allowance', () => {
  const { toasts } = new TestTable(GameKind.go);
  const ended = vi.fn();
  const game = new LineGame(ended);
  const names = { bigPointCode: 'A', bigPointTitle: '', smallPointCode: '1', smallPointTitle: '' };
  const chessBook = '(;SZ[9]AB[ii];B[aa];W[bb];B[cc])';
  game.load({ ...names, chessBook, startStep: 2, errorNumber: 2, countDown: 0, tips: 0, playerColor: 0 });
  // Plays on the diagonal, so `play(1)` is the point bb.
  const play = (at: number) => game.board.playCall?.(at, at, game.playColor);
  // Two stones: the set-up stone and Black's first move, which comes before the start step.
  expect([game.playColor, game.board.position.stones.length]).toEqual([GoColor.WHITE, 2]);
  expect(game.board.position.last).toBeUndefined();

  // The first try is wrong and takes the allowance from 2 to 1 with a message. The second is
  // right. The third comes during the computer's turn, so it is refused without another message.
  expect([play(0), play(1), play(2), toasts.length]).toEqual([false, true, false, 1]);
  // Drops the reply still waiting from the right move; otherwise the two seconds below would
  // finish the line as a win.
  game.restart();
  vi.advanceTimersByTime(2000);
  // Just one error was left after the restart, so this wrong move loses at once.
  play(4);
  expect(ended.mock.calls).toEqual([[false]]);
  game.restart();
  play(1);
  // A little over the reply delay of 1000, enough for the computer's closing move, which then
  // counts as the player's win.
  vi.advanceTimersByTime(1100);
  expect(ended.mock.calls).toEqual([[false], [true]]);
});

it.each([
  [true, 3, 4, true],
  [true, 3, 0, false],
  [false, 3, 0, true],
  [false, 25, 0, false],
])('after a level (passed: %s, number %i, next %i) leads on: %s', (isWin, levelNum, nextLevel, leadsOn) => {
  // The number 25 in the last row equals `maxLevel`, so nothing can follow it. The other rows
  // differ by outcome and by whether a next level is given.
  const screen = new UIGoEndgameOver();
  const gameScene = { close() {}, onStartplayClick() {} };
  screen.begin({ code: 'A', isWin, levelNum, nextLevel, maxLevel: 25, gameScene });
  const box = document.createElement('div');
  render(screen.render(), box);
  // Unmounts the screen after the test, even when the expectation fails.
  onTestFinished(() => render(null, box));
  expect(box.querySelector('[data-name="btn_next"]') !== null).toBe(leadsOn);
});

it("ends a capture game by its own end, and not by another exam's", () => {
  const table = new TestTable(GameKind.eat);
  const screen = new UIEatGame();
  screen.begin({ isReload: true });
  onTestFinished(() => screen.end());
  // The same operation, but coded for another kind of exam, so the capture screen must not take it
  // as its own end.
  table.push(GameOp.EXAM_END, { score: 0 }, { op: localToSvrOp(GameOp.EXAM_END, GameKind.gobang_exam) });
  expect(table.screens.has('EatOver')).toBe(false);
  table.push(GameOp.EXAM_END, { result: 0 });
  expect(table.screens.has('EatOver')).toBe(true);
});

/** Gives the board that a screen has last drawn a line on. */
function watchBoard() {
  // The screen keeps its board to itself, so the spy sits on the prototype and the board is found
  // as the `this` of the latest call.
  const { mock } = vi.spyOn(UIGoBoard.prototype, 'showLine');
  return () => {
    // Looked up at each call, so a test gets the board drawn last; before the first line there is
    // none and the helper throws.
    const board = mock.contexts.at(-1);
    if (board instanceof UIGoBoard) return board;
    throw new Error('No line has been shown');
  };
}

it('takes back a capture move that the server refuses', async () => {
  const table = new TestTable(GameKind.eat);
  const board = watchBoard();
  const { control } = await open(new UIEatGame(), { bigCode: 'A', smallCode: '1' });
  const question = { bigCode: 'A', smallCode: '1', title: '', book: '(;SZ[6])', captureLimit: 1, examineTime: 60_000 };
  table.push(GameOp.EXAM_QUESTION, question);
  // The clock stands still for 20 of the 21 seconds, yet the label must show 39 of 60 left: the
  // time spent paused counts too.
  clock.pause();
  await vi.advanceTimersByTimeAsync(20_000);
  clock.resume();
  await vi.advanceTimersByTimeAsync(1000);
  expect(control('label_left_time')?.textContent).toBe('00:39 ');
  board().selectPos = { x: 1, y: 2 };
  board().confirmChoicePos();
  // Advances by no time at all, just to let waiting promises finish.
  await vi.advanceTimersByTimeAsync(0);
  // The move is only pending here; it becomes a stone or goes away with the server's answer.
  expect(board().pending).toMatchObject({ x: 1, y: 2 });
  // The refusal has to clear the pending move and leave no stone behind.
  table.push(GameOp.EXAM_MOVE, {}, { code: GameRespCode.ILLEGAL_MOVE });
  expect([board().pending, board().position.stones]).toEqual([undefined, []]);
});

it('resumes a capture game while the computer thinks, and plays on after its reply', async () => {
  const table = new TestTable(GameKind.eat);
  const board = watchBoard();
  await open(new UIEatGame(), { isReload: true });
  // Black moved last in this record, so on resuming it is White's turn, which the computer takes.
  const book = '(;SZ[6]AW[bb];B[aa])';
  const question = { bigCode: 'A', smallCode: '1', title: '', book, captureLimit: 1, examineTime: 60_000 };
  table.push(GameOp.EXAM_QUESTION, question);
  const play = () => board().playCall?.(3, 3, GoColor.BLACK);
  // Refused, since the computer's reply is still due. The same point is accepted after the reply,
  // so the turn alone makes the difference.
  expect(play()).toBe(false);
  table.push(GameOp.EXAM_MOVE, { cmd: 'play white c3' });
  expect(play()).toBe(true);
});

it('steps through a solution from its first move to its last', async () => {
  new TestTable(GameKind.go);
  const board = watchBoard();
  // One set-up stone and three moves, so the whole solution shows four stones.
  const result = { used: true, solve: { sgf: '(;SZ[9]AB[ii];B[aa];W[cc];B[ee])' } };
  vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result }));
  const data = { id: 1, title: '', subject: '(;SZ[9]AB[ii])', color: 0, updateTime: 0 };
  const { tap } = await open(new UIGoSolveQuestion(), { data, callBack() {} });
  const stones = [];
  for (const name of ['btn_look_answer', 'btn_bottom', 'btn_top', 'btn_left']) {
    await tap(name);
    stones.push(board().position.stones.length);
  }
  // The answer opens at its end with 4 stones. `btn_bottom` goes to the first move, the set-up
  // stone plus one, `btn_top` returns to the end, and `btn_left` takes one move back.
  expect(stones).toEqual([4, 2, 4, 3]);
});

it("tries a problem from its player's side, and back to its first move", async () => {
  const { toasts } = new TestTable(GameKind.go);
  const board = watchBoard();
  // The problem's own record already holds two moves, White then Black.
  const data = { id: 1, title: '', subject: '(;SZ[9];W[aa];B[bb])', color: 0, updateTime: 0 };
  const { tap } = await open(new UIGoSolveQuestion(), { data, callBack() {} });
  await tap('btn_try');
  const { grid } = board();
  // Real touches at the points' places on the board, so the path from touch to stone is covered as
  // well.
  for (const at of [2, 3]) board().onTouch(grid.coordToLocal({ x: at, y: at }));
  await vi.advanceTimersByTimeAsync(0);
  const { BLACK, WHITE } = GoColor;
  // The first try is Black's although Black also moved last in the record: the side comes from the
  // problem, not from the turn.
  expect(board().position.stones.map(({ color }) => color)).toEqual([WHITE, BLACK, BLACK, WHITE]);
  await tap('btn_bottom');
  // The first move of the record stays on the board, and a further step back only gives the
  // message.
  expect(board().position.stones.length).toBe(1);
  await tap('btn_left');
  expect(toasts).toEqual(['没有上一手了']);
});

it('opens the ranking of the level that is played', async () => {
  const table = new TestTable(GameKind.go);
  // The level's code comes from this reply, and the ranking has to be opened with it, along with
  // the chapter's code from the screen's own data.
  const result = { smallPointCode: '3', smallPointTitle: '', chessBook: '(;SZ[9];B[aa])', startStep: 1, tips: 0 };
  vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result }));
  await (await open(new UIGoEndgameGame(), { code: 'A', nowNum: 3, allNum: 25 })).tap('btn_rank');
  const ranking = { bigPointCode: 'A', smallCode: '3', gameType: GameKind.go };
  expect(table.screens.get('ComEndgameBigRank')?.data).toEqual(ranking);
});
