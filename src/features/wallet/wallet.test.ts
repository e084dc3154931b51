// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { ApplicationStatus } from '#protocol/replies/partners.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIWalletInputAlipay } from './binding.tsx';
import { UIPromotionResult } from './partner/application.tsx';
import { UIPromotionHall } from './partner/centre.tsx';

beforeEach(() => void vi.useFakeTimers());
// Undoes the spies on uicenter, which is shared by all the tests here, and returns to the real
// clock.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// The second row has no message from the server, so the screen must fall back to its own text.
it.each([
  ['姓名不符', '姓名不符'],
  [undefined, '绑定失败'],
])('keeps the bound account when a new one is refused (%s)', async (msg, told) => {
  // Code 0 stands for a refusal, in contrast to the code 1 used for success further down.
  fakeFetch(() => ({ code: 0, msg }));
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  DUser.alipayLoginId = 'old';
  const { tap } = await open(new UIWalletInputAlipay(), undefined);
  await tap('btn_bind');
  expect(toast.mock.calls.map(([text]) => text)).toEqual([told]);
  // The refused attempt must not have touched the account set above.
  expect(DUser.alipayLoginId).toBe('old');
});

// In review, the button is not drawn, so the tap finds nothing to press and no screen opens.
it.each([
  [ApplicationStatus.rejected, ['UIPromotion']],
  [ApplicationStatus.inReview, []],
])('lets only a rejected partner apply again (%i)', async (status, opened) => {
  // Replaced so that the call is recorded without opening a real form.
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const { tap } = await open(new UIPromotionResult(), { status });
  await tap('btn_again');
  expect(show.mock.calls.map(([name]) => name)).toEqual(opened);
});

it("shows a partner's reward tiers, or says that there are none", async () => {
  const tiers = [{ level: 1 }];
  // Handed out one per request for the tiers: the empty list first, then the list with one tier.
  const answers = [[], tiers];
  // The hall sends other requests as it opens. They get an empty result, so they do not use up the
  // prepared answers.
  fakeFetch((line) => ({ code: 1, result: line.includes('division/setting') ? answers.shift() : {} }));
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const hall = new UIPromotionHall();
  await open(hall, undefined);
  await hall.showProportion();
  expect(toast).toHaveBeenLastCalledWith('暂无比例');
  await hall.showProportion();
  // Compares every call to show, which also proves that the empty answer opened no dialog. The
  // layer, the second argument, is left out of the comparison.
  expect(show.mock.calls.map(([name, , options]) => [name, options?.data])).toEqual([['UIPromotionProportion', tiers]]);
});
