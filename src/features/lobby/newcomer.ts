import { stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { DCache } from '#core/storage/cache.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { finishGuide, Guidance } from '#play/online/reward.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { DGuidance, DGuidanceClick } from '#ui/widgets/guidance.tsx';

const NOTIFY_ASKED = 'NOTIFY_GET_TIPS';

/** Notes at the server that the guide was shown, and describes it. */
export function beginGuide(games: readonly DGuidanceClick[]): DGuidance {
  void LHttpAPI.setGameGuide(Guidance.RewardShown);
  return {
    arrClick: games,
    text: '请选择一种棋类立即开始对弈吧~',
    bgAlpha: 0.7,
    hintBelowAll: true,
    jumpShow: true,
    jumpCallFun: async () => (await finishGuide()) && stageBus.event(UI_EVENT.GUIDANCE_OVER),
  };
}

/** On Android, once for each installation. */
export function askForNotifications(): void {
  if (!FNative.isAndroid) return;
  FNative.isHasNotifyPermission((allowed) => {
    if (allowed !== 'false' || DCache.getGlobalDataByString(NOTIFY_ASKED)) return;
    DCache.setGlobalDataByString(NOTIFY_ASKED, 'true');
    uicenter.showSystemTip({
      tip: '当前无通知权限，无法收到推送，是否前往打开？',
      okTxt: '是',
      cancelTxt: '否',
      okCall: () => FNative.getNotifyPermission(),
    });
  });
}
