// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { DTeachCourse } from '#features/education/api.ts';
import { DEducationOrder } from '#features/education/orders/api.ts';
import { withDay } from '#modes/daily/samples.ts';
import { DCheckersExchangeCode } from '#modes/exams/services/checkers.ts';
import { CGoBangExamineCardExchange, CGoBangSimulationInvite } from '#modes/exams/services/gobang.ts';
import { showRoulette } from '#net/activities/lottery.ts';
import { CMall } from '#net/pay/mall.ts';
import { unverifiedReceipts } from '#net/pay/receipts.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { AuthStatus } from '#protocol/replies/profile.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { COURSES } from '#server/courses/catalogue.ts';
import { Lottery } from '#server/events/lottery.ts';
import { Tries } from '#server/exams/tries.ts';
import { pluginOf } from '#server/game/plugins.ts';
import { Partners } from '#server/partners/partners.ts';
import { PAY_WITHIN_MS } from '#server/payments/payments.ts';
import { KIT } from '#server/shop/catalogue.ts';
import { Inventory } from '#server/shop/inventory.ts';
import { Wallets } from '#server/wallet/wallets.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { goodsInGold, orderInGold } from '../orders.ts';
import { World } from '../world.ts';

/**
 * The tests lose a request or its answer just as something is paid for, and check that the player
 * is charged once and that the client ends with the server's balance. A test opens a `World` with
 * chosen funds, brings up a screen or calls a service, sets the fault with `world.line.doom`,
 * acts, and lets simulated time pass. The fault has to be set before the tap or call that sends
 * the request. What the server holds is read from `world.me.player` or a server service, and what
 * the client believes from `DUser`, the screen texts and the toasts.
 */
const { dialog } = UILayer;

/** Taps one control after the other, each as soon as it is there. */
async function follow(world: World, ...names: string[]): Promise<void> {
  for (const name of names) {
    // Waiting for the name first lets a chain run across screens that load at different speeds; a
    // control that does not appear stops the chain here.
    await world.until(() => world.controls.some(({ dataset }) => dataset.name === name));
    await world.pass(500);
    await world.tap(name);
  }
  // The last tap gets time to take effect too, so callers can assert as soon as `follow` returns.
  await world.pass(500);
}

it.each([
  {
    goods: 'life points',
    path: 'api/check/point/purchases',
    button: 'btn_sure',
    open: () => uicenter.show('ComEndgameHpBuyItem', dialog, { data: { type: GameKind.chess } }),
  },
  {
    goods: 'hint bags for a level',
    path: 'api/check/point/buy/tips',
    button: 'btn_sure',
    open: () => uicenter.show('ComEndgameShopBuyItem', dialog, { data: { type: GameKind.go } }),
  },
  {
    goods: 'hint bags for a game',
    path: 'api/check/point/buy/tips',
    button: 'btn_agree',
    open: () => uicenter.show('UIBuyKit', dialog, { data: { kind: GameKind.go, scene: DMallSignScene.SITUATION } }),
  },
])('$goods are known to be bought when the answer is lost', async ({ path, button, open }) => {
  const world = await World.open({ goldCoin: 50_000, goldIngot: 500 });
  open();
  await world.pass(1000);
  // A copy is needed: if the purchase changes the record in place, a mere reference would change
  // with it and the comparison below would compare the record with itself.
  const before = { ...world.me.player };
  // With 'answer lost' the server still carries out the request and only the reply goes missing,
  // which is why the balance is expected to change.
  world.line.doom(path, 'answer lost');
  await world.tap(button);
  await world.pass(1000);
  const { goldCoin, goldIngot } = world.me.player;
  // This shows that the server did charge. Without it the next check would also hold if nothing
  // had been bought. Both currencies are compared, so a change in either one is enough.
  expect([goldCoin, goldIngot]).not.toEqual([before.goldCoin, before.goldIngot]);
  expect([DUser.goldCoin, DUser.gem]).toEqual([goldCoin, goldIngot]);
  // All toasts are joined into one string, so a network complaint at any moment of the purchase
  // fails the test, not just one in the last toast.
  expect(world.toasts.join()).not.toContain('网络');
});

