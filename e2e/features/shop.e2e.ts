/*
 * Plays through the two shops: the mall, which trades money for ingots, ingots for diamonds, and
 * diamonds for gold, and the market, which sells goods for money, gold or feathers. Most purchases
 * pass a question in UISystemMessage, and those that cost money go on to a payment sheet that the
 * test confirms or cancels. The helpers cover steps common to several purchases. Each test starts
 * from known balances, so the amounts checked later follow from the purchases before them.
 */
import { shopEndpoints } from '#protocol/endpoints/shop.ts';
import { GameKind } from '#protocol/kinds.ts';
import { PAY_WITHIN_MS, Payments } from '#server/payments/payments.ts';
import { expect, test } from '../fixtures.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { answerSheet, paySheet, type SheetAnswer } from '../support/pay-sheet.ts';
import type { Device } from '../support/stage.ts';
import { expectToast, tapIn } from '../support/steps.ts';

/**
 * The span by which the unpaid order is left short of its deadline before the page is made to
 * watch it expire.
 */
const LAST_MINUTE = 60_000;
/**
 * The keys serve twice: as the ends of the test ids input_name, input_tel and so on, and as field
 * names of the address sent to the API. Renaming one affects both.
 */
const HOME = { name: '林青山', tel: '13800000000', address: '西湖区烂柯路18号', room: '3幢502' };

async function agree(me: Device, question: string): Promise<void> {
  // One question can follow another in the same screen. Waiting for the text keeps the tap from
  // confirming the earlier question.
  await expect(me.screen('UISystemMessage')).toContainText(question);
  await tapIn(me, 'UISystemMessage', 'btn_ok');
}

async function buyPackage(me: Device, name: string, question: string): Promise<void> {
  await me
    .control('item_package')
    .filter({ has: me.page.getByText(name, { exact: true }) })
    .getByTestId('box_buy')
    .click();
  await agree(me, question);
}

async function openGoods(me: Device, name: string): Promise<void> {
  await me.control('item_product').filter({ hasText: name }).click();
  await tapIn(me, 'ProductDetail', 'btn_buy');
}

async function pickFirstVariant(me: Device): Promise<void> {
  await me.control('item_spec').first().click();
  await me.tap('btn_confirm');
}

/**
 * This only ticks the coupon. Callers tap btn_submit themselves when the choice is to count.
 */
async function pickCoupon(me: Device, name: string): Promise<void> {
  await me.tap('box_coupon');
  await me.tap('btn_discount');
  await me.control('item_coupon').filter({ hasText: name }).click();
}

