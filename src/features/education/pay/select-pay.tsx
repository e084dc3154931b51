/*
 * Lets the user choose a channel and coupons, makes the order and pays it. Tapping pay runs
 * `request` through `Payment`: it creates the order if `purchase` has no number yet, then gives a
 * ticket for the pay sheet or hands over to the QR screen, the order's detail or the order list.
 * `purchase` is the working copy that carries the price after coupons and the order's number from
 * one step to the next, while `data` keeps the price from opening. `showType` follows the outcome
 * and picks the bill and the buttons.
 */
import { CircleCheck, CircleX, Hourglass, Ticket } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { isMissing } from '#net/http/failure.ts';
import type { DPayInfo } from '#net/pay/orders.ts';
import { Payment } from '#net/pay/payment.ts';
import { yuanMinus } from '#protocol/money.ts';
import { EPayment, type MoneyChannel, PAY_CHANNELS } from '#protocol/pay.ts';
import { type Coupon, CouponScene, CouponType, NOTHING_TO_PAY } from '#protocol/replies/coupons.ts';
import { Button } from '#ui/kit/button.tsx';
import { Column, Line, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChannelChoice } from '#ui/widgets/order.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { LandscapeScreen } from '../landscape.ts';
import { type Coupons, kindOf } from '../orders/kinds.ts';
import css from './pay.module.css';

type ShowType = 'select' | 'success' | 'fail' | 'wait';

/**
 * 'success' has no entry because `render` shows an outcome in place of the bill. 'select' has no
 * standing, so its heading falls back to '应付金额'.
 */
const STANDINGS = {
  select: undefined,
  fail: { text: '支付失败', Icon: CircleX },
  wait: { text: '订单待支付', Icon: Hourglass },
};

export class UITeachSelectPay extends LandscapeScreen<DPayInfo | undefined> {
  /** With the price after coupons, and the order's number once it has been made. */
  @observable private purchase: DPayInfo = {};
  @observable private showType: ShowType = 'select';
  @observable private saved = 0;
  @observable private payment = this.newPayment();
  /**
   * Not observable: the screen redraws from `saved` and `purchase`, which change together with it.
   */
  private coupons: Coupons = {};
  private selectExchange: readonly Coupon[] = [];

  override onLoadCompleted(purchase: DPayInfo = {}): void {
    const { orderId, payment } = purchase;
    this.purchase = purchase;
    // Opened with an order number, the screen resumes that order: it starts at 'wait', with
    // buttons to cancel or pay again.
    this.showType = orderId ? 'wait' : 'select';
    // A list price of 200 and a price of 150 give 50 saved. Without a list price both sides are
    // the same price and nothing is saved.
    this.saved = yuanMinus(this.listPrice, purchase.pirce ?? 0);
    this.coupons = {};
    this.selectExchange = [];
    // A resumed order starts with its own channel, or with none if that is not a known one; a new
    // purchase starts with Alipay.
    this.payment = this.newPayment(orderId ? PAY_CHANNELS.find((channel) => channel === payment) : EPayment.ALIPAY);
  }

  override close(): void {
    // Runs on every close, so also when the screen gives way to the QR code, the detail or the
    // order list, not just after a payment. Copies of `purchase` must therefore keep `callBack`.
    this.purchase.callBack?.();
    super.close();
  }

  /**
   * Read from `data` because coupons overwrite the price in `purchase`; the original price must
   * not move with them.
   */
  private get listPrice(): number {
    return this.data?.listPrice ?? this.data?.pirce ?? 0;
  }

  private get kind() {
    return kindOf(this.purchase.orderType);
  }

  private newPayment(channel?: MoneyChannel): Payment {
    return new Payment(this, {
      channel,
      request: (chosen) => this.request(chosen),
      onOutcome: (outcome, late) => {
        // A late outcome leaves the display as it is. Any other outcome than 'paid' counts as a
        // failure.
        if (!late) this.showType = outcome === 'paid' ? 'success' : 'fail';
      },
    });
  }

  /** Makes the order if there is none, and gives the ticket for the pay sheet unless another screen takes over. */
  private async request(channel: MoneyChannel) {
    const { kind } = this;
    if (!kind) return undefined;
    // An order is made at most once per purchase: when a number is present, paying again goes
    // straight to the ticket or the QR code.
    if (!this.purchase.orderId && kind.create) {
      const reply = await this.own(kind.create(this.purchase, channel, this.coupons));
      // A kind that finds its lost order goes on to the next line and stops there; another tap
      // calls `create` again and gets that order.
      if (isMissing(reply) && !kind.findsLostOrder) return this.showOrders();
      if (!reply.ok || !reply.data) return undefined;
      const { orderNo, expire, code } = reply.data;
      // Stored before the ticket is asked for, so that a failed or abandoned payment is retried on
      // this order and not on a second one.
      this.purchase = { ...this.purchase, orderId: orderNo, endTime: expire };
      // With nothing left to pay, the pay sheet is skipped and the order's detail opens.
      if (kind.ticket && code === NOTHING_TO_PAY) return this.showOrder(orderNo);
    }
    if (!kind.ticket) return this.openTeachPay(channel);
    return { ok: true, data: await kind.ticket(this.purchase.orderId ?? '', channel) } as const;
  }

