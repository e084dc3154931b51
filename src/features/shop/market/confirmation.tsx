/*
 * Confirms and places an order for one product variant, priced either in feathers or in yuan with
 * possible gold on top. Opening it builds a bargain from the data passed in; the coupon and points
 * steps then feed new prices into that same bargain, and the rows and footer are drawn from it.
 * Buying needs an address first, then creates an order or picks up the one still unpaid. The order
 * is finally handed on to its detail, to the payment screen, or to an immediate feather payment,
 * which closes this screen if it succeeds.
 */
import { ChevronRight, MapPinPlus } from 'lucide-preact';
import { stopwatch, type TimeSource } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { settling, tellFailure } from '#net/http/failure.ts';
import { CMall } from '#net/pay/mall.ts';
import { DPointsShopProduct } from '#net/pay/points.ts';
import { toCents, toYuan } from '#protocol/money.ts';
import { CouponScene, CouponType, NOTHING_TO_PAY, type UsablePoints } from '#protocol/replies/coupons.ts';
import { type AddressInfo, MARKET_SHORTAGE, type MarketSku, type NewOrder } from '#protocol/replies/market.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { CheckBox } from '#ui/kit/choice.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Card, Column, Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { InfoRow } from '#ui/widgets/order.tsx';
import type { DiscountData } from '../coupons/discount.tsx';
import { GOLD } from '../mall/tabs.ts';
import { featherShortage, payFeathers, payFreight } from '../orders/feathers.ts';
import { GoodsLine, Price, Receiver } from '../parts.tsx';
import { ask } from '../question.ts';
import shop from '../shop.module.css';
import { freightSuffix, honorific, withGold } from '../texts.ts';
import { Bargain } from './bargain.ts';
import css from './market.module.css';

export interface BuyData {
  count: string;
  img: string;
  name: string;
  productCode: string;
  shippingAddress?: AddressInfo | null;
  itemData: MarketSku;
  freight: number;
}

const { sceneTop } = UILayer;

/**
 * Zero selects the "not used" wording: 5 reads as 5 yuan off this order, 0 as no points applied.
 */
const pointsLine = (yuan: number) => (yuan ? `本单抵扣${yuan}元` : '本单暂不使用积分抵扣');

export class UIAmbitusBuyDetail extends Screen<BuyData> {
  /**
   * This placeholder stands until onLoadCompleted puts in the real bargain, so the methods reading
   * it need no undefined check.
   */
  @observable private bargain = new Bargain({ skuCode: '', spec: '', storeNum: 0 }, 0);
  @observable private shippingAddress: AddressInfo | undefined;
  /** The open points panel. Its tick counts only once it has been priced. */
  @observable private panel: { ticked: boolean; usable?: UsablePoints } | undefined;

  /** A feather order that has still to be paid: another tap pays it instead of making a second one. */
  private unpaid: { addressId: number | string; order: NewOrder; age: TimeSource } | undefined;

  /**
   * bind keeps CMall as `this`, which would be lost once the method is passed as a plain function.
   */
  private readonly create = settling(CMall.reqCreateSign.bind(CMall), {
    readAgain: async () => {
      // The player may have left while the request ran; without this check the history would open
      // over whatever they are doing now.
      if (this.isOpen) {
        uicenter.show('ExchangeHistory', sceneTop);
        this.close();
      }
      return { ok: true };
    },
    text: '网络不稳定，请在兑换记录中查看订单',
    refused: (refusal) => {
      // In feathers.ts this same code is worded as a lack of feathers. Here, while creating an
      // order, it leads to an offer to open the mall on its gold tab; other refusals are simply
      // told.
      if (refusal.code !== MARKET_SHORTAGE) return tellFailure(refusal);
      ask(GOLD.tip, () => uicenter.show('Mall', sceneTop, { data: { tab: GOLD.tab } }), GOLD.okTxt);
    },
  });

