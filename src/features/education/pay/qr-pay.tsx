/*
 * Lets the user pay an existing order by scanning a QR code. Opening the screen asks the order's
 * kind for a link; a filled link draws the code and, if the order has an end time, starts the
 * timer. Ticks of that timer trigger the state queries, whose verdict moves the screen to success
 * or failure. `panel` says what is drawn, while `payState` says whether the payment is settled and
 * so whether leaving needs a confirmation.
 */
import { CircleCheck, CircleX } from 'lucide-preact';
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { stopwatch } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { DPayInfo } from '#net/pay/orders.ts';
import { EPayment, EPayStatus, PAY_CHANNELS } from '#protocol/pay.ts';
import { QrCode } from '#ui/art/qr-code.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Card, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ChannelTitle, TimeLeft } from '#ui/widgets/order.tsx';
import { Outcome } from '#ui/widgets/outcome.tsx';
import { LandscapeScreen } from '../landscape.ts';
import { kindOf, type OrderKind } from '../orders/kinds.ts';
import { PayTimer, type Tick } from '../orders/pay-timer.ts';
import css from './pay.module.css';

/** `unlinked`: the link has not come. `unpayable`: this order has none to ask for. */
type Panel = 'loading' | 'unlinked' | 'unpayable' | 'code' | 'success' | 'failure';

export class UITeachPay extends LandscapeScreen<DPayInfo> {
  @observable private panel: Panel = 'loading';
  @observable private qrOrderUrl = '';
  private payState = EPayStatus.Wait;
  /** The order lapses at its time, however late its link comes. */
  private age = stopwatch();
  private readonly payTimer = new PayTimer(this);

  override onLoadCompleted(): void {
    this.payState = EPayStatus.Wait;
    this.qrOrderUrl = '';
    // Starts with the screen and not with the link, so that waiting and retries use up the order's
    // time.
    this.age = stopwatch();
    this.reqLink();
  }

  override onBackPress(): void {
    this.onCloseScene();
  }

  /**
   * Once the payment has succeeded or failed there is nothing left to lose, so the question is
   * asked only while `payState` is Wait.
   */
  private onCloseScene(): void {
    if (this.payState !== EPayStatus.Wait) {
      this.onBackClick();
      return;
    }
    const question = '确认要离开？\n\n订单在时间内未支付将被取消，请尽快完成支付.';
    // The order's detail may close this screen while the question stands.
    uicenter.createSelectorBox(question, undefined, () => this.isOpen && this.onBackClick());
  }

  private get kind() {
    return kindOf(this.data.orderType);
  }

  /**
   * Looking the value up in PAY_CHANNELS turns an absent or unknown payment into `undefined`,
   * which `reqLink` shows as 'unpayable'.
   */
  private get channel() {
    return PAY_CHANNELS.find((channel) => channel === this.data.payment);
  }

  private reqLink(): void {
    if (this.channel === EPayment.ALIPAY) void this.reqAlipay();
    else if (this.channel === EPayment.WX) void this.reqWeChatpay();
    else this.panel = 'unpayable';
  }

  private reqAlipay(): Promise<void> {
    return this.takeLink(this.kind?.link?.(this.data.orderId ?? '', EPayment.ALIPAY));
  }

  private reqWeChatpay(): Promise<void> {
    return this.takeLink(this.kind?.link?.(this.data.orderId ?? '', EPayment.WX));
  }

  /**
   * Sorts the answer in four ways: no request for this kind is 'unpayable', an empty link fails
   * the payment, a filled one is drawn, and a failed reply or null link is 'unlinked', which can
   * be retried.
   */
  private async takeLink(request: ReturnType<NonNullable<OrderKind['link']>> | undefined): Promise<void> {
    this.panel = request ? 'loading' : 'unpayable';
    if (!request) return;
    const reply = await this.own(request);
    const link = reply.ok ? reply.data : undefined;
    // Must be compared with '' before the truth test below, which would lump an empty link
    // together with a missing one.
    if (link === '') this.onOrderFailed();
    else if (link) this.initView(link);
    else this.panel = 'unlinked';
  }

  private initView(link: string): void {
    const { endTime } = this.data;
    this.qrOrderUrl = link;
    this.panel = 'code';
    // With an `endTime` of 600000 and a link that took 4000 ms, the timer starts at 596000. The
    // same timer drives the state queries, so without an `endTime` there is neither countdown nor
    // query.
    if (endTime !== undefined) this.payTimer.start(endTime - this.age(), (tick) => this.payTimeCount(tick));
  }

