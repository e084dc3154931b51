/*
 * Shows one market order and lets it be paid while it is waiting. Loading fills the order and
 * starts a countdown for a waiting one; the page is drawn from that order and stays up during
 * later reads. Paying goes to the payment screen or settles in feathers on the spot, and the
 * payment screen's callback loads the order again. Overlapping reads are reduced to the latest
 * answer.
 */
import { Clock, TriangleAlert } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { Countdown, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { untilAnswered } from '#net/http/failure.ts';
import { LatestAnswer } from '#net/http/latest-answer.ts';
import { DAmbitus } from '#net/pay/goods.ts';
import { CMall } from '#net/pay/mall.ts';
import { tellOrderTimedOut } from '#net/pay/payment.ts';
import { FEATHER_PAY_TYPE, type MarketOrder, OrderStatus } from '#protocol/replies/market.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Line } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow, TimeLeft } from '#ui/widgets/order.tsx';
import { GoodsLine, Price, Receiver } from '../parts.tsx';
import shop from '../shop.module.css';
import { featherShortage, payFeathers, payFreight } from './feathers.ts';
import css from './orders.module.css';
import { type FactRow, factRows, type PriceRow, priceLine, priceRows } from './statement.ts';

/**
 * Typing this as a Record makes a status added to the enum without a text here fail to compile.
 * Paid and packed deliberately read the same to the player.
 */
const STATUS_TEXTS: Record<OrderStatus, string> = {
  [OrderStatus.waiting]: '待支付',
  [OrderStatus.paid]: '待发货',
  [OrderStatus.packed]: '待发货',
  [OrderStatus.dispatched]: '已发货',
  [OrderStatus.cancelled]: '订单取消',
  [OrderStatus.timedOut]: '订单超时',
  [OrderStatus.failed]: '订单失败',
};

function SignPriceItem({ row: { tagName, value, isDiscount, feathers } }: { row: PriceRow }) {
  return (
    <InfoRow label={tagName}>
      {isDiscount && '-'}
      <Price look="plain" feathers={feathers}>
        {value}
      </Price>
    </InfoRow>
  );
}

function SignDetailItem({ row: { tagName, value, copyable } }: { row: FactRow }) {
  return (
    <InfoRow label={tagName} copy={copyable ? value : undefined}>
      {value}
    </InfoRow>
  );
}

export class UISignDetail extends Screen<{ orderNo: string }> {
  @observable private order: MarketOrder | undefined;
  @observable private failure: string | undefined;
  private readonly countdown = new Countdown(this, wallTime);
  private readonly latest = new LatestAnswer();

  override onLoadCompleted(): void {
    this.order = undefined;
    // The order can change while the player is away paying, so this event reads it again.
    this.listen(stageBus, UI_EVENT.UI_BACK_GROUND, () => void this.load());
    void this.load();
  }

  private async load(): Promise<void> {
    // load is also handed out as a callback to the payment screen and the timeout notice, which
    // may call it after this screen has closed.
    if (!this.isOpen) return;
    this.failure = undefined;
    const { orderNo } = this.data;
    // The first read can fail into the retry view. Once an order is on show, its old status would
    // keep the pay button up, so later reads go through untilAnswered.
    const read = async () =>
      this.order
        ? // It may have been paid since, and must not be offered for payment again.
          untilAnswered(this, () => DAmbitus.reqAmbitusSignDetail(orderNo))
        : this.own(CMall.reqAmbitusSignDetail(orderNo));
    // Coming back from the payment app asks twice.
    const reply = await this.latest.of(read());
    // No reply means a newer read has taken over, and that one will update the screen.
    if (!reply) return;
    this.failure = reply.ok ? undefined : reply.msg;
    if (!reply.ok) return;
    this.order = reply.data;
    // Stopped before the status is looked at, so an order that has been paid or cancelled cannot
    // run into timeOut. A waiting one starts afresh from the new expire.
    this.countdown.stopTimer();
    // expire is in milliseconds and the countdown is started in seconds: 900000 becomes 900. A
    // missing value counts as 0.
    if (reply.data.status === OrderStatus.waiting)
      this.countdown.start((reply.data.expire ?? 0) / 1000, () => this.timeOut());
  }

  /** An open payment screen times out with it, says so itself, and has this one reloaded. */
  private timeOut(): void {
    if (!uicenter.checkShowUI('MallPay')) tellOrderTimedOut(() => this.load());
  }

  private async pay(order: MarketOrder): Promise<void> {
    const { orderNo, freight = 0, supportRMB } = order;
    // The time left now, not the expire of the reply, which has aged since loading: 900000 read
    // five minutes ago leaves about 600000.
    const expire = this.countdown.msLeft;
    if (order.payType !== FEATHER_PAY_TYPE) {
      const data = {
        orderNo,
        expire,
        money: order.orderAmount,
        price: priceLine(order),
        // Reads the status again after the payment screen, since this screen stays open beneath
        // it.
        sceneCallFun: () => this.load(),
      };
      uicenter.show('MallPay', UILayer.sceneTop, { data });
    } else if (freight > 0) {
      // The feathers are settled along with the freight, so the history list and this order are
      // both refreshed from the callback.
      payFreight({ orderNo, expire, freight }, featherShortage(supportRMB), () => {
        stageBus.event(UI_EVENT.REFRESH_AMBITUS_HISTORY);
        void this.load();
      });
    } else if (await this.busy(payFeathers(orderNo, featherShortage(!supportRMB)))) this.close();
  }

  private body(order: MarketOrder) {
    const feathers = order.payType === FEATHER_PAY_TYPE;
    // This relies on the numeric order of OrderStatus: values below cancelled get the clock,
    // cancelled and above get the warning sign. A new status has to be numbered to fit.
    const Icon = order.status < OrderStatus.cancelled ? Clock : TriangleAlert;
    // The unit price is unitAmount for a feather order and unitOriginalPrice otherwise. The pay
    // line with its countdown exists just for a waiting order, as does the footer button.
    return (
      <>
        <div class={css.status}>
          <Line>
            <Icon size={48} aria-hidden />
            <h2 data-name="label_status">{STATUS_TEXTS[order.status]}</h2>
          </Line>
          {order.status === OrderStatus.waiting && (
            <Line name="box_pay" justify="space-between" wrap>
              <Price name="label_pay_price" look="plain" feathers={feathers}>
                {priceLine(order)}
              </Price>
              <TimeLeft of={this.countdown} />
            </Line>
          )}
        </div>
        <Card>
          <Receiver who={order.receiverName} tel={order.receiverPhone} address={order.address} />
        </Card>
        <Card class={shop.rows}>
          <GoodsLine img={order.img} title={order.productName} spec={order.spec} count={`X${order.quantity}`}>
            <Price feathers={feathers}>{feathers ? order.unitAmount : order.unitOriginalPrice}</Price>
          </GoodsLine>
          <div class={css.prices} data-name="list_price">
            {priceRows(order).map((row) => (
              <SignPriceItem key={row.tagName} row={row} />
            ))}
          </div>
        </Card>
        <Card name="list_info" class={shop.rows}>
          {factRows(order).map((row) => (
            <SignDetailItem key={row.tagName} row={row} />
          ))}
        </Card>
      </>
    );
  }

  render() {
    const { order, failure } = this;
    const footer = order?.status === OrderStatus.waiting && (
      <Button name="btn_pay" onTap={() => this.oneAtATime(() => this.pay(order))}>
        去支付
      </Button>
    );
    const waiting = <Pending failure={failure} onRetry={() => this.load()} />;
    // The pending view, with its failure text and retry, appears only before the first successful
    // read; after that the order stays visible.
    return (
      <Page title="订单详情" footer={footer}>
        {order ? this.body(order) : waiting}
      </Page>
    );
  }
}
