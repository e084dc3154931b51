// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { GameResult } from '#play/model/result.ts';
import { TestTable } from '#play/testing/table.ts';
import { RemoteOpponent } from '#play/workers/remote-opponent.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GobangColor, GobangRule } from '#rules/gobang/model.ts';
import { sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { FGoBangLocal } from './local.ts';

const { BLACK, WHITE } = GobangColor;
const wait = (ms = 1200) => vi.advanceTimersByTimeAsync(ms);

/** The computer answers with `replies`, and then finds no point. */
function setUp(...replies: string[]) {
  const { toasts } = new TestTable(GameKind.gobang);
  DCache.removeLocalData(UserCacheType.gobangLocalData);
  const points = replies.map(sgfCoordToPoint);
  vi.spyOn(RemoteOpponent.prototype, 'ask').mockImplementation(async () => points.shift());
  const game = new FGoBangLocal();
  onTestFinished(() => game.stop());
  return { game, toasts };
}

it('replies after a second, and resumes on the turn at which it was left', async () => {
  const { game } = setUp('hh', 'aa', 'ii');
  game.start({ level: 2, color: WHITE });
  await wait(900);
  expect(game.line.moves).toEqual([]);
  await wait(300);
  game.playerMove('play white hi');
  await wait(500);
  game.stop();
  await wait();
  expect(game.line.moves).toHaveLength(2);

  game.start({ level: 6, color: BLACK });
  expect([game.level, game.playerColor, game.canPlay]).toEqual([2, ServerColor.White, false]);
  await wait();
  expect([game.line.moves.at(-1), game.canPlay]).toEqual(['play black ii', true]);
});

it("ends and forgets the game at a resignation on the computer's turn", async () => {
  const { game } = setUp('ii');
  game.start({ level: 2, color: BLACK });
  game.playerMove('play black hh');
  game.reqLose();
  await wait();
  expect([game.result, game.localGoData, game.line.moves.length]).toEqual([GameResult.LOSS, undefined, 1]);
});

it('goes on after a pass, and draws when the computer finds no point', async () => {
  const { game, toasts } = setUp();
  game.start({ level: 2, color: BLACK });
  game.reqPass();
  await wait();
  expect([toasts, game.result]).toEqual([['玩家选择停一手'], GameResult.DRAW]);
});

it.each([
  [GobangRule.competition, GameResult.LOSS, ['禁手']],
  [GobangRule.public, GameResult.WIN, []],
])("judges an overline under rule %d, and leaves the hall's game alone", (gobangRule, result, told) => {
  const { game, toasts } = setUp();
  game.start({ level: 2, color: BLACK });
  game.playerMove('play black hh');
  game.startFromRecord({ sgf: '(;AB[aa][ba][ca][ea][fa])', color: BLACK, level: 6, gobangRule });
  game.playerMove('play black da');
  expect([game.result, toasts]).toEqual([result, told]);
  expect(game.localGoData?.sgf).toContain(';B[hh])');
});

it("gives a puzzle's white player the first move, and writes its texts", async () => {
  const { game } = setUp('cc');
  game.startFromRecord({ sgf: '(;AB[aa]AW[ab])', color: WHITE, level: 6 });
  game.playerMove('play white bb');
  await wait();
  expect([game.gameEndGameWholeSgf, game.canPlay]).toEqual([';W[bb];B[cc])', true]);
  expect(game.gameEndGameSgf).toContain('AB[aa]AW[ab];W[bb];B[cc])');
});

it('ends at once on a record that has its five already', () => {
  const { game } = setUp();
  game.startFromRecord({ sgf: '(;AW[aa][ba][ca][da];W[ea])', color: WHITE, level: 6 });
  expect(game.result).toBe(GameResult.WIN);
});
