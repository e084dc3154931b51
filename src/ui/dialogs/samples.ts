/*
 * Opens each dialog with sample data, keyed by the name it is registered under.
 */
import { UILayer } from '../layers.ts';
import type { Samples } from '../registry.ts';
import { uicenter } from '../uicenter.ts';
import { NoticeType } from './notice-data.ts';

export const samples: Samples = {
  UICommonWaitBox: () => uicenter.createWaitBox('等待对方确认...', 30),
  // Without `createAt` and `updateAt` its version is 0, so closing it stores no read mark.
  Notice: () =>
    uicenter.show('Notice', UILayer.max, {
      data: {
        type: NoticeType.HallNotice,
        data: { title: '新春棋会开始报名', content: '亲爱的棋友：<br/>新春棋会即日起接受报名，欢迎前来一试身手。' },
      },
    }),
  UINotify: () => uicenter.createNotify(undefined, '裁判正在赶来，请稍候', 30),
  // The condition never holds, so the box stays until its limit or a hide event. This limit is in
  // milliseconds, while the 30 of the timed boxes is in seconds.
  UICallBackWaitBox: () => uicenter.createCallBackWaitBox('计算中...', () => false, undefined, 10_000),
  UICommonSelectorBox: () => uicenter.createSelectorBox('确定要删除这份棋谱吗？'),
  UISystemMessage: () => uicenter.showSystemTip({ tip: '对方请求和棋，是否同意？', okTxt: '同意', cancelTxt: '拒绝' }),
  UIDialogConfirm: () =>
    uicenter.show('UIDialogConfirm', UILayer.dialog, { data: { content: '订单已超时，请重新下单' } }),
};
