// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { showRoulette } from '#net/activities/lottery.ts';
import { DRoom } from '#play/model/room.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { Lottery } from '#server/events/lottery.ts';
import { Games } from '#server/game/games.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { Queues } from '#server/game/queues.ts';
import { Partners } from '#server/partners/partners.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { lifecycle } from '../../../src/app/lifecycle.ts';
import { FRout } from '../../../src/app/links/routes.ts';
import { World } from '../world.ts';

it('a link that opens the app leads from the login to its game, and the pop-ups wait for its end', async () => {
  const world = await World.open();
  await world.server.control('hall-notice', { title: '公告', content: '你好' });
  const rivals = await Promise.all([world.rival(GameKind.gobang), world.rival(GameKind.gobang)]);
  // Both rivals join under the same rule and are matched with each other. The link below thus
  // leads to a game in which the player himself has no part.
  for (const rival of rivals)
    rival.say(GameOp.QUICK_JOIN, { r: pluginOf(GameKind.gobang).joinRules[1]?.id, gt: GameGt.FAST });
  await world.pass(1000);
  const game = rivals[0] && world.service(Games).playing(rivals[0].id);

  FRout.webReq({ t: '2', m: GameKind.gobang, n: game?.id });
  await world.pass(1980);
  await world.reload();
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  await world.pass(5000);
  // The notice set up above is due, but 5000 after the game has opened it must still be absent. It
  // may come once the screens of the game have been cleared.
  expect(world.screens).toEqual(['HallScene', 'GoBangGame']);
  uicenter.clearGroup(GAME_GROUPS[GameKind.gobang]);
  await world.until(() => world.screens.at(-1) === 'Notice');
});

/** The player before the wheel, with a spin for the entry of each competition. */
async function atWheel(...codes: string[]) {
  const world = await World.open();
  const lottery = world.service(Lottery);
  const { playerId } = world.me;
  for (const code of codes) {
    lottery.noteEntry(playerId, code);
    // Each code brings one spin, so atWheel('a', 'b', 'c') leaves the player with three.
    lottery.grantSpin(playerId, SpinWay.competition, code);
  }
  await world.tap('box_roulette');
  await world.pass(1000);
  // The history is handed out as a function, because the draws are made after this returns and
  // have to be read from the server then.
  return { world, history: () => lottery.history(playerId) };
}

it('the wheel shows its prize though a late spin opens it again, and an unanswered draw is read, not repeated', async () => {
  const { world, history } = await atWheel('a', 'b', 'c');
  await world.tap('btn_start');
  await world.pass(2000);
  // Not awaited: the wheel is opened a second time while the first draw is still turning, and the
  // prize of that draw must come up all the same.
  void showRoulette();
  await world.until(() => world.screens.at(-1) === 'RouletteGetItem');
  await world.back();

  world.line.doom('api/lottery/luck_draw', 'answer lost');
  await world.pass(1000);
  await world.tap('btn_start');
  await world.pass(1000);
  // Three spins less two draws leave one. Had the unanswered draw been repeated, there would be
  // none left and three entries in the history.
  expect(world.text('Roulette')).toContain('您的抽奖次数为：1次');
  expect(history()).toHaveLength(2);
});

it('a second tap after a look at another app does not draw again while the first draw is under way', async () => {
  const { world, history } = await atWheel('a', 'b');
  // The answer takes 3000 and the second tap comes 1500 after the first, so the first draw is
  // certain to be open still.
  world.line.doom('api/lottery/luck_draw', 3000);
  await world.tap('btn_start');
  await world.pass(500);
  lifecycle.appDidEnterBackground();
  await world.pass(500);
  lifecycle.appWillEnterForeground();
  await world.pass(500);
  // The tap has to find its button, otherwise the single entry in the history would prove nothing
  // about a second tap.
  expect(await world.tap('btn_start')).toBe(true);
  await world.until(() => world.screens.at(-1) === 'RouletteGetItem');
  expect(history()).toHaveLength(1);
});

