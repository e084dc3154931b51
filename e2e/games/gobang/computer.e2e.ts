/*
 * Plays gobang against the computer through the real screens and checks what remains of a game
 * afterwards. A player enters the hall, picks a level and a colour, and places stones by tapping a
 * point and confirming it on the pad. One game is lost on purpose and stepped through again,
 * another is broken off and found again after a reload. The last test opens the hall's side
 * screens one after another, closing one before it taps the next entry.
 */
import { expect, test } from '../../fixtures.ts';
import {
  chooseFromMenu,
  chooseLevel,
  expectOwnTurn,
  expectResult,
  expectStep,
  resign,
  tapPoints,
} from '../../support/board-game.ts';
import { confirm, inGobangHall, place, playToLoss, stoneAt, takenPoints } from '../../support/gobang.ts';
import { expectToast, tapIn } from '../../support/steps.ts';

/**
 * The keys name the colour the player ends up with: 'high' makes his stone at H8 black, 'low'
 * makes his stone at P15 white.
 */
const LOT = { black: 'high', white: 'low' } as const;

test('a game against the computer is aimed, confirmed, played to five and reviewed', async ({
  newPlayer,
  advance,
  shot,
}) => {
  const me = await inGobangHall(newPlayer({ phone: {} }));
  await shot('hall', me);
  await chooseLevel(me, 'btn_primary', LOT.black);
  await expect(me.screen('GoBangGame')).toContainText('人机对弈 简单');
  await expectOwnTurn(me);
  // The tap only aims. The pad then shifts the aim one column, from G8 to H8, and nothing is
  // placed until the confirmation.
  await tapPoints(me, 'G8');
  await me.tap('btn_pad_right');
  await shot('aiming', me);
  await me.tap('btn_pad_confirm');
  await expect(stoneAt(me, 'H8', 'black')).toBeAttached();
  // Two steps are the player's own stone and the computer's answer to it.
  await expectStep(me, 2);

  // H8 is occupied by now, so the same point is refused with a notice and the pad goes away.
  await confirm(me, 'H8');
  await expectToast(me, '此处已有落子');
  await expect(me.control('btn_pad_confirm')).toBeHidden();
  await playToLoss(me, advance);
  await expectResult(me, '失败');

  // Counted before the review starts. The replay opens on the last move, so a step right is
  // refused and one step left takes exactly one stone off.
  const stones = await takenPoints(me);
  await me.tap('btn_review');
  await me.tap('btn_right');
  await expectToast(me, '已经是最后一手了');
  await me.tap('btn_left');
  await expect.poll(() => takenPoints(me)).toHaveLength(stones.length - 1);
  await shot('review', me);
});

test('an unfinished game outlasts a reload and the choice of another level, but not a resignation', async ({
  newPlayer,
  advance,
}) => {
  const me = await inGobangHall(newPlayer());
  await chooseLevel(me, 'btn_primary', LOT.white);
  // So few that the computer cannot have five before the resignation.
  for (const point of ['A1', 'P1']) await place(me, point);
  // The computer must have answered before the points are read, or its late stone would make the
  // comparison after the reload fail.
  await expectOwnTurn(me);
  const stones = await takenPoints(me);
  await chooseFromMenu(me, 'btn_leave');

  await me.page.reload();
  await inGobangHall(me);
  // Asks for another level and the other colour on purpose. The old game must come back all the
  // same, with its easy level, its stones and white for the player.
  await chooseLevel(me, 'btn_high', LOT.black);
  await expect(me.screen('GoBangGame')).toContainText('人机对弈 简单');
  await expectOwnTurn(me);
  expect(await takenPoints(me)).toEqual(stones);
  await place(me, 'P15');
  await expect(stoneAt(me, 'P15', 'white')).toBeAttached();

  await resign(me);
  await expectResult(me, '失败');
  await tapIn(me, 'GoBangResult', 'btn_back');
  await chooseLevel(me, 'btn_middle', LOT.black);
  await advance(2000);
  await expect(me.screen('GoBangGame')).toContainText('人机对弈 普通');
  // After the resignation nothing is resumed. The player is black this time, so the board stays
  // empty until he moves.
  await expectStep(me, 0);
});

test('the hall leads to its side screens', async ({ newPlayer, shot }) => {
  const me = await inGobangHall(newPlayer({ phone: {} }));
  // Waiting until the screen is gone matters, because the next tap is meant for the hall beneath
  // it.
  const visit = async (screen: string, text: string) => {
    await expect(me.screen(screen)).toContainText(text);
    await shot(screen, me);
    await me.page.evaluate(() => window.phone.back());
    await expect(me.screen(screen)).not.toBeAttached();
  };
  await tapIn(me, 'GoBangHall', 'view_header');
  await me.tap('btn_level_desc');
  await visit('GoBangScoreRule', '初段1740');
  await visit('GoBangPersonalMessage', me.nickName);
  for (const [entry, screen, text] of [
    ['btn_watch_fight', 'GoBangWatchFight', '级'],
    ['btn_rank', 'GoRank', '九段'],
    ['btn_number_rank', 'UINumberRank', '我的排名:暂未上榜'],
    ['btn_package', 'GoPackage', '棋盘'],
  ] as const) {
    await tapIn(me, 'GoBangHall', entry);
    await visit(screen, text);
  }
  // These entries sit behind btn_more, which has to be opened anew for each. Two of them lead to
  // the same screen, so the text is what tells them apart.
  for (const [entry, screen, text] of [
    ['btn_message', 'GoMessage', '五子棋'],
    ['btn_setting', 'GoSetting', '棋子手数'],
    ['btn_rule', 'UIGameRule', '三三禁手'],
    ['btn_hallrule', 'UIGameRule', '棋力测评'],
  ] as const) {
    await tapIn(me, 'GoBangHall', 'btn_more');
    await tapIn(me, 'GoBangHall', entry);
    await visit(screen, text);
  }
});
