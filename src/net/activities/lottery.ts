import type { Id } from '#protocol/endpoints/endpoint.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { showingFailure } from '../pay/shown.ts';

/** The lottery's requests. Each shows its own failure. */
export const DRoulette = {
  reqLotteryPrizeList: showingFailure(LHttpAPI.reqLotteryPrizeList),
  reqLotteryCount: showingFailure(LHttpAPI.reqLotteryCount),
  reqLotteryLuckdraw: showingFailure(LHttpAPI.reqLotteryLuckdraw),
  reqLotteryGetSpins: showingFailure(LHttpAPI.reqLotteryGetSpins),
  reqLotteryRecord: showingFailure(LHttpAPI.reqLotteryRecord),
  reqLotterySaveAddress: showingFailure(LHttpAPI.reqLotterySaveAddress),
};

export async function showRoulette(): Promise<void> {
  const reply = await DRoulette.reqLotteryPrizeList();
  if (reply.ok) uicenter.show('Roulette', UILayer.sceneTop, { data: reply.data });
}

/** Asks for a spin, by default the one for entering the competition of that code, and announces it when granted. */
export async function claimSpin(code: Id, way = SpinWay.competition): Promise<boolean> {
  const reply = await DRoulette.reqLotteryGetSpins(code, way);
  const granted = reply.ok && Boolean(reply.data);
  if (granted) uicenter.show('RouletteGetCount', UILayer.sceneTop);
  return granted;
}
