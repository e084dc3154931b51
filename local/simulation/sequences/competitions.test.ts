// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { openCompetition } from '#halls/common/competitions.ts';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { DMatchRule } from '#play/model/rules.ts';
import { CGameMgr } from '#play/router.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Clubs } from '#server/clubs/clubs.ts';
import { Desks } from '#server/clubs/desks.ts';
import { Editions } from '#server/competitions/editions.ts';
import { Pairings } from '#server/competitions/pairings.ts';
import { planOf } from '#server/competitions/plans.ts';
import { Payments } from '#server/payments/payments.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { World } from '../world.ts';

/**
 * Milliseconds of the simulated time. It is handed to `world.until` where a wait has to reach the
 * start of a round and needs more room than the ordinary waits.
 */
const MINUTE = 60_000;

/**
 * Matches a piece of the message, since the same `UISystemMessage` box also shows other questions,
 * such as the one before a gold fee is paid.
 */
const calledIn = (world: World) => world.text('UISystemMessage').includes('你有一个赛事即将开始');

/** The player on the page of a competition, which he has not entered. */
async function atCompetition(key: string, gold = 500) {
  // The fee tests count from the default of 500: the gold fee of `chess-gold` is 200, so they end
  // at 300.
  const world = await World.open({ goldCoin: gold });
  const { code } = world.service(Editions).current(planOf(key));
  // Fetches the rule afresh on each call, so a test can call it again after it has changed
  // something behind the page's back, or to lay the page over another screen.
  const open = async () => {
    // The request is started but not yet awaited, because its answer needs the simulated time that
    // the next line lets pass.
    const rule = DMatchRule.req(code);
    await world.pass(100);
    const reply = await rule;
    // A failed reply opens nothing and throws nothing; the test then stops at its next wait for a
    // status.
    if (reply.ok) openCompetition(reply.data);
    await world.pass(500);
  };
  await open();
  // Read from the page on every call. The result is the matched wording, for example `第1轮开赛`, or
  // undefined while the page shows none of them. `\d` allows for one digit of the round.
  const status = () =>
    /(立即报名|支付报名费|第\d轮开赛|开始对局|对局中|报名已截止)/.exec(world.text('CompetitionDetail'))?.[1];
  // Needs the page to be on top and the entry to be open. It suits a competition like
  // `gobang-double`, where one tap completes the entry; `chess-gold` asks for its fee in between,
  // so those tests go through the steps themselves.
  const enter = async () => {
    // The spin for the entry would lead away to the wheel.
    world.line.doom('api/lottery/getSpins', 'lost');
    await world.tap('btn_bottom');
    await world.until(() => status() === '第1轮开赛');
  };
  return { world, code, open, enter, status };
}

it('a sign-up and a gold fee whose answers are lost are found by the status, and paid once', async () => {
  const { world, status } = await atCompetition('chess-gold');
  // Doomed before the tap that sends it. The sign-up reaches the server and only its answer is
  // lost, so the question about the fee can appear only if the app looks up what became of it.
  world.line.doom('api/match/new_sign', 'answer lost');
  await world.tap('btn_bottom');
  await world.until(() => world.screens.at(-1) === 'UISystemMessage');
  // Set after the sign-up has been settled and before `btn_ok` sends the payment, so each of the
  // two requests loses its own answer.
  world.line.doom('api/match/pay/gold', 'answer lost');
  await world.tap('btn_ok');
  await world.until(() => status() === '第1轮开赛');
  // 500 less the fee of 200 leaves 300. The count of 1 shows that the app learnt of the payment
  // from the status and did not send it a second time.
  expect([
    world.me.player.goldCoin,
    world.line.requested.filter((path) => path === 'api/match/pay/gold').length,
  ]).toEqual([300, 1]);
});

