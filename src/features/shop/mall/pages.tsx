import type { ComponentChildren } from 'preact';
import { gameName, gameOf } from '#core/games.ts';
import type { DiamondPackage, GoldPackage, IngotPackage, PropProduct } from '#protocol/replies/shop.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Empty, Pending } from '#ui/kit/status.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { Carousel } from '#ui/widgets/carousel.tsx';
import type { UIProductSlide } from '#ui/widgets/slides.ts';
import css from './mall.module.css';
import type { Shelf } from './shelf.ts';
import { DIAMONDS, INGOTS, MONEY_OF, type Money } from './tabs.ts';

export function Stocked<Row>({
  of: shelf,
  children,
}: {
  of: Shelf<Row>;
  children: (rows: readonly Row[]) => ComponentChildren;
}) {
  const { rows, failure } = shelf;
  if (rows) return <>{rows.length ? children(rows) : <Empty>暂无商品</Empty>}</>;
  return <Pending failure={failure} onRetry={() => shelf.load()} />;
}

interface PackageProps {
  of: { name: string; pic: string };
  price: number;
  /** Yuan without it. */
  money?: Money;
  bonus?: number;
  onBuy: () => unknown;
}

function PackageCell({ of: { name, pic }, price, money, bonus = 0, onBuy }: PackageProps) {
  return (
    <div class={css.package} data-name="item_package">
      <Picture class={css.heap} src={pic} fit="contain" />
      <Column grow gap={6} align="start">
        <Text size="l" bold clip>
          {name}
        </Text>
        {bonus > 0 && <Tag tone="cinnabar">加赠{bonus}元宝</Tag>}
      </Column>
      <Button name="box_buy" class={css.buy} variant="gold" small onTap={onBuy}>
        {money ? price : `￥${price}`}
        {money && <money.Icon size={28} aria-label={money.label} />}
      </Button>
    </div>
  );
}

interface ItemProps<Row> {
  of: Row;
  onBuy: (row: Row) => unknown;
}

export function GemItem({ of: row, onBuy }: ItemProps<IngotPackage>) {
  return <PackageCell of={row} price={row.price} bonus={row.issueNum} onBuy={() => onBuy(row)} />;
}

export function DiamondItem({ of: row, onBuy }: ItemProps<DiamondPackage>) {
  return <PackageCell of={row} price={row.ingotCount} money={INGOTS} onBuy={() => onBuy(row)} />;
}

export function CoinItem({ of: row, onBuy }: ItemProps<GoldPackage>) {
  return <PackageCell of={row} price={row.diamondCount} money={DIAMONDS} onBuy={() => onBuy(row)} />;
}

function GameTag({ of: { chessType } }: { of: PropProduct }) {
  return gameOf(chessType) ? <Tag name="img_tag">{gameName(chessType)}</Tag> : null;
}

export function Showcase({ slides, chosen }: { slides: UIProductSlide; chosen: PropProduct | undefined }) {
  const count = slides.pages.length;
  const back = () => (slides.current > 0 ? slides.prev(true) : uicenter.createWaitBox('前面没有数据啦~'));
  const on = () => (slides.current < count - 1 ? slides.next(true) : uicenter.createWaitBox('后面没有数据啦~'));
  return (
    <div class={css.showcase}>
      <Tap name="box_left" class={css.arrow} label="上一个" onTap={back}>
        <Animation of={SkeAnimPath.mall_btn_left} loop />
      </Tap>
      <div class={css.stand}>
        <Carousel of={slides} class={css.slides} label="商品" placeholder={<span />} />
        <span class={css.game}>{chosen && <GameTag of={chosen} />}</span>
        <span class={css.counter} data-name="label_num">{`${slides.current + 1}/${count}`}</span>
      </div>
      <Tap name="box_right" class={css.arrow} label="下一个" onTap={on}>
        <Animation of={SkeAnimPath.mall_btn_right} loop />
      </Tap>
    </div>
  );
}

interface GoodsCellProps {
  product: PropProduct;
  selected: boolean;
  onTap: () => unknown;
}

function GoodsCell({ product, selected, onTap }: GoodsCellProps) {
  return (
    <Tap name="item_prop" class={css.cell} selected={selected} onTap={onTap}>
      <Picture class={css.heap} src={product.bigPic} fit="contain" />
      <Text size="s" clip>
        {product.productName}
      </Text>
      {selected && (
        <span class={css.game}>
          <GameTag of={product} />
        </span>
      )}
    </Tap>
  );
}

export function HeaderItem(props: GoodsCellProps) {
  return <GoodsCell {...props} />;
}

export function ToolItem(props: GoodsCellProps) {
  return <GoodsCell {...props} />;
}

export function BuyBox({ product, onBuy }: { product: PropProduct; onBuy: () => unknown }) {
  const money = MONEY_OF[product.buyType];
  const owned = product.buyFlag === 1;
  return (
    <Button name="box_money" icon={owned ? undefined : money?.Icon} disabled={owned} onTap={onBuy}>
      {owned ? <span data-name="img_already_buy">已购买</span> : `${product.price}${money?.label ?? ''} 购买`}
    </Button>
  );
}