it('the shop sells nothing more until the balance has been read', async () => {
  const world = await World.open({ goldIngot: 500, diamond: 0 });
  const buy = async () => {
    // The purchase is started first and awaited only after half a second of the world's time, so
    // that its requests and their failures can play out.
    const bought = CMall.buyDiamond(1);
    await world.pass(500);
    return (await bought).ok;
  };
  world.line.doom('api/player/exchangeGoldDiamond', 'answer lost');
  // This takes away the second look as well: after the lost purchase answer, the client cannot
  // learn its balance either and has to report failure.
  world.line.doom('api/player/detail', 'lost');
  expect(await buy()).toBe(false);
  // Read after the first attempt, so it already includes what that attempt bought on the server.
  const { diamond } = world.me.player;
  // The elements are evaluated in order, so both balances are read after the second attempt has
  // ended. That attempt fails and leaves the server's count unchanged, yet brings `DUser` up to
  // date: it read the balance instead of buying.
  expect([await buy(), world.me.player.diamond, DUser.diamondNum]).toEqual([false, diamond, diamond]);
  expect(world.toasts.at(-1)).toBe('网络不稳定，请在账单中查看购买结果');
  // Now that the balance is known, a purchase goes through again.
  expect(await buy()).toBe(true);
});

it('a payout whose answer is lost is no failure, and is not asked for again', async () => {
  const world = await World.open({ authStatus: AuthStatus.SUCCESS });
  const wallets = world.service(Wallets);
  // The payout account is bound beforehand, so that the withdrawal can go from the hall straight
  // to its confirmation.
  wallets.bind(world.me.playerId, { alipayUserid: '2088' });
  wallets.credit(world.me.playerId, 12);
  uicenter.show('WalletHall', UILayer.sceneTop);
  // The client must have read the 12 first; otherwise the 0 at the end could be a balance that was
  // not loaded yet.
  await world.until(() => DUser.bonus === 12);
  await world.tap('btn_withdraw');
  world.line.doom('api/player/transfer', 'answer lost');
  await world.tap('btn_confirm');
  await world.pass(500);
  // The whole 12 is gone from the client's balance, the confirmation has closed onto the hall, and
  // the toast sends the player to the records instead of reporting a failure.
  expect([world.screens.at(-1), DUser.bonus, world.toasts.at(-1)]).toEqual(['WalletHall', 0, '请在提现记录中查看结果']);
});

it('a spin whose answer is lost still turns the wheel to its prize', async () => {
  const world = await World.open();
  world.service(Lottery).grantSpin(world.me.playerId, SpinWay.share, '1');
  void showRoulette();
  // The wheel has to know of its one spin before it is started.
  await world.until(() => world.text('Roulette').includes('1次'));
  world.line.doom('api/lottery/luck_draw', 'answer lost');
  await world.tap('btn_start');
  await world.until(() => world.screens.at(-1) === 'RouletteGetItem');
  // The server's newest lottery record, one entry on page 1, is the measure for the prize shown,
  // since the client did not hear the answer that named it.
  const { list } = await world.server
    .loginAs(world.me.playerId)
    .get<ReplyOf<'reqLotteryRecord'>>('api/lottery/record', { page: 1, size: 1 });
  expect(world.text('RouletteGetItem')).toContain(list?.[0]?.prizeName);
});

it('a teaching video is paid for once when the answer is lost', async () => {
  const world = await World.open({ goldCoin: 50_000, goldIngot: 500 });
  uicenter.show('UISudokuTeach', UILayer.sceneTop);
  // Counts how often 解锁 occurs: a text with three of them splits into four pieces, and 4 - 1 = 3.
  // Zero is falsy, so the function also serves as the condition to wait for.
  const locked = () => world.text('UISudokuTeach').split('解锁').length - 1;
  await world.until(locked);
  const before = locked();
  world.line.doom('api/video/buy/video', 'answer lost');
  // The text is given too, because the name `teach_item` alone does not say which video is still
  // locked.
  await world.tap('teach_item', '解锁');
  await world.tap('btn_ok');
  await world.pass(500);
  // Exactly one lock fewer, and no toast at all: the player does not notice that the answer was
  // lost.
  expect([locked(), world.toasts]).toEqual([before - 1, []]);
});

