/*
 * Shows the exchange mall: a two-column paged list of products under the player's feather and
 * points balances. Opening the screen starts the list and the balance reads, and the header draws
 * from DUser. Tapping a product passes just its code on to the detail screen, which loads the rest
 * itself.
 */
import { ReceiptText } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { followBalances } from '#net/pay/balance.ts';
import { CMall } from '#net/pay/mall.ts';
import { DPointsShopProduct } from '#net/pay/points.ts';
import type { MarketProduct } from '#protocol/replies/market.ts';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { Purses } from '../parts.tsx';
import { ListPrice } from './list-price.tsx';
import css from './market.module.css';

const PAGE_SIZE = 20;

function AmbitusItem({ product }: { product: MarketProduct }) {
  const { productCode, productName, img } = product;
  // Purchase data is not taken from this list; the detail screen asks for variants and stock by
  // this code.
  const open = () => uicenter.show('ProductDetail', UILayer.sceneTop, { data: { productCode } });
  return (
    <Tap name="item_product" class={css.product} onTap={open}>
      <Picture class={css.cover} src={img} />
      <Text bold clip>
        {productName}
      </Text>
      <ListPrice of={product} />
    </Tap>
  );
}

export class UIMallAmbitus extends Screen {
  /**
   * One load asks for a page of 20, and rows picks the products out of the reply, which wraps them
   * in an object.
   */
  private readonly list = new AdaptionList(this, {
    load: (page) => CMall.reqAmbitus(page, PAGE_SIZE),
    rows: (data) => data.list,
  });

  /**
   * The points read is not awaited, so the list does not wait for it. Renewal on return is
   * registered as well, because an order placed on a screen opened from here can spend points.
   */
  override onLoadCompleted(): void {
    this.list.reload();
    followBalances(this);
    void DPointsShopProduct.getUserIntegral();
    this.onReturn(() => DPointsShopProduct.renewIntegral(this));
  }

  render() {
    const openPoints = () => uicenter.show('ScoreList', UILayer.sceneTop);
    const openHistory = () => uicenter.show('ExchangeHistory', UILayer.sceneTop);
    const header = (
      <Purses>
        <CurrencyChip name="label_feather" currency="feather" amount={DUser.feather} />
        <CurrencyChip name="box_integral" currency="points" amount={`${DUser.integral}积分`} onTap={openPoints} />
      </Purses>
    );
    const history = <IconButton name="btn_history" icon={ReceiptText} label="兑换记录" onTap={openHistory} />;
    return (
      <Page title="兑换商城" actions={history} header={header} bare>
        <PagedList list={this.list} columns={2} end={ELoadType.END} empty="暂无商品">
          {(product) => <AmbitusItem product={product} />}
        </PagedList>
      </Page>
    );
  }
}
