/*
 * Lets a player buy tries for the sudoku level exam. buyTries fetches the price first and opens
 * the pay dialog only if that succeeds; the dialog's terms then send the pay request for the
 * chosen channel and count.
 */
import { formatSeconds } from '#core/time/time.ts';
import { appTime } from '#core/time/timer.ts';
import { type TriesPayData, type TriesTerms, UITriesPay } from '#modes/exams/hall/tries-pay.tsx';
import { EPayment } from '#protocol/pay.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DSudoExamLevelGetPrice, DSudoExamLevelPay } from '../requests.ts';

const SECONDS_TO_PAY = 600;

export async function buyTries(from: Screen<unknown>, reqInfo: () => unknown): Promise<void> {
  const price = await from.own(DSudoExamLevelGetPrice.reqSudokuExamLevelGetPrice());
  if (!price.ok) return;
  // The dialog can outlive the screen that opened it, so reqInfo runs only while that screen is
  // still open.
  const data = { pirce: price.data, payCall: () => from.isOpen && reqInfo() };
  uicenter.show('UISudoExamLevelPay', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku });
}

/** No order exists before the pay request, so the time to pay is the dialog's own. It keeps the channel chosen last. */
export class UISudoExamLevelPay extends UITriesPay<TriesPayData> {
  protected terms(): TriesTerms {
    return {
      request: (channel, count) => DSudoExamLevelPay.reqSudokuExamLevelPay(0, channel, count),
      channel: this.payment?.channel ?? EPayment.ALIPAY,
      ms: (SECONDS_TO_PAY + 1) * 1000,
      clock: appTime,
      // The clock gets one second more than is shown: 601 reads as zero, then 600 counts down
      // normally.
      timeText: (seconds) => formatSeconds(seconds > SECONDS_TO_PAY ? 0 : seconds),
      amountText: String,
    };
  }
}
