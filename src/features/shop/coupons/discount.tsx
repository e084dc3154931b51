/*
 * Lists vouchers and discount coupons in one of two roles, set by `sceneId`: in the wallet a row
 * leads to where its coupon is spent, and in any other scene it is ticked for an order. One list
 * serves both tabs and the expired view, since its source reads `type` and `isExpire` whenever it
 * is used. The ticks live in a `CouponChoice`. Submitting asks the server for the price and then
 * passes choice and prices to `callBack`.
 */
import { gameName } from '#core/games.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { CMall } from '#net/pay/mall.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { type Coupon, CouponScene, CouponType } from '#protocol/replies/coupons.ts';
import { EHallBtnType } from '#ui/hall-table.ts';
import { Button } from '#ui/kit/button.tsx';
import { CheckBox, Tabs } from '#ui/kit/choice.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { CouponChoice } from './choice.ts';
import css from './coupons.module.css';
import { ExchangeItem } from './ticket.tsx';

export interface DiscountData {
  /** `wallet` shows all coupons; any other scene picks some for an order. */
  sceneId: CouponScene;
  productCode?: string;
  skuCode?: string;
  netClassId?: Id;
  courseId?: Id;
  /**
   * Sets how many vouchers may be ticked, and goes into the price request.
   */
  count?: number | string;
  /**
   * The choice of an earlier visit, ticked again on opening. Changes made here reach the opener
   * through `callBack`, not through this array.
   */
  selectExchange?: readonly Coupon[];
  selectDiscount?: Coupon['id'];
  /** The points that the order uses. */
  score?: number;
  /**
   * Also called when nothing is ticked, with an undefined type and an empty id list, so an earlier
   * choice can be cleared.
   */
  callBack?: (
    couponType: CouponType | undefined,
    couponIdList: string,
    selectExchange: readonly Coupon[],
    discountedPrice: number,
    total: number,
    discounted: number,
    hint: number | undefined,
  ) => unknown;
}

const TABS = [
  { value: CouponType.voucher, label: '兑换券', name: 'btn_exchange' },
  { value: CouponType.discount, label: '优惠券', name: 'btn_discount' },
];

/**
 * A market coupon is worded without a game; only the two course scenes use `courseType`. Any other
 * scene has no restriction to tell and gives an empty text.
 */
function restriction({ scene, courseType }: Coupon): string {
  if (scene === CouponScene.market) return '仅限于集市商品兑换';
  if (scene === CouponScene.liveClass) return `仅限于${gameName(courseType)}直播视频兑换`;
  return scene === CouponScene.videoCourse ? `仅限于${gameName(courseType)}教学视频兑换` : '';
}

/**
 * The scene itself is passed on as the hall's `type`. A coupon of a scene not named here leads
 * nowhere.
 */
function goSpend({ scene, courseType }: Coupon): void {
  if (scene === CouponScene.market) uicenter.show('Ambitus', UILayer.sceneTop);
  if (scene === CouponScene.liveClass || scene === CouponScene.videoCourse)
    uicenter.enterHall(EHallBtnType.TEACHING, { type: scene, gameType: courseType });
}

/** The coupon wallet, and the picker of an order's coupons. */
export class UIDiscount extends Screen<DiscountData> {
  /**
   * The written types matter: without them these readonly fields would have the literal types 1
   * and true, and a subclass could not set another value.
   */
  protected readonly columns: number = 1;
  protected readonly hasExpiredView: boolean = true;
  @observable private type = CouponType.voucher;
  @observable private isExpire = false;
  /**
   * Holds the place until `onLoadCompleted` knows the real limit and the earlier choice.
   */
  @observable private choice = new CouponChoice(0);
  private readonly list = new AdaptionList(this, {
    // Reads `type` and `data` at each load, so a new tab needs no new list, just a reload.
    load: () => {
      const { sceneId, productCode, skuCode, netClassId, courseId } = this.data;
      return CMall.reqCoupon(this.type, sceneId, productCode, skuCode, netClassId, courseId);
    },
    // The reply brings valid and expired coupons together, and the flag decides which of them
    // become rows.
    rows: (data) => (this.isExpire ? data.expiredList : data.list),
    next: whole,
  });

  override onLoadCompleted({ count, selectExchange, selectDiscount }: DiscountData): void {
    // The count may be text, and a fraction is cut off: '2.7' allows 2 vouchers.
    this.choice = new CouponChoice(Math.trunc(Number(count)), selectExchange, selectDiscount);
    this.isExpire = false;
    this.onReturn(() => this.list.refresh());
    // Opens on the vouchers, even when the earlier choice is a discount coupon.
    this.showTab(CouponType.voucher);
  }

