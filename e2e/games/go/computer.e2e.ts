/*
 * Plays Go in the browser against opponents run by the server and by the phone's own engine, up to
 * a resignation or a count. The longer games follow no script: playToCount reads the position from
 * the server's record, asks the engine for a move, and enters it through the page or straight on
 * the server. Page and server move on separately, so the steps wait for the page's move number or
 * the server's record before going on.
 */
import { GameKind } from '#protocol/kinds.ts';
import { chooseGoMove } from '#rules/go/engine/opponent.ts';
import { GoGame } from '#rules/go/game.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { readGoRecord } from '#rules/go/replay.ts';
import { seatOf } from '#server/game/game.ts';
import { Games } from '#server/game/games.ts';
import type { Harness } from '#server/testing/harness.ts';
import { expect, type Player, test } from '../../fixtures.ts';
import { chooseFromMenu, expectOwnTurn, expectResult, expectStep, tapPoints } from '../../support/board-game.ts';
import { Fingers, middleOf } from '../../support/fingers.ts';
import { inGoHall, playStone, startComputerGame, stoneAt } from '../../support/go.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/** Plays the player's side by our own engine until both pass, and accepts the count. Other moves than `isTapped` go to the server directly. */
async function playToCount(
  me: Player,
  server: Harness,
  advance: (ms: number) => Promise<void>,
  isTapped: (step: number) => boolean,
) {
  const table = server.service(Games).playing(me.playerId);
  if (!table) throw new Error('The player is in no game');
  const side = seatOf(table.game, me.playerId)?.color;
  // Read afresh on each call, so it includes the moves made since the last one.
  const record = () => readGoRecord(table.record().b ?? '');
  while (table.rules.turn() !== undefined) {
    if (table.rules.turn() !== side) {
      // The opponent moves as the clock advances; the loop then looks at the turn again, and ends
      // once turn() is undefined.
      await advance(900);
      continue;
    }
    const { size, plays } = record();
    const { board, toMove: color } = new GoGame(size, 0, plays);
    const question = { board, color, komi: 7.5, level: 3, last: plays.at(-1)?.pt };
    // One command serves both ways in: the server takes it whole, while the page needs its third
    // word, the point, in capitals.
    const cmd = encodeGoMove(
      color,
      chooseGoMove(question, { random: Math.random, now: () => performance.now() }),
      size,
    );
    const point = cmd.split(' ')[2] ?? '';
    if (point === 'pass' || isTapped(plays.length)) {
      // Moves sent straight to the server may not be on the page yet, so the page has to catch up
      // before it is tapped.
      await expectStep(me, plays.length);
      if (point === 'pass') await chooseFromMenu(me, 'btn_pass');
      else await playStone(me, point.toUpperCase());
      // Without this wait the next round could read the old record and choose a second move for
      // the same turn. The opponent may have replied already, so the record may grow by more than
      // one.
      await expect.poll(() => record().plays.length).toBeGreaterThan(plays.length);
    } else {
      await server.control('game/moves', { playerId: me.playerId, moves: [cmd] });
    }
  }
  await expect(me.screen('GoConfirmCounting')).toContainText(/\d+目 提\d+子/);
  await tapIn(me, 'GoConfirmCounting', 'btn_agree');
  await expect(me.screen('GoResult')).toContainText(/[黑白]胜/);
}

test('a stone is aimed, nudged and answered; resigning leads to the review', async ({ newPlayer, shot }) => {
  const me = await inGoHall(newPlayer({ phone: {} }));
  await shot('hall', me);
  await startComputerGame(me);
  await expectOwnTurn(me);
  // The tap aims without placing: from D4, one step right is E4 and one up is E5, where the
  // confirmed stone must stand.
  await tapPoints(me, 'D4');
  await me.tap('btn_pad_right');
  await me.tap('btn_pad_up');
  await shot('aiming', me);
  await me.tap('btn_pad_confirm');
  await expect(stoneAt(me, 'E5')).toHaveAttribute('data-piece', 'black');
  await expectStep(me, 2);

  await playStone(me, 'E5');
  await expectToast(me, '当前位置无法落子！');
  await me.tap('btn_give_up');
  await tapIn(me, 'GoGiveUpBox', 'btn_agree');
  await expectResult(me, '失败');
  await shot('result', me);
  await me.tap('btn_review');
  // Two moves were played, so two steps back reach 0 and a third finds nothing before it.
  await me.tap('btn_left');
  await me.tap('btn_left');
  await expectStep(me, 0);
  await me.tap('btn_left');
  await expectToast(me, '没有上一手了');
});

