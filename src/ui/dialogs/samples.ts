import { UILayer } from '../layers.ts';
import type { Samples } from '../registry.ts';
import { uicenter } from '../uicenter.ts';

export const samples: Samples = {
  UICommonWaitBox: () => uicenter.createWaitBox('等待对方确认...', 30),
  UINotify: () => uicenter.createNotify(undefined, '裁判正在赶来，请稍候', 30),
  UICallBackWaitBox: () => uicenter.createCallBackWaitBox('计算中...', () => false, undefined, 10_000),
  UICommonSelectorBox: () => uicenter.createSelectorBox('确定要删除这份棋谱吗？'),
  UISystemMessage: () => uicenter.showSystemTip({ tip: '对方请求和棋，是否同意？', okTxt: '同意', cancelTxt: '拒绝' }),
  UIDialogConfirm: () =>
    uicenter.show('UIDialogConfirm', UILayer.dialog, { data: { content: '订单已超时，请重新下单' } }),
};