  private payTimeCount({ due, over }: Tick): void {
    // From 596000 ms the timer's mark starts at 120. The tick showing 596 stays at 120 and asks
    // nothing; the one showing 595 reaches 119 and asks.
    if (due) void this.reqState();
    // The last tick is also due, so one more query is on its way when the failure appears. If it
    // finds the order paid, success replaces the failure.
    if (over) this.onOrderFailed();
  }

  /**
   * Nobody waits for this, so queries may overlap and answer out of order. An undefined verdict
   * changes nothing and leaves the next due tick to ask again.
   */
  private async reqState(): Promise<void> {
    const verdict = this.kind && (await this.own(this.kind.state(this.data.orderId ?? '')));
    if (verdict === 'paid') this.onOrderSuccess();
    if (verdict === 'failed') this.onOrderFailed();
  }

  /**
   * Has no guard, unlike the failure: a paid verdict wins even after the time has run out.
   */
  private onOrderSuccess(): void {
    this.finish(EPayStatus.Success, 'success');
  }

  private onOrderFailed(): void {
    // An earlier query can be answered later than the one that found it paid.
    if (this.payState === EPayStatus.Success) return;
    Logger.debug(this, '订单失败');
    this.finish(EPayStatus.Failed, 'failure');
  }

  private finish(payState: EPayStatus, panel: Panel): void {
    // Ends the ticks, and with them further queries; one already sent can still answer.
    this.payTimer.stop();
    this.payState = payState;
    this.panel = panel;
  }

  /** Shows the last code again, its time standing still. */
  private onReLoadPay(): void {
    // `payState` stays Failed, so leaving from here asks no question, and no new link is
    // requested.
    this.panel = 'code';
  }

  private onBackClick(): void {
    // Sent on every way out through here, paid or not, for the kinds that announce.
    if (this.kind?.announces) Dispatcher.event(TEACH_LIVE_EVENT.LIVE_BUY_INFO_CHANGED);
    if (this.kind?.leadsToDetail) this.gotoOrderDetail();
    this.close();
  }

  /**
   * The detail knows the order by other field names, hence the renaming. It receives only number
   * and type here, whereas the order list passes the whole order.
   */
  private gotoOrderDetail(): void {
    const { orderId: orderNo = '', orderType: orderChannel } = this.data;
    uicenter.show('EducationOrderDeatail', UILayer.sceneTop, { data: { orderNo, orderChannel } });
  }

  private code() {
    const { channel, qrOrderUrl } = this;
    return (
      <div class={css.halves} data-name="box_orders">
        <div class={css.bill}>
          <h2>应付金额</h2>
          <p class={css.amount}>
            <b data-name="label_order_price">{this.data.pirce}</b>元
          </p>
          <Text tone="soft">
            订单编号 <span data-name="label_order_info">{this.data.orderId}</span>
          </Text>
          <TimeLeft name="label_order_time" of={this.payTimer} />
        </div>
        <Card class={css.code}>
          {channel !== undefined && <ChannelTitle name="label_payment_title" channel={channel} />}
          <div data-name="img_qrcode">
            {qrOrderUrl && <QrCode text={qrOrderUrl} label="支付二维码" size={360} ecc="Q" />}
          </div>
          {channel === EPayment.WX && (
            <Text name="label_pay_method" size="s" tone="soft">
              请打开微信“扫一扫”完成支付
            </Text>
          )}
        </Card>
      </div>
    );
  }

  private body() {
    // Names every `Panel` and has no default, so a new panel needs a case here or the page stays
    // blank.
    switch (this.panel) {
      case 'loading':
        return <Loading />;
      case 'unlinked':
        return <Failed onRetry={() => this.reqLink()}>二维码获取失败</Failed>;
      case 'unpayable':
        return <Empty>该订单不支持扫码支付</Empty>;
      case 'code':
        return this.code();
      case 'success':
        return (
          <Outcome name="box_pay_success" icon={CircleCheck} title="支付成功">
            <div class={css.buttons}>
              <Button name="btn_back_comp" onTap={() => this.onBackClick()}>
                完成
              </Button>
            </div>
          </Outcome>
        );
      case 'failure':
        return (
          <Outcome name="box_pay_failed" icon={CircleX} tone="cinnabar" title="支付失败">
            <div class={css.buttons}>
              <Button name="btn_failed_left" variant="secondary" onTap={() => this.onReLoadPay()}>
                查看二维码
              </Button>
              <Button name="btn_failed_right" onTap={() => this.onBackClick()}>
                返回
              </Button>
            </div>
          </Outcome>
        );
    }
  }

  render() {
    return (
      <Page title="扫码支付" onBack={() => this.onCloseScene()}>
        {this.body()}
      </Page>
    );
  }
}