test('money becomes ingots, diamonds, gold and a board, and the bills list it all', async ({ newPlayer, shot }) => {
  const me = await newPlayer({ phone: { os: 'android' }, record: { goldCoin: 0, goldIngot: 0, diamond: 0 } });
  await tapIn(me, 'HallScene', 'btn_mall');
  await me.tap('tab_diamond');
  await buyPackage(me, '60钻石', '是否60元宝购买60钻石？');
  // The player owns no ingots yet, so agreeing to the price leads to a second question, which
  // opens the way to buying some.
  await agree(me, '元宝不足，去商城充值吧');
  await buyPackage(me, '180元宝', '是否18元购买180元宝？');
  await shot('channel');
  await me.tap('box_zfb');
  await answerSheet(me, '取消支付');
  await expectToast(me, '支付取消');
  // After a cancelled payment the choice of channel is still open, and the same purchase can be
  // tried again.
  await me.tap('box_zfb');
  await answerSheet(me, '确认支付');
  await expectToast(me, '支付成功');
  // The purse holds 180 and not 360, since the cancelled attempt delivered nothing.
  await expect(me.screen('Mall').getByTestId('label_gem')).toHaveText('180');

  await me.tap('tab_diamond');
  // From here the balances run down: 180 - 10 = 170 ingots, then 10 - 10 = 0 diamonds for 1000
  // gold, and later 170 - 60 = 110 ingots after the board. The bills at the end must show the same
  // figures.
  await buyPackage(me, '10钻石', '是否10元宝购买10钻石？');
  await me.tap('tab_coin');
  await buyPackage(me, '1000金币', '是否10钻石购买1000金币？');
  await expect(me.screen('Mall').getByTestId('label_coin')).toHaveText('1000');
  await me.tap('tab_header');
  await me.control('item_prop').filter({ hasText: '丹砂头像框' }).click();
  await shot('frames');
  await me.tap('box_money');
  await agree(me, '确认30钻石购买丹砂头像框？');
  // The frame costs 30 diamonds and none are left, so the player is taken to the page that sells
  // them.
  await agree(me, '钻石不足，去商城购买吧');
  await expect(me.control('label_page_title')).toHaveText('钻石');
  await tapIn(me, 'Mall', 'btn_back');

  await enterCChessHall(me);
  await me.tap('btn_package');
  await me.screen('CChessPackage').getByRole('button', { name: '金币' }).click();
  await me.tap('tab_stone');
  await expect(me.control('label_num')).toHaveText(/^1\/\d/);
  await shot('pieces');
  await me.tap('tab_board');
  await me.tap('box_left');
  // The display starts at the first board, so a step to the left has nowhere to go.
  await expectToast(me, '前面没有数据啦~');
  await shot('boards');
  await me.tap('box_money');
  await agree(me, '确认60元宝购买青瓷象棋盘？');
  await expect(me.control('img_already_buy')).toBeVisible();
  await tapIn(me, 'Mall', 'btn_back');
  await me.tap('btn_pieces');
  await tapIn(me, 'CChessPackage', 'btn_board');
  await me.control('package_item').filter({ hasText: '青瓷象棋盘' }).click();
  // The choice on the page reaches the player's record a little later, hence the poll.
  await expect.poll(() => me.api.player.skins[GameKind.cchess].boardNum).toBe('style1');

  await me.page.reload();
  await tapIn(me, 'HallScene', 'btn_more');
  await me.tap('btn_bill');
  const bills = me.control('item_bill');
  // The newest purchase comes first. Four entries also mean that the cancelled payment and the
  // refused frame left no bill.
  await expect(me.control('label_text')).toHaveText(['青瓷象棋盘', '1000金币', '10钻石', '180元宝']);
  for (const [tab, rows] of Object.entries({
    box_gift: [/【购买】【青瓷象棋盘】\*1/],
    box_money: [/购买1000金币.*余额 1000/],
    box_diamond: [/购买1000金币.*-10余额 0/, /购买10钻石/],
    box_ingot: [/购买青瓷象棋盘.*-60余额 110/, /购买10钻石/, /购买180元宝/],
  })) {
    await tapIn(me, 'MallSign', tab);
    // The array fixes number and order of the rows, so a stray entry in a tab fails the check.
    await expect(bills).toHaveText(rows);
  }
  await shot('bills');
});

test('an iPhone buys without choosing a channel, and gets what it paid for despite failed checks', async ({
  newPlayer,
}) => {
  const me = await newPlayer({ phone: { os: 'ios' }, record: { goldIngot: 0 } });
  await tapIn(me, 'HallScene', 'btn_mall');
  await buyPackage(me, '60元宝', '是否6元购买60元宝？');
  // The payment sheet follows the question directly, with no channel to tap in between.
  await answerSheet(me, '确认支付');
  await expect(me.screen('Mall').getByTestId('label_gem')).toHaveText('60');

  let failed = 0;
  // The answer is made up inside the browser, so the server never sees the receipt and cannot
  // credit the purchase yet.
  await me.page.route(`**/${shopEndpoints.appleVerify.path}`, (route) => {
    failed++;
    return route.fulfill({ json: { code: 2, msg: '系统繁忙' } });
  });
  await buyPackage(me, '180元宝', '是否18元购买180元宝？');
  await answerSheet(me, '确认支付');
  await expectToast(me, '系统繁忙');
  await me.page.reload();
  // The app tries the receipt again, and the store hands over both once more.
  await expect.poll(() => failed).toBe(4);
  await me.page.unrouteAll();
  await me.page.reload();
  await tapIn(me, 'HallScene', 'btn_mall');
  // The receipt for the first 60 was handed over again too, but counts once: 60 + 180 = 240.
  await expect(me.screen('Mall').getByTestId('label_gem')).toHaveText('240');
});

