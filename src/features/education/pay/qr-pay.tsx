import { CircleCheck, CircleX } from 'lucide-preact';
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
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
import { kindOf } from '../orders/kinds.ts';
import { PayTimer } from '../orders/pay-timer.ts';
import css from './pay.module.css';

/** `unlinked`: the link has not come. `unpayable`: this order has none to ask for. */
type Panel = 'loading' | 'unlinked' | 'unpayable' | 'code' | 'success' | 'failure';

export class UITeachPay extends LandscapeScreen<DPayInfo> {
  @observable private panel: Panel = 'loading';
  @observable private qrOrderUrl = '';
  private payState = EPayStatus.Wait;
  private readonly payTimer = new PayTimer(this);

  override onLoadCompleted(): void {
    this.payState = EPayStatus.Wait;
    this.qrOrderUrl = '';
    this.payTimer.secondsLeft = 0;
    void this.reqLink();
  }

  override onBackPress(): void {
    if (this.payState !== EPayStatus.Wait) {
      this.leave();
      return;
    }
    const question = '确认要离开？\n\n订单在时间内未支付将被取消，请尽快完成支付.';
    // The order's detail may close this screen while the question stands.
    uicenter.createSelectorBox(question, undefined, () => this.isOpen && this.leave());
  }

  private get kind() {
    return kindOf(this.data.orderType);
  }

  private get channel() {
    return PAY_CHANNELS.find((channel) => channel === this.data.payment);
  }

  private async reqLink(): Promise<void> {
    const { orderId = '', endTime } = this.data;
    const request = this.channel === undefined ? undefined : this.kind?.link?.(orderId, this.channel);
    this.panel = request ? 'loading' : 'unpayable';
    if (!request) return;
    const reply = await this.own(request);
    const link = reply.ok ? reply.data : undefined;
    if (link === '') return this.onOrderFailed();
    this.panel = link ? 'code' : 'unlinked';
    this.qrOrderUrl = link ?? '';
    if (!link || endTime === undefined) return;
    this.payTimer.start(endTime, ({ due, over }) => {
      if (due) void this.reqState();
      if (over) this.onOrderFailed();
    });
  }

  private async reqState(): Promise<void> {
    const verdict = this.kind && (await this.own(this.kind.state(this.data.orderId ?? '')));
    if (verdict === 'paid') this.finish(EPayStatus.Success, 'success');
    if (verdict === 'failed') this.onOrderFailed();
  }

  private onOrderFailed(): void {
    // An earlier query can be answered later than the one that found it paid.
    if (this.payState === EPayStatus.Success) return;
    Logger.debug(this, '订单失败');
    this.finish(EPayStatus.Failed, 'failure');
  }

  private finish(payState: EPayStatus, panel: Panel): void {
    this.payTimer.stop();
    this.payState = payState;
    this.panel = panel;
  }

  private leave(): void {
    const { orderId: orderNo = '', orderType: orderChannel } = this.data;
    if (this.kind?.announces) Dispatcher.event(TEACH_LIVE_EVENT.LIVE_BUY_INFO_CHANGED);
    if (this.kind?.leadsToDetail)
      uicenter.show('EducationOrderDeatail', UILayer.sceneTop, { data: { orderNo, orderChannel } });
    this.close();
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
              <Button name="btn_back_comp" onTap={() => this.leave()}>
                完成
              </Button>
            </div>
          </Outcome>
        );
      case 'failure':
        return (
          <Outcome name="box_pay_failed" icon={CircleX} tone="cinnabar" title="支付失败">
            <div class={css.buttons}>
              <Button name="btn_failed_left" variant="secondary" onTap={() => (this.panel = 'code')}>
                查看二维码
              </Button>
              <Button name="btn_failed_right" onTap={() => this.leave()}>
                返回
              </Button>
            </div>
          </Outcome>
        );
    }
  }

  render() {
    return (
      <Page title="扫码支付" onBack={() => this.onBackPress()}>
        {this.body()}
      </Page>
    );
  }
}