  /**
   * State from an earlier opening is cleared first, the unpaid order included, so a tap here
   * cannot pay for a product chosen before.
   */
  override onLoadCompleted({ itemData, count, shippingAddress }: BuyData): void {
    this.unpaid = undefined;
    this.bargain = new Bargain(itemData, Number(count));
    // An address without an id counts as none, since buy needs the id to place the order. A null
    // address ends up as undefined the same way.
    this.shippingAddress = shippingAddress?.id === undefined ? undefined : shippingAddress;
    this.panel = undefined;
    void DPointsShopProduct.getUserIntegral();
  }

  private chooseAddress(): void {
    // The picker hands its choice back through this callback; writing the observable field is what
    // redraws the address box.
    const data = { callBack: (address: AddressInfo) => (this.shippingAddress = address) };
    uicenter.show(this.shippingAddress ? 'Address' : 'AddAddress', sceneTop, { data });
  }

  private chooseCoupons(): void {
    // The callback below holds on to this bargain, so a late choice goes to the bargain it was
    // made for, even if the field has been given another since.
    const { bargain } = this;
    // The picker gets the current choice back so it can start from it. The coupon type decides
    // which of selectExchange and selectDiscount is filled; the other stays undefined.
    const data: DiscountData = {
      sceneId: CouponScene.market,
      productCode: this.data.productCode,
      skuCode: bargain.sku.skuCode,
      count: bargain.count,
      selectExchange: bargain.couponType === CouponType.voucher ? bargain.selectExchange : undefined,
      selectDiscount: bargain.couponType === CouponType.discount ? bargain.coupons : undefined,
      score: bargain.points,
      callBack: (couponType, coupons, selectExchange, discountedPrice, total, discounted, hint) => {
        // The coupon choice and its price are stored together. A later points request sends
        // couponType and coupons from here, so they have to match the price on show.
        Object.assign(bargain, { couponType, coupons, selectExchange });
        bargain.takePrice({ discountedPrice, total, discounted, hint });
      },
    };
    uicenter.show('UIDiscount', sceneTop, { data });
  }

  /**
   * The panel opens before the reply, with dashes in place of the numbers, and stays that way if
   * the request fails.
   */
  private async openPoints(): Promise<void> {
    const { couponType, coupons, sku, count, points } = this.bargain;
    this.panel = { ticked: points > 0 };
    const reply = await this.own(CMall.reqAvailablePoints(couponType, coupons, sku.skuCode, count));
    // The panel may have been closed meanwhile, and setting it regardless would open it again.
    // Spreading the current panel keeps a tick that was changed during the wait.
    if (reply.ok && this.panel) this.panel = { ...this.panel, usable: reply.data };
  }

  private async submitPoints(): Promise<void> {
    const { bargain, panel } = this;
    const { couponType, coupons, sku, count } = bargain;
    // With 300 usable points a tick gives 300 and no tick gives 0. If the panel has not been
    // priced yet, a tick keeps what the bargain already had: 120 stays 120, and 0 stays 0.
    const points = panel?.ticked ? (panel.usable?.canBeDeductedNum ?? bargain.points) : 0;
    // Closing before the request also makes a late reply in openPoints find no panel to fill.
    this.panel = undefined;
    const reply = await this.busy(
      CMall.reqDiscountPrice(CouponScene.market, count, couponType, coupons, points, sku.skuCode),
    );
    // Points enter the bargain together with the price worked out for them. After a failure both
    // keep their old values and still agree.
    if (reply.ok) bargain.takePrice(reply.data, points);
  }

  private async buy(): Promise<void> {
    const addressId = this.shippingAddress?.id;
    // Comparing with undefined rather than testing for truth lets an id of 0 through.
    if (addressId === undefined) return uicenter.createWaitBox('请选择地址！');
    // The address id is fixed here, so an order confirmed later in the question goes to the
    // address that was checked.
    const order = () => this.oneAtATime(() => this.order(addressId));
    const { feathers } = this.bargain;
    // A feather order is confirmed by a question first, because without freight it is paid at once
    // with no payment screen in between.
    if (!feathers) return order();
    ask(`确认${feathers}个羽毛${freightSuffix(this.data.freight)}兑换商品?`, order);
  }

