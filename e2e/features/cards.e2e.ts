/*
 * Buys, pays for, invoices and lists cards in the app, and checks the orders and applications that
 * the server then holds. A purchase goes from the shop through the buyer's form and the payment
 * screen to the order, which stays open to be paid later when a payment is cancelled or left.
 * Decisions on invoices come through `server.control`, and the time limit is reached by moving the
 * clock.
 */
import { GameKind } from '#protocol/kinds.ts';
import { LevelApplications } from '#server/cards/level-applications.ts';
import { CardOrders } from '#server/cards/orders.ts';
import { PAY_WITHIN_MS, Payments } from '#server/payments/payments.ts';
import { expect, test } from '../fixtures.ts';
import { formOf } from '../support/forms.ts';
import { inGoHall } from '../support/go.ts';
import { expectToast } from '../support/steps.ts';

/**
 * The organisation is left out, so that one test can meet the message for it; the other adds it to
 * a copy.
 */
const BUYER = { input_name: '林青山', input_phone: '13800000000', input_idcard: '33010619900507001X' };

test('three learn cards are bought, read and invoiced', async ({ newPlayer, server, shot }) => {
  const me = await inGoHall(newPlayer({ phone: { os: 'android' } }));
  await me.tap('btn_card');
  const shop = formOf(me, 'CardHall');
  await expect(shop.control('label_stock')).toHaveText('剩余库存500件');
  await shop.tap('btn_add');
  await shop.tap('btn_add');
  // Two taps raise the count from one to three, at 99.90 each.
  await expect(shop.control('label_total')).toHaveText('299.70');
  await shop.tap('btn_buy');

  const contact = formOf(me, 'CardContact');
  await contact.fill(BUYER);
  await contact.tapFor('btn_submit', '请输入所属单位/学校的名称');
  await contact.fill({ input_organ: '烂柯小学' });
  await contact.tap('btn_submit');
  await me.tap('box_wx');
  await formOf(me, 'MallPay').tap('btn_pay');
  // A locator is looked up anew at each use, so this one also serves for the second payment.
  const sheet = me.page.getByRole('dialog', { name: '微信支付' });
  await expect(sheet).toContainText('¥299.70');
  await sheet.getByRole('button', { name: '取消支付' }).click();

  const order = formOf(me, 'CardOrder');
  await expect(order.control('label_state')).toHaveText('待支付');
  await order.tap('btn_pay');
  await me.tap('box_wx');
  await formOf(me, 'MallPay').tap('btn_pay');
  await sheet.getByRole('button', { name: '确认支付' }).click();
  await expect(order.control('label_state')).toHaveText('已支付');
  await expect(order.control('list_info')).toContainText(/查看卡密.*微信支付/);
  await order.tap('btn_cards');
  await expect(me.control('item_card')).toHaveCount(3);
  await formOf(me, 'CardMore').tap('btn_close');

  await order.tap('btn_invoice');
  const invoice = formOf(me, 'CardTicket');
  // This text has the full-width `￥` and no trailing zero, unlike the payment sheet, so the two
  // strings are not interchangeable.
  await expect(invoice.control('box_order')).toContainText('￥299.7');
  await invoice.tap('btn_enterprise');
  await invoice.fill({ input_ticketTitle: '烂柯棋院', input_email: 'lin@example.com' });
  await invoice.tapFor('btn_submit', '请输入纳税人识别号');
  await shot('invoice');
  // A personal invoice needs no taxpayer number, so the same title and mail address are now
  // accepted.
  await invoice.tap('btn_personal');
  await invoice.tapFor('btn_submit', '申请已提交');
  await expect(order.control('list_info')).toContainText('发票申请中');
  await expect(order.control('btn_invoice')).toBeHidden();
  await shot('paid');

  // Cancelling and paying again must reuse the order, so there is just one.
  const [paid, ...others] = server.service(Payments).ordersOf(me.playerId);
  expect(others).toEqual([]);
  // A reason makes it a refusal, which is told in the order and brings the invoice button back.
  await server.control('review-invoice', { orderNo: paid?.orderNo, reason: '抬头有误' });
  await order.tap('btn_back');
  await shop.tap('btn_my_order');
  await expect(me.control('item_order')).toContainText(/已支付X3支付:¥299.7/);
  await shot('orders');
  await me.tap('tab_invoice');
  const saved = formOf(me, 'CardOrderList');
  // Saved here apart from an order; the next invoice form is filled from it.
  await saved.tap('btn_institution');
  await saved.fill({ input_ticketTitle: '烂柯小学', input_taxpayerId: '12330100', input_email: 'lin@example.com' });
  await saved.tapFor('btn_save', '信息已提交');
  await me.tap('tab_all');
  await me.tap('item_order');
  await expect(order.control('label_invoice')).toContainText('原因：抬头有误');
  await order.tap('btn_invoice');
  await expect(invoice.control('input_taxpayerId')).toHaveValue('12330100');
});

