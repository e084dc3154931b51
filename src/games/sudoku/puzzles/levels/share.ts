/*
 * Opens the share sheet on a link made from a level's code and the player's id, and words the tip
 * about a share's reward.
 */
import { DNetCfg } from '#core/config/config.ts';
import { DUser } from '#core/user.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { UILayer } from '#ui/layers.ts';
import type { ShareData } from '#ui/popups/share.tsx';
import { uicenter } from '#ui/uicenter.ts';

export function shareLevel(code: string, words: Omit<ShareData, 'url'>): void {
  const url = DNetCfg.getSudokuEndGameShareUrl(code, DUser.playerId, GameKind.sudoku);
  uicenter.show('ShareBottom', UILayer.guideMask, { data: { url, ...words } });
}

export function tellShareReward({ remaining }: Partial<ReplyOf<'reqCheckPointAddTips'>>): void {
  // With 2 left, the tip names the gain and 2 more chances. With 0, or no count, it names the gain
  // and says the chances are used up. A negative count names no gain.
  const left = remaining ?? 0;
  const gain = left < 0 ? '分享成功！' : '分享成功！获得提示X2';
  const outlook = left > 0 ? `今日还有${left}次获得提示的机会` : '今日获得提示的机会已使用完';
  uicenter.showSystemTip({ tip: `${gain}\n${outlook}`, okTxt: '确定', onlyConfirm: true });
}
