import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { settling, type ToldResult, tellFailure, telling } from '#net/http/failure.ts';
import type { HttpFailure } from '#net/http/result.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { MatchRefusal } from '#protocol/competitions.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatch, DMatchStatus } from '../records.ts';
import { isUnpaid } from '../states.ts';

export function tellEntryRefusal(failure: HttpFailure): void {
  if (failure.code === MatchRefusal.notEligible && failure.reply?.msg) CSystemMessageMgr.showSystemTip(failure.msg);
  else tellFailure(failure);
}

export function openMoneyFee(rule: DMatchRule): void {
  uicenter.show('UICompetitionPay', UILayer.sceneTop, { data: { rule } });
}

function offerShop(): void {
  const okCall = () => uicenter.show('Mall', UILayer.sceneTop, { data: { tab: 'coin' } });
  const data = { tip: '金币不足，去商城充值吧', okTxt: '确定', cancelTxt: '取消', okCall };
  uicenter.show('UISystemMessage', UILayer.sceneTop, { data });
}

/**
 * Pays the order that the player's status names by now: right after signing up it is still on its way, and after a lost
 * answer it may have been paid.
 */
async function payOrder({ competitionCode: code }: DMatchRule): Promise<ToldResult> {
  const status = await telling(DMatchStatus.reqStatus(code));
  if (!status.ok || !isUnpaid(status.data.s)) return status;
  const pay = settling(DMatch.reqGoldPay, {
    readAgain: async () => {
      const now = await DMatchStatus.reqStatus(code);
      return now.ok && !isUnpaid(now.data.s) ? { ok: true, answer: undefined } : now;
    },
  });
  return pay(status.data.orderNo);
}

/** No screen owns the payment: the entry form has closed by then. Only the detail screen leads to the shop. */
export function payGold(rule: DMatchRule, from: 'detail' | 'form'): void {
  async function okCall(): Promise<void> {
    const reply = await uicenter.lockUntil(payOrder(rule));
    reloadPlayer();
    if (reply.ok && from === 'form') stageBus.event(MATCH_EVENT.REFRESH_STATUS, rule.competitionCode, true);
    else stageBus.event(MATCH_EVENT.REFRESH_STATUS);
    if (!reply.ok && reply.code === MatchRefusal.shortOfGold && from === 'detail') offerShop();
  }
  const tip = `确定消耗${rule.registrationFee ?? 0}金币报名比赛？`;
  uicenter.showSystemTip({ tip, okTxt: '确定', cancelTxt: '取消', okCall });
}