it('the daily sign-in stays beside an activity while today is unsigned, and a lost answer still shows its prize', async () => {
  const world = await World.open({ goldCoin: 0 });
  await world.pass(1000);
  await world.tap('btn_work_sign');
  await world.until(() => world.screens.at(-1) === 'UIWorkSign');
  await world.pass(1000);
  await world.back();
  expect(await world.tap('btn_sign')).toBe(true);
  await world.until(() => world.screens.at(-1) === 'UIDailySign');
  await world.pass(1000);
  world.line.doom('api/sign/report', 'answer lost');
  await world.tap('btn_sign');
  await world.until(() => world.screens.at(-1) === 'ComClaimReward');
  // He began with no gold, so 100 on the server is exactly one prize. A sign-in that was repeated
  // and paid twice after the lost answer would show here.
  expect([world.text('ComClaimReward'), world.me.player.goldCoin]).toEqual([expect.stringContaining('100'), 100]);
});

/** The lobby asks him back into his running game, though it has to look for it twice. */
async function askedBack() {
  const world = await World.open();
  const rival = await world.rival(GameKind.chess);
  await world.tapThrough('btn_chess', 'btn_fast_fight');
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => world.game);
  // The reload is started but not awaited yet, so that the loss can be set before the lobby asks
  // for the running game. Awaiting it first could let that request slip through.
  const entered = world.reload();
  world.line.doom('api/game/getGaming', 'lost');
  await entered;
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  return { world, rival };
}

it.each(['meanwhile', 'on the way'])(
  'whoever goes back to a game that has ended %s is shown its result',
  async (when) => {
    const { world } = await askedBack();
    // The game is ended on the server itself, without a message from either player.
    const end = () => world.game?.finish({ cause: 'agreed' });
    if (when === 'meanwhile') end();
    await world.tap('btn_ok');
    if (when === 'on the way') {
      // The last message sent up is the request to return to the game. Ending the game now puts
      // its end between that request and the player's entry.
      await world.until(() => world.line.passed.up.at(-1) === 'GAME');
      end();
    }
    await world.until(() => world.screens.at(-1) === 'ChessResult');
  },
);

it('the way back to his room is no longer offered over the game that he has joined meanwhile', async () => {
  const world = await World.open();
  const rival = await world.rival(GameKind.chess);
  // Not awaited, since what matters is the room on the server, and the next line waits for that.
  void CGameMgr.startCreate({ t: GameKind.gobang, gt: GameGt.FRIEND, tm: 600 });
  await world.until(() => world.service(Games).waitingRoomOf(world.me.playerId));
  await world.reload();
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  rival.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND });
  FRout.webReq({ t: '2', m: GameKind.chess, n: world.service(Games).waitingRoomOf(rival.id)?.game.room?.code });
  await world.tapThrough('btn_agree');
  await world.until(() => world.game);
  await world.pass(1000);
  // The whole list is compared and not only the top: neither the question about the old room nor a
  // screen of it may be left beneath the game.
  expect(world.screens).toEqual(['HallScene', 'ChessGame']);
});

it('whoever goes back to his game while the line is down is asked again', async () => {
  const { world } = await askedBack();
  world.line.cut();
  await world.tap('btn_ok');
  await world.pass(1000);
  world.line.restore();
  // The first acceptance was spent on a line that was down. The question has to come again by
  // itself, as nothing else is tapped before it.
  await world.until(() => world.text('UISystemMessage').includes('进入对局'));
  await world.tap('btn_ok');
  await world.until(() => world.screens.at(-1) === 'ChessGame');
});

it('whoever goes back to his game can seek another rival after it, though the first answer about its rule is lost', async () => {
  const { world } = await askedBack();
  world.line.doom('api/game/getRule', 'lost');
  await world.tap('btn_ok');
  await world.until(() => world.screens.at(-1) === 'ChessGame');
  world.game?.finish({ cause: 'agreed' });
  await world.until(() => world.screens.at(-1) === 'ChessResult');
  await world.pass(6000);
  await world.tapThrough('btn_change_rival');
  // The server is asked whether he is in the queue. The search needs the rule of his game, whose
  // first request was lost, so it must have been obtained after all.
  await world.until(() => world.service(Queues).isSeeking(world.me.playerId), 3000);
});

