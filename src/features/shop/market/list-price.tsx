/*
 * Renders a product's price for the mall list and the product page, choosing feathers before yuan
 * and adding gold where it is asked for.
 */
import type { MarketPrice } from '#protocol/replies/market.ts';
import { CURRENCIES } from '#ui/kit/badge.tsx';
import { Price } from '../parts.tsx';
import css from './market.module.css';

const Coins = CURRENCIES.gold.Icon;

/** A product's price as it is advertised, with the list price struck through beside an offer. */
export function ListPrice({ of: price, look }: { of: MarketPrice; look?: 'large' }) {
  // A zero or missing value falls through to the next: 50 feathers show as 50; without feathers,
  // an offer of 25 on 30 shows 25 beside a struck-through ¥30.
  const { featherCount, discountPrice, originalPrice = 0, discountGoldCoin } = price;
  return (
    <span class={css.listPrice}>
      <Price name="label_price" feathers={!!featherCount} look={look}>
        {featherCount || discountPrice || originalPrice}
      </Price>
      {!!discountGoldCoin && (
        <span class={css.gold} data-name="box_gold">
          {` + ${discountGoldCoin}`}
          <Coins size={26} aria-label="金币" />
        </span>
      )}
      {!!discountPrice && <s data-name="label_original_price">¥{originalPrice}</s>}
    </span>
  );
}
