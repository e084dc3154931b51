/*
 * Sells kits: it loads the kit's record, lets the user choose a number and sends the purchase.
 * Until the record arrives, `kit` is undefined, which shows the prices as "--" and disables the
 * buy button. The same record then decides the displayed currency, the total and the purse given
 * to the request.
 */
import { observable } from '#engine/observable.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import type { GameKind } from '#protocol/kinds.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import type { KitRecord } from '#protocol/replies/gifts.ts';
import { ProductsType } from '#protocol/replies/shop.ts';
import type { DMallSignScene } from '#protocol/spending.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Counter, PriceLine } from './amount.tsx';
import { buyingKits, DKit } from './requests.ts';

export interface BuyKitData {
  kind: GameKind;
  scene: DMallSignScene;
  onBought?: () => unknown;
}

export class UIBuyKit extends Screen<BuyKitData> {
  @observable private kit: KitRecord | undefined = undefined;
  @observable private count = 1;
  /**
   * Built with the instance, when no kit has loaded yet. Passing a function lets the purse and
   * price be read later; plain values would stay at gold coins and 0.
   */
  private readonly request = buyingKits(() => ({
    purse: this.kit?.type === ProductsType.ingots ? 'gem' : 'goldCoin',
    price: this.kit?.price ?? 0,
  }));

  override onLoadCompleted(): void {
    this.kit = undefined;
    this.count = 1;
    void this.loadKit();
  }

  /**
   * After a failed reply `kit` stays undefined, so nothing can be bought in this showing.
   */
  private async loadKit(): Promise<void> {
    const reply = await this.own(DKit.reqKitMessage());
    if (reply.ok) this.kit = reply.data;
  }

  /**
   * At least 1 and with no upper limit here: 1 - 1 stays 1, and 1 + 10 gives 11.
   */
  private onChangeCnt(delta: number): void {
    this.count = Math.max(1, this.count + delta);
  }

  /**
   * The dialog stays open after a purchase with its count unchanged, so the user can buy again;
   * closing it is left to `onBought` or the user.
   */
  private async onCommit(): Promise<void> {
    const { kind, scene, onBought } = this.data;
    const { ok } = await this.busy(this.request(this.count, DItemType.KIT, kind, scene));
    if (!ok) return;
    reloadPlayer();
    uicenter.createWaitBox('购买成功');
    onBought?.();
  }

  /**
   * At a price of 30, a count of 3 gives 90; the unit price is the same call with a count of 1.
   */
  private renderPrice(caption: string, name: string, count: number) {
    const { kit } = this;
    const currency = kit?.type === ProductsType.ingots ? 'ingot' : 'gold';
    return <PriceLine caption={caption} name={name} currency={currency} amount={kit && kit.price * count} />;
  }

  render() {
    const actions = (
      <>
        <Button name="btn_refuse" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_agree" disabled={!this.kit} onTap={() => this.onCommit()}>
          购买
        </Button>
      </>
    );
    return (
      <Dialog title="购买锦囊" actions={actions}>
        {this.renderPrice('单价：', 'lable_price', 1)}
        <Text center>请选择您需要购买的数量</Text>
        <Counter count={this.count} byTen onChange={(delta) => this.onChangeCnt(delta)} />
        {this.renderPrice('总价：', 'lable_price_total', this.count)}
      </Dialog>
    );
  }
}