it('an activation code whose answer is lost has given its tries, however it was typed', async () => {
  const world = await World.open();
  // The first code is typed in small letters with a space at its end. It has to be recognised as
  // the same code when the client looks up afterwards whether it was accepted.
  for (const [path, exchange, code] of [
    ['api/examine/card/record', DCheckersExchangeCode.reqCheckersExchangeCode, 'tq2026b '],
    ['api/gobang/examine/card/exchange', CGoBangExamineCardExchange.reqGobangExamineCardExchange, 'WZQ2026A'],
    ['api/gobang/simulation/invite', CGoBangSimulationInvite.reqGobangSimulationInvite, 'MONI2026'],
  ] as const) {
    world.line.doom(path, 'answer lost');
    const reply = exchange(code);
    await world.pass(500);
    expect(await reply).toMatchObject({ ok: true });
  }
  // Another code is sent, whatever became of the one before.
  world.line.doom('api/examine/card/record', 'answer lost');
  // With the look at the list lost as well, the client cannot find out that the first code was
  // accepted, so that call ends in false.
  world.line.doom('api/examine/card/renew/list', 'lost');
  // `map` starts all three calls without waiting for one another, so the second and third are made
  // while the first is still undecided.
  const replies = ['TQ2026A', 'TQ2026C', 'TQ2026A'].map((code) => DCheckersExchangeCode.reqCheckersExchangeCode(code));
  await world.pass(500);
  // TQ2026A fails twice, first because its outcome stays unknown and then on being entered again,
  // while TQ2026C between them succeeds.
  expect((await Promise.all(replies)).map(({ ok }) => ok)).toEqual([false, true, false]);
  // The server's own total for checkers, after the code of the first part and the two of this one.
  // A code credited twice would raise it.
  expect(world.service(Tries).count(world.me.playerId, GameKind.checkers)).toBe(14);
});

it('what an unpaid order has taken shows again on every page with balances', async () => {
  const world = await World.open({ goldCoin: 5000 });
  const { orderNo } = await orderInGold(world);
  await follow(world, 'btn_market');
  // The order has taken 3000 of the 5000 gold although it is not paid yet, which leaves 2000.
  expect(world.text('Ambitus')).toContain('2000');
  // Not awaited: the waits inside `follow` give the cancellation time to reach the server before
  // the page beneath shows its balance.
  void DEducationOrder.cancelPointsOrder(orderNo);
  await follow(world, 'btn_back');
  expect(DUser.goldCoin).toBe(5000);

  // It lapses while he looks at them.
  const { count, skuCode, addressId } = goodsInGold(world);
  void CMall.reqCreateSign(count, skuCode, addressId);
  await follow(world, 'btn_market');
  expect(world.text('Ambitus')).toContain('2000');
  // One second past the time allowed for payment. Nothing is tapped, so the open page has to bring
  // the 3000 back by itself.
  await world.pass(PAY_WITHIN_MS + 1000);
  expect(world.text('Ambitus')).toContain('5000');
});

it('an order in gold is known to be paid once its state can be read again, also in the list beneath', async () => {
  const world = await World.open({ goldCoin: 5000 });
  const { me, line } = world;
  const order = await orderInGold(world);
  uicenter.show('ExchangeHistory', UILayer.sceneTop);
  await world.until(() => world.text('ExchangeHistory').includes('去支付'));
  // The order is spread first, so that `price` and `money` here replace fields of the same name in
  // it.
  uicenter.show('MallPay', UILayer.sceneTop, { data: { ...order, price: '3000金币', money: 0 } });
  await world.pass(1000);
  line.doom('api/product/coin/pay', 'answer lost');
  line.doom('api/product/order/detail', 'lost');
  // On the first tap both the payment's answer and the look at the order are lost, so the page
  // still offers to pay. The second tap gets through and shows the order as paid.
  for (const said of ['确认支付', '支付成功']) {
    await world.tap('btn_pay');
    await world.pass(1000);
    expect(world.text('MallPay')).toContain(said);
  }
  // Two taps on the pay button, one charge: 5000 - 3000 = 2000, on the server and in the client.
  expect([me.player.goldCoin, DUser.goldCoin]).toEqual([2000, 2000]);
  await world.tapThrough('btn_done', 'btn_back');
  await world.until(() => !world.text('ExchangeHistory').includes('去支付'));
});

