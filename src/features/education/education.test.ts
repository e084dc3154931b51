// @vitest-environment happy-dom

import { h, render } from 'preact';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { DPointsSystemFindPoint } from '#net/pay/points.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { GameKind } from '#protocol/kinds.ts';
import { EOrderType } from '#protocol/replies/course-orders.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DTeachCourse, DTeachCourseList } from './api.ts';
import { UIVideoDetail } from './catalogue/detail.tsx';
import { UIEducationHall } from './catalogue/hall.tsx';
import { UISearch } from './catalogue/search.tsx';
import { UIDynamicLabel } from './dynamic-label.tsx';
import { CourseCards } from './education.exhibit.tsx';
import { EducationOrderDeatail } from './orders/detail.tsx';
import { UIEducationOrder } from './orders/list.tsx';
import { cardOf, linesOf } from './orders/statement.ts';
import { UITeachPay } from './pay/qr-pay.tsx';
import { UITeachSelectPay } from './pay/select-pay.tsx';
import { UIVideoInfo } from './player/video-info.tsx';

const { TEACH_CLASS, POINTS_SHOP, VEDIO_CLASS, GENERAL_PAY } = EOrderType;
const ORDER = { orderNo: 'n1', productName: '征子', createTime: 1, orderAmount: '12.5', courseOrLiveOrderStatus: 0 };

/**
 * The async form also lets promises settle between timers, which the chains of requests in these
 * tests need.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

/** Answers each request with the result under a part of its path. A promise holds the answer back. */
function serve(results: Record<string, unknown>) {
  const sent = fakeFetch((line) => {
    // The first key found in the request line wins, so the order of keys matters when more than
    // one could match. A key has to be spelled as the path is, as in "detial".
    const entry = Object.entries(results).find(([path]) => line.includes(path))?.[1];
    // A function is called anew for each request, so it can give a different answer each time or
    // throw.
    const result: unknown = typeof entry === 'function' ? entry(line) : entry;
    // The response itself comes at once and only its body waits for the result. An undefined
    // result is dropped by JSON.stringify, which leaves a reply of just {"code":1}.
    const body = new ReadableStream({
      async start(stream) {
        stream.enqueue(new TextEncoder().encode(JSON.stringify({ code: 1, result: await result })));
        stream.close();
      },
    });
    return new Response(body);
  });
  // No screen really opens through uicenter; the calls are only recorded. A test that needs the
  // next screen has to open it itself with the recorded data.
  const shown = vi.spyOn(uicenter, 'show').mockImplementation(() => {});
  return {
    asked: (path = '') => sent.map(({ line }) => line).filter((line) => line.includes(path)),
    // Gives the data of every call that named this screen, in order, so an empty list means it was
    // not opened.
    opened: (name: string) =>
      shown.mock.calls.filter(([screen]) => screen === name).map(([, , options]) => options?.data),
  };
}

/**
 * The time runs from this call and not from the request, so a result made for serve() is already
 * counting while the screen opens.
 */
const later = <T>(ms: number, result: T) => new Promise<T>((resolve) => setTimeout(resolve, ms, result));

// Timers must be faked before a test calls later() or opens a screen, or pass() would not move
// them.
beforeEach(() => void vi.useFakeTimers());
// Brings back uicenter.show and the spied prototype getters, which would otherwise leak into the
// next test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('requests', () => {
  it.each<[() => Promise<unknown>, string]>([
    [() => DTeachCourseList.reqHot(0, 10, GameKind.go), 'GET api/course/hot/course?size=10&type=1&tag=-5'],
    [
      () => DTeachCourseList.reqNew(7, 10, GameKind.sudoku),
      'GET api/course/new/course/recommend?score=7&size=10&type=8&tagId=-14',
    ],
    [() => DTeachCourseList.reqHot(0, 10, GameKind.unknown), 'GET api/course/hot/course?size=10&type=0'],
    [
      () => DTeachCourseList.reqAllOrFree(0, 1, 10, GameKind.go),
      'GET api/course/allOrFree?free=0&page=1&size=10&type=1',
    ],
    [() => DTeachCourse.reqAppVideoCourseBuy(5, 0, undefined, ''), 'POST api/course/app/create/order id=5&payType=0'],
    [() => DTeachCourse.reqNoLike('[1]'), 'POST api/course/edit/like [1]'],
  ])('go out in wire order (%#)', async (request, line) => {
    // With no results set up each reply is empty; only the line that was sent matters here.
    const { asked } = serve({});
    await request();
    expect(asked()).toEqual([line]);
  });
});