test('a browser sends in a level certificate, and its unpaid order runs out', async ({
  newPlayer,
  server,
  advance,
}) => {
  const me = await newPlayer({ sample: 'CardHall' });
  const shop = formOf(me, 'CardHall');
  await shop.tap('btn_review');
  const review = formOf(me, 'CardSupplementaryInformation');
  await review.fill({ input_phone: '13800000000', input_account: 'qingshan', input_level: '10级' });
  await review.tapFor('btn_submit', '请输入姓名');
  await review.fill({ input_name: '林青山' });
  await review.addPhoto(0);
  await review.tapFor('btn_submit', '提交成功');
  expect(server.service(LevelApplications).records.get(me.playerId)?.photos).toHaveLength(1);
  await review.tap('btn_return');

  await shop.tap('btn_buy');
  await formOf(me, 'CardContact').fill({ ...BUYER, input_organ: '烂柯小学' });
  await formOf(me, 'CardContact').tap('btn_submit');
  await me.tap('box_zfb');
  await formOf(me, 'MallPay').tap('btn_pay');
  await expectToast(me, '此功能只有在移动设备上开放');
  // Leaves 30 seconds to pay. The payment screen is opened again with that, and 31 seconds more go
  // one second past the limit while it is open.
  server.advance(PAY_WITHIN_MS - 30_000);
  await formOf(me, 'MallPay').tap('btn_back');
  await formOf(me, 'CardOrder').tap('btn_pay');
  await advance(31_000);
  await expect(me.screen('UIDialogConfirm')).toContainText('订单已超时，请重新下单');
  await me.screen('UIDialogConfirm').getByRole('button').last().click();
  await expect(me.screen('MallPay')).toHaveCount(0);
});

test('a pull brings the older orders, and a single card hides its code', async ({ newPlayer, server }) => {
  const me = await inGoHall(newPlayer());
  const payments = server.service(Payments);
  const buyer = { name: '林青山', mobile: '13800000000', idCard: '33010619900507001X' };
  // The list shows ten orders at first, so the eleventh has to be fetched by scrolling.
  for (let count = 0; count < 11; count++) server.service(CardOrders).create(me.playerId, GameKind.go, 1, 1, buyer);
  for (const order of payments.ordersOf(me.playerId)) payments.settle(order);
  await me.tap('btn_card');
  await me.tap('btn_my_order');
  const orders = me.control('item_order');
  await expect(orders).toHaveCount(10);
  // The wheel acts where the pointer is, so the pointer is put on the list first.
  await orders.last().hover();
  await me.page.mouse.wheel(0, 1000);
  await expect(orders).toHaveCount(11);

  // The newest come first, so the last row is the first order made, with the first card number.
  await orders.last().click();
  await expect(me.control('row_card')).toContainText('WQ00000001');
  await expect(me.control('row_code')).toContainText('********');
  await me.tap('btn_eye');
  // Twelve characters without 0 and 1; the asterisks shown before cannot match.
  await expect(me.control('row_code')).toContainText(/[2-9A-Z]{12}/);
});