  /**
   * Leaves the expired view first and closes the screen only from the valid one. The page's back
   * button comes here as well.
   */
  override onBackPress(): void {
    if (this.isExpire) this.showExpired(false);
    else this.close();
  }

  /**
   * The events of this class go through this method, so a subclass can change how they are counted
   * by overriding it.
   */
  protected count(event: Parameters<typeof calculate.sendEvent>[0]): void {
    calculate.sendEvent(event);
  }

  private get isWallet(): boolean {
    return this.data.sceneId === CouponScene.wallet;
  }

  /**
   * The type has to be set before the reload, because the list's source reads it to build the
   * request.
   */
  private showTab(type: CouponType): void {
    this.count(type === CouponType.voucher ? 'card_voucher' : 'card_coupons');
    this.type = type;
    this.list.reload();
  }

  /**
   * The flag is set before `showTab` reloads the list, and the tab stays the same. Opening the
   * expired view therefore counts two events, its own and that of the tab.
   */
  private showExpired(isExpire: boolean): void {
    if (isExpire) this.count('card_expired_card_voucher');
    this.isExpire = isExpire;
    this.showTab(this.type);
  }

  private async submit(): Promise<void> {
    const { sceneId, count = 1, score, skuCode, netClassId, courseId, callBack } = this.data;
    // Taken before the request goes out, so a tick changed while waiting cannot slip in:
    // `callBack` gets the same choice that the server priced.
    const { couponType, couponIdList, selectExchange } = this.choice;
    const reply = await this.busy(
      CMall.reqDiscountPrice(sceneId, Number(count), couponType, couponIdList, score, skuCode, netClassId, courseId),
    );
    // After a failure the screen stays open with its ticks, so the player can submit again.
    if (!reply.ok || !callBack) return;
    const { discountedPrice, total, discounted, hint } = reply.data;
    this.closeAfter(() => callBack(couponType, couponIdList, selectExchange, discountedPrice, total, discounted, hint));
  }

  /**
   * Valid coupons in the wallet carry no reason, and expired ones show their restriction. In the
   * picker the reason comes from `choice.objection`, asked anew at each drawing, so one ticked
   * voucher gives each coupon of the other tab an objection.
   */
  private row(coupon: Coupon) {
    const { type, choice } = this;
    if (this.isWallet) {
      return (
        <ExchangeItem type={type} coupon={coupon} reason={this.isExpire ? restriction(coupon) : undefined}>
          <Button name="btn_use" class={css.use} variant="secondary" small onTap={() => goSpend(coupon)}>
            去使用
          </Button>
        </ExchangeItem>
      );
    }
    return (
      <ExchangeItem type={type} coupon={coupon} reason={choice.objection(type, coupon)}>
        <CheckBox
          name="checkbox_select"
          class={css.pick}
          label={coupon.couponName}
          checked={choice.has(type, coupon)}
          onChange={() => choice.toggle(type, coupon)}
        />
      </ExchangeItem>
    );
  }

  /**
   * The picker has its submit button on both tabs. The wallet has a link to the expired coupons,
   * which goes away once they are shown or where a subclass has no such view.
   */
  private footer() {
    if (!this.isWallet) {
      return (
        <Button
          name="btn_submit"
          class={this.columns > 1 ? css.submit : undefined}
          onTap={() => this.oneAtATime(() => this.submit())}
        >
          确定
        </Button>
      );
    }
    if (this.isExpire || !this.hasExpiredView) return undefined;
    return (
      <Button name="label_expire" variant="link" onTap={() => this.showExpired(true)}>
        查看已过期的券
      </Button>
    );
  }

  render() {
    // The expired view is tested first because it belongs to the wallet, whose title would
    // otherwise win.
    const title = this.isExpire ? '已过期的券' : this.isWallet ? '我的卡券' : '选择优惠';
    const header = <Tabs options={TABS} value={this.type} onChange={(type) => this.showTab(type)} />;
    const empty = this.type === CouponType.voucher ? '暂无兑换券' : '暂无优惠券';
    return (
      <Page title={title} onBack={() => this.onBackPress()} header={header} footer={this.footer()} bare>
        <PagedList list={this.list} columns={this.columns} end={false} empty={empty}>
          {(coupon) => this.row(coupon)}
        </PagedList>
      </Page>
    );
  }
}
