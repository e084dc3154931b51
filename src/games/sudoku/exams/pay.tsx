/*
 * Confirms and carries out a sudoku exam purchase, in one of two ways set by the currency. Yuan
 * get a Payment with a choice of channel, which pays an existing order and confirms it by reading
 * the order's detail. Other currencies unlock a mock suite with a single request. Both ways end by
 * calling payCall, so that the screen beneath can refresh.
 */
import { observable } from '#engine/observable.ts';
import { settlingEach } from '#net/http/failure.ts';
import { Payment } from '#net/pay/payment.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { EPayment } from '#protocol/pay.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChannelChoice } from '#ui/widgets/order.tsx';
import { ESudoExamineOrderDetail, ESudoExaminePay, ESudoSimulationBuy } from './requests.ts';

export interface DSudoExamPayData {
  text: string;
  /** The currency. Only yuan go through the shell. */
  payType: EPayType;
  /** An order's number for yuan, and else a suite's code. */
  code: Id;
  /** Refreshes what lies beneath. False if that failed. */
  payCall?: () => unknown;
}

/** Pays for a graded exam, or unlocks a mock suite. */
export class UISudoExamPay extends QuietScreen<DSudoExamPayData> {
  @observable private payment: Payment | undefined = undefined;

  override onLoadCompleted(data: DSudoExamPayData): void {
    // Whether a Payment exists decides everything later: the channel choice in render and the path
    // that the agree button takes.
    this.payment = data.payType === EPayType.RMB ? this.paymentOf(data) : undefined;
  }

  private paymentOf({ code, payCall }: DSudoExamPayData): Payment {
    const orderNo = String(code);
    return new Payment(this, {
      channel: EPayment.ALIPAY,
      request: (channel) => ESudoExaminePay.reqSudokuExaminePay(orderNo, channel),
      // An order whose detail comes back with data counts as paid; a failed or empty reply leaves
      // it unconfirmed.
      async confirm() {
        const order = await ESudoExamineOrderDetail.reqSudokuExamineOrderDetail(orderNo);
        return order.ok && order.data ? 'paid' : 'unconfirmed';
      },
      // An unconfirmed outcome keeps the dialog open, and a late one does not close it. payCall
      // runs for a paid order even when the news is late.
      onOutcome: (outcome, late) => {
        if (outcome !== 'unconfirmed' && !late) this.close();
        if (outcome === 'paid') payCall?.();
      },
    });
  }

  /** The suites beneath show which of them are open, once they could be read. */
  private readonly buy = settlingEach(ESudoSimulationBuy.reqSudokuSimulationBuy, {
    readAgain: async () => {
      // Only a strict false counts as failure. Without a payCall the value is undefined, and the
      // dialog closes as after a success.
      if ((await this.data.payCall?.()) === false) return { ok: false };
      this.close();
      return { ok: true };
    },
  });

  /**
   * On failure the dialog stays open, so the player can try again.
   */
  private async unlock(): Promise<void> {
    const { ok } = await this.busy(this.buy(this.data.code));
    if (!ok) return;
    uicenter.createWaitBox('解锁成功');
    this.leave();
  }

  private leave(): void {
    // Taken out before the dialog closes, since it is called afterwards.
    const { payCall } = this.data;
    this.close();
    payCall?.();
  }

  render() {
    const { payment } = this;
    // oneAtATime guards the unlock against a second tap while the first is still running.
    const pay = () => (payment ? payment.pay() : this.oneAtATime(() => this.unlock()));
    return (
      <Question wide title="确认购买" refuse={{ onTap: () => this.close() }} agree={{ onTap: pay }}>
        <Column>
          <Text name="label_money" size="xl" tone="cinnabar" bold center>
            {this.data.text}
          </Text>
          {payment && <ChannelChoice of={payment} />}
        </Column>
      </Question>
    );
  }
}