it('a label row changes a text by its key, and never a picture', () => {
  const row = new UIDynamicLabel([
    { type: 'image', key: 'icon', skin: '/a.png' },
    { type: 'label', key: 'price', text: '1' },
  ]);
  row.setFont('price', '20');
  // The icon is an image entry, so this text is refused. Had it been taken over, the entry would
  // still draw a picture, but the skin set next shows that the right setter does work.
  row.setFont('icon', '?');
  row.setSkin('icon', '/b.png');
  const root = document.createElement('div');
  render(row.render(), root);
  expect([root.textContent, root.querySelector('img')?.getAttribute('src')]).toEqual(['20', '/b.png']);
});

describe('the catalogue', () => {
  it('drops the tags of a game that is no longer chosen', async () => {
    // The tags of type 6 arrive 50 ms late, when type 2 has already been chosen, and type 2 itself
    // has none.
    const { asked } = serve({ 'tags?type=6': later(50, [{ id: 60, name: '跳棋' }]), 'tags?type=2': null });
    const { control, tap } = await open(new UIEducationHall(), { type: 3, gameType: GameKind.checkers });
    await tap(`btn_game_${GameKind.cchess}`);
    await pass(50);
    // Just the four fixed shelves are left; the late tag 跳棋 must not be among them.
    expect(control('list_tag')?.textContent).toBe('新课推荐热门推荐免费推荐全部推荐');
    expect(asked('recommend')).toEqual(['GET api/course/new/course/recommend?size=10&type=2&tagId=-6']);
  });

  it('asks for the short last page of a shelf again, which adds nothing', async () => {
    // Thirteen courses make a full page of ten and a short one of three.
    const courses = Array.from({ length: 13 }, (_, courseId) => ({ id: courseId, courseName: '' }));
    const pages = { 'free=0&page=1': { list: courses.slice(0, 10) }, 'free=0&page=2': { list: courses.slice(10) } };
    const { asked } = serve({ 'course/tag': [], ...pages });
    // happy-dom does no layout, so the height has to be supplied for scrolling to mean anything.
    vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(100);
    const { control } = await open(new UIEducationHall(), { type: 3, gameType: GameKind.go });
    await pass(100);
    // The fourth button is the shelf whose requests carry free=0.
    control('list_tag')?.querySelectorAll('button')[3]?.click();
    for (let roll = 0; roll < 2; roll++) {
      await pass(1000);
      // Each turn of the wheel comes a full second after the step before it, so that the earlier
      // answer has been drawn.
      control('panel_course')?.dispatchEvent(new WheelEvent('wheel', { deltaY: 9 }));
    }
    await pass(1000);
    // Page 2 holds three courses of a possible ten and is asked for again, not page 3. The count
    // of 13 rows below shows that the repeats add no duplicates.
    expect(asked('free=0').map((line) => /page=(\d)/.exec(line)?.[1])).toEqual(['1', '2', '2', '2']);
    expect(control('panel_course')?.querySelectorAll('[data-name="VideoCourseItem"]')).toHaveLength(13);
  });

  it('asks for later pages of the word that was searched', async () => {
    // The ampersand has to travel as %26, otherwise it would end the keyWord parameter.
    const { asked } = serve({ 'type=1&keyWord=a%26b&page=1': { teachers: { list: [{ name: '沈' }] } } });
    const { control, tap } = await open(new UISearch(), undefined);
    const type = (value: string) =>
      Object.assign(control('input_search') ?? document.body, { value }).dispatchEvent(new Event('input'));
    type('a&b');
    await tap('btn_search');
    // Typed but not searched, so the request for page 2 must still carry a&b.
    type('c');
    // defineProperty returns the panel, which lets the event be sent to it in the same statement.
    Object.defineProperty(control('panel_teacher'), 'clientHeight', { value: 500 })?.dispatchEvent(new Event('scroll'));
    await pass(0);
    expect(asked('page=2')).toEqual(['GET api/course/search?type=1&keyWord=a%26b&page=2&size=20']);
  });
});

