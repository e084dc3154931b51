// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { GameResult } from '#play/model/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIEndgameGame } from './level.ts';

/**
 * Fields that hold the parent's methods, so the test can call them straight on the screen.
 */
class TestScreen extends UIEndgameGame {
  override leave = super.leave;
  override gameEnd = super.gameEnd;
}

it('a level whose win is refused is left as a failure, even if that is refused too', async () => {
  new TestTable(GameKind.cchess);
  // Resolves with a failure for every report, so both the win and the later loss are refused.
  const report = vi.spyOn(LHttpAPI, 'reqCheckPointPassPoint').mockResolvedValue(failure({ code: 2, result: null }));
  // No box is shown; the test takes the callback from the recorded call and runs it in place of a
  // tap.
  const ask = vi.spyOn(uicenter, 'createSelectorBox2').mockReturnValue();
  const screen = new TestScreen();
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  onTestFinished(() => screen.end());
  const names = { bigPointCode: 'A', bigPointTitle: '', smallPointCode: '3', smallPointTitle: '' };
  const chessBook = '[FEN "4k4/9/9/9/9/9/9/8r/R8/3K5 w"]';
  screen.begin({ ...names, chessBook, playerColor: 1, countDown: 30, tips: 0 });
  screen.gameEnd(GameResult.WIN);
  // Lets the refused win settle first, because leaving has to find the level in that state.
  await vi.advanceTimersByTimeAsync(0);
  screen.leave();
  ask.mock.lastCall?.[0].rightCallBack?.();
  await vi.advanceTimersByTimeAsync(0);
  // The fifth argument tells whether the level is reported as failed. The win goes out first and
  // the loss follows on leaving; its refusal still lets the screen close, and only once.
  expect(report.mock.calls.map(([, , , , failed]) => (failed ? 'lost' : 'won'))).toEqual(['won', 'lost']);
  expect(close).toHaveBeenCalledOnce();
});
