/*
 * The common shop screen for learn cards, from price and quantity to payment. It loads the card's
 * detail, derives price, stock and total from it, and on buying opens the contact form with a
 * callback. That callback places the order, removes the form and opens payment. Subclasses supply
 * the kind, the picture, the guide and the form in which the total is handed over.
 */
import { Phone } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { yuanTimes } from '#protocol/money.ts';
import type { CardKind, DCardInfo } from '#protocol/replies/cards.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Stepper } from '#ui/kit/field.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../cards.module.css';
import { openPayment } from '../orders/navigation.ts';
import { cardName, dial, Yuan } from '../parts.tsx';
import { DCardBuy, DCardDetail } from '../requests.ts';
import type { ContactValues } from './contact.tsx';

/** The only package that the shops sell. */
const PACKAGE = 0;

export abstract class CardShop extends QuietScreen {
  protected abstract readonly kind: CardKind;
  /**
   * Affects the label only: buy() refuses an empty stock even in a shop that does not show it.
   */
  protected abstract readonly showsStock: boolean;
  /** Whether the contact form asks for the region and the school. */
  protected abstract readonly asksWhereFrom: boolean;
  /**
   * Undefined until the detail has loaded. Price, total and phone stay hidden until then, and
   * buying is refused.
   */
  @observable protected detail: DCardInfo | undefined;
  @observable private quantity = 1;

  /** The total as the payment screen is given it. */
  protected abstract amountOf(total: number): string | number;
  protected abstract renderFace(): ComponentChildren;
  protected abstract renderGuide(): ComponentChildren;

  /**
   * Resets the quantity along with the detail, so an earlier choice does not carry over when the
   * screen is loaded again.
   */
  override onLoadCompleted(): void {
    this.detail = undefined;
    this.quantity = 1;
    void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.own(telling(DCardDetail.reqDetail(this.kind)));
    if (!reply.ok) return;
    // An ok reply may still be empty; the detail then stays undefined and the user is asked to
    // open the screen again.
    if (reply.data) this.detail = reply.data;
    else uicenter.createWaitBox('数据错误请重新打开界面');
  }

  private get price(): number {
    // Takes a number or a numeric string: '99.90' becomes 99.9. A missing price turns into the
    // text 'undefined', parses to NaN and ends as 0.
    return Number.parseFloat(String(this.detail?.priceList?.[PACKAGE])) || 0;
  }

  private get stock(): number {
    return this.detail?.stockList?.[PACKAGE] ?? 0;
  }

  /**
   * Goes through yuanTimes because a plain 99.9 * 3 in floating point gives 299.70000000000005.
   */
  private get total(): number {
    return yuanTimes(this.price, this.quantity);
  }

  private buy(): void {
    // The detail is checked first, because a missing one also makes stock 0 and would be reported
    // as sold out.
    if (!this.detail) uicenter.createWaitBox('无法购买');
    else if (this.stock <= 0) uicenter.createWaitBox('库存不足');
    else this.askForContact();
  }

  private askForContact(): void {
    // The form gets the promise back and awaits it, so its submit lasts until the order attempt
    // has ended. oneAtATime wraps the order so that repeated submits do not start a second one
    // alongside.
    const callfun = (...contact: ContactValues) => this.oneAtATime(() => this.order(contact));
    const { asksWhereFrom } = this;
    uicenter.show('CardContact', UILayer.sceneTop, {
      data: { showCity: asksWhereFrom, showSchool: asksWhereFrom, callfun },
    });
  }

  /**
   * Takes the first seven contact values; the eighth, orgId, is not part of a card order.
   */
  private async order([name, mobile, idCard, orgName, province, city, area]: ContactValues): Promise<void> {
    // Read before the request, so the amount sent to payment belongs to the quantity ordered even
    // if the fields change while waiting.
    const { quantity, kind, total } = this;
    const packageType = this.detail?.packageTypeList?.[PACKAGE] ?? 0;
    const request = DCardBuy.reqBuy(packageType, quantity, kind, name, mobile, idCard, orgName, province, city, area);
    const reply = await this.busy(telling(request));
    // On failure the contact form stays open with what was typed, ready for another try.
    if (!reply.ok) return;
    // The form is removed only now that its values have been used, and before the payment screen
    // opens.
    uicenter.removeUI('CardContact');
    openPayment(reply.data, this.amountOf(total));
  }

  render() {
    const { detail, kind } = this;
    const showOrders = () => uicenter.show('CardOrderList', UILayer.sceneTop, { data: { type: kind } });
    const orders = (
      <Button name="btn_my_order" variant="link" small onTap={showOrders}>
        我的订单
      </Button>
    );
    // The total is left out until the detail is there, since it would read 0.00. The buy button
    // stays, and buy() explains why nothing can be bought yet.
    const footer = (
      <>
        <Line grow gap={8} align="baseline">
          {detail && (
            <>
              合计<Yuan name="label_total">{this.total.toFixed(2)}</Yuan>
            </>
          )}
        </Line>
        <Button name="btn_buy" onTap={() => this.buy()}>
          立即购买
        </Button>
      </>
    );
    return (
      <Page title="学习卡" actions={orders} footer={footer}>
        {this.renderFace()}
        <Card class={css.rows}>
          <Line justify="space-between">
            <Text size="l" bold>
              {cardName(kind)}
            </Text>
            {detail && <Yuan name="label_price">{this.price}</Yuan>}
          </Line>
          <Line justify="space-between">
            <Text name="label_stock" tone="soft" clip>
              {detail && this.showsStock ? `剩余库存${this.stock}件` : '购买数量'}
            </Text>
            <Stepper
              name="box_num"
              label="购买数量"
              value={this.quantity}
              min={1}
              max={Number.MAX_SAFE_INTEGER}
              onChange={(quantity) => (this.quantity = quantity)}
            />
          </Line>
          {detail && (
            <Line gap={0}>
              <Text name="label_phone" tone="soft" clip>
                咨询电话：{detail.contactMobile}
              </Text>
              <IconButton
                name="btn_dial"
                icon={Phone}
                size={32}
                label="拨打咨询电话"
                onTap={() => dial(detail.contactMobile)}
              />
            </Line>
          )}
        </Card>
        {this.renderGuide()}
      </Page>
    );
  }
}

/**
 * Each rule's text is also its key, so the texts in one list must differ.
 */
export function Rules({ title, rules }: { title: string; rules: readonly string[] }) {
  return (
    <Card title={title}>
      <ol class={css.numbered}>
        {rules.map((rule) => (
          <li key={rule}>{rule}</li>
        ))}
      </ol>
    </Card>
  );
}
