/*
 * Shows one order with its product and facts, and lets an unpaid one be cancelled or paid. Loading
 * fills the screen and, while payment is awaited, starts a timer whose ticks either query the
 * payment state or, at the end, load the order again. A payment, a new failure or a cancelling
 * closes the screen and opens it afresh, so the new state is always read from the server. Paying
 * hands the remaining time on to the payment screen.
 */
import { CircleAlert, CircleCheck, CircleX, Hourglass, type LucideIcon, Package, Truck, Undo2 } from 'lucide-preact';
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import { EPayStatus } from '#protocol/pay.ts';
import type { EOrderType, DEducationOrderDetail as Order } from '#protocol/replies/course-orders.ts';
import { Button } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow, TimeLeft } from '#ui/widgets/order.tsx';
import { PointsRow } from '../dynamic-label.tsx';
import { LandscapeScreen } from '../landscape.ts';
import { NIGHT } from '../parts.tsx';
import { DEducationOrderDetail } from './api.ts';
import { isCourse, kindOf, typeOf } from './kinds.ts';
import css from './orders.module.css';
import { PayTimer } from './pay-timer.ts';
import { linesOf, ORDER_STATUS, stateOf } from './statement.ts';

export interface OrderDetailData {
  orderNo: string;
  orderChannel?: EOrderType | null;
}

/**
 * Compared with whole seconds and inclusive: 4500 ms counts as 4 and can be paid, 3500 ms counts
 * as 3 and cannot.
 */
const TOO_FEW_SECONDS = 3;

const HEADINGS: Record<ORDER_STATUS, { text: string; Icon: LucideIcon }> = {
  [ORDER_STATUS.CANCEL]: { text: '订单取消', Icon: CircleX },
  [ORDER_STATUS.WAIT_FOR_PAY]: { text: '待支付', Icon: Hourglass },
  [ORDER_STATUS.OUT_TIME]: { text: '订单超时', Icon: CircleX },
  [ORDER_STATUS.PAY_SUCCESS]: { text: '购买成功', Icon: CircleCheck },
  [ORDER_STATUS.WAIT_FOR_DELIVER]: { text: '待发货', Icon: Package },
  [ORDER_STATUS.DELIVERED]: { text: '已发货', Icon: Truck },
  [ORDER_STATUS.REFUNDED]: { text: '已退款', Icon: Undo2 },
  [ORDER_STATUS.REFUND_FAILED]: { text: '退款失败', Icon: CircleAlert },
};

/**
 * Courses show school and teacher and total in 元. Goods show quantity, points and the delivery
 * address, and total in 积分.
 */
function Product({ order }: { order: Order }) {
  const { img, productName, schoolName, teacherName, name, tel, address, quantity, unitAmount = 0 } = order;
  const course = isCourse(typeOf(order));
  return (
    <Card name={course ? 'box_course' : 'box_goods'} class={css.product}>
      <Line gap={20} align="start">
        <Picture class={course ? css.cover : css.goods} src={legacyUnescape(img ?? '')} />
        <Column grow gap={6} align="start">
          <Text bold>{productName}</Text>
          <Text size="s" tone="soft">
            {course ? `${schoolName ?? ''} ${teacherName ?? ''}` : `X${quantity ?? ''}`}
          </Text>
          {!course && (
            <span class={cx(NIGHT, css.points)}>
              <PointsRow points={unitAmount} />
            </span>
          )}
        </Column>
      </Line>
      {!course && (
        <Text size="s" tone="soft">
          {[name, tel, address].join(' ')}
        </Text>
      )}
      <Line class={css.total} justify="space-between">
        合计
        <Text
          name="label_total"
          size="xl"
          tone="cinnabar"
          bold
          clip
        >{`${order.orderAmount}${course ? '元' : '积分'}`}</Text>
      </Line>
    </Card>
  );
}

export class EducationOrderDeatail extends LandscapeScreen<OrderDetailData> {
  @observable private order: Order | undefined;
  /**
   * Seen only while there is no order: if a later reload fails, the order loaded before stays on
   * the screen.
   */
  @observable private failed = false;
  private readonly payTimer = new PayTimer(this);

  override onLoadCompleted(): void {
    this.order = undefined;
    void this.load();
  }

  /**
   * Announced on every close, which includes the one inside showAnew.
   */
  override close(): void {
    Dispatcher.event(TEACH_LIVE_EVENT.LIVE_BUY_INFO_CHANGED);
    super.close();
  }

