// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { ME, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameState, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import '../setup.ts';
import { CGoBangMgr } from './manager.ts';

/**
 * Three stones, black, white, black: in a competition game this is where black declares his count
 * and white may swap before the fourth stone.
 */
const THREE = ';B[hh];W[hg];B[hj]';
const OTHER_GAME = { group_id: 'g2' };

/** The user has white. */
function setUp(b: string) {
  const table = new TestTable(GameKind.gobang);
  CGoBangMgr.startFast();
  table.push(GameOp.QUICK_JOIN, table.record({ b }));
  // Drains what joining has sent, so that later checks see only the messages a test causes itself.
  table.sent();
  return { table, game: CGoBangMgr.getFastGame() };
}

// `RL[0]` has no opening, so the task is `play` at once. Under `RL[1]` an undefined task means
// that black has to act. `CH[false]` keeps the swap open, and a record without `CH` counts as
// closed. `HT[-]` stands for candidates not yet placed, so black still acts, while `HT[gi,ih]`
// gives white the pick.
it.each([
  ['RL[0];B[hh]', 'play', false],
  ['RL[1]CH[false];B[hh]', undefined, false],
  [`RL[1]CH[false]${THREE}`, undefined, false],
  [`RL[1]BH[2]CH[false]${THREE}`, 'fourth', true],
  [`RL[1]BH[2]${THREE}`, 'fourth', false],
  [`RL[1]BH[2]HT[-]${THREE};W[hf]`, undefined, false],
  [`RL[1]BH[2]HT[gi,ih]${THREE};W[hf]`, 'pick', false],
])("finds white's task in the record %s", (nodes, task, canSwap) => {
  const { opening } = setUp(`(;${nodes})`).game;
  expect([opening.task, opening.canSwap]).toEqual([task, canSwap]);
});

it("swaps once, and places the candidates anew only after this game's refusal", () => {
  const { table, game } = setUp(`(;RL[1]CH[false]${THREE})`);
  // Each message comes twice because a repeat must change nothing. A second GOBANG_CHANGE, if
  // obeyed, would turn the colours back.
  const pushTwice = (...message: Parameters<typeof table.push>) => {
    table.push(...message);
    table.push(...message);
  };
  pushTwice(GameOp.HIT_COUNT, { hitCount: 2, t: 500 });
  // The count is known and three stones lie, so the stage is `fourth`: the pass is refused with a
  // toast and nothing is sent.
  game.passCall();
  pushTwice(GameOp.GOBANG_CHANGE, {}, { from_id: ME });
  expect([game.seats.bottom.color, game.isSelfTurn()]).toEqual([ServerColor.Black, false]);
  // After the swap the rival holds white, so his fourth stone brings the user, now black, to the
  // candidates. That is where the last toast, with its 2, comes from.
  table.push(GameOp.MOVE, { cmd: 'play white hf', s: 4 });
  expect(table.toasts).toEqual(['对方申明第五手打点数目为2', '五步以内不能停一手', '黑白交换,您执黑', '请打2子']);

  game.opening.hitPoint('gi,ii');
  // An answer for another game must neither unlock the board nor store its points.
  table.push(GameOp.HIT_POINT, { dotPosition: 'aa,bb' }, OTHER_GAME);
  expect(game.awaitsEcho).toBe(true);
  // The refusal unlocks the board but stores no candidates, so the stage stays at `candidates` and
  // the user can place them again.
  table.push(GameOp.HIT_POINT, undefined, { code: GameRespCode.FAIL });
  expect([game.awaitsEcho, game.opening.task]).toEqual([false, 'candidates']);
});

it("locks the board until its move is answered, whatever another game's messages say", () => {
  const { table, game } = setUp('(;B[hh])');
  game.sendMove({ cmd: 'play white ii' });
  expect(table.sent()).toMatchObject([{ body: { cmd: 'play white ii', s: 2 } }]);
  // If this were taken for the present game, its text would appear as a toast and the board could
  // come unlocked.
  table.push(GameOp.MOVE, undefined, { ...OTHER_GAME, code: GameRespCode.MOVE_HELD, msg: '请稍候' });
  table.push(GameOp.JUDGE, { time: 9000 }, OTHER_GAME);
  expect([game.awaitsEcho, table.toasts]).toEqual([true, []]);

  // A refusal of the user's own move unlocks the board and asks for the whole game again, hence
  // the single GAME message.
  table.push(GameOp.MOVE, undefined, { code: GameRespCode.FAIL, msg: '落子失败' });
  expect([game.awaitsEcho, table.sentOps()]).toEqual([false, ['GAME']]);

  game.passCall();
  table.push(GameOp.MOVE, { cmd: 'play white pass', s: 2 }, { from_id: ME });
  table.push(GameOp.MOVE, { cmd: 'play black pass', s: 3 });
  // The user's own pass is not told to him, only the rival's.
  expect([table.toasts, game.isSelfTurn()]).toEqual([['落子失败', '对手此回合选择停一手'], true]);
});

it('holds the clock for the referee', async () => {
  const { table, game } = setUp('(;B[hh])');
  table.push(GameOp.JUDGE, { time: 9000 });
  // Four seconds go by and the user's time is still 600.
  await vi.advanceTimersByTimeAsync(4000);
  expect([table.toasts, game.seats.bottom.player?.gameTime]).toEqual([['申请裁判'], 600]);
});

it('allows the user one draw offer more than his opponent has made, and one after that, each told twice', () => {
  const { table, game } = setUp('(;B[hh])');
  // Counts of user against rival run 1:0, 2:0, 2:1, and the test `cur <= other + 1` gives true,
  // false, true. The CNF_DRAW between offers clears the standing one, so the user's second offer
  // is counted as a new one.
  const offers = [ME, ME, 'rival'].map((from_id) => {
    table.push(GameOp.DRAW, undefined, { from_id });
    table.push(GameOp.DRAW, undefined, { from_id });
    table.push(GameOp.CNF_DRAW, { a: false });
    return game.canOfferDraw;
  });
  expect(offers).toEqual([true, false, true]);
});

it('stores an agreed draw with the settings of the game, and without its passes', () => {
  const { table } = setUp('');
  const stored = vi.spyOn(DCache, 'setLocalDataByString').mockReturnValue();
  // `W[]` is a pass and has to be absent from the stored text. `RL` goes too, since the root is
  // written afresh from the game's settings.
  table.push(GameOp.GAME, table.record({ b: '(;RL[0];B[hh];W[])', bs: 15, ha: 0, km: 0, tt: '快棋' }));
  table.push(GameOp.CNF_DRAW, { a: true, rs: '1/2-1/2' });
  expect(stored.mock.lastCall?.[1]).toBe(
    '(;GM[1]FF[4]CA[UTF-8]SZ[15]HA[0]KM[0]GN[快棋]PB[对手]BR[]PW[我]WR[]RU[Chinese]RE[1/2-1/2];B[hh])',
  );
});

it("starts a friend game on its creator's word too", async () => {
  const table = new TestTable(GameKind.gobang);
  CGoBangMgr.startCreate({ t: GameKind.gobang });
  await table.answer(GameOp.NEW, table.record({ s: GameState.Waiting, gt: GameGt.FRIEND }));
  CGoBangMgr.agreeJoin();
  expect(table.sentOps()).toEqual(['NEW', 'START']);
});
