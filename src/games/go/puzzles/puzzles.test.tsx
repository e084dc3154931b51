// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { GoColor } from '#rules/go/model.ts';
import { UIEatGame } from './capture/game.tsx';
import { LineGame } from './levels/line-game.ts';
import { UIGoEndgameOver } from './levels/over.tsx';

it('plays a level from its start step to a last move of the computer, and never restores the allowance', () => {
  const { toasts } = new TestTable(GameKind.go);
  const ended = vi.fn();
  const game = new LineGame(ended);
  const names = { bigPointCode: 'A', bigPointTitle: '', smallPointCode: '1', smallPointTitle: '' };
  const chessBook = '(;SZ[9]AB[ii];B[aa];W[bb];B[cc])';
  game.load({ ...names, chessBook, startStep: 2, errorNumber: 2, countDown: 0, tips: 0, playerColor: 0 });
  const play = (at: number) => game.board.playCall?.(at, at, game.playColor);
  expect([game.playColor, game.board.position.stones.length]).toEqual([GoColor.WHITE, 2]);
  expect(game.board.position.last).toBeUndefined();

  expect([play(0), play(1), play(2), toasts.length]).toEqual([false, true, false, 1]);
  game.restart();
  vi.advanceTimersByTime(2000);
  play(4);
  expect(ended.mock.calls).toEqual([[false]]);
  game.restart();
  play(1);
  vi.advanceTimersByTime(1100);
  expect(ended.mock.calls).toEqual([[false], [true]]);
});

it.each([
  [true, 3, 4, true],
  [true, 3, 0, false],
  [false, 3, 0, true],
  [false, 25, 0, false],
])('after a level (passed: %s, number %i, next %i) leads on: %s', (isWin, levelNum, nextLevel, leadsOn) => {
  const screen = new UIGoEndgameOver();
  const gameScene = { close() {}, onStartplayClick() {} };
  screen.begin({ code: 'A', isWin, levelNum, nextLevel, maxLevel: 25, gameScene });
  const box = document.createElement('div');
  render(screen.render(), box);
  onTestFinished(() => render(null, box));
  expect(box.querySelector('[data-name="btn_next"]') !== null).toBe(leadsOn);
});

it("ends a capture game by its own end, and not by another exam's", () => {
  const table = new TestTable(GameKind.eat);
  const screen = new UIEatGame();
  screen.begin({ isReload: true });
  onTestFinished(() => screen.end());
  table.push(GameOp.EXAM_END, { score: 0 }, { op: localToSvrOp(GameOp.EXAM_END, GameKind.gobang_exam) });
  expect(table.screens.has('EatOver')).toBe(false);
  table.push(GameOp.EXAM_END, { result: 0 });
  expect(table.screens.has('EatOver')).toBe(true);
});
