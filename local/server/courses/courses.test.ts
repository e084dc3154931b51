/*
 * Runs the course shop end to end against a test server, and checks the catalogue's own rules
 * directly. The server tests begin with visit, which starts a fresh server and logs a player in,
 * so no orders or coupons leak from one test to the next. They then follow a course through
 * ordering, paying, cancelling and running out of time, and read the result back through the
 * course detail, the coupon list and the order list. The last test needs no server, as it only
 * compares lists of films.
 */
import { expect, test } from 'vitest';
import { type Coupon, NOTHING_TO_PAY } from '#protocol/replies/coupons.ts';
import type { CourseDetail, CourseRow } from '#protocol/replies/courses.ts';
import type { NewOrder } from '#protocol/replies/market.ts';
import { LESSONS } from '../lessons/lessons.ts';
import { PAY_WITHIN_MS } from '../payments/payments.ts';
import { testServer } from '../testing/server.ts';
import { COURSES } from './catalogue.ts';

/**
 * The third catalogue entry, a paid course whose single film is 14. The catalogue derives both ids
 * from the entry's place, so moving entries there breaks these numbers.
 */
const LADDER = { id: 503, courseId: 9003, videoId: 14 };

async function visit() {
  const server = await testServer();
  const me = server.login();
  return {
    server,
    me,
    detail: () => me.get<CourseDetail>('api/course/detial', { id: LADDER.courseId }),
    // Fields in more come last, so a test can add a coupon or replace payType.
    order: (more = {}) => me.post<NewOrder>('api/course/app/create/order', { id: LADDER.id, payType: 1, ...more }),
    coupons: async (type: number) => {
      const { list } = await me.get<{ list: Coupon[] }>('api/coupon/list', {
        type,
        scene: 3,
        courseId: LADDER.courseId,
      });
      // Keeps the coupons that can still be used; one tied up in an order drops out of this list.
      return list.filter(({ couponState }) => couponState).map(({ id }) => id);
    },
  };
}

test('a film is out of reach until the latest pay link has been paid', async () => {
  const { server, me, detail, order } = await visit();
  const { orderNo } = await order();
  await expect(order()).rejects.toThrow('已有待支付的订单');
  await expect(me.get('api/course/buy/free', { id: LADDER.courseId })).rejects.toThrow('需要购买');
  await expect(me.get('api/course/video/url', LADDER)).rejects.toThrow('请先购买此课程');
  await me.get('api/course/buy/free', { id: 9001 });
  // Owning course 9001 is not enough, since its films are 11 and 12 and the request asks for 14.
  await expect(me.get('api/course/video/url', { ...LADDER, courseId: 9001 })).rejects.toThrow('视频不存在');
  const free = await me.get<{ url: string }>('api/course/video/url', { courseId: 9001, videoId: 11 });
  // The rest of film 11's address stays as it was, so the 404 shows that an address opens just the
  // film it was made for.
  expect((await fetch(new URL(free.url.replace('/11.', '/14.'), server.url))).status).toBe(404);
  await expect(server.login().post('api/course/pc/pay/ali', { orderNo })).rejects.toThrow('订单不存在');

  // Keeps the path and query of the pay link and sends them to the test server, whatever host the
  // link names.
  const linkOf = async (path: string) => {
    const { pathname, search } = new URL(await me.post<string>(path, { orderNo }));
    return new URL(pathname + search, server.url);
  };
  const lapsed = await linkOf('api/course/pc/pay/ali');
  const link = await linkOf('api/course/pc/pay/wx');
  // Neither request may count as a payment: the first link was replaced when the second was made,
  // and the second is only opened here, not posted to.
  await fetch(lapsed, { method: 'POST' });
  await fetch(link);
  const before = await detail();
  expect([before.isBuy, before.url, before.orderNo, before.payType]).toEqual([0, undefined, orderNo, 1]);

  await fetch(link, { method: 'POST' });
  const after = await detail();
  // The player counts as one more buyer, and the detail no longer carries a pending order.
  expect([after.isBuy, after.buyCount, after.orderNo]).toEqual([1, before.buyCount + 1, undefined]);
  // Asking for the bytes from 4 on must bring 206, partial content, which lets a player seek in
  // the film.
  expect((await fetch(new URL(after.url ?? '', server.url), { headers: { Range: 'bytes=4-' } })).status).toBe(206);
});

test('a coupon comes back from a cancelled or timed-out order, and a voucher pays for all', async () => {
  const { server, me, detail, order, coupons } = await visit();
  const [coupon] = await coupons(2);
  const first = await order({ couponType: 2, couponIdList: coupon });
  expect(await coupons(2)).toEqual([]);
  await me.get('api/course/cancelOrder', { orderNo: first.orderNo });
  // Works only because cancelling the first order released the coupon.
  await order({ couponType: 2, couponIdList: coupon });
  await server.advance(PAY_WITHIN_MS);
  expect(await coupons(2)).toEqual([coupon]);

  const [voucher] = await coupons(1);
  expect(await order({ couponType: 1, couponIdList: voucher })).toMatchObject({ code: NOTHING_TO_PAY });
  expect((await detail()).isBuy).toBe(1);
  // An array in toMatchObject must match in length and order too, so the list has to hold exactly
  // the three orders made above.
  expect(await me.get('api/course/order/list', { orderChannel: 0 })).toMatchObject({
    list: [1, 6, 3].map((courseOrLiveOrderStatus) => ({ courseOrLiveOrderStatus })),
  });
});

test.each(['api/course/hot/course', 'api/course/new/course/recommend'] as const)(
  '%s goes on from a score',
  async (path) => {
    const { me } = await visit();
    // Without a score the spread adds nothing and the list starts at its top.
    const page = (score?: number) => me.get<CourseRow[]>(path, { type: 1, size: 10, ...(score && { score }) });
    const first = await page();
    const second = await page(first.at(-1)?.score);
    // Pages hold ten, so twelve different ids take both pages with nothing repeated, and the empty
    // third page shows that the list ends there.
    expect(new Set([...first, ...second].map(({ id }) => id)).size).toBe(12);
    expect(await page(second.at(-1)?.score)).toEqual([]);
  },
);

test('every paid course has a film that no free one gives away, and none from the sudoku hall’s open list', () => {
  const free = COURSES.filter(({ price }) => !price).flatMap(({ films }) => films);
  // Films can be compared as objects because each course takes them from FILMS itself. Film 21 is
  // free alone and also part of a paid course, which passes because 22 and 23 are not given away.
  expect(COURSES.filter(({ price, films }) => price && films.every((film) => free.includes(film)))).toEqual([]);
  const sold = COURSES.filter(({ price }) => price).flatMap(({ films }) => films.map(({ id }) => id));
  expect(LESSONS.filter(({ id }) => sold.includes(id))).toEqual([]);
});
