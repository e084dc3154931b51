/*
 * Opens each event screen directly with data fit for it, keyed by screen name. Most entries ask
 * the server first and open nothing if it has no data, while the prize popups and the reward run
 * on fixed values made here.
 */
import { showRoulette } from '#net/activities/lottery.ts';
import { DDailSignInfo, DWorkSignInfo } from '#net/activities/sign-in.ts';
import { DActivityType, LotteryPrizeType, type WonPrize } from '#protocol/replies/events.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/**
 * Of the delivered type and without a url, so the popup offers the address form.
 */
const PRIZE: WonPrize = {
  id: 1,
  prizeId: 2,
  prizeNo: 2,
  prizeName: '实木棋盘',
  smallPicture: '',
  type: LotteryPrizeType.delivered,
  createTime: Date.now(),
};

/**
 * Returns the opener rather than running it, so that the request goes out only when a sample is
 * chosen.
 */
function activity(screen: 'UIWorkSign' | `UI${'Children' | 'Mother'}Sign${'' | 'Shop'}`) {
  return async () => {
    const reply = await DWorkSignInfo.reqSignData(
      screen === 'UIWorkSign' ? DActivityType.sign : DActivityType.exchange,
    );
    // A reply may succeed without a running activity, in which case there is no id to open a
    // screen with.
    if (!reply.ok || !reply.data?.activityId) return;
    const { activityId } = reply.data;
    // The local server runs the exchange event in both dresses; the last digit tells them apart.
    const data = screen.startsWith('UIMother') ? `${activityId}`.replace(/.$/, '2') : activityId;
    uicenter.show(screen, UILayer.sceneTop, { data });
  };
}

export const samples: Samples = {
  UIDailySign: async () => {
    const reply = await DDailSignInfo.req();
    if (reply.ok) uicenter.show('UIDailySign', UILayer.sceneTop, { data: reply.data });
  },
  UIWorkSign: activity('UIWorkSign'),
  UIChildrenSign: activity('UIChildrenSign'),
  UIMotherSign: activity('UIMotherSign'),
  UIChildrenSignShop: activity('UIChildrenSignShop'),
  UIMotherSignShop: activity('UIMotherSignShop'),
  ComClaimReward: () =>
    uicenter.show('ComClaimReward', UILayer.sceneTop, {
      data: { rewardImg: 'hall/img_reward_1.png', rewardName: 'x10' },
    }),
  Roulette: showRoulette,
  RouletteGetItem: () => uicenter.show('RouletteGetItem', UILayer.sceneTop, { data: PRIZE }),
  RouletteInfo: () => uicenter.show('RouletteInfo', UILayer.sceneTop, { data: PRIZE }),
};
