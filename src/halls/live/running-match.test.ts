// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { BoardGameMgr } from '#play/online/manager.ts';
import { CGameMgr } from '#play/router.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { getMatching } from './running-match.ts';

// The HTTP reply and the reconnect prompt are both replaced, so the whole path runs without a
// server or a tap.
test('an arranged sudoku game is resumed through its own manager, in place of watching', async () => {
  const type = GameKind.sudoku;
  const table = new TestTable(type);
  const [startSudokuMatch, watch] = [vi.fn(), vi.fn()];
  const result = {
    title: '枰澜杯',
    roomCode: 'CUP',
    type,
    showLayout: 1,
    mode: 1,
    difficulty: 2,
    difficultyRule: '[]',
  };
  // What counts is the kind it is registered under: the manager is built for go, yet the lookup by
  // sudoku finds it and its added `startSudokuMatch`.
  CGameMgr.register(type, Object.assign(new BoardGameMgr(GameKind.go, vi.fn()), { startSudokuMatch }));
  vi.spyOn(LHttpAPI, 'httpReq').mockResolvedValue(resultOf({ code: 1, result }));
  // Calls the callback at once, as though the player had agreed to return.
  vi.spyOn(CSystemMessageMgr, 'showrReconnectGame').mockImplementation((_, enter) => {
    enter();
    return { tip: '' };
  });
  onTestFinished(() => void vi.restoreAllMocks());

  await getMatching(new Owner(), watch);
  // The leading numbers are `showLayout` 1, `mode` 1 and `difficulty` 2, in that order.
  expect(startSudokuMatch).toHaveBeenCalledWith(1, 1, 2, 'CUP', type, '[]');
  // Neither the fallback ran nor was anything sent from the table, which rules out the join
  // request used for other games.
  expect([watch.mock.calls, table.sent()]).toEqual([[], []]);
});
