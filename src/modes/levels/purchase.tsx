/*
 * Sells level items for gold in a dialog where the player picks a number. `Purchase` keeps the
 * count, draws the dialog and hands the count to `buy`; its subclasses supply the goods and the
 * request. After a successful reply a subclass updates `DUser.goldCoin` and closes through
 * `closeAfter` with the caller's callback. A failed one returns early, so the dialog stays open
 * with its count.
 */
import { DUser } from '#core/user.ts';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { settling } from '#net/http/failure.ts';
import { readBalance } from '#net/pay/balance.ts';
import { Counter, PriceLine } from '#play/gifts/amount.tsx';
import { buyingKits } from '#play/gifts/requests.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import { LEVEL_ITEM_PRICE } from '#protocol/replies/levels.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';

interface Goods {
  title: string;
  startCount: number;
  maxCount: number;
  /** Has the "+10" button and names the price of one. */
  inBulk: boolean;
}

/** Sells a chosen number of one thing for gold. */
abstract class Purchase<Data> extends Screen<Data> {
  /**
   * Set by a field of the subclass, which does not exist yet while this class is being
   * constructed. Read it from `onLoadCompleted` onwards, not in a field initializer here.
   */
  protected abstract readonly goods: Goods;
  @observable private count = 1;

  /** Closes the dialog if the server agrees. */
  protected abstract buy(count: number): Promise<void>;

  /** The cross in the corner, for a dialog that has one. */
  protected onCollectClick?(): void;

  override onLoadCompleted(): void {
    // Replaces the initial 1, which only stands in until the goods can be read.
    this.count = this.goods.startCount;
  }

  render() {
    const { count } = this;
    const { title, maxCount, inBulk } = this.goods;
    // The count is read when the tap is handled, and `oneAtATime` guards against a second purchase
    // while one is running.
    const actions = (
      <>
        <Button name="btn_cancel" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_sure" onTap={() => this.oneAtATime(() => this.buy(this.count))}>
          购买
        </Button>
      </>
    );
    // Without `onCollectClick` the optional call yields undefined, so the dialog gets no
    // `onClose`. The counter is clamped between 1 and `maxCount`: with a maximum of 99, ten more
    // than 95 gives 99.
    return (
      <Dialog title={title} actions={actions} closeName="btn_collect" onClose={this.onCollectClick?.bind(this)}>
        {inBulk && <PriceLine caption="单价：" name="label_price" currency="gold" amount={LEVEL_ITEM_PRICE} />}
        <Text center>请选择您需要购买的数量</Text>
        <Counter count={count} byTen={inBulk} onChange={(by) => (this.count = clamp(this.count + by, 1, maxCount))} />
        <PriceLine caption="总价：" name="label_total" currency="gold" amount={count * LEVEL_ITEM_PRICE} />
      </Dialog>
    );
  }
}

export interface LifePurchaseData {
  type?: GameKind;
  callFun?: () => unknown;
}

export class UIComEndgameHpBuyItem extends Purchase<LifePurchaseData> {
  protected readonly goods = { title: '购买生命值', startCount: 1, maxCount: 999, inBulk: false };

  private readonly request = settling(LHttpAPI.reqCheckPointBuyHp, {
    // Settles the purchase by the gold balance, checked against the full price of `count` items.
    // If it shows the payment, the answer is `DUser.goldCoin` as it stands after that reading; if
    // not, `ok` only tells whether the balance could be read.
    readAgain: async (count) => {
      const { ok, paid } = await readBalance('goldCoin', count * LEVEL_ITEM_PRICE);
      return paid ? { ok: true, answer: DUser.goldCoin } : { ok };
    },
  });

  protected async buy(count: number): Promise<void> {
    const { type = GameKind.unknown, callFun } = this.data;
    const reply = await this.busy(this.request(count, type));
    if (!reply.ok) return;
    // A reply without a balance leaves the known one as it is.
    DUser.goldCoin = reply.data ?? DUser.goldCoin;
    this.closeAfter(callFun);
  }
}

export interface HintPurchaseData {
  type?: GameKind;
  /** Hears how many bags the player now holds. */
  callFun?: (tips: number) => unknown;
  /** Runs when the cross closes the dialog. */
  closeCallFun?: () => unknown;
}

export class UIComEndgameShopBuyItem extends Purchase<HintPurchaseData> {
  protected readonly goods: Goods = { title: '购买锦囊', startCount: 5, maxCount: 99, inBulk: true };
  /**
   * Used when the caller names no game; protected, so a subclass can put another kind in its
   * place.
   */
  protected readonly defaultKind: GameKind = GameKind.cchess;
  private readonly request = buyingKits(() => ({ purse: 'goldCoin', price: LEVEL_ITEM_PRICE }));

  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  /**
   * Unlike the cancel button, which merely closes, the cross also passes on `closeCallFun`.
   */
  protected override onCollectClick(): void {
    this.closeAfter(this.data.closeCallFun);
  }

  protected async buy(count: number): Promise<void> {
    const { type = this.defaultKind, callFun } = this.data;
    const reply = await this.busy(this.request(count, DItemType.KIT, type, DMallSignScene.PASS_POINT));
    if (!reply.ok) return;
    DUser.goldCoin = reply.data?.coin ?? DUser.goldCoin;
    // The number is cut to a whole one, 12.9 to 12. A missing number becomes NaN and then 0, so
    // `callFun` gets a usable value in either case.
    this.closeAfter(() => callFun?.(Math.trunc(reply.data?.tips) || 0));
  }
}
