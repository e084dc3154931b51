import { GameKind } from '#protocol/kinds.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { Payments } from '#server/payments/payments.ts';
import { expect, test } from '../fixtures.ts';
import { enterCChessHall } from '../support/cchess.ts';
import { answerSheet } from '../support/pay-sheet.ts';
import { decode } from '../support/qr-code.ts';
import type { Device } from '../support/stage.ts';
import { expectToast, tapIn } from '../support/steps.ts';

const WIDE = { width: 1334, height: 750 };

const courses = (me: Device) => me.control('VideoCourseItem');
const inScreen = (me: Device, screen: string, name: string) => me.screen(screen).getByTestId(name);
const second = (me: Device) => me.page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime);
const expectVideo = (me: Device, state: string) =>
  expect(me.control('view_video')).toHaveAttribute('data-state', state);

async function openCourse(me: Device, name: string): Promise<void> {
  await courses(me).filter({ hasText: name }).click();
  await expect(me.control('label_course')).toContainText(name);
}

async function isLandscape(me: Device, screen: string): Promise<boolean> {
  return me.screen(screen).evaluate((page) => page.clientWidth > page.clientHeight);
}

test('the catalogue is browsed and searched, and the lobby still starts a game', async ({
  newPlayer,
  advance,
  shot,
}) => {
  const me = await newPlayer({ viewport: WIDE });
  await me.tap('btn_teaching');
  await expect(courses(me)).toHaveCount(10);
  expect(await isLandscape(me, 'EducationHall')).toBe(true);
  await shot('hall');
  await courses(me).last().scrollIntoViewIfNeeded();
  await expect(courses(me)).toHaveCount(12);
  await me.control('TagItem').filter({ hasText: '免费推荐' }).click();
  await expect(courses(me)).toHaveText([/免费/, /免费/, /免费/]);
  await me.tap(`btn_game_${GameKind.cchess}`);
  await me.control('TagItem').filter({ hasText: '炮的杀法' }).click();
  await expect(courses(me)).toHaveText([/重炮杀/, /马后炮.*12\.0元/]);

  await me.tap('box_search');
  await me.control('input_search').fill('裴远山');
  await me.tap('btn_search');
  await expect(me.control('SearchTeacherItem')).toHaveText(/裴远山象棋棋协大师/);
  await shot('teachers');
  await me.tap('label_cancel');
  await me.control('input_search').fill('捉双');
  await me.tap('btn_search');
  await expect(inScreen(me, 'Search', 'state_empty')).toBeVisible();
  await me.tap('btn_course');
  await expect(me.control('SearchCourseItem')).toHaveText([/马的捉双.*免费/, /战术三讲.*¥36/]);
  await shot('search');
  await tapIn(me, 'Search', 'btn_back');
  await tapIn(me, 'EducationHall', 'btn_back');

  expect(await isLandscape(me, 'HallScene')).toBe(false);
  await enterCChessHall(me);
  await me.tap('btn_fast_fight');
  await expect.poll(() => advance(1000).then(() => me.screen('CChessGame').count()), { timeout: 60_000 }).toBe(1);
});

test('a free course is taken, played, sought and watched in full screen, in an upright window', async ({
  newPlayer,
  shot,
}) => {
  const me = await newPlayer();
  await me.tap('btn_teaching');
  await openCourse(me, '围棋第一课');
  await me.tap('btn_contents');
  await expect(me.control('ContentsItem')).toHaveText(['气与提子', '打吃与逃子']);
  await me.tap('btn_operation');
  await expect(me.control('btn_operation')).toHaveText('观看课程');
  await me.tap('btn_operation');
  await expect.poll(() => second(me)).toBeGreaterThan(0);

  await me.control('btn_row_play').last().click();
  await expect(me.control('btn_row_play')).toHaveText(['播放', '播放中']);
  await expect(me.page.locator('video')).toHaveAttribute('src', /\/12\.webm$/);
  await expectVideo(me, 'playing');
  await me.tap('img_bg');
  await expectVideo(me, 'pause');
  await expect(me.control('label_time_total')).toHaveText('00:20');
  // The stage is drawn turned, so the slider runs down the window.
  const { width = 0, height = 0 } = (await me.control('progress_h').boundingBox()) ?? {};
  await me.control('progress_h').click({ position: { x: width / 2, y: height * 0.75 } });
  await expect.poll(() => second(me)).toBeGreaterThan(12);
  const sought = await second(me);
  await shot('player');

  await me.tap('btn_window');
  expect(await me.control('view_video').boundingBox()).toEqual(await me.screen('VideoInfo').boundingBox());
  await shot('full-screen');
  await tapIn(me, 'VideoInfo', 'btn_back');
  await expect(me.control('progress_h')).toBeVisible();
  await expectVideo(me, 'pause');
  expect(await second(me)).toBe(sought);
  await me.tap('btn_play');
  await expect.poll(() => second(me)).toBeGreaterThan(sought);
});