  private async order(addressId: number | string): Promise<void> {
    const { count, sku, couponType, coupons, points } = this.bargain;
    const { unpaid } = this;
    // An order without expire never lapses here. With expire 600000, an age of 120000 hands the
    // same order on again, while 700000 makes a new one.
    const isOpen = unpaid && unpaid.age() < (unpaid.order.expire ?? Number.POSITIVE_INFINITY);
    // The address belongs to the order already created, so choosing another one needs a new order.
    if (isOpen && unpaid.addressId === addressId) return this.handOn(unpaid.order);
    const reply = await this.busy(this.create(count, sku.skuCode, addressId, couponType, coupons, points));
    if (!reply.ok) return;
    // Stored before payment is tried: when payFeathers fails the screen stays open, and the next
    // tap finds the order here.
    this.unpaid = { addressId, order: reply.data, age: stopwatch() };
    return this.handOn(reply.data);
  }

  /**
   * The order of the tests matters: an order with nothing to pay goes to its detail whatever its
   * currency, then yuan orders go to MallPay, then feather orders split on whether freight has to
   * be paid in money.
   */
  private async handOn({ orderNo, expire, code }: NewOrder): Promise<void> {
    const { sku, feathers, gold, price } = this.bargain;
    const { freight } = this.data;
    // The short wording is used for a variant that has neither an original nor a discount price in
    // yuan.
    const shortage = featherShortage(!sku.originalPrice && !sku.discountPrice);
    if (code === NOTHING_TO_PAY) uicenter.show('SignDetail', sceneTop, { data: { orderNo } });
    else if (!feathers) {
      const data = { orderNo, expire, money: price.total, price: withGold(price.total, gold) };
      uicenter.show('MallPay', sceneTop, { data });
    } else if (freight > 0) payFreight({ orderNo, expire, freight }, shortage, () => {});
    else {
      // This route alone can leave the screen open, when the payment fails. It returns early, so
      // the points are not read again and close is not called twice.
      if (await this.busy(payFeathers(orderNo, shortage))) this.close();
      return;
    }
    void DPointsShopProduct.getUserIntegral();
    this.close();
  }

  private addressBox() {
    const address = this.shippingAddress;
    const onTap = () => this.chooseAddress();
    if (!address) return <Row name="box_empty_address" card icon={MapPinPlus} title="添加收货地址" onTap={onTap} />;
    return (
      <Tap name="box_address" class={css.address} onTap={onTap}>
        <Receiver
          who={`${address.name}  ${honorific(address)}`}
          tel={address.tel}
          address={`${address.address} ${address.room}`}
        />
        <ChevronRight size={32} aria-hidden />
      </Tap>
    );
  }

  private moneyRows() {
    // listTotal and offerTotal are compared so that the offer row appears just when it differs: 60
    // against 50 shows both, 60 against 60 shows one.
    const { listTotal, offerTotal, price, points, gold } = this.bargain;
    const row = (name: string, label: string, yuan: number, sign = '') => (
      <InfoRow label={label}>
        {sign}
        <Price name={name} look="plain">
          {yuan}
        </Price>
      </InfoRow>
    );
    // In the points row, `points && price.integralDeduction` yields 0 when no points are used,
    // which pointsLine turns into the "not used" wording.
    return (
      <>
        <Card flush>
          <Row
            name="box_coupon"
            title="兑换券/优惠券"
            value={price.discountedPrice ? `已减${price.discountedPrice}元` : '去选择'}
            onTap={() => this.chooseCoupons()}
          />
          {DUser.integral > 0 && (
            <Row
              name="box_score"
              title="积分"
              value={pointsLine(points && price.integralDeduction)}
              onTap={() => this.openPoints()}
            />
          )}
        </Card>
        <Card class={shop.rows}>
          {row('label_total', '商品总价', listTotal)}
          {listTotal !== offerTotal && row('label_offer', '优惠价', offerTotal)}
          {row('label_coupon', '兑换/优惠券', price.discountedPrice, '-')}
          {row('label_points', '积分抵扣', price.integralDeduction, '-')}
          {row('label_saving', '已优惠', price.discounted, '-')}
          {gold > 0 && <InfoRow label="另付金币">{gold}金币</InfoRow>}
          {row('label_price', '小计', price.total)}
        </Card>
      </>
    );
  }

