import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export enum Guidance {
  Newcomer = 0,
  RewardShown = 1,
  Done = 2,
}

/** A newcomer gets coins after his first online game. */
export function offerFirstGameReward(): void {
  if (DUser.guidance !== Guidance.Newcomer) return;
  DUser.guidance = Guidance.RewardShown;
  const data = { text: '10000金币', skin: 'hall/gold10.png', callFun: finishGuide };
  uicenter.show('GetItem', UILayer.dialog, { data });
}

/** The server pays the newcomer's reward at this step. */
export async function finishGuide(): Promise<boolean> {
  const reply = await LHttpAPI.setGameGuide(Guidance.Done);
  if (!reply.ok) return false;
  DUser.guidance = Guidance.Done;
  reloadPlayer();
  return true;
}
