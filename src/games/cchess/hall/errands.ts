/*
 * Runs the hall's errands that need an answer from the server before they can go on: the way into
 * the endgame challenge and the contact for grading exams. If coins are owed, a confirmation leads
 * to the claim and from there to the challenge; otherwise the challenge opens directly.
 */
import { fetches } from '#halls/frame/entry.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

const REFUND_TIP = '因象棋残局闯关重大改版，所以重置玩家闯关数据，现返还玩家于残局闯关中使用锦囊的金币消耗，金币数量:';

export const showEndgames = opens('EndgameType', uiCreateGroup.cnchess);

/**
 * The claim changes the player's coins on the server, so a reload of the player is started as
 * well.
 */
const collectRefund = fetches(LHttpAPI.reqEndGamereceiveSilkBagCoin, () => {
  uicenter.createWaitBox('领取成功');
  reloadPlayer();
  showEndgames();
});

/** Coins still owed for the hint bags of the old challenge are offered first. */
export const enterEndgames = fetches(LHttpAPI.reqEndGameRefundableCoin, (coins, hall) => {
  // Zero and a missing amount both count as nothing owed.
  if (!coins) return showEndgames();
  const okCall = () => collectRefund(hall);
  uicenter.showSystemTip({ tip: REFUND_TIP + coins, okTxt: '确认领取', cancelTxt: '取消', okCall });
});

export async function showExamContact(hall: Screen): Promise<void> {
  const reply = await hall.own(LHttpAPI.getAboutPL());
  // The number is the content of the third entry. A failed reply, a shorter list or an empty
  // content ends in the maintenance notice.
  const telephone = reply.ok && reply.data?.[2]?.content;
  if (!telephone) return uicenter.createWaitBox('维护中');
  const content = `联系电话：${telephone}\n工作时间：周一至周五9:00-18:00`;
  uicenter.show('UIService', UILayer.sceneTop, { data: { type: GameKind.cchess, content } });
}
