/*
 * Makes the screens of the level modes known to the registry, so that they can be opened by name.
 * Each name appears twice: in the type declaration, which fixes what data the screen takes, and in
 * the call that ties it to its class when this module is loaded.
 */
import { registerScreens } from '#ui/registry.ts';
import { UIComEndgameFastLevel } from './map/fast-list.ts';
import { UIComEndgameLevel } from './map/list.tsx';
import { UIComEndgameLoopLevel } from './map/loop.tsx';
import type { EndlessMapData, MapData } from './map/model.ts';
import {
  type HintPurchaseData,
  type LifePurchaseData,
  UIComEndgameHpBuyItem,
  UIComEndgameShopBuyItem,
} from './purchase.tsx';
import { type RankQuery, UIComEndgameBigRank } from './ranking.tsx';
import { type EndgameTipsData, type LevelRewardData, UIEndgameIteminfo, UIEndgameTips } from './rewards.tsx';

/**
 * Merges into the registry's own interface and leaves nothing at run time, so a name added only
 * here has no class behind it.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    ComEndgameLoopLevel: EndlessMapData;
    ComEndgameLevel: MapData;
    ComEndgameFastLevel: MapData;
    ComEndgameBigRank: RankQuery;
    ComEndgameHpBuyItem: LifePurchaseData;
    ComEndgameShopBuyItem: HintPurchaseData;
    EndgameShopBuyItem: HintPurchaseData;
    EndgameIteminfo: LevelRewardData;
    EndgameTips: EndgameTipsData;
  }
}

// Two names share the class that sells hints.
registerScreens({
  ComEndgameLoopLevel: UIComEndgameLoopLevel,
  ComEndgameLevel: UIComEndgameLevel,
  ComEndgameFastLevel: UIComEndgameFastLevel,
  ComEndgameBigRank: UIComEndgameBigRank,
  ComEndgameHpBuyItem: UIComEndgameHpBuyItem,
  ComEndgameShopBuyItem: UIComEndgameShopBuyItem,
  EndgameShopBuyItem: UIComEndgameShopBuyItem,
  EndgameIteminfo: UIEndgameIteminfo,
  EndgameTips: UIEndgameTips,
});
