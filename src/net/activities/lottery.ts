import type { Id } from '#protocol/endpoints/endpoint.ts';
import { SpinWay } from '#protocol/replies/events.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { LHttpAPI } from '../http/api.ts';
import { telling } from '../http/failure.ts';

// The lottery's requests. Each shows its own failure, but for the draw, which spends a spin.
export const DRoulettePrizeList = { reqLotteryPrizeList: telling(LHttpAPI.reqLotteryPrizeList) };
export const DRouletteCount = { reqLotteryCount: telling(LHttpAPI.reqLotteryCount) };
export const DRouletteLuckdraw = { reqLotteryLuckdraw: LHttpAPI.reqLotteryLuckdraw };
export const DRouletteGetSpins = { reqLotteryGetSpins: telling(LHttpAPI.reqLotteryGetSpins) };
export const DRouletteRecord = { reqLotteryRecord: LHttpAPI.reqLotteryRecord };
export const DRouletteSaveAddress = { reqLotterySaveAddress: telling(LHttpAPI.reqLotterySaveAddress) };

export async function showRoulette(): Promise<void> {
  const reply = await DRoulettePrizeList.reqLotteryPrizeList();
  if (reply.ok) uicenter.show('Roulette', UILayer.sceneTop, { data: reply.data });
}

/** Asks for a spin, by default the one for entering the competition of that code, and announces it when granted. */
export async function claimSpin(code: Id, way = SpinWay.competition): Promise<boolean> {
  const reply = await DRouletteGetSpins.reqLotteryGetSpins(code, way);
  const granted = reply.ok && Boolean(reply.data);
  if (granted) uicenter.show('RouletteGetCount', UILayer.sceneTop);
  return granted;
}
