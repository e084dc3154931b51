/*
 * A dialog sells exam tries: the user picks a count and a channel, and pays before a deadline. The
 * abstract screen owns the count and the `Payment`, while a subclass supplies through `terms` what
 * differs between games: the requests, the clock, the time limit and the wording. On loading, the
 * terms are turned into a `Payment`, which asks for an order with the chosen count, closes the
 * screen at the deadline and reports the outcome.
 */
import { formatSeconds } from '#core/time/time.ts';
import { type TimeSource, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Payment, type PaymentTerms } from '#net/pay/payment.ts';
import { yuanTimes } from '#protocol/money.ts';
import { EPayment, type MoneyChannel } from '#protocol/pay.ts';
import type { TriesOrder } from '#protocol/replies/exams.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Stepper } from '#ui/kit/field.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { ChannelChoice } from '#ui/widgets/order.tsx';

export interface TriesPayData {
  /** The price of one try, in yuan. */
  pirce: number;
  payCall?: () => unknown;
}

/** For tries whose order is made before the dialog opens. */
export interface OrderedTries extends TriesPayData {
  /** The order's number. */
  code: string;
  /** Milliseconds left to pay. */
  countTime: number;
  text: string;
  payType: EPayType;
}

export function orderedTries({ price, orderNo, expireTime }: TriesOrder, payCall: () => unknown): OrderedTries {
  // The price is kept twice, as text with its unit and as the number that the amount is worked out
  // from.
  return { text: `${price}元`, payType: EPayType.RMB, pirce: price, code: orderNo, countTime: expireTime, payCall };
}

/** What differs between the games that sell tries. */
export interface TriesTerms extends Pick<PaymentTerms, 'confirm'> {
  /**
   * The count is passed next to the channel because the stepper can change it after the dialog has
   * opened.
   */
  request(channel: MoneyChannel, count: number): ReturnType<PaymentTerms['request']>;
  channel: MoneyChannel;
  ms: number;
  clock: TimeSource;
  timeText(seconds: number): string;
  amountText(yuan: number): string;
}

/** The terms of an order made beforehand, but for its two requests. */
export function orderTerms({ countTime }: OrderedTries): Omit<TriesTerms, 'request'> {
  // The time left is cut down to whole seconds, so 90,500 ms becomes 90,000 and the clock starts
  // on a full second.
  return {
    channel: EPayment.ALIPAY,
    ms: Math.floor(countTime / 1000) * 1000,
    clock: wallTime,
    timeText: (seconds) => formatSeconds(seconds, true),
    // Two decimals are kept, so 30 reads 30.00; `render` adds the unit.
    amountText: (yuan) => yuan.toFixed(2),
  };
}

/** Buys a number of tries. It closes without a word when its time is up or the payment is not made. */
export abstract class UITriesPay<Data extends TriesPayData> extends QuietScreen<Data> {
  @observable protected payment: Payment | undefined = undefined;
  @observable private cardNum = 1;

  /**
   * This is called on loading and again at each render, so it should be cheap and have no side
   * effects.
   */
  protected abstract terms(data: Data): TriesTerms;

  override onLoadCompleted(data: Data): void {
    // `request` is taken off the terms object and called on its own, so an implementation must not
    // rely on `this` being the terms.
    const { request, confirm, channel, ms, clock } = this.terms(data);
    this.cardNum = 1;
    this.payment = new Payment(this, {
      channel,
      confirm,
      // `cardNum` is read when the order is requested, not when the dialog opens, so the order
      // carries the count chosen by then.
      request: (chosen) => request(chosen, this.cardNum),
      deadline: { ms, clock, onEnd: () => this.close() },
      // An unconfirmed outcome leaves the dialog open. A late one does not close it from here
      // either, but `payCall` still runs for a late payment, since the tries have been paid for.
      // When both apply, the dialog closes before `payCall` runs.
      onOutcome: (outcome, late) => {
        if (outcome !== 'unconfirmed' && !late) this.close();
        if (outcome === 'paid') data.payCall?.();
      },
    });
  }

  render() {
    const { payment, cardNum, data } = this;
    // `payment` is undefined until loading completes, hence the fallback to 0 seconds, the
    // optional `pay()` and the channel choice that appears only with a payment.
    const { timeText, amountText } = this.terms(data);
    const actions = (
      <>
        <Button name="btn_left" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_right" onTap={() => payment?.pay()}>
          立即支付
        </Button>
      </>
    );
    return (
      <Dialog wide title="购买考核次数" actions={actions}>
        <Text tone="soft" size="s" center>
          请在 <b data-name="label_time">{timeText(payment?.secondsLeft ?? 0)}</b> 内完成支付
        </Text>
        <Line justify="space-between">
          <Text>购买次数</Text>
          <Stepper
            name="label_num"
            label="购买次数"
            min={1}
            max={Number.POSITIVE_INFINITY}
            value={cardNum}
            onChange={(count) => (this.cardNum = count)}
          />
        </Line>
        <Line justify="space-between">
          <Text>应付金额</Text>
          <Text name="label_text" size="xl" tone="cinnabar" bold>
            {amountText(yuanTimes(data.pirce, cardNum))}元
          </Text>
        </Line>
        {payment && <ChannelChoice of={payment} />}
      </Dialog>
    );
  }
}