test.describe(() => {
  // The order is placed before the server restarts and paid after it, so it must be kept on disk.
  // The describe block limits this setting to the one test.
  test.use({ onDisk: true });

  test('goods are paid at the price shown, over a restart, and dispatched', async ({ server, newPlayer, shot }) => {
    const me = await newPlayer({ phone: { os: 'android' } });
    const confirmation = me.screen('AmbitusBuyDetail');
    const total = me.control('label_bottom_price');
    await me.tap('btn_market');
    await openGoods(me, '新榧木');
    await me.tap('btn_confirm');
    await expectToast(me, '请选择规格!');
    await me.control('item_spec').last().click();
    // The sheet is closed with a variant chosen but not confirmed, then opened anew to see the
    // price it shows.
    await me.tap('box_close');
    await tapIn(me, 'ProductDetail', 'btn_buy');
    await expect(me.control('label_sku_price')).toHaveText('399');
    await me.control('item_spec').first().click();
    await me.tap('btn_sub');
    // The quantity starts at one and cannot go lower.
    await expectToast(me, '最少一件商品!');
    await me.control('input_num').fill('3');
    await shot('variants');
    await me.tap('btn_confirm');
    // Three of the first variant at 99.9 each.
    await expect(total).toHaveText('299.7');

    await tapIn(me, 'AmbitusBuyDetail', 'btn_buy');
    // Without an address the order is refused before any payment begins.
    await expectToast(me, '请选择地址！');
    await me.tap('box_empty_address');
    for (const [key, text] of Object.entries(HOME)) await me.control(`input_${key}`).fill(text);
    await me.tap('checkbox_man');
    await tapIn(me, 'AddAddress', 'btn_confirm');
    await expectToast(me, '保存成功!');
    await expect(confirmation).toContainText('西湖区烂柯路18号 3幢502');

    await pickCoupon(me, '棋具满减券');
    await shot('coupons');
    await me.tap('btn_submit');
    // The coupon takes off 20: 299.7 - 20 = 279.7.
    await expect(total).toHaveText('279.7');
    await me.tap('box_score');
    await expect(me.control('label_usable_score')).toContainText('300');
    await me.tap('checkbox_score');
    await shot('points');
    await me.tap('btn_submit');
    // The 300 usable points take off another 30, which is ten points to the yuan: 279.7 - 30 =
    // 249.7.
    await expect(total).toHaveText('249.7');
    // A tick that is not submitted changes nothing.
    await me.tap('box_score');
    await me.tap('checkbox_score');
    await me.tap('box_close');
    await shot('confirmation');

    // The double click stands for an impatient buyer. It must create a single order, which the
    // count of the server's orders confirms later.
    await confirmation.getByTestId('btn_buy').dblclick();
    await expect(me.screen('MallPay').getByTestId('label_price')).toHaveText('249.7');
    await me.tap('box_zfb');
    await tapIn(me, 'MallPay', 'btn_pay');
    await expect(paySheet(me)).toContainText('¥249.70');
    // The restart would cut off a font that is still on its way.
    await me.page.evaluate(async () => void (await document.fonts.ready));
    // The sheet is already open when the server goes down, so the confirmation has to find its
    // order again in the restarted server.
    await server.restart();
    await answerSheet(me, '确认支付');
    await expect(me.control('box_success')).toBeVisible();
    await shot('paid');
    await me.tap('btn_done');
    const status = me.screen('SignDetail').getByTestId('label_status');
    await expect(status).toHaveText('待发货');

    const orders = server.service(Payments).ordersOf(me.playerId);
    // A single order remains after the double click, the restart and the payment.
    expect(orders).toHaveLength(1);
    await server.control('dispatch', { orderNo: orders[0]?.orderNo });
    await tapIn(me, 'SignDetail', 'btn_back');
    await tapIn(me, 'ProductDetail', 'btn_back');
    // The detail is opened afresh from the history, so the new status comes from the order as
    // dispatched and not from the screen seen before.
    await me.tap('btn_history');
    await me.tap('img_bg');
    await expect(status).toHaveText('已发货');
    await expect(me.control('list_info')).toContainText('支付宝支付');
    await shot('dispatched');
  });
});