describe('the player', () => {
  const videoList = [1, 2, 3].map((videoId) => ({ name: `第${videoId}课`, videoId, watchStatus: 0 }));
  const course = { courseId: 9, courseType: 1, isBuy: 1, videoList };

  it('plays the lesson that was tapped last, and offers a way on when its source fails', async () => {
    // The address of the second lesson comes after that of the third, although it is asked for
    // first.
    serve({
      detial: course,
      'videoId=1': { url: '/1' },
      'videoId=2': later(50, { url: '/2' }),
      'videoId=3': { url: '/3' },
    });
    const { control } = await open(new UIVideoInfo(), { courseId: 9 });
    // Both taps happen without a pause between them, so the two requests are under way together.
    for (const index of [1, 2]) control('list_video')?.children[index]?.querySelector('button')?.click();
    await pass(50);
    await pass(200);
    const film = control('box_video')?.querySelector('video');
    // The late /2 must not replace the lesson tapped after it.
    expect(film?.getAttribute('src')).toBe('/3');

    // The check before the error shows that the later change comes from the failing source.
    expect(control('box_controls')).toBeNull();
    film?.dispatchEvent(new Event('error'));
    await pass(200);
    expect(control('img_bg')?.textContent).toContain('视频加载失败');
    expect(control('btn_window')).not.toBeNull();
  });

  it('reports the film that is in the box, also after another has been handed to the phone or refused', async () => {
    // Keeps the native player from being called and records the address it would get.
    const play = vi.spyOn(FNative, 'playVideo').mockReturnValue();
    vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
    const { asked } = serve({ detial: course, 'videoId=1': { url: '/1' }, 'videoId=2': { url: '/2' } });
    const { control } = await open(new UIVideoInfo(), { courseId: 9 });
    const row = (index: number) => control('list_video')?.children[index];
    // Lets the film in the box load, taps the picture over it, and returns its address, the index
    // of the row marked 播放中 and the last watch report. The index is -1 if no row is marked.
    const watch = async () => {
      control('box_video')?.querySelector('video')?.dispatchEvent(new Event('loadedmetadata'));
      control('img_bg')?.click();
      await pass(200);
      const chosen = [...(control('list_video')?.children ?? [])].findIndex((each) => /播放中/.test(each.textContent));
      return [control('box_video')?.querySelector('video')?.getAttribute('src'), chosen, asked('callBack').at(-1)];
    };
    // This button, unlike the row's first one, hands the film to the phone, here from position 0.
    row(1)?.querySelector<HTMLElement>('[data-name="btn_row_play"]')?.click();
    await pass(200);
    expect(play).toHaveBeenCalledWith('/2', 0);
    const second = ['/2', 1, expect.stringContaining('videoId=2')];
    // Address, marked row and report must all agree on the second lesson; a mismatch would credit
    // the watching to another film.
    expect(await watch()).toEqual(second);
    // The server gives no address for the third.
    row(2)?.querySelector('button')?.click();
    await pass(200);
    // The refused choice changes none of the three.
    expect(await watch()).toEqual(second);
  });

  // The columns are isBuy, the state in which the view rests and the number of watch reports.
  it.each([
    [1, 'pause', 1],
    [0, 'loaded', 0],
  ])('with isBuy %i and a browser that refuses to start, rests in %s', async (isBuy, state, reports) => {
    // This course has no videoList; its one film comes with the course detail itself.
    const { asked } = serve({ detial: { courseId: 9, courseType: 2, isBuy, videoId: 4, url: '/4' } });
    // Browsers reject play() in this way when they do not allow a film to start by itself.
    vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new Error('not allowed'));
    const { control } = await open(new UIVideoInfo(), { courseId: 9 });
    control('box_video')?.querySelector('video')?.dispatchEvent(new Event('loadedmetadata'));
    await pass(200);
    expect(control('view_video')?.dataset.state).toBe(state);
    expect(asked('watch/callBack?courseId=9&videoId=4')).toHaveLength(reports);
  });
});

