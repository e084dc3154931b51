import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

enum Guidance {
  Newcomer = 0,
  RewardShown = 1,
  Done = 2,
}

/** A newcomer gets coins after his first online game. */
export function offerFirstGameReward(): void {
  if (DUser.guidance !== Guidance.Newcomer) return;
  DUser.guidance = Guidance.RewardShown;
  const data = { text: '10000金币', skin: 'hall/gold10.png', callFun: () => void collect() };
  uicenter.show('GetItem', UILayer.dialog, { data });
}

async function collect(): Promise<void> {
  const reply = await LHttpAPI.setGameGuide(Guidance.Done);
  if (!reply.ok) return;
  DUser.guidance = Guidance.Done;
  await LHttpAPI.getPlayerDetail_API();
}