test('a browser pays in feathers, but its money order times out', async ({ server, newPlayer, advance, shot }) => {
  const me = await newPlayer({ record: { goldCoin: 1500, feather: 50 } });
  // The addresses are saved one after another, which fixes their order for the taps on last and
  // first below.
  for (const name of ['林青山', '何听雨']) await me.api.post('api/product/save/address', { ...HOME, name, sex: 0 });
  const purse = (name: string) => me.screen('Ambitus').getByTestId(name);
  await me.tap('btn_market');
  await openGoods(me, '棋子书签');
  await pickFirstVariant(me);
  await me.tap('box_address');
  await me.control('checkbox_default').last().click();
  await expectToast(me, '设置成功!');
  // 何听雨 was the last address and, once made the default, moves to the front of the list.
  await expect(me.control('item_address').first()).toContainText('何听雨');
  await me.control('img_bg').first().click();
  await tapIn(me, 'AmbitusBuyDetail', 'btn_buy');
  await agree(me, '确认30个羽毛兑换商品?');
  await expectToast(me, '兑换成功');
  await tapIn(me, 'ProductDetail', 'btn_back');
  // The exchange costs feathers only, 50 - 30 = 20, and needs no payment screen.
  await expect(purse('label_feather')).toHaveText('20');

  await openGoods(me, '黄杨木象棋');
  await pickFirstVariant(me);
  await pickCoupon(me, '集市新客券');
  await me.tap('btn_submit');
  await tapIn(me, 'AmbitusBuyDetail', 'btn_buy');
  await expect(me.screen('MallPay').getByTestId('label_price')).toHaveText('53 + 1000金币');
  // Together with the later advance by LAST_MINUTE this makes exactly PAY_WITHIN_MS. The order is
  // still payable in between, so it can be reopened and tried.
  server.advance(PAY_WITHIN_MS - LAST_MINUTE);
  await tapIn(me, 'MallPay', 'btn_back');
  await tapIn(me, 'SignDetail', 'btn_pay');
  await me.tap('box_wx');
  await tapIn(me, 'MallPay', 'btn_pay');
  // The channel is refused in a browser, so the order stays unpaid and keeps running towards its
  // deadline.
  await expectToast(me, '此功能只有在移动设备上开放');

  await advance(LAST_MINUTE);
  await expect(me.screen('UIDialogConfirm')).toContainText('订单已超时，请重新下单');
  await me.tap('btn_ok');
  await expect(me.screen('SignDetail').getByTestId('label_status')).toHaveText('订单超时');
  await tapIn(me, 'SignDetail', 'btn_back');
  await tapIn(me, 'ProductDetail', 'btn_back');
  // The 1000 gold that were part of the price are back in the purse once the order has expired.
  await expect(purse('label_coin')).toHaveText('1500');
  await me.tap('btn_history');
  // The newest order comes first: the expired one, then the exchange for feathers.
  await expect(me.control('item_order')).toHaveText([/订单超时/, /已发货/]);
  await shot('history');
  await tapIn(me, 'ExchangeHistory', 'btn_back');
  await openGoods(me, '黄杨木象棋');
  await pickFirstVariant(me);
  // The coupon was spent on the expired order. That it can be picked again shows that it was given
  // back.
  await pickCoupon(me, '集市新客券');
});

test('feathers go once while the freight is paid at the second try, and gold needs no sheet', async ({ newPlayer }) => {
  const me = await newPlayer({ phone: { os: 'android' }, record: { goldCoin: 3000, feather: 150 } });
  await me.api.post('api/product/save/address', { ...HOME, sex: 1 });
  // Serves both tries, since the payment screen must close after a cancelled sheet just as after a
  // confirmed one.
  const payFreight = async (answer: SheetAnswer) => {
    await me.tap('box_wx');
    await tapIn(me, 'MallPay', 'btn_pay');
    await expect(paySheet(me)).toContainText('¥8.00');
    await answerSheet(me, answer);
    await expect(me.screen('MallPay')).not.toBeAttached();
  };
  await me.tap('btn_market');
  await openGoods(me, '浪纹帆布棋袋');
  await pickFirstVariant(me);
  await tapIn(me, 'AmbitusBuyDetail', 'btn_buy');
  await agree(me, '确认100个羽毛+8元(运费)兑换商品?');
  await payFreight('取消支付');
  await tapIn(me, 'ProductDetail', 'btn_back');
  await me.tap('btn_history');
  // The second try starts from the order in the history, not from the goods, so no new order is
  // made and no more feathers are asked for.
  await me.tap('btn_pay');
  await payFreight('确认支付');
  // One row in the list proves that both tries belonged to the same order.
  await expect(me.control('item_order')).toHaveText([/100\+8元\(运费\).*待发货/]);
  await tapIn(me, 'ExchangeHistory', 'btn_back');

  await openGoods(me, '枰澜折扇');
  await pickFirstVariant(me);
  await tapIn(me, 'AmbitusBuyDetail', 'btn_buy');
  // No channel is chosen here: the money part of the price is 0, so paying leads straight to
  // success.
  await tapIn(me, 'MallPay', 'btn_pay');
  await expect(me.control('box_success')).toContainText('0 + 3000金币');
  // The fan took all 3000 gold. The bag took its 100 feathers once, 150 - 100 = 50, although its
  // freight needed two tries.
  expect(me.api.player).toMatchObject({ goldCoin: 0, feather: 50 });
});
