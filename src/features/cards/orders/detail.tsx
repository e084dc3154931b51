/*
 * Shows one card order and keeps it current while its payment is open. Loading starts from the
 * order number, and a reply with data goes through take(), which stores the order, picks the state
 * to show and, for a waiting order, starts a countdown and a reload every two seconds. The banner,
 * footer and fact rows are all drawn from those observable fields. From here the user goes on to
 * payment or to the invoice form, and a waiting order that runs out of time closes the screen.
 */
import { CircleAlert, CircleCheck, Clock, type LucideIcon } from 'lucide-preact';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { tellFailure } from '#net/http/failure.ts';
import { LatestAnswer } from '#net/http/latest-answer.ts';
import { tellOrderTimedOut } from '#net/pay/payment.ts';
import { type CardOrder, CardOrderStatus } from '#protocol/replies/cards.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow, TimeLeft } from '#ui/widgets/order.tsx';
import css from '../cards.module.css';
import { CardThumb, cardName, Yuan } from '../parts.tsx';
import { DCardOrderDetail } from '../requests.ts';
import { OrderFacts } from './facts.tsx';
import { openPayment } from './navigation.ts';

const RELOAD_MS = 2000;
/**
 * A status without an entry here never becomes the view, so the banner and footer stay on the last
 * listed status while the rest of the order still updates.
 */
const STATES: Partial<Record<CardOrderStatus, { text: string; Icon: LucideIcon }>> = {
  [CardOrderStatus.waiting]: { text: '待支付', Icon: Clock },
  [CardOrderStatus.paid]: { text: '已支付', Icon: CircleCheck },
  [CardOrderStatus.cancelled]: { text: '订单取消', Icon: CircleAlert },
  [CardOrderStatus.timedOut]: { text: '订单超时', Icon: CircleAlert },
  [CardOrderStatus.failed]: { text: '订单失败', Icon: CircleAlert },
};

export class UICardOrder extends QuietScreen<{ orderNo: string }> {
  @observable private order: CardOrder | undefined;
  /** The latest state that has a view of its own. */
  @observable private view: CardOrderStatus | undefined;
  /**
   * Only drawn while there is no order yet. A later reload that fails sets it too, but the order
   * already shown stays in place.
   */
  @observable private failed = false;
  private readonly timeLeft = new Countdown(this, wallTime);
  private readonly latest = new LatestAnswer();

  /**
   * Clears the old order before loading, so that the pending state shows instead of the previous
   * order while the request runs.
   */
  override onLoadCompleted(): void {
    this.order = this.view = undefined;
    void this.load();
  }

  private async load(): Promise<void> {
    this.failed = false;
    const reply = await this.latest.of(this.own(DCardOrderDetail.reqAppOrderDetail(this.data.orderNo)));
    // A falsy answer ends the load here, with the order and view left as they were.
    if (!reply) return;
    if (!reply.ok) {
      this.failed = true;
      return tellFailure(reply);
    }
    // An ok reply can still lack an order; then there is nothing to show, so a notice appears and
    // the screen closes.
    if (reply.data) return this.take(reply.data);
    uicenter.createWaitBox('请检查网络');
    this.close();
  }

  private take(order: CardOrder): void {
    this.order = order;
    if (STATES[order.status]) this.view = order.status;
    // An order that is not waiting stops here unless the countdown is already enabled, so one
    // opened as paid is neither timed nor polled.
    if (order.status !== CardOrderStatus.waiting && !this.timeLeft.enabel) return;
    // The order's time is divided from milliseconds to seconds: 90000 starts the countdown at 90.
    // A missing expireTime counts as 0.
    this.timeLeft.start((order.expireTime ?? 0) / 1000, () => this.timeUp());
    this.every(RELOAD_MS, this.reloadInTime);
  }

  private reloadInTime(): void {
    if (!this.timeLeft.isOver) void this.load();
  }

  private timeUp(): void {
    // Judges by the last loaded status, so a reload that has already brought another status, such
    // as paid, keeps the timeout message away.
    if (this.order?.status !== CardOrderStatus.waiting) return;
    tellOrderTimedOut(() => {
      // The payment screen runs out at the same moment, and this dialog may have replaced its own.
      uicenter.removeUI('MallPay');
      this.close();
    });
  }

  private pay({ orderNo, orderAmount }: CardOrder): void {
    // Passes on what the countdown has left at the tap, because order.expireTime is as old as the
    // last reply.
    openPayment({ orderNo, expireTime: this.timeLeft.msLeft }, orderAmount);
  }

  private askForInvoice(order: CardOrder): void {
    this.close();
    uicenter.show('CardTicket', UILayer.sceneTop, { data: order });
  }

  render() {
    const { order, view } = this;
    if (!order)
      return (
        <Page title="订单详情">
          <Pending failure={this.failed} onRetry={() => this.load()} />
        </Page>
      );
    const state = view && STATES[view];
    // Compares the view, not order.status, so the pay footer and the banner change together.
    const waiting = view === CardOrderStatus.waiting;
    const footer = waiting && (
      <>
        <Line name="box_pay" grow gap={8} align="baseline">
          需支付<Yuan>{order.orderAmount}</Yuan>
        </Line>
        <Button name="btn_pay" onTap={() => this.pay(order)}>
          去支付
        </Button>
      </>
    );
    return (
      <Page title="订单详情" footer={footer}>
        {state && (
          <div class={css.banner}>
            <state.Icon size={56} aria-hidden />
            <h2 data-name="label_state">{state.text}</h2>
            {waiting && <TimeLeft of={this.timeLeft} />}
          </div>
        )}
        <Card class={css.rows}>
          <Line gap={24}>
            <CardThumb kind={order.type} />
            <Column grow gap={8}>
              <Text bold>{cardName(order.type)}</Text>
              <Text clip>{order.unitAmount}元</Text>
            </Column>
            <Text name="label_num" class={css.whole} tone="soft" clip>
              x{order.quantity}
            </Text>
          </Line>
          <InfoRow label="商品总价">{order.orderAmount}元</InfoRow>
          <InfoRow name="row_amount" label="应付金额">
            <Text tone="cinnabar" bold>
              {order.orderAmount}元
            </Text>
          </InfoRow>
        </Card>
        <OrderFacts order={order} paid={view === CardOrderStatus.paid} onInvoice={() => this.askForInvoice(order)} />
      </Page>
    );
  }
}
