/*
 * Presents one product and lets the player pick a variant and a count before ordering. The page
 * needs just the description; the variants and their stock are fetched when the buy button opens
 * the panel. The chosen variant is kept as a code and looked up in the loaded detail, so it exists
 * only while the panel does. Buying checks the choice and the count, closes the panel and passes
 * both to the confirmation screen.
 */
import { Minus, Plus } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { CMall } from '#net/pay/mall.ts';
import { parseJsonObject } from '#protocol/envelope.ts';
import { type MarketSku, type ProductDescription, type ProductDetail, unitYuan } from '#protocol/replies/market.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Sheet } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Pending } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import { PictureColumn } from '#ui/widgets/long-content.tsx';
import { UIProductSlide } from '#ui/widgets/slides.ts';
import { GoodsLine, Price } from '../parts.tsx';
import { withGold } from '../texts.ts';
import { ListPrice } from './list-price.tsx';
import css from './market.module.css';

function SpecsItem({ sku }: { sku: MarketSku }) {
  return <>{sku.spec}</>;
}

export class UIProductDetail extends Screen<{ productCode: string }> {
  /** Null for a product whose description cannot be read. */
  @observable private product: (ProductDescription & { pictures: readonly string[] }) | null | undefined;
  /**
   * Message of the last failed description read; body shows it with a retry while there is no
   * product.
   */
  @observable private failure: string | undefined;
  /** What the variant panel shows while it is open. */
  @observable private detail: ProductDetail | undefined;
  @observable private skuCode = '';
  /**
   * Kept as text because the input field edits it directly; it becomes a number when it is stepped
   * or bought.
   */
  @observable private count = '0';
  private readonly slides = new UIProductSlide(this, { fit: 'cover' });

  override onLoadCompleted(): void {
    this.product = undefined;
    this.detail = undefined;
    this.skuCode = '';
    this.count = '0';
    void this.load();
  }

  private get itemData(): MarketSku | undefined {
    // Clearing detail makes this undefined as well, although skuCode keeps its value. When the
    // panel is opened again, the same variant is found selected if it is still offered.
    return this.detail?.marketProductSpecs?.find(({ skuCode }) => skuCode === this.skuCode);
  }

  /** The first variant stands in until one is chosen. */
  private get shownSku(): MarketSku | undefined {
    return this.itemData ?? this.detail?.marketProductSpecs?.[0];
  }

  private async load(): Promise<void> {
    // Clearing the old message first lets a retry show as pending again.
    this.failure = undefined;
    const reply = await this.own(CMall.reqProductDescription(this.data.productCode));
    this.failure = reply.ok ? undefined : reply.msg;
    if (!reply.ok) return;
    // The description is JSON text inside the reply. If it cannot be read, product becomes null
    // and the page says there is no introduction; if it is readable but has no imgs array, the
    // page appears without pictures.
    const description = parseJsonObject(reply.data.description);
    const pictures = Array.isArray(description?.imgs) ? description.imgs.map(String) : [];
    this.product = description ? { ...reply.data, pictures } : null;
    // The carousel takes the reply's own imgs, while the column further down uses the imgs inside
    // the description. They are separate lists.
    if (description) void this.slides.setImages(reply.data.imgs);
  }

  private async openPanel(): Promise<void> {
    // Asking at each opening brings the current stock; after a failure the panel stays closed.
    const reply = await this.busy(CMall.reqProductDetail(this.data.productCode));
    if (reply.ok) this.detail = reply.data;
  }

  private choose({ skuCode, storeNum }: MarketSku): void {
    this.skuCode = skuCode;
    // A variant out of stock starts at 0, which checkCount then turns down as too few.
    this.count = storeNum ? '1' : '0';
  }

  private checkCount(count: number): boolean {
    // With 5 in stock, 5 passes and 6 is over stock, while 0, 2.5 and text that is not a number
    // get the "at least one" message. With no variant the stock counts as 0.
    const tooFew = !Number.isInteger(count) || count < 1;
    if (!tooFew && count <= (this.shownSku?.storeNum ?? 0)) return true;
    uicenter.createWaitBox(tooFew ? '最少一件商品!' : '已超出库存!');
    return false;
  }

