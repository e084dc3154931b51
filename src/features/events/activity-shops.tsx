/*
 * Sells an exchange activity's products for its coins; the two exported classes differ only in
 * their dress. Opening the screen reads the products and the balance side by side. A tap goes from
 * offer(), which checks the balance and asks for confirmation, to exchange(), which pays, shows
 * the prize and corrects the balance and the row on the spot. The new balance is also dispatched,
 * so the activity's own screen can follow it.
 */
import { Dispatcher, SIGN_EVENT } from '#core/events.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { observable } from '#engine/observable.ts';
import { DWorkSignInfo } from '#net/activities/sign-in.ts';
import { settling } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { ActivityProduct } from '#protocol/replies/events.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { RewardPicture } from '#ui/art/rewards.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './activity.module.css';
import { ActivityPage, CoinLabel } from './activity-page.tsx';
import { celebrate } from './claim-reward.tsx';
import { CHILDREN, type ExchangeDress, MOTHER } from './dresses.ts';
import { stockOf } from './tasks.ts';

/**
 * Sent along with the page number, so that one reply can hold the products of a shop up to this
 * size.
 */
const WHOLE_SHOP = 999;

/**
 * A quantity of 5 gives the name with x5 after it; 1 gives the bare name.
 */
const nameOf = ({ propsName, quantity }: ActivityProduct) => (quantity > 1 ? `${propsName}x${quantity}` : propsName);
const pictureOf = ({ icon, productType }: ActivityProduct) => ComSystemFun.getRewardSkinByPrizeType(icon, productType);

/** The shop of an exchange activity, opened with the activity's id. */
abstract class UIComSignShop extends Screen<Id> {
  protected abstract readonly dress: ExchangeDress;
  /**
   * Undefined until the balance has been read; the label is then blank, while a balance of 0 is
   * shown as 0.
   */
  @observable private coins: ReplyOf<'reqGoldNum'> | undefined;
  private readonly products = new AdaptionList(this, {
    load: (page) => DWorkSignInfo.reqShopData(page, WHOLE_SHOP, this.data),
    rows: ({ list }) => list,
    next: whole,
  });

  private readonly buy = settling(DWorkSignInfo.reqExchange, {
    readAgain: () => {
      this.products.reload();
      return this.askBalance();
    },
  });

  override onLoadCompleted(): void {
    this.coins = undefined;
    this.products.reload();
    void this.askBalance();
  }

  /**
   * Keeps the old balance on failure. The reply is returned because readAgain hands it on to
   * settling().
   */
  private async askBalance() {
    const reply = await DWorkSignInfo.reqGoldNum(this.data);
    if (reply.ok) this.coins = reply.data;
    return reply;
  }

  private offer(product: ActivityProduct): void {
    const { goldName } = this.dress;
    const tip = `您确认花费${product.price}${goldName}兑换【${nameOf(product)}】吗?`;
    // Just enough will do: a price of 30 passes with 30 coins and is turned away with 29. An
    // unread balance passes here and is stopped in exchange().
    if (this.coins && this.coins.surplus < product.price) uicenter.createWaitBox(`${goldName}不足`);
    else uicenter.show('UISystemMessage', UILayer.sceneTop, { data: { tip, okCall: () => this.exchange(product) } });
  }

  private async exchange(product: ActivityProduct): Promise<void> {
    const { coins } = this;
    if (!coins) return;
    const reply = await this.busy(this.buy(coins.exchangeCoinId, product.productId));
    if (!reply.ok) return;
    celebrate({ rewardImg: pictureOf(product), rewardName: nameOf(product) });
    // Worked out here without another request: 100 coins less a price of 30 leave 70.
    const surplus = coins.surplus - product.price;
    this.coins = { ...coins, surplus };
    // The row's count and soldOut come from the product, so the list gets a copy with one more
    // exchange.
    this.products.replace(product, { ...product, exchangeQuantity: product.exchangeQuantity + 1 });
    if (surplus === 0) void this.askBalance();
    // ExchangeHost takes a balance other than 0 as it stands; 0 makes it ask the server.
    Dispatcher.dispatch(SIGN_EVENT.SIGN_GOLD_REFRESH, surplus);
  }

  private renderProduct(product: ActivityProduct) {
    const { soldOut, count } = stockOf(product);
    const picture = <RewardPicture class={css.picture} skin={pictureOf(product)} />;
    return (
      <Row
        card
        name="shop_item"
        class={css.panel}
        leading={picture}
        title={nameOf(product)}
        detail={`兑换次数:${count}`}
      >
        <Button
          name="btn_exchange"
          class={css.action}
          small
          icon={this.dress.icon}
          disabled={soldOut}
          onTap={() => this.offer(product)}
        >
          {product.price}
        </Button>
      </Row>
    );
  }

  render() {
    const { dress } = this;
    const balance = (
      <div class={css.balance}>
        <CoinLabel dress={dress}>{`我的${dress.goldName}：${this.coins?.surplus ?? ''}`}</CoinLabel>
      </div>
    );
    return (
      <ActivityPage dress={dress} title={`${dress.goldName}商店`} header={balance} bare>
        <PagedList list={this.products} empty="暂无可兑换的礼物" needBottom={false}>
          {(product) => this.renderProduct(product)}
        </PagedList>
      </ActivityPage>
    );
  }
}

export class UIChildrenSignShop extends UIComSignShop {
  protected readonly dress = CHILDREN;
}

export class UIMotherSignShop extends UIComSignShop {
  protected readonly dress = MOTHER;
}