  private showOrder(orderNo: string): undefined {
    this.close();
    const data = { orderNo, orderChannel: this.purchase.orderType };
    uicenter.show('EducationOrderDeatail', UILayer.sceneTop, { data });
  }

  /** The order may have been made: another tap here would make a second one. */
  private showOrders(): undefined {
    this.close();
    uicenter.show('UIEducationOrder', UILayer.sceneTop);
    uicenter.createWaitBox('网络不稳定，请在订单记录中查看订单');
  }

  private openTeachPay(payment: MoneyChannel): undefined {
    // `pirce` is the amount after coupons, and for an order made here `endTime` is the `expire` of
    // the reply, from which the QR screen counts down.
    const { orderType, orderId, pirce, endTime } = this.purchase;
    this.close();
    uicenter.show('TeachPay', UILayer.sceneTop, { data: { orderType, orderId, pirce, endTime, payment } });
  }

  private async onCancelClick(): Promise<void> {
    const request = this.kind?.cancel?.(this.purchase.orderId ?? '');
    // A kind without `cancel` does nothing here, and a failed cancellation keeps the screen open
    // so that the user can try again or pay.
    if (request && (await this.busy(request)).ok) this.close();
  }

  /**
   * Hands the previous choice back to the coupon screen, as vouchers or as discount ids depending
   * on the type last chosen, and the id of the course or the class depending on the scene.
   */
  private onDiscountClick(sceneId: CouponScene): void {
    const { courseId, classId } = this.purchase;
    const { couponType, couponIdList } = this.coupons;
    uicenter.show('TeachDiscount', UILayer.sceneTop, {
      data: {
        sceneId,
        count: 1,
        selectExchange: couponType === CouponType.voucher ? this.selectExchange : undefined,
        selectDiscount: couponType === CouponType.discount ? couponIdList : undefined,
        courseId: sceneId === CouponScene.videoCourse ? courseId : undefined,
        netClassId: sceneId === CouponScene.liveClass ? classId : undefined,
        // The ids go to the server with `create`, the vouchers serve only to reopen the chooser,
        // and `total` becomes the price to pay.
        callBack: (type, ids, vouchers, saved, total) => {
          this.coupons = { couponType: type, couponIdList: ids };
          this.selectExchange = vouchers;
          this.saved = saved;
          this.purchase = { ...this.purchase, pirce: total };
        },
      },
    });
  }

  private bill(showType: keyof typeof STANDINGS) {
    const standing = STANDINGS[showType];
    const { pirce = 0 } = this.purchase;
    return (
      <div class={css.bill} data-name={`box_pay_${showType}`}>
        <h2>
          {standing && <standing.Icon size={40} aria-hidden />}
          {standing?.text ?? '应付金额'}
        </h2>
        <p class={css.amount}>
          <b data-name="label_status">{pirce}</b>元
        </p>
        <Text tone="soft">
          原价 <span data-name="label_origin_price">{`${this.listPrice}元`}</span>
        </Text>
        <Line gap={40}>
          <span data-name="label_discounted">{`已优惠：${this.saved}`}</span>
          <span data-name="label_total">{`合计：${pirce}`}</span>
        </Line>
      </div>
    );
  }

  private choices() {
    // Coupons can be chosen only before the order exists, since only `create` sends them. The
    // scene is tested against undefined so that a scene with value 0 would still show the row.
    const { orderId, sceneId } = this.purchase;
    return (
      <Column gap={24}>
        <Text bold>支付方式</Text>
        <ChannelChoice of={this.payment} />
        {!orderId && sceneId !== undefined && (
          <Row
            name="box_select_discount"
            card
            icon={Ticket}
            title="兑换券 / 优惠券"
            value={this.saved ? `-${this.saved}元` : '去选择'}
            onTap={() => this.onDiscountClick(sceneId)}
          />
        )}
        {orderId && (
          <Text size="s" tone="soft" center>
            订单已生成，也可以在“订单记录”里继续支付
          </Text>
        )}
      </Column>
    );
  }

  /**
   * 'wait' and 'fail' share the last pair of buttons. Cancelling goes through `oneAtATime`, so
   * that repeated taps do not send it twice.
   */
  private buttons() {
    const pay = () => this.payment.pay();
    if (this.showType === 'success')
      return (
        <Button name="btn_left" onTap={() => this.close()}>
          返回
        </Button>
      );
    if (this.showType === 'select')
      return (
        <Button name="btn_left" onTap={pay}>
          确认支付
        </Button>
      );
    return (
      <>
        <Button name="btn_left" variant="secondary" onTap={() => this.oneAtATime(() => this.onCancelClick())}>
          取消订单
        </Button>
        <Button name="btn_right" onTap={pay}>
          重新支付
        </Button>
      </>
    );
  }

  render() {
    const { showType } = this;
    return (
      <Page title="支付" footer={<div class={css.buttons}>{this.buttons()}</div>}>
        {showType === 'success' ? (
          <Outcome name="box_pay_success" icon={CircleCheck} title="支付成功" />
        ) : (
          <div class={css.halves}>
            {this.bill(showType)}
            {this.choices()}
          </div>
        )}
      </Page>
    );
  }
}