it('a game that ends after the way back to it has failed with the line shows its result, and can be played again', async () => {
  const { world, rival } = await askedBack();
  world.line.cut();
  await world.tap('btn_ok');
  await world.pass(1000);
  // The game ends while the line is down, so its end cannot be heard. The result has to be found
  // out once the line is back.
  world.game?.finish({ cause: 'agreed' });
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'ChessResult');
  await world.tapThrough('btn_fight_again');
  await world.until(() => rival.heard(GameOp.AGAIN));
  // The rival answers with the group id of the request he has heard, which is why that request is
  // waited for first.
  rival.say(GameOp.CNF_AGAIN, { a: true }, { groupId: rival.heard(GameOp.AGAIN)?.group_id });
  await world.until(() => world.game);
  await world.pass(1000);
  // The game is his own again: it is not left without a question.
  await world.back();
  expect(world.screens.at(-1)).toBe('GoForceExitBox');

  // And after it he can look for another rival, under the same rule.
  world.game?.finish({ cause: 'agreed' });
  await world.tapThrough('btn_change_rival');
  await world.until(() => world.screens.at(-1) === 'MatchFight');
  await world.pass(1000);
  expect(world.service(Queues).isSeeking(world.me.playerId)).toBe(true);
});

it('a link that comes while his game is being opened does not take its place', async () => {
  const { world } = await askedBack();
  const host = await world.rival(GameKind.gobang);
  host.say(GameOp.NEW, { tm: 600, st: 60, pst: 60, c: 0, gt: GameGt.FRIEND });
  // Slows the opening of his own game by 3000, so that the link below arrives while it is still
  // under way.
  world.line.doom('api/player/query/props', 3000);
  await world.tap('btn_ok');
  FRout.webReq({ t: '2', m: GameKind.gobang, n: world.service(Games).waitingRoomOf(host.id)?.game.room?.code });
  await world.until(() => world.toasts.includes('您有尚未结束的对局'));
  expect(world.screens).toEqual(['HallScene', 'ChessGame']);
});

it('the back key closes the menu that has come up last, and only then what lies beneath it', async () => {
  const world = await World.open();
  const isOpen = () => world.controls.some(({ dataset }) => dataset.name === 'btn_mask');
  await world.tapThrough('btn_more');
  await world.until(isOpen);
  await world.back();
  await world.until(() => !isOpen());
  // One press closes one thing. A toast here would be a sign that the same press had also acted on
  // the lobby beneath the menu.
  expect(world.toasts).toEqual([]);
  await world.tapThrough('btn_chess', 'btn_more');
  await world.until(isOpen);
  await world.back();
  await world.until(() => !isOpen());
  expect(world.screens).toEqual(['HallScene', 'ChessHall']);
  await world.back();
  expect(world.screens).toEqual(['HallScene']);
  // Where the key would log him out.
  uicenter.show('Auth', UILayer.sceneTop, { data: {} });
  // Opens a menu on the login screen. The back key has to close that menu and leave Auth standing.
  await world.tapThrough('box_card_type');
  await world.back();
  expect(world.screens).toEqual(['HallScene', 'Auth']);
});

it('a list that is read again on the return to it keeps nobody waiting', async () => {
  const world = await World.open();
  uicenter.enterHall(EHallBtnType.TEACHING, { type: 0 });
  await world.tapThrough('VideoCourseItem');
  await world.until(() => world.screens.at(-1) === 'VideoDetail');
  await world.pass(500);
  world.line.doom('api/course/new/course/recommend', 3000);
  await world.back();
  await world.pass(1000);
  // The list's new answer takes 3000 and only 1000 have passed, so the way out has to work while
  // the reading is still going on.
  await world.tap('btn_back');
  expect(world.screens).toEqual(['HallScene']);
});

it('an application that is approved while the menu is open leads to the partners’ page', async () => {
  const world = await World.open();
  const { playerId } = world.me;
  world.service(Partners).apply(playerId, { name: '林青山', mobile: '13800000000', certificate: '' });
  // Opening the menu asks too.
  for (const _ of [1, 2]) world.line.doom('api/learn/promote/apply/status', 'lost');
  await world.tapThrough('btn_more', 'btn_promotion');
  await world.pass(5000);
  // Both requests about the application were lost, so no page may have opened: the app does not
  // know yet which one is right.
  expect(world.screens).toEqual(['HallScene']);
  await world.tapThrough('btn_promotion');
  await world.until(() => world.text('UIPromotionResult').includes('审核中'));
  await world.tapThrough('btn_confirm');
  // The approval is given on the server while the menu stays open. The next tap has to ask for the
  // status anew, since the one read before still said that the application was under review.
  await world.server.control('review-partner', { playerId });
  await world.tapThrough('btn_promotion');
  await world.until(() => world.screens.at(-1) === 'UIPromotionHall');
});
