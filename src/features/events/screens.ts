/*
 * Makes the event screens known to the registry, once for the type checker and once at run time.
 * The two lists share their keys, and these are the names passed to uicenter.show, so a new screen
 * needs an entry in both.
 */
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { DailySignState, LotterySlot, WonPrize } from '#protocol/replies/events.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIChildrenSign, UIMotherSign, UIWorkSign } from './activity-hosts.tsx';
import { UIChildrenSignShop, UIMotherSignShop } from './activity-shops.tsx';
import { type ClaimedReward, UIComClaimReward } from './claim-reward.tsx';
import { UIDailySign } from './daily-sign.tsx';
import { UIRoulette } from './roulette.tsx';
import { UIRouletteHistory } from './roulette-history.tsx';
import { UIRouletteInfo } from './roulette-info.tsx';
import { UIRouletteGetCount, UIRouletteGetItem, UIRouletteRule } from './roulette-popups.tsx';

/**
 * Merges into the registry's own interface and states what data each screen is opened with. Those
 * marked undefined take none.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    UIDailySign: DailySignState;
    UIWorkSign: Id;
    UIChildrenSign: Id;
    UIMotherSign: Id;
    UIChildrenSignShop: Id;
    UIMotherSignShop: Id;
    ComClaimReward: ClaimedReward;
    Roulette: readonly LotterySlot[];
    RouletteGetItem: WonPrize;
    RouletteGetCount: undefined;
    RouletteHistory: undefined;
    RouletteInfo: WonPrize;
    RouletteRule: undefined;
  }
}

// Keys may differ from class names: the wheel is shown as 'Roulette', not 'UIRoulette'.
registerScreens({
  UIDailySign,
  UIWorkSign,
  UIChildrenSign,
  UIMotherSign,
  UIChildrenSignShop,
  UIMotherSignShop,
  ComClaimReward: UIComClaimReward,
  Roulette: UIRoulette,
  RouletteGetItem: UIRouletteGetItem,
  RouletteGetCount: UIRouletteGetCount,
  RouletteHistory: UIRouletteHistory,
  RouletteInfo: UIRouletteInfo,
  RouletteRule: UIRouletteRule,
});