  private async load(): Promise<void> {
    this.failed = false;
    const reply = await this.own(DEducationOrderDetail.getEducationOrderDetail(typeOf(this.data), this.data.orderNo));
    const order = reply.ok ? reply.data : undefined;
    // A reply that is ok but carries no data counts as a failure too.
    this.failed = !order;
    if (!order) return;
    this.order = order;
    Dispatcher.event(TEACH_LIVE_EVENT.ORDER_CHANGED, order);
    const { expire = 0 } = order;
    // Set even when no timer starts, because buy() reads the time left from here.
    this.payTimer.msLeft = expire;
    // An order whose time is up starts no timer. This ends the chain of reloads: with 5500 ms at
    // first and -1 on the reload, the order is loaded twice and no more.
    if (stateOf(order) !== ORDER_STATUS.WAIT_FOR_PAY || !(expire > 0)) return;
    this.payTimer.start(expire, ({ due, over }) => {
      // The end is checked before a due query, so the last tick reloads the whole order instead of
      // asking for its state.
      if (over) void this.load();
      else if (due) void this.reqState(order);
    });
  }

  /**
   * A kind of order that is not known gives no verdict, and nothing happens.
   */
  private async reqState(order: Order): Promise<void> {
    const kind = kindOf(typeOf(order));
    const verdict = kind && (await this.own(kind.state(order.orderNo)));
    // The payment screens may still lie open over an order that has been paid by now.
    if (verdict === 'paid') uicenter.closeIfOpen('TeachPay', 'TeachSelectPay');
    // An order that was loaded as failed would otherwise be closed and reopened at each query.
    const newlyFailed = verdict === 'failed' && order.courseOrLiveOrderStatus !== EPayStatus.Failed;
    if (verdict === 'paid' || newlyFailed) this.showAnew(order);
  }

  private showAnew(order: Order): void {
    this.close();
    // The channel is taken from the loaded order, so it is passed on even if this screen was
    // opened without one.
    const data = { orderNo: order.orderNo, orderChannel: typeOf(order) };
    uicenter.show('EducationOrderDeatail', UILayer.sceneTop, { data });
  }

  private async cancel(order: Order): Promise<void> {
    // Kinds without a cancel request are left alone, and a refused request keeps the screen as it
    // is.
    const request = kindOf(typeOf(order))?.cancel?.(order.orderNo);
    if (request && (await this.busy(request)).ok) this.showAnew(order);
  }

  private buy(order: Order): void {
    const endTime = this.payTimer.msLeft;
    if (Math.floor(endTime / 1000) <= TOO_FEW_SECONDS) {
      uicenter.createWaitBox('剩余支付时间过短请重新下单！');
      return;
    }
    const orderType = typeOf(order);
    // A course is priced by orderAmount, which may be a text: "12.5" becomes 12.5. For goods that
    // field holds points, so their money comes from orderMoney.
    const pirce = isCourse(orderType) ? Number.parseFloat(String(order.orderAmount)) : order.orderMoney;
    const data = { orderType, orderId: order.orderNo, pirce, endTime, payment: order.payType ?? undefined };
    // Compared with undefined because a payType of 0 is valid. Without a chosen payment, or for a
    // kind that has no link for a QR code, the choice of payment is shown instead.
    const hasCode = data.payment !== undefined && kindOf(orderType)?.link;
    uicenter.show(hasCode ? 'TeachPay' : 'TeachSelectPay', UILayer.sceneTop, { data });
  }

  private banner(order: Order) {
    const state = stateOf(order);
    // An order whose state cannot be told has no banner, and so no buttons either.
    if (state === undefined) return undefined;
    const { text, Icon } = HEADINGS[state];
    return (
      <div class={css.banner}>
        <Icon size={56} strokeWidth={1.6} aria-hidden />
        <h2 data-name="label_status">{text}</h2>
        {state === ORDER_STATUS.WAIT_FOR_PAY && (
          <>
            {(order.expire ?? 0) > 0 && <TimeLeft of={this.payTimer} />}
            <Button name="btn_cancel" variant="light" onTap={() => this.oneAtATime(() => this.cancel(order))}>
              取消订单
            </Button>
            <Button name="btn_buy" variant="gold" onTap={() => this.buy(order)}>
              立即支付
            </Button>
          </>
        )}
      </div>
    );
  }

  render() {
    // Read once, so the banner, the product and the lines below all describe the same order.
    const { order } = this;
    const waiting = <Pending failure={this.failed} onRetry={() => this.load()} />;
    return (
      <Page title="订单详情">
        {order ? (
          <div class={css.detail}>
            {this.banner(order)}
            <Product order={order} />
            <Card name="list_info">
              {linesOf(order).map(({ title, num }) => (
                <InfoRow key={title} name="EducationOrderDeatailItem" class={css.info} label={title}>
                  {num}
                </InfoRow>
              ))}
            </Card>
          </div>
        ) : (
          waiting
        )}
      </Page>
    );
  }
}
