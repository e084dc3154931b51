/*
 * Opens wallet and partner screens with made-up data, for those that cannot be drawn without it.
 */
import { ApplicationStatus } from '#protocol/replies/partners.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { EConfirmType } from './withdrawal.tsx';

const { sceneTop } = UILayer;
/**
 * Each tier spans 20 numbers: index 0 gives 1 to 20 at 10, index 3 gives 61 to 80 at 25.
 */
const TIERS = [10, 15, 20, 25].map((unitAmount, index) => ({
  level: index + 1,
  startNum: index * 20 + 1,
  endNum: index * 20 + 20,
  unitAmount,
}));

export const samples: Samples = {
  WalletWithdrawTips: () =>
    uicenter.show('WalletWithdrawTips', sceneTop, { data: { backFun: () => uicenter.removeUI('WalletWithdrawTips') } }),
  WalletConfirmTips: () =>
    uicenter.show('WalletConfirmTips', sceneTop, {
      data: { type: EConfirmType.success, txt1: '提现成功', btnName: '我知道了' },
    }),
  // Rejected with a reason, the case that draws the most: the reason line and the button to apply
  // again.
  UIPromotionResult: () =>
    uicenter.show('UIPromotionResult', sceneTop, {
      data: { status: ApplicationStatus.rejected, des: '证书照片不清晰' },
    }),
  UIPromotionProportion: () => uicenter.show('UIPromotionProportion', sceneTop, { data: TIERS }),
  // The callback is empty because no hall is behind the dialog to lower its balance.
  UIPromotionWithdrawal: () =>
    uicenter.show('UIPromotionWithdrawal', sceneTop, { data: { incomeNum: 268.5, callback: () => {} } }),
};
