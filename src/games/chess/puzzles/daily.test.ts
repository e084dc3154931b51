// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DDaily } from '#modes/daily/requests.ts';
import { failure } from '#net/http/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { GameKind } from '#protocol/kinds.ts';
import { TryStatus } from '#protocol/replies/daily.ts';
import { UIChessDailyGame } from './daily.tsx';
import { playOnBoard } from './testing/play.ts';

const QUEEN = '[FEN "7k/8/5K2/8/8/8/6Q1/8 w - - 0 1"]';

class TestScreen extends UIChessDailyGame {
  play = (san: string) => playOnBoard(this.game, san);
  step = () => this.labels().facts.label_step;
}

it.each([
  ['a stalemate loses', QUEEN, 1, ['Qg6'], '', TryStatus.failed, '第1手'],
  ['the book’s moves are set-up', `${QUEEN}↵1. Qg3 Kh7`, 1, ['Qg7#'], '', TryStatus.solved, '第3手'],
  ['the computer opens if it is to move, and its mate loses', QUEEN, 0, [], 'Qg7#', TryStatus.failed, '第1手'],
])('%s', async (_, chessBook, playerColor, moves, reply, status, step) => {
  new TestTable(GameKind.chess);
  const submit = vi.spyOn(DDaily, 'reqDailySubmit').mockResolvedValue(failure());
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockResolvedValue({ move: { san: reply }, globalSum: 0 });
  const screen = new TestScreen();
  screen.begin({ questionId: 7, useDate: '', showName: '', chessBook, playerColor });
  onTestFinished(() => screen.end());
  expect(screen.step()).toBe('第0手');
  for (const san of moves) screen.play(san);
  await vi.advanceTimersByTimeAsync(2500);
  expect([submit.mock.calls.map((call) => call[1]), screen.step()]).toEqual([[status], step]);
});
