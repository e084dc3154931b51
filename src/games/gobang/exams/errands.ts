/*
 * Carries out the errands that several gobang exam screens share, each on behalf of the screen
 * passed in, which is shown as busy during the request.
 */
import { showCertificate } from '#modes/exams/certificates/certificate.tsx';
import { checkBindExamInfo } from '#modes/exams/examinee/binding.ts';
import { orderedTries } from '#modes/exams/hall/tries-pay.tsx';
import { CGoBangExamineCertificate, EGoBangExamineOrder } from '#modes/exams/services/gobang.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

export const group = uiCreateGroup.gobang;

/**
 * Gives false, or a promise of it, when the examinee details are missing, so callers must await
 * it.
 */
export const isExaminee = (hall: Screen<unknown>) => checkBindExamInfo(hall, GameKind.gobang);

/**
 * Resolves once the payment dialog is open, not once the tries are paid. Use `onBought` for
 * whatever depends on the purchase.
 */
export async function buyTries(hall: Screen<unknown>, onBought?: () => unknown): Promise<void> {
  const order = await hall.busy(EGoBangExamineOrder.reqGoBangExamineOrder());
  if (!order.ok || !order.data) return;
  // Travels with the order, and tells the player before the caller refreshes anything.
  const payCall = () => {
    uicenter.createWaitBox('购买成功!');
    onBought?.();
  };
  uicenter.show('GoBangExamPay', UILayer.sceneTop, { data: orderedTries(order.data, payCall), group });
}

/**
 * A reply without data opens nothing.
 */
export async function viewCertificate(from: Screen<unknown>, rank: number): Promise<void> {
  const reply = await from.busy(CGoBangExamineCertificate.reqGoBangkuExamineCertificate(rank));
  if (reply.ok && reply.data) await showCertificate(from, { certificateInfo: reply.data, gametype: GameKind.gobang });
}