describe('an order', () => {
  // The columns are the facts laid over ORDER, the status text, the amount, whether it can be
  // paid, and the number of detail lines. A points shop order goes by integralStatus and
  // expressStatus: ORDER's courseOrLiveOrderStatus of 0 stays in place, yet integralStatus 2 reads
  // 已支付. Money and points are joined only when both are given, and with neither the amount is
  // empty.
  it.each([
    [{ courseOrLiveOrderStatus: 2, orderMoney: 9.9 }, '支付失败', '实付款:9.9', false, 2],
    [{ orderChannel: TEACH_CLASS, courseOrLiveOrderStatus: 1, payType: 0 }, '已支付', '', false, 4],
    [
      { orderChannel: POINTS_SHOP, integralStatus: 1, orderMoney: 2, orderIntegral: 30 },
      '待支付',
      '实付款:2元  30积分',
      true,
      4,
    ],
    [{ orderChannel: POINTS_SHOP, integralStatus: 2, orderIntegral: 30 }, '已支付', '实付款:30积分', false, 5],
    [{ orderChannel: POINTS_SHOP, integralStatus: 2, expressStatus: 2, payType: 1 }, '已发货', '', false, 9],
    [{ orderChannel: GENERAL_PAY, orderMoney: 1 }, '', '', false, 0],
  ])('%j reads "%s"', (facts, status, amount, payable, lines) => {
    expect(cardOf({ ...ORDER, ...facts })).toEqual({ status, amount, payable });
    expect(linesOf({ ...ORDER, ...facts })).toHaveLength(lines);
  });

  it('list asks for a further page once in three seconds, also after its end', async () => {
    const { asked } = serve({ 'page=1': { list: [ORDER] }, 'page=2': { list: [] } });
    const { control } = await open(new UIEducationOrder(), undefined);
    // Without layout the panel has no height of its own, so one is set before the wheel is turned.
    const panel = Object.defineProperty(control('panel_orders'), 'clientHeight', { value: 500 });
    const counts: number[] = [];
    // The wheel turns at 0, 2000 and 3500 ms. The second turn falls within three seconds of the
    // first request and is ignored, the third asks again, which gives 1, 1 and 2.
    for (const wait of [2000, 1500, 0]) {
      panel?.dispatchEvent(new WheelEvent('wheel', { deltaY: 1 }));
      await pass(wait);
      counts.push(asked('size=20&page=2&orderChannel=0').length);
    }
    expect(counts).toEqual([1, 1, 2]);
  });

  it('that has been refunded has neither buttons nor a timer', async () => {
    // The order still has a minute left, so it is the refunded status alone that must keep the
    // timer from starting.
    const { asked } = serve({ detail: { ...ORDER, courseOrLiveOrderStatus: 4, expire: 60_000 } });
    const { control } = await open(new EducationOrderDeatail(), { orderNo: 'n1' });
    await pass(10_000);
    // The single request is the one for the detail; a running timer would have added queries for
    // the state within these ten seconds.
    expect([control('label_status')?.textContent, control('btn_buy'), asked().length]).toEqual(['已退款', null, 1]);
  });

  // The columns are the status the order was loaded with and how often it is opened again. An
  // order already loaded as failed is not reopened by the same verdict, or each query would open
  // it once more.
  it.each([
    [0, 1],
    [2, 0],
  ])('of status %i that is reported failed is shown anew %i times', async (courseOrLiveOrderStatus, times) => {
    const { asked, opened } = serve({
      detail: { ...ORDER, courseOrLiveOrderStatus, expire: 12_300 },
      state: { status: 2 },
    });
    await open(new EducationOrderDeatail(), { orderNo: 'n1' });
    // No query has gone out after 2.5 seconds, and exactly one has after 3.5.
    await pass(2500);
    expect(asked('state')).toEqual([]);
    await pass(1000);
    expect([asked('state').length, opened('EducationOrderDeatail').length]).toEqual([1, times]);
  });

  it('of the points shop gives its points back when it is cancelled', async () => {
    const order = { orderNo: 'n1', orderChannel: POINTS_SHOP };
    const { asked, opened } = serve({
      detail: { ...ORDER, ...order, integralStatus: 1, expire: 60_000 },
      'player/integral': { integral: 130 },
    });
    // Differs from the 130 of the server, so the final value proves that the points were asked for
    // again after the cancelling.
    DUser.integral = 100;
    const { tap } = await open(new EducationOrderDeatail(), order);
    await tap('btn_cancel');
    expect(asked('cancel')).toEqual(['POST api/product/order/cancel orderNo=n1']);
    // The screen is opened anew with the same number and channel that it was given.
    expect([DUser.integral, opened('EducationOrderDeatail')]).toEqual([130, [order]]);
  });

  it('of a live class is paid on the phone also at the second try, as it has no QR code', async () => {
    // A payType of 0 is a real choice and must reach the next screen as 0, not be taken for a
    // missing one.
    const { opened } = serve({ detail: { ...ORDER, orderChannel: TEACH_CLASS, payType: 0, expire: 60_000 } });
    const { tap } = await open(new EducationOrderDeatail(), { orderNo: 'n1', orderChannel: TEACH_CLASS });
    await tap('btn_buy');
    expect(opened('TeachSelectPay')).toMatchObject([{ orderId: 'n1', payment: 0 }]);
  });

  it('cannot be paid in its last seconds, and is loaded once more when its time is up', async () => {
    // The time left at the first load and at the second. Being negative, the second starts no new
    // timer.
    const expires = [5500, -1];
    const { asked, opened } = serve({ detail: () => ({ ...ORDER, payType: 1, expire: expires.shift() }) });
    const { tap } = await open(new EducationOrderDeatail(), { orderNo: 'n1' });
    // 4500 ms are left now, which is four whole seconds and just enough to pay.
    await pass(1000);
    await tap('btn_buy');
    // 3500 ms are left now. That is three whole seconds, so this tap opens nothing and the list
    // below holds one entry.
    await pass(1000);
    await tap('btn_buy');
    expect(opened('TeachPay')).toEqual([
      { orderType: VEDIO_CLASS, orderId: 'n1', pirce: 12.5, endTime: 4500, payment: 1 },
    ]);
    await pass(20_000);
    // Once on opening and once when the time ran out; the expired answer must not set off a third
    // load.
    expect(asked('detail')).toHaveLength(2);
  });
});

