// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { CouponScene } from '#protocol/replies/coupons.ts';
import { UIDiscount } from './discount.tsx';

// Turned on before the screen opens, so that timers it sets run on the fake clock.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('shows the expired coupons with their restriction, and goes back to the valid ones', async () => {
  const coupon = (id: number, couponName: string) => ({ id, couponName, scene: CouponScene.market });
  // Each reply carries both lists, so what appears depends on the list the screen picks and not on
  // the request.
  fakeFetch(() => ({ code: 1, result: { list: [coupon(1, '新券')], expiredList: [coupon(2, '旧券')] } }));
  const { control, tap } = await open(new UIDiscount(), { sceneId: CouponScene.wallet });
  // Searches the text of the whole page, found through the root of the back button. The results
  // keep the order of this array.
  const shown = () => {
    const page = control('btn_back')?.getRootNode().textContent ?? '';
    return ['新券', '旧券', '仅限于集市商品兑换'].filter((text) => page.includes(text));
  };
  await tap('label_expire');
  expect(shown()).toEqual(['旧券', '仅限于集市商品兑换']);
  await tap('btn_back');
  // The first step back returns to the valid coupons, and the restriction text is gone with the
  // expired view.
  expect(shown()).toEqual(['新券']);
});
