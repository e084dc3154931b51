import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { UIGetItem } from '#ui/popups/rewards.tsx';

export enum Guidance {
  Newcomer = 0,
  RewardShown = 1,
  Done = 2,
}

/** A newcomer gets coins after his first online game, or else at his next start. */
export function offerGuideReward(): void {
  UIGetItem.showGetItem({ text: '10000金币', skin: 'hall/gold10.png', callFun: finishGuide });
}

export function offerFirstGameReward(): void {
  if (DUser.guidance !== Guidance.Newcomer) return;
  DUser.guidance = Guidance.RewardShown;
  offerGuideReward();
}

/** The server pays the newcomer's reward at this step. */
export async function finishGuide(): Promise<boolean> {
  const reply = await LHttpAPI.setGameGuide(Guidance.Done);
  if (!reply.ok) return false;
  DUser.guidance = Guidance.Done;
  reloadPlayer();
  return true;
}
