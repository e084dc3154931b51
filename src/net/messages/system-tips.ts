import { gameName } from '#core/games.ts';
import { nameInText } from '#core/text/text.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { Settlement, SystemTipOptions } from '#ui/dialogs/options.ts';
import { Hold } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { netPorts } from '../ports.ts';

type Action = () => void;

interface WayBack extends Settlement {
  /** Nobody waits for him in a level, so the back key puts it off. */
  isLevel?: boolean;
}

const SERVICE_PHONE: string = import.meta.env.VITE_SERVICE_PHONE ?? '';

function tell(tip = '', okTxt = '确定', okCall?: Action): void {
  uicenter.showSystemTip({ tip, okTxt, okCall, onlyConfirm: true });
}

type Answers = [okCall?: Action, cancelCall?: Action, more?: Partial<SystemTipOptions>];

function choose(tip: string, [okTxt, cancelTxt]: [ok: string, cancel?: string], ...answers: Answers): void {
  const [okCall, cancelCall, more] = answers;
  uicenter.showSystemTip({ tip, okTxt, cancelTxt, okCall, cancelCall, ...more });
}

/** The game's clock may run, or nothing would ever connect again, so the back key does not put this off. */
function insist(question: SystemTipOptions): void {
  const options: SystemTipOptions = { ...question, backCall: () => uicenter.showSystemTip(options) };
  uicenter.showSystemTip(options);
}

/** Back to what is running. Once he is in the middle of a game, this is no time to ask. */
function leadBack(tip: string, okTxt: string, onEnter: Action, { isLevel, ...overtaken }: WayBack = {}): void {
  const isOver = () => uicenter.hold >= Hold.place;
  const question = { tip, okTxt, okCall: onEnter, onlyConfirm: true, isOver, ...overtaken };
  if (isLevel) uicenter.showSystemTip(question);
  else insist(question);
}

/** The standard system tips. */
export const CSystemMessageMgr = {
  showSystemTip: (text?: string) => tell(text),
  showStopServerPreTip: (text?: string) => tell(text),
  showStopServerTip: () => tell('游戏正在进行服务器维护', '确定', () => netPorts.enterSplashScene()),
  showReLoginTip: () => tell('账户信息错误,请重新登录', '重新登录', () => netPorts.exitLogin()),
  showrReconnectGame: (where: string, onEnter: Action, more?: WayBack) =>
    leadBack(`您在${where}有正在进行中的对局，点击进入对局`, '进入对局', onEnter, more),
  showrReconnectTable: (where: string, onEnter: Action, more?: WayBack) =>
    leadBack(`您在${where}已落座，点击进入桌子`, '进入桌子', onEnter, more),
  showCallServiceTip: () => tell(`请联系客服${SERVICE_PHONE}开通权限`),

  /** Gives the tip, to be withdrawn once the line is back. */
  showConnectFailTip(onRetry: Action, onExit: Action): SystemTipOptions {
    const tip = '网络连接已断开,请检查网络设置';
    const [okTxt, cancelTxt] = ['重新连接', '退出登录'];
    // After the back key, too, nothing else would ever connect again.
    const options = { tip, okTxt, cancelTxt, okCall: onRetry, cancelCall: onExit, backCall: onRetry };
    uicenter.showSystemTip(options);
    return options;
  },
  showUserOffTip: (onRelogin: Action, onExit: Action) =>
    insist({
      tip: '您的账号在另一个设备被登录',
      okTxt: '重新登录',
      cancelTxt: '退出登录',
      okCall: onRelogin,
      cancelCall: onExit,
    }),
  showFightInvite: (name: string, kind: GameKind, ...answers: Answers) =>
    choose(`${nameInText(name)}向您发起了${gameName(kind, '未知游戏类型')}对弈邀请`, ['接受', '拒绝'], ...answers),
  showAuthFeedBackTip: (onFeedback: Action) =>
    choose('实名认证失败，若填写内容确认无误，\n请点击下方反馈按钮', ['反馈', '重新认证'], onFeedback),
  showApplyToOrgan: (text: string, onOk: Action) => choose(text, ['确定', '取消'], onOk),
  showPointsBuy: (points: number, onOk: Action) => choose(`是否确认支付${points}积分购买该商品`, ['确定'], onOk),
};
