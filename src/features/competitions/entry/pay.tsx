/*
 * Takes a money entry fee, from the choice of a channel to the result and the order's details.
 * Loading reads the player's status and builds a Payment from it, with the channels, the order
 * request, the check of a payment and the deadline; until that exists the page shows a pending
 * state. Each outcome of the payment picks the page to show, and both the body and the buttons are
 * drawn from that page. Status messages and a recovered connection make it read the status again,
 * so that an order settled or lapsed elsewhere is noticed. Closing the screen asks the rest of the
 * client to refresh the status.
 */
import { Check, Hourglass, X } from 'lucide-preact';
import { MATCH_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { native } from '#core/native/native.ts';
import { observable } from '#engine/observable.ts';
import { isRefusal, telling } from '#net/http/failure.ts';
import { type Confirmation, Payment, type PayOutcome, tellOrderTimedOut } from '#net/pay/payment.ts';
import { hear } from '#net/socket/hear.ts';
import { EVENT_PLATFORM, PayAccountType } from '#protocol/competitions.ts';
import { GameOp } from '#protocol/operations.ts';
import { EPayment, type MoneyChannel, PAY_CHANNELS } from '#protocol/pay.ts';
import type { DMatchRule } from '#protocol/replies/competitions.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { ChannelChoice, TimeLeft } from '#ui/widgets/order.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { api } from '../api.ts';
import { DMatchStatus } from '../records.ts';
import { hasSignedUp, isUnpaid } from '../states.ts';
import css from './entry.module.css';

type PayPage = 'pay' | 'failed' | 'succeeded' | 'confirming' | 'order';

/**
 * Only a definite failure is shown as one: a cancelled or unconfirmed payment goes to the
 * confirming page, as a pending one does. The undefined entry for a repeated outcome leaves the
 * current page standing, through the ?? in onOutcome.
 */
const PAGE_AFTER: Record<PayOutcome, PayPage | undefined> = {
  paid: 'succeeded',
  failed: 'failed',
  pending: 'confirming',
  cancelled: 'confirming',
  unconfirmed: 'confirming',
  repeated: undefined,
};

const RESULTS = {
  failed: { icon: X, tone: 'cinnabar', title: '支付失败' },
  succeeded: { icon: Check, tone: 'teal', title: '支付成功' },
  confirming: { icon: Hourglass, tone: 'gold', title: '支付确认中' },
} as const;

const isPlatforms = ({ platformType }: DMatchStatus) => platformType === EVENT_PLATFORM.platformType;

/**
 * The key may be undefined because a status need not carry an account type. Such a lookup finds
 * nothing, and channelsOf then falls back to Alipay.
 */
const PLATFORM_CHANNELS = new Map<number | undefined, readonly MoneyChannel[]>([
  [PayAccountType.alipay, [EPayment.ALIPAY]],
  [PayAccountType.weChat, [EPayment.WX]],
  [PayAccountType.both, PAY_CHANNELS],
]);

function channelsOf(status: DMatchStatus): readonly MoneyChannel[] {
  // The account type counts only for the platform's own competitions. All others get Alipay alone,
  // whatever type their status carries.
  return (isPlatforms(status) && PLATFORM_CHANNELS.get(status.payAccountType)) || [EPayment.ALIPAY];
}

/** A WeChat answer cannot be verified, so the player's state has to tell. */
async function verify(code: string, proof: string, channel: MoneyChannel): Promise<Confirmation> {
  // A status that cannot be read, or that is still unpaid, gives unconfirmed and not failed, since
  // the money may have left the player's account already.
  if (channel === EPayment.WX) {
    const status = await DMatchStatus.reqStatus(code);
    return status.ok && !isUnpaid(status.data.s) ? 'paid' : 'unconfirmed';
  }
  const reply = await api.reqFeeVerification(proof);
  // An answer with any outCode but 1 means failed, and so does a refusal. Other failures of the
  // request say nothing about the payment itself, so they leave it unconfirmed.
  if (reply.ok) return reply.data?.outCode === 1 ? 'paid' : 'failed';
  return isRefusal(reply) ? 'failed' : 'unconfirmed';
}

function orderTime(time: number): string {
  const at = new Date(time);
  // Months count from 0, hence the + 1. The parts are in the device's time zone and are not
  // padded: 5 March 2024 at 09:04:07 reads 2024年3月5日 9:4:7.
  return `${at.getFullYear()}年${at.getMonth() + 1}月${at.getDate()}日 ${at.getHours()}:${at.getMinutes()}:${at.getSeconds()}`;
}

export class UICompetitionPay extends QuietScreen<{ rule: DMatchRule }> {
  @observable private page: PayPage = 'pay';
  @observable private payment: Payment | undefined;
  @observable private failure: string | undefined;
  private orderNo: string | undefined;

  override onLoadCompleted(): void {
    this.page = 'pay';
    this.payment = undefined;
    // The payment is looked up when the answer arrives, not when the listener is added, because
    // load creates it later. An answer that comes before then is dropped.
    this.listen(native, 'callBackPay', (answer) => void this.payment?.takeAnswer(answer));
    const follow = () => void this.follow();
    // Both listeners are added before the first load. A message that arrives while there is no
    // payment yet changes nothing, as follow returns early in that case.
    hear(this, GameOp.MATCH_STATUS, follow);
    this.listen(stageBus, UI_EVENT.NET_RECOVER, follow);
    void this.load();
  }

  override onDisable(): void {
    stageBus.event(MATCH_EVENT.REFRESH_STATUS);
  }

  private async load(): Promise<void> {
    const { competitionCode: code } = this.data.rule;
    this.failure = undefined;
    const reply = await this.own(telling(DMatchStatus.reqStatus(code)));
    if (!reply.ok) {
      // With no payment built, render hands this text to the pending state, whose retry calls load
      // again; load clears the text first.
      this.failure = reply.msg;
      return;
    }
    const { st, orderNo } = reply.data;
    const channels = channelsOf(reply.data);
    const order = isPlatforms(reply.data) ? api.reqPlatformFeeOrder : api.reqFeeOrder;
    this.orderNo = orderNo;
    // Setting the payment is what switches render from the pending state to the bill, so the order
    // number is stored before it.
    this.payment = new Payment(this, {
      channels,
      channel: channels[0],
      request: async (channel) => {
        const ticket = await telling(order(orderNo, channel));
        // An order that yields no ticket may have lapsed or been paid already, so the status is
        // read again to find out which. The failed ticket is still returned to the payment.
        if (!ticket.ok) void this.follow();
        return ticket;
      },
      confirm: (proof, channel) => verify(code, proof, channel),
      deadline: typeof st === 'number' ? { ms: st * 1000, onEnd: () => this.timeOut() } : undefined,
      // A late outcome no longer turns the page; it asks for a status refresh instead, so that the
      // result still reaches the rest of the client.
      onOutcome: (outcome, late) => {
        if (late) stageBus.event(MATCH_EVENT.REFRESH_STATUS);
        else this.page = PAGE_AFTER[outcome] ?? this.page;
      },
    });
  }

  /** The order may have lapsed with the first round, or have been paid unheard, since the page was opened. */
  private async follow(): Promise<void> {
    const { payment } = this;
    const reply = await this.own(DMatchStatus.reqStatus(this.data.rule.competitionCode));
    // The checks come after the wait because the player may have started or finished paying
    // meanwhile. A payment under way must not be settled or timed out by a status read before it
    // ended.
    if (!reply.ok || !payment || payment.paid || payment.paying) return;
    const { s, st } = reply.data;
    // Still unpaid moves the deadline to the time the server gives now: an st of 40 leaves 40,000
    // ms. Signed up settles the payment, and any other state is treated as a lapsed order.
    if (isUnpaid(s)) {
      if (typeof st === 'number') payment.lapseIn(st * 1000);
    } else if (hasSignedUp(s)) payment.settle();
    else this.timeOut();
  }

  private timeOut(): void {
    tellOrderTimedOut(() => this.close());
  }

  private payAction(payment: Payment): void {
    // The same button leads to the order after a success and pays again after a failed or
    // unconfirmed attempt, matching the two labels it gets in buttons.
    if (this.page === 'succeeded') this.page = 'order';
    else void payment.pay();
  }

  private body(payment: Payment) {
    const { page } = this;
    const { registrationFee = 0, createTime = 0, title } = this.data.rule;
    if (page === 'pay') {
      return (
        <>
          <Card class={css.bill}>
            <Text tone="soft" clip>
              {title}
            </Text>
            <strong data-name="label_money">¥{registrationFee.toFixed(2)}</strong>
            <TimeLeft of={payment} />
          </Card>
          <ChannelChoice of={payment} />
        </>
      );
    }
    // Once pay and order are excluded, the page is one of the three keys of RESULTS. A new page
    // needs either an entry there or a branch of its own before this line.
    if (page !== 'order') return <Outcome name="box_result" {...RESULTS[page]} />;
    const channel = payment.channel === EPayment.WX ? '微信' : '支付宝';
    return (
      <>
        <Card class={css.bill}>
          <Text size="l" bold>
            支付成功
          </Text>
          <strong data-name="label_money">¥{registrationFee}</strong>
        </Card>
        <Card name="label_order" class={css.order}>
          {['订单信息', `订单号:${this.orderNo}`, `订单时间：${orderTime(createTime)}`, `支付方式：${channel}`].join(
            '\n\n',
          )}
        </Card>
      </>
    );
  }

  private buttons(payment: Payment) {
    const { page } = this;
    const hasPaid = page === 'succeeded';
    if (page === 'pay') {
      return (
        <Button name="btn_pay" block onTap={() => payment.pay()}>
          立即支付
        </Button>
      );
    }
    // The order page keeps just the way back, as there is nothing left to pay or look up.
    return (
      <Line gap={24} class={css.buttons}>
        {page !== 'order' && (
          <Button name="btn_left" variant="secondary" onTap={() => this.payAction(payment)}>
            {hasPaid ? '查看订单' : '重新支付'}
          </Button>
        )}
        <Button name="btn_right" onTap={() => this.close()}>
          返回赛事
        </Button>
      </Line>
    );
  }

  render() {
    const { payment, failure } = this;
    const waiting = <Pending failure={failure} onRetry={() => this.load()} />;
    return (
      <Page title="支付报名费" footer={payment && this.buttons(payment)}>
        {payment ? this.body(payment) : waiting}
      </Page>
    );
  }
}
