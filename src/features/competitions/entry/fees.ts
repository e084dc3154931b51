import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure, telling } from '#net/http/failure.ts';
import type { HttpFailure, HttpResult } from '#net/http/result.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { MatchRefusal } from '#protocol/competitions.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatch, DMatchStatus } from '../records.ts';

export function tellEntryRefusal(failure: HttpFailure): void {
  if (failure.code === MatchRefusal.notEligible && failure.reply?.msg) CSystemMessageMgr.showSystemTip(failure.msg);
  else tellFailure(failure);
}

export function openMoneyFee(rule: DMatchRule): void {
  uicenter.show('UICompetitionPay', UILayer.sceneTop, { data: { rule } });
}

/** No screen owns the payment: the entry form has closed by then. */
function askGold(
  { registrationFee = 0 }: DMatchRule,
  pay: () => Promise<HttpResult>,
  then: (reply: HttpResult) => void,
): void {
  async function okCall(): Promise<void> {
    uicenter.lock(true);
    const reply = await telling(pay()).finally(() => uicenter.lock(false));
    if (reply.ok) void LHttpAPI.getPlayerDetail_API();
    then(reply);
  }
  uicenter.showSystemTip({ tip: `确定消耗${registrationFee}金币报名比赛？`, okTxt: '确定', cancelTxt: '取消', okCall });
}

function offerShop(): void {
  const okCall = () => uicenter.show('Mall', UILayer.sceneTop, { data: { tab: 'coin' } });
  const data = { tip: '金币不足，去商城充值吧', okTxt: '确定', cancelTxt: '取消', okCall };
  uicenter.show('UISystemMessage', UILayer.sceneTop, { data });
}

/** The order's number is read when the player agrees: right after signing up it is still on its way. */
export function payGoldFromDetail(rule: DMatchRule, orderNo: () => string | undefined, onPaid: () => unknown): void {
  askGold(
    rule,
    () => DMatch.reqGoldPay(orderNo()),
    (reply) => {
      if (reply.ok) onPaid();
      else if (reply.code === MatchRefusal.shortOfGold) offerShop();
    },
  );
}

export function payGoldFromForm(rule: DMatchRule): void {
  async function pay(): Promise<HttpResult> {
    const status = await DMatchStatus.reqStatus(rule.competitionCode);
    return status.ok ? DMatch.reqGoldPay(status.data.orderNo) : status;
  }
  askGold(rule, pay, (reply) => reply.ok && stageBus.event(MATCH_EVENT.REFRESH_STATUS, rule.competitionCode, true));
}