  private featherRows(suffix: string) {
    const { feathers } = this.bargain;
    return (
      <Card class={shop.rows}>
        <InfoRow label="商品总价">
          <Price name="label_total" look="plain" feathers>{`${feathers}${suffix}`}</Price>
        </InfoRow>
        <InfoRow name="label_price" label="小计">{`${feathers}个羽毛${suffix}`}</InfoRow>
      </Card>
    );
  }

  /**
   * The amount is 0 until the box is ticked and the reply is in. At a ratio of 0.01 with 250
   * usable points it is 2.5 yuan. Ticking replaces the whole panel object, so usable has to be
   * carried over or the numbers would fall back to dashes.
   */
  private pointsPanel({ ticked, usable }: { ticked: boolean; usable?: UsablePoints }) {
    // A point may be worth less than a cent.
    const yuan = ticked && usable ? toYuan(toCents(usable.deductionRatio * usable.canBeDeductedNum)) : 0;
    const submit = (
      <Button name="btn_submit" onTap={() => this.submitPoints()}>
        确定
      </Button>
    );
    return (
      <Sheet title="积分抵扣" closeName="box_close" onClose={() => (this.panel = undefined)} actions={submit}>
        <Column gap={0}>
          <InfoRow name="label_player_score" label="我的积分">
            {usable?.playerIntegral ?? '--'}
          </InfoRow>
          <InfoRow name="label_usable_score" label="本单可用">
            {usable?.canBeDeductedNum ?? '--'}
          </InfoRow>
          <InfoRow label="抵扣规则（元）">{usable ? `1积分抵扣${usable.deductionRatio}` : '--'}</InfoRow>
          <InfoRow label="本单">{pointsLine(yuan)}</InfoRow>
        </Column>
        <CheckBox name="checkbox_score" checked={ticked} onChange={(tick) => (this.panel = { ticked: tick, usable })}>
          使用积分抵扣
        </CheckBox>
      </Sheet>
    );
  }

  render() {
    const { img, name, count, freight } = this.data;
    const { sku, feathers, price } = this.bargain;
    const suffix = freightSuffix(freight);
    // The button wording follows the route handOn will take: feathers with freight go on to pay,
    // feathers alone are exchanged at once, and the rest is a purchase.
    const footer = (
      <>
        <Column grow gap={0}>
          <Price name="label_bottom_price" look={suffix ? 'strong' : 'large'} feathers={feathers > 0}>
            {feathers ? `${feathers}${suffix}` : price.total}
          </Price>
          {!feathers && (
            <Text name="label_bottom_saving" size="s" tone="soft">
              已优惠 ¥{price.discounted}
            </Text>
          )}
        </Column>
        <Button name="btn_buy" onTap={() => this.buy()}>
          {feathers ? (freight ? '去支付' : '确认兑换') : '确认购买'}
        </Button>
      </>
    );
    // The unit price in yuan is the original one; a reduced price shows up further down, in the
    // offer row.
    return (
      <>
        <Page title="确认订单" footer={footer}>
          {this.addressBox()}
          <Card>
            <GoodsLine img={img} title={name} spec={sku.spec} count={`*${count}`}>
              <Price name="label_unit_price" feathers={feathers > 0}>
                {feathers ? `${sku.featherCount}${suffix}` : (sku.originalPrice ?? 0)}
              </Price>
            </GoodsLine>
          </Card>
          {feathers ? this.featherRows(suffix) : this.moneyRows()}
        </Page>
        {this.panel && this.pointsPanel(this.panel)}
      </>
    );
  }
}