  private step(by: number): void {
    // A cleared field counts as 1, so plus gives 2. The text 0 is not empty and stays 0, so plus
    // gives 1. A refused step leaves the field as it was.
    const count = Number(this.count || 1) + by;
    if (this.checkCount(count)) this.count = String(count);
  }

  private buy({ img, productName: name, shippingAddress, freight = 0 }: ProductDetail): void {
    // Read before detail is cleared below, since the getter finds nothing afterwards.
    const { itemData } = this;
    const count = Number(this.count || 1);
    if (!itemData) uicenter.createWaitBox('请选择规格!');
    // A missing variant stops here before checkCount runs, so the player sees one message and not
    // two.
    if (!itemData || !this.checkCount(count)) return;
    this.detail = undefined;
    const { productCode } = this.data;
    // The count goes on as text, as BuyData declares it, rebuilt from the checked number: a typed
    // 03 arrives as 3.
    const data = { count: String(count), img, name, productCode, shippingAddress, itemData, freight };
    uicenter.show('AmbitusBuyDetail', UILayer.sceneTop, { data });
  }

  private buyButton(name: string, onTap: () => unknown) {
    return (
      <Button name={name} onTap={onTap}>
        {this.product?.featherCount ? '立即兑换' : '立即购买'}
      </Button>
    );
  }

  private panel(detail: ProductDetail) {
    const sku = this.shownSku;
    // The variant objects themselves are the option values. itemData is found in the same array,
    // so the selected option is the identical object.
    const options = (detail.marketProductSpecs ?? []).map((value) => ({
      value,
      label: <SpecsItem sku={value} />,
      name: 'item_spec',
    }));
    return (
      <Sheet
        title="选择规格"
        closeName="box_close"
        onClose={() => (this.detail = undefined)}
        actions={this.buyButton('btn_confirm', () => this.buy(detail))}
      >
        <GoodsLine img={detail.img} title={detail.productName} spec={sku && `库存 ${sku.storeNum} 件`}>
          {sku && (
            <Price name="label_sku_price" feathers={!!sku.featherCount}>
              {withGold(sku.featherCount || unitYuan(sku), sku.discountGoldCoin)}
            </Price>
          )}
        </GoodsLine>
        <RadioGroup
          label="规格"
          columns={3}
          options={options}
          value={this.itemData}
          onChange={(value) => this.choose(value)}
        />
        <Line gap={4}>
          <Text class={css.grow}>购买数量</Text>
          <IconButton name="btn_sub" icon={Minus} size={32} label="减少" onTap={() => this.step(-1)} />
          <Field
            name="input_num"
            class={css.count}
            label="购买数量"
            boxed
            inputMode="numeric"
            maxLength={4}
            value={this.count}
            onInput={(text) => (this.count = text)}
          />
          <IconButton name="btn_add" icon={Plus} size={32} label="增加" onTap={() => this.step(1)} />
        </Line>
      </Sheet>
    );
  }

  private body() {
    const { product, failure } = this;
    // Null has to be tested before the general check: it means loaded but unreadable, while
    // undefined means still loading or failed and offers a retry.
    if (product === null) return <Empty>暂无商品介绍</Empty>;
    if (!product) return <Pending failure={failure} onRetry={() => this.load()} />;
    return (
      <>
        <Carousel of={this.slides} class={css.banner} label="商品图片" />
        <Card class={css.summary}>
          <ListPrice of={product} look="large" />
          <Text name="label_name" size="l" bold>
            {product.productName}
          </Text>
        </Card>
        <PictureColumn name="box_desc" class={css.description} pictures={product.pictures} />
      </>
    );
  }

  render() {
    return (
      <>
        <Page title="商品详情" footer={this.buyButton('btn_buy', () => this.openPanel())}>
          {this.body()}
        </Page>
        {this.detail && this.panel(this.detail)}
      </>
    );
  }
}