it('a sign-up that is refused because it was made elsewhere leads on to its fee', async () => {
  const { world, code, status } = await atCompetition('chess-gold');
  // A second login of the same player. What it does reaches the server without passing through the
  // page under test.
  const elsewhere = world.server.loginAs(world.me.playerId);
  await elsewhere.send('POST', 'api/match/new_sign', { competitionCode: code });
  // The page must still offer the entry here; otherwise the tap would not send the sign-up that
  // the server refuses.
  expect(status()).toBe('立即报名');
  await world.tap('btn_bottom');
  await world.until(() => status() === '支付报名费');
});

it('a slow answer does not take his entry back', async () => {
  const { world, enter, status } = await atCompetition('gobang-double');
  // Holds back the status that the recovery event asks for, so that this look begins before the
  // entry and its answer comes in late.
  world.line.doom('api/match/status', 3000);
  stageBus.event(UI_EVENT.NET_RECOVER);
  await enter();
  // Longer than the delay of 3000 ms, so the late answer has come in before the status is read.
  await world.pass(4000);
  expect(status()).toBe('第1轮开赛');
});

it('an entry form whose answer is lost leads on to its fee', async () => {
  const { world, code, status } = await atCompetition('chess-gold');
  // Not awaited, because the form can only open once the following `until` lets time pass for the
  // rule to arrive.
  void DMatchRule.req(code).then(
    (rule) => rule.ok && uicenter.show('CompetitionApply', UILayer.sceneTop, { data: { rule: rule.data } }),
  );
  await world.until(() => world.screens.at(-1) === 'CompetitionApply');
  await world.pass(500);
  world.line.doom('api/match/new_sign', 'answer lost');
  await world.tap('btn_apply');
  await world.until(() => world.screens.at(-1) === 'UISystemMessage');
  // Confirms the fee. The 300 checked below is 500 less 200, so the lost answer of the form led to
  // one payment and not to two.
  await world.tap('btn_ok');
  await world.until(() => status() === '第1轮开赛');
  expect(world.me.player.goldCoin).toBe(300);
});

it('a game is entered again from its competition after a lost start, and between its two games', async () => {
  const { world, enter, status } = await atCompetition('gobang-double');
  await enter();
  await world.until(() => status() === '开始对局', 2 * MINUTE);
  // Cuts the line when the server's answer is on its way down: the server has already taken the
  // player into his game, and the app has not heard of it.
  world.line.cutAt(GameOp.JOIN_MATCH_ARRANGE, 'down');
  await world.tap('btn_bottom');
  // The cut happens only when the message passes. Restoring before that would leave the line to
  // break afterwards, with nobody to mend it.
  await world.until(() => !world.line.up);
  world.line.restore();
  // Both conditions are needed: `status` reads the text of the page by name, which does not prove
  // that the page is the top screen and can be tapped.
  await world.until(() => status() === '对局中' && world.screens.at(-1) === 'CompetitionDetail');
  await world.tap('btn_bottom');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');

  // Kept so that the second game can be told from the first by identity; the board's screen has
  // the same name for both.
  const first = world.game;
  first?.finish({ cause: 'agreed' });
  await world.until(() => world.screens.at(-1) === 'UIGoBangHalf');
  // Two steps back are needed to get from the pause between the games to the page of the
  // competition.
  await world.back();
  await world.back();
  await world.until(() => world.screens.at(-1) === 'CompetitionDetail');
  await world.pass(500);
  await world.tap('btn_bottom');
  // The board has to open soon, while the second game may take up to a minute to replace the
  // first. That is why the last wait also looks for `第2/2局`.
  await world.until(() => world.screens.includes('GoBangGame'), 2000);
  await world.until(() => world.game !== first, MINUTE);
  await world.until(() => world.screens.at(-1) === 'GoBangGame' && world.text('GoBangGame').includes('第2/2局'));
});

