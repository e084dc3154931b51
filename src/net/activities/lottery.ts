import type { Id } from '#protocol/endpoints/endpoint.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { telling } from '../http/failure.ts';

/** The lottery's requests. Each shows its own failure. */
export const DRoulette = {
  reqLotteryPrizeList: telling(LHttpAPI.reqLotteryPrizeList),
  reqLotteryCount: telling(LHttpAPI.reqLotteryCount),
  reqLotteryLuckdraw: telling(LHttpAPI.reqLotteryLuckdraw),
  reqLotteryGetSpins: telling(LHttpAPI.reqLotteryGetSpins),
  reqLotteryRecord: telling(LHttpAPI.reqLotteryRecord),
  reqLotterySaveAddress: telling(LHttpAPI.reqLotterySaveAddress),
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