test('a phone buys a course with a coupon at the second try, and hands it to its player', async ({
  newPlayer,
  server,
  shot,
}) => {
  const me = await newPlayer({ phone: { os: 'android' }, viewport: WIDE });
  await me.tap('btn_teaching');
  await openCourse(me, '吃子四法');
  await shot('detail');
  await me.tap('btn_operation');
  await me.tap('box_select_discount');
  await me.tap('btn_discount');
  await me.control('item_coupon').filter({ hasText: '围棋课程券' }).click();
  await shot('coupons');
  await me.tap('btn_exchange');
  await expect(me.control('item_coupon')).toContainText('兑换券与优惠券不可叠加使用');
  await me.tap('btn_submit');
  await expect(me.control('label_discounted')).toHaveText('已优惠：8');
  await expect(me.control('label_total')).toHaveText('合计：31.9');
  await shot('select-pay');

  await me.tap('btn_left');
  await answerSheet(me, '模拟失败');
  await expect(me.control('box_pay_fail')).toBeVisible();
  await expect(me.control('box_select_discount')).toBeHidden();
  // The order stays with Alipay, whose answer must not be read as WeChat's.
  await me.tap('box_wx');
  await me.tap('btn_right');
  await answerSheet(me, '确认支付');
  await expect(me.control('box_pay_success')).toBeVisible();
  expect(server.service(Payments).ordersOf(me.playerId)).toMatchObject([{ yuan: 31.9, state: 'paid' }]);

  await me.tap('btn_left');
  await expect(me.control('btn_operation')).toHaveText('观看课程');
  await me.tap('btn_operation');
  await expect.poll(() => second(me)).toBeGreaterThan(0);
  await shot('playing');
  await me.control('btn_row_play').nth(1).click();
  await expect(me.page.getByRole('dialog', { name: '视频' }).locator('video')).toHaveAttribute(
    'src',
    /\/14\.webm#t=0$/,
  );
  await expectVideo(me, 'pause');
});

test('a browser pays one order by its QR code and cancels another', async ({ newPlayer, server, advance, shot }) => {
  const me = await newPlayer({ viewport: WIDE });
  const { playerId } = me;
  const cards = me.control('UIEducationOrderItem');
  const status = inScreen(me, 'EducationOrderDeatail', 'label_status');
  await server.control('education-order', { playerId, orderChannel: EOrderType.POINTS_SHOP, state: 'dispatched' });
  await server.control('education-order', { playerId, orderChannel: EOrderType.TEACH_CLASS, state: 'waiting' });
  await me.tap('btn_teaching');
  await openCourse(me, '征子：');
  await me.tap('btn_operation');
  await me.tap('btn_left');
  await expectToast(me, '此功能只有在移动设备上开放');
  await tapIn(me, 'TeachSelectPay', 'btn_back');
  await expect(me.control('btn_operation')).toHaveText('继续支付');
  await tapIn(me, 'VideoDetail', 'btn_back');

  await me.tap('btn_order');
  await expect(cards).toHaveText([/视频课程待支付/, /直播教学待支付/, /积分商品已发货/]);
  await shot('orders');
  await cards.first().getByTestId('btn_pay').click();
  await expect(status).toHaveText('待支付');
  await shot('order');
  await me.tap('btn_buy');
  await expect(me.control('label_payment_title')).toHaveText('支付宝支付');
  await shot('qr');
  const cashier = await me.page.context().newPage();
  await cashier.goto(await decode(me.control('img_qrcode')));
  await expect(cashier.getByText('¥12.00')).toBeVisible();
  await cashier.getByRole('button', { name: '确认支付' }).click();
  await expect(cashier.getByText('支付成功')).toBeVisible();
  await cashier.close();
  await advance(5000);
  await expect(me.screen('TeachPay')).toBeHidden();
  await expect(status).toHaveText('购买成功');
  await tapIn(me, 'EducationOrderDeatail', 'btn_back');

  await cards.nth(1).getByTestId('btn_pay').click();
  await me.tap('btn_cancel');
  await expect(status).toHaveText('订单取消');
  await tapIn(me, 'EducationOrderDeatail', 'btn_back');
  await expect(cards).toHaveText([/已支付/, /订单取消/, /已发货/]);
  await cards.last().getByTestId('btn_view').click();
  await expect(me.control('list_info')).toContainText('青鸟速运');
  await shot('goods');
});

test('a chess coupon in the wallet opens the hall on chess', async ({ newPlayer }) => {
  const me = await newPlayer({ sample: 'UIDiscount' });
  await tapIn(me, 'UIDiscount', 'btn_discount');
  await me.control('item_coupon').filter({ hasText: '国际象棋课程券' }).getByTestId('btn_use').click();
  await expect(me.control(`btn_game_${GameKind.chess}`)).toHaveAttribute('aria-pressed', 'true');
  await expect(courses(me).first()).toContainText('马的捉双');
});
