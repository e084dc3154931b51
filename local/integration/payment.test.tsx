// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { DUser } from '#core/user.ts';
import { CMall } from '#net/pay/mall.ts';
import { credentials } from '#net/session/credentials.ts';
import { IngotPayType, ShopCode } from '#protocol/replies/shop.ts';
import { testServer } from '#server/testing/server.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Overlay } from '../shell/overlay.tsx';
import { pay } from '../shell/pay.tsx';
import { fetchFrom } from './fetch-from.ts';

// The app's purchases through the simulated pay sheet, against the local server.

// The simulated store keeps its purchases in IndexedDB, which this page lacks.
vi.mock('../shell/keychain.ts', () => ({ keychain: { get: async () => '', set: async () => {} } }));

/**
 * vi.waitUntil gives up after one second unless told otherwise; this gives each wait twenty.
 */
const PATIENT = { timeout: 20_000 };
const PACKAGE = { id: 3, ingots: 330 };

render(<Overlay />, document.body);

async function setUp(channel: IngotPayType) {
  const server = await testServer();
  const player = server.login({ goldIngot: 0, diamond: 0, goldCoin: 0 });
  vi.stubGlobal('fetch', fetchFrom(server));
  credentials.adopt(player.tokens.access_token, player.tokens.refresh_token, player.tokens.salt);
  // DUser outlives a test, so a balance left over from one channel would satisfy the next test's
  // wait for 330 before anything was credited.
  onTestFinished(() => DUser.reset());
  // The Apple channel runs as iOS, the other two as Android.
  vi.spyOn(FNative, channel === IngotPayType.apple ? 'isIos' : 'isAndroid', 'get').mockReturnValue(true);
  // The native call is replaced by the simulated pay sheet, and what the sheet resolves to goes to
  // the app's own callback.
  vi.spyOn(FNative, 'pay').mockImplementation((done, order, by) => void pay(order, String(by)).then(done));
  const boxes = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const shown = vi.spyOn(uicenter, 'show').mockImplementation(() => {});

  /** Resolves to what the player is told. */
  async function buy(choice: string): Promise<string | undefined> {
    // Earlier messages must go first, or the wait at the end would return at once with the text of
    // the purchase before.
    boxes.mockClear();
    CMall.buyIngots(PACKAGE.id);
    // A function handed to the last dialog shown takes the channel; when there is none, the
    // purchase goes on without a choice.
    const chooseChannel: unknown = shown.mock.lastCall?.[2]?.data;
    if (typeof chooseChannel === 'function') chooseChannel(channel);
    // Looked up anew at each poll, since the sheet appears some time after the purchase starts.
    const button = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === choice);
    (await vi.waitUntil(button, PATIENT)).click();
    return vi.waitUntil(() => boxes.mock.lastCall?.[0], PATIENT);
  }
  return { player, buy };
}

test.each([
  [IngotPayType.alipay, '支付取消', '支付失败'],
  [IngotPayType.weChat, '支付取消', '支付失败'],
  [IngotPayType.apple, '已取消购买', '购买失败'],
])('channel %i credits a payment, and nothing that was cancelled or failed', async (channel, cancelled, failed) => {
  const { player, buy } = await setUp(channel);
  // The array is built from left to right, so the server's balance is read after both attempts and
  // its 0 covers the two.
  expect([await buy('取消支付'), await buy('模拟失败'), player.player.goldIngot]).toEqual([cancelled, failed, 0]);
  expect(await buy('确认支付')).toBe('支付成功');
  await vi.waitUntil(() => DUser.gem === PACKAGE.ingots, PATIENT);
  expect(uiloading.locked).toBe(false);
});

test('bought ingots become gold by way of diamonds, and too few are left to the caller', async () => {
  const { buy } = await setUp(IngotPayType.alipay);
  expect(await CMall.buyDiamond(1)).toMatchObject({ code: ShopCode.shortOfCurrency });
  await buy('确认支付');
  // The order matters: the diamonds of the first purchase pay for the gold.
  expect([(await CMall.buyDiamond(1)).ok, (await CMall.buyGold(1)).ok]).toEqual([true, true]);
  await vi.waitUntil(() => DUser.goldCoin > 0, PATIENT);
  expect(DUser.gem).toBeLessThan(PACKAGE.ingots);
});
