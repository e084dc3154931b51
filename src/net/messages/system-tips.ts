import { gameName } from '#core/games.ts';
import { nameInText } from '#core/text/text.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { uicenter } from '#ui/uicenter.ts';
import { netPorts } from '../ports.ts';

type Action = () => void;

const SERVICE_PHONE: string = import.meta.env.VITE_SERVICE_PHONE ?? '';

function tell(tip = '', okTxt = '确定', okCall?: Action): void {
  uicenter.showSystemTip({ tip, okTxt, okCall, onlyConfirm: true });
}

function choose(
  tip: string,
  [okTxt, cancelTxt]: [ok: string, cancel?: string],
  okCall: Action,
  cancelCall?: Action,
): void {
  uicenter.showSystemTip({ tip, okTxt, cancelTxt, okCall, cancelCall });
}

/** The standard system tips. */
export const CSystemMessageMgr = {
  showSystemTip: (text?: string) => tell(text),
  showStopServerPreTip: (text?: string) => tell(text),
  showStopServerTip: () => tell('游戏正在进行服务器维护', '确定', () => netPorts.enterSplashScene()),
  showReLoginTip: () => tell('账户信息错误,请重新登录', '重新登录', () => netPorts.exitLogin()),
  showrReconnectGame: (where: string, onEnter: Action) =>
    tell(`您在${where}有正在进行中的对局，点击进入对局`, '进入对局', onEnter),
  showrReconnectTable: (where: string, onEnter: Action) =>
    tell(`您在${where}已落座，点击进入桌子`, '进入桌子', onEnter),
  showCallServiceTip: () => tell(`请联系客服${SERVICE_PHONE}开通权限`),

  showConnectFailTip: (onRetry: Action, onExit: Action) =>
    uicenter.showSystemTip({
      tip: '网络连接已断开,请检查网络设置',
      okTxt: '重新连接',
      cancelTxt: '退出登录',
      okCall: onRetry,
      cancelCall: onExit,
      // Without the tip nothing would ever connect again.
      backCall: onRetry,
    }),
  showUserOffTip: (onRelogin: Action, onExit: Action) =>
    choose('您的账号在另一个设备被登录', ['重新登录', '退出登录'], onRelogin, onExit),
  showFightInvite: (name: string, kind: GameKind, onAccept: Action, onRefuse: Action) =>
    choose(
      `${nameInText(name)}向您发起了${gameName(kind, '未知游戏类型')}对弈邀请`,
      ['接受', '拒绝'],
      onAccept,
      onRefuse,
    ),
  showAuthFeedBackTip: (onFeedback: Action) =>
    choose('实名认证失败，若填写内容确认无误，\n请点击下方反馈按钮', ['反馈', '重新认证'], onFeedback),
  showApplyToOrgan: (text: string, onOk: Action) => choose(text, ['确定', '取消'], onOk),
  showPointsBuy: (points: number, onOk: Action) => choose(`是否确认支付${points}积分购买该商品`, ['确定'], onOk),
};