test.describe('on a touch screen', () => {
  test.use({ hasTouch: true, isMobile: true });

  test('a key acts once for each tap, and not when the finger slides off it', async ({ newPlayer }) => {
    const me = await inGoHall(newPlayer({ phone: {} }));
    await startComputerGame(me);
    await expectOwnTurn(me);
    await tapPoints(me, 'D4');
    const fingers = await Fingers.on(me);
    await fingers.tap(await middleOf(me.control('btn_pad_right')));
    // The finger leaves btn_pad_up before it lifts, so that key must not act: D4 moved right once
    // gives E4, while a counted up would give E5.
    await fingers.land(0, await middleOf(me.control('btn_pad_up')));
    await fingers.slide(0, { x: 5, y: 5 });
    await fingers.lift(0);
    await fingers.tap(await middleOf(me.control('btn_pad_confirm')));
    await expect(stoneAt(me, 'E4')).toHaveAttribute('data-piece', 'black');
  });
});

test('a whole game against the computer is counted, across a reload, and a rematch begins', async ({
  newPlayer,
  server,
  advance,
}) => {
  test.slow();
  const me = await inGoHall(newPlayer());
  await startComputerGame(me);
  await me.page.reload();
  await me.page.getByRole('button', { name: '进入对局' }).click();

  await playToCount(me, server, advance, () => true);
  await me.tap('btn_fight_again');
  await expectStep(me, 0);
  await expect(me.screen('GoResult')).not.toBeAttached();
});

test('a quick game against the house player is played out on nineteen lines', async ({
  newPlayer,
  server,
  advance,
}) => {
  test.slow();
  const me = await inGoHall(newPlayer());
  await me.api.post('api/rank/update', { type: GameKind.go, rank: '18K' });
  await me.tap('btn_fast_fight');
  await me.tap('btn_thirty_minutes');
  await expect(me.screen('MatchFight')).toBeAttached();
  // A failed attempt reruns the block and so advances the clock again; the interval of 0 adds no
  // real waiting between attempts.
  await expect(async () => {
    await advance(2000);
    expect(await me.screen('GoGame').count()).toBe(1);
  }).toPass({ intervals: [0] });
  // Tapping all of some two hundred moves would take minutes.
  await playToCount(me, server, advance, (step) => step % 40 < 2);
});

test("on a phone, a game against the phone's engine survives a restart, and the next is counted", async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer({ phone: {}, sample: 'GoGame' });
  await playStone(me, 'E5');
  // One move stands before the player's first: E5 makes it 2, and the engine's answer 3.
  await expectStep(me, 3);
  await me.page.reload();
  await expectStep(me, 3);
  await me.tap('btn_counting');
  await expectToast(me, '未到申请数子阶段');
  await playStone(me, 'A1');
  await expectStep(me, 5);
  await shot('offline', me);
  await expectOwnTurn(me);
  await me.tap('btn_give_up');
  await tapIn(me, 'GoGiveUpBox', 'btn_agree');
  await expect(me.screen('GoResult')).toContainText('白中盘胜');
  await me.tap('btn_fight_again');
  await expectStep(me, 1);

  // The engine's answers are not known beforehand, but it does not open on the edge.
  for (const [index, point] of ['A1', 'A9', 'J9', 'J1', 'A5'].entries()) {
    await playStone(me, point);
    // The rematch starts at step 1 and each round adds two: 3 after A1, 11 after A5. Counting,
    // refused at step 3 above, is then open.
    await expectStep(me, 2 * index + 3);
  }
  await expectOwnTurn(me);
  await me.tap('btn_counting');
  await tapIn(me, 'GoConfirmCounting', 'btn_agree');
  await expect(me.screen('GoResult')).toContainText(/[黑白]胜.+子/);
});