it('an order that has been paid since its list was read is not offered for payment again', async () => {
  const world = await World.open({ goldCoin: 5000 });
  const { orderNo } = await orderInGold(world);
  uicenter.show('ExchangeHistory', UILayer.sceneTop);
  await world.until(() => world.text('ExchangeHistory').includes('去支付'));
  // Paid through a separate login, so the open list does not hear of it and still shows its
  // button.
  await world.server.loginAs(world.me.playerId).post('api/product/coin/pay', { orderNo });
  await world.tap('btn_pay');
  await world.until(() => !world.text('ExchangeHistory').includes('去支付'));
  // The stale button must refresh the list and not open a payment page over it.
  expect(world.screens.at(-1)).toBe('ExchangeHistory');
});

it.each(['SignDetail', 'ExchangeHistory'] as const)(
  '%s offers no order that was paid as the line broke',
  async (page) => {
    const world = await World.open({ goldCoin: 5000 });
    const { orderNo } = await orderInGold(world);
    uicenter.show(page, UILayer.sceneTop, { data: { orderNo } });
    // The first `btn_pay` belongs to the page and opens `MallPay`, the second one pays there.
    await world.tapThrough('btn_pay', 'btn_pay');
    await world.until(() => world.text('MallPay').includes('支付成功'));
    // Cut before going back, so that the page cannot read the order again when it reappears.
    world.line.cut();
    while (world.screens.at(-1) !== page) await world.back();
    await world.pass(1000);
    // Without a line the old state stays on show. This also makes sure that the change awaited
    // below comes from the restored line.
    expect(world.text(page)).toContain('去支付');
    world.line.restore();
    await world.until(() => world.text(page).includes('待发货'));
  },
);

it('a daily puzzle costs one try and shows its end, though all answers are lost', async () => {
  const world = await World.open({ goldCoin: 5000 });
  void withDay(GameKind.cchess, (data) => uicenter.show('CChessDailyHall', UILayer.sceneTop, { data }));
  await world.until(() => world.text('CChessDailyHall').includes('3/3'));
  // The number of free tries cannot be read, and the tap must not take that for having none left.
  world.line.doom('api/daily/question/freeNum', 'lost');
  await world.tap('item_question');
  await world.pass(1000);
  // Whoever still has free tries is not offered one for gold.
  expect(world.screens.at(-1)).toBe('CChessDailyHall');
  world.line.doom('api/daily/question/answer/start', 'answer lost');
  world.line.doom('api/daily/question/answer/submit', 'answer lost');
  // `item_question` stands twice: the first tap starts the puzzle on the server but loses the
  // answer, the second gets in. Going back and agreeing then ends the puzzle and submits it.
  for (const control of ['item_question', 'item_question', 'btn_back', 'btn_agree']) {
    await world.tap(control);
    await world.pass(1000);
  }
  await world.until(() => world.screens.at(-1) === 'CChessDailyOver');
  // Two taps and one lost start have used a single free try, from 3/3 to 2/3.
  await world.until(() => world.text('CChessDailyHall').includes('2/3'));
});

it('a mock suite and a course’s order are bought once, though the first second look fails too', async () => {
  const world = await World.open({ goldCoin: 1000 });
  await follow(world, 'btn_sudoku', 'btn_skip', 'btn_save', 'btn_simulation', 'btn_rank31', 'btn_type1');
  world.line.doom('api/sudoku/simulation/buy', 'answer lost');
  world.line.doom('api/sudoku/simulation/suite', 'lost');
  // First tap: the purchase goes through on the server, but its answer and the look at the suite
  // are lost, so the payment page stays. Second tap: the suite is found to be owned.
  for (const [owned, screen] of [
    [false, 'SudoExamPay'],
    [true, 'SimulationRankType'],
  ] as const) {
    await world.tap('btn_agree');
    await world.pass(500);
    expect([world.screens.at(-1), world.text('SimulationRankType').includes('已购买')]).toEqual([screen, owned]);
  }
  // Checked after both taps: 1000 - 200 = 800, so the second one did not pay again.
  expect([world.me.player.goldCoin, DUser.goldCoin]).toEqual([800, 800]);

  // Any course with a price other than zero will do; the empty object merely keeps the
  // destructuring valid if there is none.
  const { id, courseId } = COURSES.find(({ price }) => price) ?? {};
  world.line.doom('api/course/app/create/order', 'answer lost');
  world.line.doom('api/course/detial', 'lost');
  const order = async () => {
    const reply = DTeachCourse.reqAppVideoCourseBuy(id ?? 0, 0, undefined, undefined, courseId);
    await world.pass(500);
    return (await reply).ok;
  };
  // The calls run one after the other. The first cannot learn what became of its order, the second
  // finds it.
  expect([await order(), await order()]).toEqual([false, true]);
});