describe('the payment choice', () => {
  // The columns are the kind of order, what the answer adds to its number, the screen opened next
  // and the data it gets.
  it.each([
    [VEDIO_CLASS, { code: 31508 }, 'EducationOrderDeatail', { orderNo: 'n1', orderChannel: VEDIO_CLASS }],
    [TEACH_CLASS, { code: 31508 }, 'EducationOrderDeatail', { orderNo: 'n1', orderChannel: TEACH_CLASS }],
    [
      POINTS_SHOP,
      { expire: 9000 },
      'TeachPay',
      { orderType: POINTS_SHOP, orderId: 'n1', pirce: 3, endTime: 9000, payment: 0 },
    ],
  ])('makes one order of kind %i at a double tap, and hands over', async (orderType, more, screen, data) => {
    // The answer is held back for 50 ms so that the second tap falls while the first is still
    // waiting.
    const { asked, opened } = serve({ order: later(50, { orderNo: 'n1', ...more }) });
    const callBack = vi.fn();
    const { tap } = await open(new UITeachSelectPay(), { orderType, classId: 5, pirce: 3, callBack });
    await tap('btn_left');
    await tap('btn_left');
    await pass(50);
    // One order, no request whose path ends in "pay", and one call back to the opener, whatever
    // the number of taps.
    expect([asked('order').length, asked('pay ').length, callBack.mock.calls.length]).toEqual([1, 0, 1]);
    expect(opened(screen)).toEqual([data]);
  });
});