it('whoever opens his game from the list of pairings has come to it, and is named as his rival is', async () => {
  const { world, code, enter, status } = await atCompetition('gobang-double');
  const rival = await world.rival(GameKind.gobang);
  await enter();
  await rival.api.post('api/match/new_sign', { competitionCode: code });
  await world.until(() => status() === '开始对局', 2 * MINUTE);
  // The rival arrives first and then hears who else is there, which makes him the witness of the
  // player's arrival.
  rival.say(GameOp.JOIN_MATCH_ARRANGE, undefined, { groupId: code });
  // A function, since the newest message is wanted each time: the player's `lastCode` is 1 before
  // he opens his game and 0 after it.
  const entered = () => rival.heard(GameOp.MATCH_USER_ENTER_STATUS)?.body;
  expect(entered()).toContain(`"${world.me.playerId}","lastCode":1`);
  await world.tapThrough('btn_compGameRecord', 'item_own');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  await world.pass(1000);
  expect(world.text('GoBangGame')).toContain(`我[${world.me.player.uid}]`);
  expect(entered()).toContain(`"${world.me.playerId}","lastCode":0`);
  // The order in `arrived` is the order of coming, the rival before the player. The array also has
  // to match in length, so there is exactly one pairing for him in round 1.
  expect(world.service(Pairings).ofPlayer(code, 1, rival.id)).toMatchObject([
    { arrived: [rival.id, world.me.playerId] },
  ]);
  expect(world.game?.isRunning).toBe(true);
});

// `heard` matches none of the branches below and is the undisturbed case; each other name switches
// on one disturbance.
it.each(['heard', 'lost', 'before the app started', 'answered in vain', 'led there in vain', 'looked for in vain'])(
  'a player who is elsewhere is called to the start of his round, also if it was %s',
  async (start) => {
    const { world, enter, status } = await atCompetition('gobang-double');
    await enter();
    await world.tap('btn_back');
    // Stops short of the start of the round, so that the disturbance is in place before the call
    // goes out in the following 12 seconds.
    await world.pass(50_000);
    if (start === 'lost') world.line.cutAt(GameOp.MATCH_STATUS, 'down');
    if (start === 'looked for in vain') world.line.doom('api/match/status', 'lost');
    if (start === 'before the app started') world.line.cut();
    await world.pass(12_000);
    world.line.restore();
    // Reloaded only after the line is back and the moment of the call has gone by, so the app has
    // to find out about the round while it starts.
    if (start === 'before the app started') await world.reload();
    const isCalled = () => calledIn(world);
    await world.until(isCalled);
    if (start === 'answered in vain') {
      // The call is accepted without a line. The player gets nowhere, and the call has to be there
      // again once the line is restored.
      world.line.cut();
      await world.tap('btn_ok');
      await world.pass(1000);
      world.line.restore();
      await world.until(isCalled);
    }
    if (start === 'led there in vain') {
      // Here the line is up, but a request on the way to the competition is lost, so accepting the
      // call fails and it has to return.
      world.line.doom('api/player/query/props', 'lost');
      await world.tap('btn_ok');
      await world.pass(200);
      await world.until(isCalled);
    }
    await world.tap('btn_ok');
    await world.until(() => status() === '开始对局');
  },
);

it('the call to a round waits until the player has ended another game', async () => {
  const { world, enter, status } = await atCompetition('gobang-double');
  await enter();
  await world.tap('btn_back');
  const rival = await world.rival(GameKind.gobang);
  await world.tap('btn_gobang');
  await world.until(() => world.screens.includes('GoBangHall'));
  await world.tap('btn_fast_fight');
  // The rival may join only after the player's own request has gone up, because he takes the id of
  // the room rule from `DRoom.joinRule`.
  await world.until(() => world.line.passed.up.includes('QUICK_JOIN'));
  rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST });
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  // Long enough for the round to begin while the game goes on. The board must still be on top
  // afterwards, without a call over it.
  await world.pass(MINUTE);
  expect(world.screens.at(-1)).toBe('GoBangGame');
  world.game?.finish({ cause: 'agreed' });
  await world.until(() => calledIn(world));
  await world.tap('btn_ok');
  await world.until(() => world.screens.at(-1) === 'CompetitionDetail' && status() === '开始对局');
  await world.tap('btn_bottom');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
});