it('a hint bag is spent once and its level passed, though both answers are lost', async () => {
  const world = await World.open({ goldCoin: 5000 });
  // The bags are bought here over a working line; the faults are set only afterwards and so meet
  // their use, not their purchase.
  await follow(world, 'btn_go', 'btn_endgame', 'btn_pass0', 'btn_level1', 'btn_kit', 'btn_sure');
  world.line.doom('api/check/point/use/help', 'answer lost');
  world.line.doom('api/check/point/pass/point', 'answer lost');
  await follow(world, 'btn_kit');
  await world.until(() => world.screens.at(-1) === 'GoEndgameOver');
  // Spending one leaves 4 bags. A repeated request that counted again would leave 3.
  expect(await world.server.loginAs(world.me.playerId).get('api/game/silkBag')).toEqual({ count: 4 });
});

it('a bought try at a daily puzzle is used when the answer is lost', async () => {
  const world = await World.open({ goldCoin: 1200 });
  const api = world.server.loginAs(world.me.playerId);
  const type = GameKind.cchess;
  const { dailyQuestions } = await api.get<ReplyOf<'reqDailyDay'>>('api/daily/question/day', { type });
  // Starting and submitting each of the day's questions directly on the server uses up the free
  // tries, so that the tap below leads to the offer for gold.
  for (const question of dailyQuestions) {
    const { questionId = 0 } = question ?? {};
    await api.get('api/daily/question/answer/start', { type, questionId });
    await api.send('POST', 'api/daily/question/answer/submit', JSON.stringify({ type, questionId, status: 0 }));
  }
  void withDay(type, (data) => uicenter.show('CChessDailyHall', UILayer.sceneTop, { data }));
  world.line.doom('api/daily/question/coinBuy', 'answer lost');
  await follow(world, 'item_question', 'btn_ok');
  // One try for 500 gold, 1200 - 500 = 700, and it opens the game at once although its purchase
  // was not answered.
  expect([world.screens.at(-1), DUser.goldCoin]).toEqual(['CChessDailyGame', 700]);
});

it('a partner’s withdrawal is applied for once when the answer is lost', async () => {
  const world = await World.open();
  const { playerId } = world.me;
  const partners = world.service(Partners);
  partners.apply(playerId, { name: '林青山', mobile: '13800000000', certificate: '' });
  // The application has to be approved before the partner's record is read for what can be
  // withdrawn.
  await world.server.control('review-partner', { playerId });
  const { withdrawable: incomeNum } = partners.record(playerId);
  const callback = vi.fn();
  uicenter.show('UIPromotionWithdrawal', UILayer.sceneTop, { data: { incomeNum, callback } });
  await world.pass(500);
  const field = document.querySelector<HTMLInputElement>('[data-screen="UIPromotionWithdrawal"] input');
  if (field) field.value = '10';
  // Assigning `value` from a script fires no event, so the screen would not learn of the amount
  // without this one.
  field?.dispatchEvent(new Event('input', { bubbles: true }));
  world.line.doom('api/learn/promote/apply/withdraw', 'answer lost');
  await follow(world, 'btn_submit');
  // The callback ran once, with the amount 10, and the server holds a single message for the
  // partner.
  expect([callback.mock.calls, partners.messagesOf(playerId).length]).toEqual([[[10]], 1]);
});

