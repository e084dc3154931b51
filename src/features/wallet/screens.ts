/*
 * Ties the names of the wallet and partner screens to their classes and to the data each one
 * takes. The declaration serves the type checker, and the registerScreens call does the work when
 * this module is imported. A new screen needs an entry in both.
 */
import type { PromotionStatus } from '#protocol/replies/lobby.ts';
import type { RewardTier } from '#protocol/replies/partners.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIWalletBindAlipay, UIWalletBindScene, UIWalletInputAlipay } from './binding.tsx';
import { UIWalletHall } from './hall.tsx';
import { UIWalletMyEarnings, UIWalletMyRecord } from './lists.tsx';
import { UIPromotion, UIPromotionResult } from './partner/application.tsx';
import { UIPromotionHall } from './partner/centre.tsx';
import { type DPromotionWithdrawalData, UIPromotionProportion, UIPromotionWithdrawal } from './partner/dialogs.tsx';
import { UIPromotionDetail, UIPromotionMessage } from './partner/lists.tsx';
import { UIWalletConfirmTips, UIWalletWithdrawTips, type WalletConfirmData } from './withdrawal.tsx';

/**
 * Merges into the registry's own Screens interface. The value is the type of the data a screen is
 * opened with, and undefined marks a screen that takes none.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    WalletHall: undefined;
    WalletBindAlipay: undefined;
    WalletBindScene: undefined;
    WalletInputAlipay: undefined;
    /** `backFun` closes it. */
    WalletWithdrawTips: { backFun: () => unknown };
    WalletConfirmTips: WalletConfirmData;
    WalletMyEarnings: undefined;
    WalletMyRecord: undefined;
    UIPromotion: undefined;
    UIPromotionResult: PromotionStatus;
    UIPromotionHall: undefined;
    UIPromotionDetail: undefined;
    UIPromotionProportion: readonly RewardTier[];
    UIPromotionWithdrawal: DPromotionWithdrawalData;
    UIPromotionMessage: undefined;
  }
}

// These keys are the names passed to uicenter.show. The wallet screens drop the UI prefix of their
// class, while the partner screens use shorthand, so renaming one of those classes also changes
// its key and breaks the callers that use the old name.
registerScreens({
  WalletHall: UIWalletHall,
  WalletBindAlipay: UIWalletBindAlipay,
  WalletBindScene: UIWalletBindScene,
  WalletInputAlipay: UIWalletInputAlipay,
  WalletWithdrawTips: UIWalletWithdrawTips,
  WalletConfirmTips: UIWalletConfirmTips,
  WalletMyEarnings: UIWalletMyEarnings,
  WalletMyRecord: UIWalletMyRecord,
  UIPromotion,
  UIPromotionResult,
  UIPromotionHall,
  UIPromotionDetail,
  UIPromotionProportion,
  UIPromotionWithdrawal,
  UIPromotionMessage,
});
