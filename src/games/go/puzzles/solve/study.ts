/*
 * Supplies the try and answer buttons of the problem screens, and the question that comes before
 * an answer is shown. `offerAnswer` returns as soon as the dialog is up; what follows is reported
 * through the two optional callbacks.
 */
import { GitBranch, Lightbulb } from 'lucide-preact';
import { DKit } from '#play/gifts/requests.ts';
import type { GameAction } from '#play/screen/layout.tsx';
import { GameKind } from '#protocol/kinds.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export const tryButton = (onTap: () => unknown): GameAction => ({
  name: 'btn_try',
  icon: GitBranch,
  label: '试下',
  onTap,
});

export function answerButton(onTap: () => unknown): GameAction {
  return { name: 'btn_look_answer', icon: Lightbulb, label: '查看答案', onTap };
}

/** Asks whether an answer is worth a hint bag. A player who agrees and has none is sent to the shop. */
export function offerAnswer(
  screen: Pick<Screen, 'busy'>,
  calls: { agreed?: () => unknown; declined?: () => unknown },
): void {
  const okCall = async () => {
    // The bags are counted after the player agrees, so the number is current. If the request
    // fails, or the shop opens for want of a bag, neither callback runs, and he has to ask for the
    // answer again.
    const reply = await screen.busy(DKit.reqKitCnt());
    if (!reply.ok) return;
    if (reply.data.count > 0) calls.agreed?.();
    else uicenter.show('UIBuyKit', UILayer.dialog, { data: { kind: GameKind.go, scene: DMallSignScene.REPLAY } });
  };
  const tip = '查看答案需要消耗一个锦囊，是否查看?';
  uicenter.showSystemTip({ tip, okTxt: '消耗', cancelTxt: '放弃', okCall, cancelCall: calls.declined });
}
