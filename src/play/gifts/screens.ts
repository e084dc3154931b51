/*
 * Registers three dialogs and declares the data type each one takes; the names in both places have
 * to match.
 */
import { registerScreens } from '#ui/registry.ts';
import { type BuyKitData, UIBuyKit } from './buy-kit.tsx';
import { type GiftHeadData, type GiftTarget, UIGiftGive, UIGiftHead } from './gift-screens.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    UIGiftHead: GiftHeadData;
    UIGiftGive: GiftTarget;
    UIBuyKit: BuyKitData;
  }
}

registerScreens({ UIGiftHead, UIGiftGive, UIBuyKit });