it('a player is called to the next round, though he has not heard that his game has ended', async () => {
  const { world, code, status } = await atCompetition('chess-gold');
  const { orderNo } = await world.me.post<{ orderNo: string }>('api/match/new_sign', { competitionCode: code });
  // Settles the order directly on the server. The page was not used for the entry, so the test
  // waits until its status has caught up.
  world.service(Payments).settleWithoutMoney(world.me.playerId, orderNo);
  await world.until(() => status() === '开始对局', 2 * MINUTE);
  await world.tap('btn_bottom');
  await world.until(() => world.game);
  await world.pass(1000);
  // Cut before the game is finished, so the news of its end is not delivered; the result appears
  // only after the line is restored.
  world.line.cut();
  world.game?.finish({ cause: 'agreed' });
  await world.pass(5000);
  world.line.restore();
  await world.until(() => world.screens.at(-1) === 'ChessResult');
  await world.until(() => calledIn(world), MINUTE);
});

it('a player who looks at the result of his puzzles is called to the next round', async () => {
  const { world, code, open, status } = await atCompetition('sudoku-arena');
  await world.me.post('api/match/new_sign', { competitionCode: code });
  await world.me.post('api/match/choice', { competitiomCode: code, count: 1 });
  // The entry and the choice were sent past the page, so it is opened again to show them.
  await open();
  await world.until(() => status() === '开始对局', 2 * MINUTE);
  await world.tap('btn_bottom');
  await world.until(() => world.game);
  world.game?.finish({ cause: 'resign' });
  await world.until(() => world.screens.at(-1) === 'SudokuResult');
  // Longer than the other waits for a call, as this next round may be up to twelve minutes away.
  await world.until(() => calledIn(world), 12 * MINUTE);
});

it('a player who only sits at a club table is called to his round, and leaves the table for it', async () => {
  const world = await World.open();
  const owner = await world.rival(GameKind.cchess);
  const clubs = world.service(Clubs);
  const { id } = clubs.found(owner.id, GameKind.cchess, '听澜');
  // The owner founds the club and the player is admitted on the server, which leaves only the way
  // to the table to be tapped.
  clubs.admit(clubs.get(id), world.me.playerId);
  const { code } = world.service(Editions).current(planOf('gobang-double'));
  await world.me.post('api/match/new_sign', { competitionCode: code });
  await world.tapThrough('btn_cchess', 'btn_association', `club_${id}`, 'btn_left', 'btn_agree');
  await world.until(() => calledIn(world), 2 * MINUTE);
  await world.tapThrough('btn_ok', 'btn_bottom');
  await world.until(() => world.screens.at(-1) === 'GoBangGame');
  // Undefined means that he holds no seat: going to his round has to free the one that he took
  // with `btn_left`.
  expect(world.service(Desks).seatOf(world.me.playerId)).toBeUndefined();
});

it('two rounds that begin together call one after the other, also while a notice covers the first', async () => {
  const world = await World.open();
  for (const key of ['cchess-open', 'sudoku-arena']) {
    const { code } = world.service(Editions).current(planOf(key));
    // Only `cchess-open` has an announcement that is accepted before the sign-up.
    if (key === 'cchess-open')
      await world.me.post('api/competition/announcement/undertakeSign', { competitionCode: code });
    await world.me.post('api/match/new_sign', { competitionCode: code });
  }
  await world.until(() => calledIn(world), 2 * MINUTE);
  await world.tap('btn_ok');
  await world.until(() => world.screens.at(-1) === 'CompetitionNotice');
  // The second call is due as well by now, but must not cover the notice. It comes after the
  // notice and the page beneath it have been left.
  await world.pass(10_000);
  expect(world.screens.at(-1)).toBe('CompetitionNotice');
  await world.tapThrough('btn_ok', 'btn_back');
  await world.until(() => calledIn(world));
});

it('a round that is opened over a capture level does not begin before the level has ended', async () => {
  const { world, open, enter, status } = await atCompetition('gobang-double');
  await enter();
  await world.tap('btn_back');
  await world.tapThrough('btn_go', 'btn_eat', 'btn_chapter1', 'btn_level1');
  await world.until(() => world.screens.at(-1) === 'EatGame');
  // Lays the page of the competition over the running level, a way to the round that does not
  // leave the level first.
  await open();
  await world.until(() => status() === '开始对局', 2 * MINUTE);
  await world.tap('btn_bottom');
  await world.pass(1000);
  // The toast alone would not do: the second part checks that the app has sent no request to join
  // the round.
  expect([world.toasts.at(-1), world.line.passed.up]).toEqual([
    '您有尚未结束的对局',
    expect.not.arrayContaining(['JOIN_MATCH_ARRANGE']),
  ]);
});