it('the back key does not leave an order that is being made', async () => {
  const world = await World.open();
  const data = { orderType: EOrderType.POINTS_SHOP, addressId: 1, skuCode: 'P105-1', pirce: 3 };
  uicenter.show('TeachSelectPay', UILayer.sceneTop, { data });
  // A number delays the answer by that many milliseconds. The back key comes about 500 ms after
  // the tap, well inside the 3000.
  world.line.doom('api/product/create/order', 3000);
  await world.tapThrough('btn_left');
  await world.pass(500);
  await world.back();
  expect(world.screens).toContain('TeachSelectPay');
});

it('a balance that could not be read after a payment is read a little later, and a slow answer brings no older one back', async () => {
  const world = await World.open({ goldIngot: 500 });
  world.line.doom('api/player/detail', 'lost');
  void CMall.buyDiamond(1);
  await world.until(() => world.me.player.goldIngot < 500);
  // Nothing is tapped between the lost reading and this: the client has to try again by itself.
  await world.until(() => DUser.gem === world.me.player.goldIngot);

  // The balance reading after the first of these purchases takes three seconds, the one after the
  // second comes at once, so the older reading arrives last.
  for (const delay of [3000, 0]) {
    world.line.doom('api/player/detail', delay);
    void CMall.buyDiamond(1);
    await world.pass(500);
  }
  await world.pass(5000);
  // Three diamonds at 10 ingots each: 500 - 30 = 470. Had the late reading won, `gem` could have
  // fallen back to 480.
  expect([DUser.gem, world.me.player.goldIngot]).toEqual([470, 470]);
});

it('an estimate whose answer is lost costs one kit, and the next tap shows it', async () => {
  const world = await World.open({ goldCoin: 5000 });
  const rival = await world.rival(GameKind.go);
  const [rule] = pluginOf(GameKind.go).joinRules;
  CSocket.reqQuickJoin(GameKind.go, rule?.id ?? 0);
  await world.pass(500);
  rival.say(GameOp.QUICK_JOIN, { r: rule?.id, gt: GameGt.FAST });
  await world.until(() => world.screens.at(-1) === 'GoGame');
  await world.server.control('game/moves', { playerId: rival.id, moves: ['play black q16', 'play white d4'] });
  for (const point of ['aa', 'bb', 'cc']) CSocket.reqTerritoryBySgf('1', `(;SZ[9];B[${point}])`);
  world.service(Inventory).add(world.me.playerId, KIT.productId, 1);
  await world.pass(6000);

  // The line breaks as the answer comes down, so by then the server has handled the estimate and
  // taken the kit.
  world.line.cutAt(GameOp.TERRITORY, 'down');
  await world.tapThrough('btn_situation');
  // Restoring before the break has happened would leave nothing to test.
  await world.until(() => !world.line.up);
  world.line.restore();
  await world.until(() => world.toasts.includes('网络繁忙，请稍后再试'));
  // The one kit is gone although no estimate was shown. With none left, the next tap can only
  // succeed if it costs nothing more.
  expect(world.service(Inventory).count(world.me.playerId, KIT.productId)).toBe(0);
  await world.tapThrough('btn_situation');
  await world.until(() => world.text('GoGame').includes('关闭形势'));
});

it("a cleaned cache keeps the proofs of ingots that the server has still to confirm, also another account's", async () => {
  const world = await World.open();
  const receipt = { receiptData: '1000000800000001' };
  const { uid } = DUser;
  // The proofs are kept by account and `DUser.uid` selects the account. The player's own comes
  // last, so the cleaning below runs under it.
  for (const account of ['another', uid]) {
    DUser.uid = account;
    unverifiedReceipts.add(receipt);
  }
  DCache.setLocalDataByString('level', '2');
  uicenter.show('CleanCache', UILayer.sceneTop);
  await world.tapThrough('btn_confirm');
  await world.until(() => !world.screens.includes('CleanCache'));
  expect(unverifiedReceipts.list()).toEqual([receipt]);
  // An ordinary entry is gone, which proves that the cache really was cleaned and the proofs were
  // spared.
  expect(DCache.getLocalDataByString('level')).toBe('');
  DUser.uid = 'another';
  expect(unverifiedReceipts.list()).toEqual([receipt]);
  // `DUser` is shared by everything that imports it, so the real account is put back.
  DUser.uid = uid;
});