it('an order made with a coupon is continued at its own price', async () => {
  // The course costs 99, while its open order n1 was made at 12.5.
  serve({ detial: { courseId: 9, id: 8, isFree: 0, price: 99, orderNo: 'n1', payType: 0 }, detail: ORDER });
  const show = vi.mocked(uicenter.show);
  const { tap } = await open(new UIVideoDetail(), { courseId: 9 });
  await tap('btn_operation');
  // Object() turns a missing argument into an empty object, so a tap that opened nothing fails at
  // the checks below and not here.
  const { data } = Object(show.mock.lastCall?.[2]);
  const { control } = await open(new UITeachSelectPay(), data);
  const texts = ['label_status', 'label_origin_price', 'label_discounted'].map((name) => control(name)?.textContent);
  // The order's own amount is the price to pay, and the discount is 99 - 12.5 = 86.5.
  expect(texts).toEqual(['12.5', '99元', '已优惠：86.5']);
});

/**
 * Throws before a response is made, as fetch fails with a TypeError when the network is gone.
 */
const lose = () => {
  throw new TypeError('offline');
};

it.each([TEACH_CLASS, POINTS_SHOP])(
  'an order of kind %i whose answer was lost is shown among all orders, not made twice',
  async (orderType) => {
    const { asked, opened } = serve({ order: lose });
    const callBack = vi.fn();
    const { tap } = await open(new UITeachSelectPay(), { orderType, classId: 5, addressId: 1, pirce: 3, callBack });
    await tap('btn_left');
    await pass(50);
    // The order may have reached the server, so it is sent just once and the player is led to the
    // list to look for it.
    expect([asked('order').length, opened('UIEducationOrder').length, callBack.mock.calls.length]).toEqual([1, 1, 1]);
    // Only an order of the points shop asks for the points again.
    expect(asked('integral')).toHaveLength(orderType === POINTS_SHOP ? 1 : 0);
  },
);

it('an order whose answer was lost is found at its course, and paid', async () => {
  // The creation fails, but the course then names n1 as its order, which is how the number is
  // recovered.
  const { asked } = serve({ 'create/order': lose, detial: { courseId: 9, orderNo: 'n1' } });
  const purchase = { orderType: VEDIO_CLASS, classId: 8, courseId: 9, pirce: 3 };
  const { tap } = await open(new UITeachSelectPay(), purchase);
  await tap('btn_left');
  await pass(50);
  // Still a single creation; the payment goes on with the number found at the course.
  expect([asked('create/order').length, asked('app/pay')]).toEqual([1, [expect.stringContaining('n1')]]);
});

