/*
 * Takes payment for one order, either in money through a payment channel or in gold when no money
 * is due. Loading builds a Payment with its channels, request and deadline; its outcome moves
 * `box` between choice, success and failure, and render picks the matching button and body. An
 * opener that passed sceneCallFun hears how it went, while without one, leaving the screen leads
 * to the order's detail.
 */
import { Check, X } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { isRefusal, settlingEach } from '#net/http/failure.ts';
import { CMall } from '#net/pay/mall.ts';
import { DCardAppPay } from '#net/pay/orders.ts';
import { Payment, type PaymentTerms, tellOrderTimedOut } from '#net/pay/payment.ts';
import { EPayment, ESceneType, PAY_CHANNELS } from '#protocol/pay.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChannelChoice, TimeLeft } from '#ui/widgets/order.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { Price } from '../parts.tsx';
import css from './orders.module.css';
import { readPayment } from './payment-state.ts';

/**
 * When the answer to a gold payment is lost, readPayment looks at the order itself, so a payment
 * that went through still counts.
 */
const payOrderInGold = settlingEach(CMall.reqGoldPay, { readAgain: readPayment });

export interface MallPayData {
  orderNo: string;
  /** Milliseconds left to pay. */
  expire?: number;
  /** As it is shown, perhaps with a gold part. */
  price: string | number;
  /** 0 for an order that is settled in gold. */
  money: string | number;
  /** False or 0 hides WeChat Pay; true shows it. */
  wxHide?: boolean | number;
  /**
   * CARD selects the card request and makes the screen leave by itself after an outcome that is
   * not late.
   */
  sceneType?: ESceneType;
  /** Hears the payment's result, and `false` again when the screen is left. */
  sceneCallFun?: (paid: boolean, orderNo: string) => unknown;
  /** Fetches the signed order in place of the usual request. */
  payCallFun?: PaymentTerms['request'];
}

export class UIMallPay extends Screen<MallPayData> {
  /**
   * Undefined until onLoadCompleted has run; render draws nothing before that.
   */
  @observable private payment: Payment | undefined;
  @observable private box: 'choice' | 'success' | 'failure' = 'choice';

  override onLoadCompleted({ orderNo, expire, money, wxHide, sceneType, sceneCallFun, payCallFun }: MallPayData): void {
    const isCard = sceneType === ESceneType.CARD;
    const request = isCard ? DCardAppPay.reqAppPay : CMall.reqPay;
    this.box = 'choice';
    // An omitted wxHide is neither false nor 0, so it offers PAY_CHANNELS. A given payCallFun
    // replaces both usual requests. The time-out notice may be answered after the screen has
    // closed, hence the isOpen check before going back.
    this.payment = new Payment(this, {
      channels: wxHide === false || wxHide === 0 ? [EPayment.ALIPAY] : PAY_CHANNELS,
      request: payCallFun ?? ((channel) => request(orderNo, channel)),
      deadline: { ms: expire ?? 0, onEnd: () => tellOrderTimedOut(() => this.isOpen && this.onBackPress()) },
      onOutcome: (outcome, late) => {
        // A late outcome leaves the view as it is, but can still reach sceneCallFun below.
        if (!late) this.box = outcome === 'paid' ? 'success' : 'failure';
        // money may be text, and Number makes '0' and '0.00' equal to 0 as well.
        if (Number(money) === 0) return;
        sceneCallFun?.(outcome === 'paid', orderNo);
        // Card orders and those with their own request leave at once instead of staying on the
        // result. onBackPress then calls sceneCallFun with false right after this call, so the
        // callback must not read that second call as a failed payment.
        if (!late && this.isOpen && (isCard || payCallFun)) this.onBackPress();
      },
    });
  }

  /**
   * Serves the page's back button, the button on the success view and the ended deadline, so it
   * also runs for orders that have been paid.
   */
  override onBackPress(): void {
    const { orderNo, sceneCallFun } = this.data;
    if (sceneCallFun) sceneCallFun(false, orderNo);
    else uicenter.show('SignDetail', UILayer.sceneTop, { data: { orderNo } });
    this.close();
  }

  /**
   * Success goes through payment.settle(). A refusal turns to the failure view; any other failed
   * reply leaves the box unchanged, so the player can tap again.
   */
  private async payInGold(payment: Payment): Promise<void> {
    const reply = await this.busy(payOrderInGold(this.data.orderNo));
    if (reply.ok) payment.settle();
    else if (isRefusal(reply)) this.box = 'failure';
  }

  render() {
    const { payment, box } = this;
    if (!payment) return null;
    const inGold = Number(this.data.money) === 0;
    // Gold needs no channel and bypasses payment.pay(), so oneAtATime guards it against a second
    // tap.
    const pay = () => (inGold ? this.oneAtATime(() => this.payInGold(payment)) : payment.pay());
    const price = (
      <Price name="label_price" look="large">
        {this.data.price}
      </Price>
    );
    // A new value of `box` needs a button and a body here, since render looks both up by that key.
    const boxes = {
      choice: {
        button: (
          <Button name="btn_pay" disabled={payment.paying} onTap={pay}>
            确认支付
          </Button>
        ),
        body: (
          <>
            <Card name="box_select" class={css.amount}>
              <Text tone="soft">需付款</Text>
              {price}
              <TimeLeft of={payment} />
            </Card>
            {!inGold && <ChannelChoice of={payment} />}
          </>
        ),
      },
      success: {
        button: (
          <Button name="btn_done" onTap={() => this.onBackPress()}>
            查看订单
          </Button>
        ),
        body: (
          <Outcome name="box_success" icon={Check} title="支付成功">
            {price}
          </Outcome>
        ),
      },
      failure: {
        button: (
          <Button name="btn_again" onTap={() => (this.box = 'choice')}>
            重新支付
          </Button>
        ),
        body: (
          <Outcome name="box_fail" icon={X} tone="cinnabar" title="支付失败">
            {price}
            <TimeLeft of={payment} />
          </Outcome>
        ),
      },
    };
    return (
      <Page title="在线支付" onBack={() => this.onBackPress()} footer={boxes[box].button}>
        {boxes[box].body}
      </Page>
    );
  }
}