it('the page of a fee ends with the first round', async () => {
  const { world, code, status } = await atCompetition('checkers-egret');
  const rival = await world.rival(GameKind.checkers);
  await world.tap('btn_bottom');
  // The page first counts down from the long limit, with 14 full minutes left.
  await world.until(() => /支付剩余时间\s*14:/.test(world.text('UICompetitionPay')));
  const { result } = await rival.api.send<{ orderNo: string }>('POST', 'api/match/new_sign', { competitionCode: code });
  world.service(Payments).settleWithoutMoney(rival.id, result.orderNo);
  // The rival's paid entry brings the first round near, and the time left drops from 14 minutes to
  // less than one. After that the dialog ends the page of the fee.
  await world.until(() => /支付剩余时间\s*00:/.test(world.text('UICompetitionPay')));
  await world.until(() => world.screens.at(-1) === 'UIDialogConfirm', 2 * MINUTE);
  await world.tap('btn_ok');
  await world.until(() => status() === '报名已截止');
});

// Pairs each kind of game with the offer made while the referee is awaited: counting in go, a draw
// in the others.
it.each([
  [GameKind.go, GameOp.COUNTING],
  [GameKind.gobang, GameOp.DRAW],
  [GameKind.chess, GameOp.DRAW],
  [GameKind.cchess, GameOp.DRAW],
  [GameKind.checkers, GameOp.DRAW],
])('while the referee is awaited in a game of %i an offer can be answered, and no clock runs', async (kind, offer) => {
  const world = await World.open();
  const rival = await world.rival(kind);
  await world.server.control('game/competition', { kind, white: world.me.playerId, black: rival.id });
  // Nothing but what is told puts the page's clocks right.
  await world.server.control('game/checks', { bringNews: false });
  const groupId = world.game?.id ?? '';
  rival.say(GameOp.GAME, {}, { groupId });
  CGameMgr.startWatch(groupId, kind, true);
  const isPlaying = () => DRoom.rule?.game?.isBeingPlayed;
  await world.until(isPlaying);
  await world.pass(3000);
  // The call comes from whoever is to move: the rival sends it directly, while the player has to
  // go through the menu.
  if (world.game?.rules.turn() === world.game?.seatOf(rival.id)?.color) rival.say(GameOp.JUDGE, {}, { groupId });
  else await world.tapThrough('btn_more', 'btn_judge');
  await world.pass(1000);
  const clocks = () => {
    const { top, bottom } = DRoom.rule?.game?.seats ?? {};
    return [top, bottom].map((seat) => seat?.player?.gameTime);
  };
  // Taken a second after the call, when the clocks should already stand. Every later check
  // compares with these two values.
  const before = clocks();
  // Eight seconds pass before each comparison, so a clock that has started again shows a clear
  // difference.
  const expectStanding = async () => {
    await world.pass(8000);
    expect(clocks()).toEqual(before);
  };
  await expectStanding();
  // Refused to whoever has called him already.
  CSocket.reqJudge({ needReferee: 1 }, kind, groupId);
  await expectStanding();
  rival.say(offer, {}, { groupId });
  await world.tapThrough('btn_refuse');
  // The refusal has to close the offer within a second; the clocks are then checked again, as an
  // answered offer must not set them going.
  await world.until(() => !world.game?.offers.isOpen, 1000);
  await expectStanding();
  // A short break makes the app connect again, and the reload below makes it build the game anew.
  // Neither may start the clocks.
  world.line.cut();
  world.line.restore();
  await expectStanding();
  await world.reload();
  await world.tapThrough('btn_ok');
  await world.until(isPlaying);
  await expectStanding();
});