describe('the QR code', () => {
  const purchase = { orderType: VEDIO_CLASS, orderId: 'n1', payment: 1 };

  // The columns are the time left, the tick at which the code fails and the queries made by then.
  // Even with no time left one query is made first, so a payment that has just gone through can
  // still be noticed.
  it.each([
    [1000, 2, 1],
    [1500, 3, 2],
    [0, 1, 1],
  ])('with %i ms left fails at tick %i, after %i queries', async (endTime, ticks, queries) => {
    const { asked } = serve({ 'pay/wx': 'http://pay', state: { status: 0 } });
    const { control } = await open(new UITeachPay(), { ...purchase, endTime });
    // Stops 100 ms before the failing tick: with 1500 ms left that is 3 * 1000 - 100 = 2900, and
    // the code must still be shown.
    await pass(ticks * 1000 - 100);
    expect(control('box_orders')).not.toBeNull();
    await pass(10_000);
    expect(control('box_pay_failed')).not.toBeNull();
    // The extra one is the request for the link, which comes first.
    expect(asked()).toHaveLength(1 + queries);
    expect(asked()[0]).toBe('POST api/course/pc/pay/wx orderNo=n1&tradeType=NATIVE');
  });

  it('lapses with its order, however late its link comes', async () => {
    // The first request gets no link, which makes the retry necessary.
    const links = [undefined, 'http://pay'];
    serve({ 'pay/wx': () => links.shift(), state: { status: 0 } });
    const { control, tap } = await open(new UITeachPay(), { ...purchase, endTime: 60_000 });
    await pass(50_000);
    await tap('btn_retry');
    // 60 seconds less the 50 that have passed: the retry must not start the countdown afresh.
    expect(control('label_order_time')?.textContent).toContain('00:10');
    await pass(12_000);
    expect(control('box_pay_failed')).not.toBeNull();
  });

  it("of a points order is left unpaid only after a question, for the order's detail", async () => {
    const { opened } = serve({ wx: 'http://pay' });
    // Only watched, not replaced, so that the callback given to the question can be picked up
    // below.
    const question = vi.spyOn(uicenter, 'createSelectorBox');
    const screen = new UITeachPay();
    await open(screen, { ...purchase, orderType: POINTS_SHOP, endTime: 60_000 });
    screen.onBackPress();
    expect(opened('EducationOrderDeatail')).toEqual([]);
    // The third argument is the callback that leaves the payment; until it runs no other screen
    // may open.
    question.mock.lastCall?.[2]?.();
    expect(opened('EducationOrderDeatail')).toEqual([{ orderNo: 'n1', orderChannel: POINTS_SHOP }]);
  });

  it("stays paid after a late answer, and takes a general order's ingots", async () => {
    // The first query is answered only after seven seconds, with a failure. The second is answered
    // at once as paid, so the failure arrives when the payment is already settled.
    const states = [later(7000, { status: 2 }), { status: 1, ingot: '66' }];
    serve({ 'wx/pay': 'http://pay', query: () => states.shift() });
    const { control } = await open(new UITeachPay(), { ...purchase, orderType: GENERAL_PAY, endTime: 900_500 });
    await pass(8000);
    // Both answers were used up, the text '66' was stored as a number, and the late failure did
    // not undo the success.
    expect([states.length, DUser.gem, control('box_pay_failed')]).toEqual([0, 66, null]);
    expect(control('box_pay_success')).not.toBeNull();
  });
});

it('reads issued points without a result as an empty list', async () => {
  // The reply has no result at all, and callers must still get a list they can go through.
  const { asked } = serve({});
  expect(await DPointsSystemFindPoint.getPointsFindPoint(3)).toMatchObject({ data: { pointsIssueRecordVOList: [] } });
  expect(asked()).toEqual(['POST api/points/find_point {"page":3,"size":20}']);
});

it('opens a live class unless it is full, and marks the lesson that is chosen', async () => {
  serve({});
  const root = document.createElement('div');
  // Queries the document on every call, as rows may have been redrawn since the last one.
  const all = (name: string) => [...root.querySelectorAll<HTMLElement>(`[data-name="${name}"]`)];
  render(h(CourseCards, {}), root);
  const opens = all('EducationHomeLiveItem').map((card) => {
    card.click();
    // splice(0) counts the calls and clears them, so each card is charged only with its own click.
    // The full class is the third card and opens nothing.
    return vi.mocked(uicenter.show).mock.calls.splice(0).length;
  });
  expect(opens).toEqual([1, 1, 0]);
  const colors = () => all('VideoItem').map(({ style }) => style.color);
  // The second lesson is chosen at the start, which puts all three looks side by side.
  const [watched, playing, fresh] = colors();
  expect(new Set([watched, playing, fresh]).size).toBe(3);
  all('VideoItem')[2]?.click();
  // Preact puts state changes off; rendering into the same root again applies the tap at once.
  render(h(CourseCards, {}), root);
  expect(colors()).toEqual([watched, watched, playing]);
  // Takes the tree down so that nothing of it lives on after the test.
  render(null, root);
});
