/*
 * Draws the pieces that shop screens share: a price with its sign, the player's purses, a line of
 * goods and a receiver's address. They keep no state and draw what they are passed, except that
 * Purses reads its two balances from DUser. A Price is meant to be nested in a GoodsLine, as the
 * order history does.
 */
import { Feather, MapPin } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import css from './shop.module.css';

interface PriceProps {
  feathers?: boolean;
  /** `plain` takes the colour and size of its line. */
  look?: 'plain' | 'strong' | 'large';
  /**
   * Marks the amount alone, so looking it up by name finds the figure without its sign.
   */
  name?: string;
  children: ComponentChildren;
}

/** An amount behind the sign of what it is paid in. */
export function Price({ feathers, look = 'strong', name, children }: PriceProps) {
  // Without `feathers` the amount is in yuan. The feather icon carries a label because it stands
  // where a readable sign would be.
  return (
    <span class={cx(css.price, css[look])}>
      {feathers ? <Feather size="0.9em" aria-label="羽毛" /> : <small>¥</small>}
      <span data-name={name}>{children}</span>
    </span>
  );
}

/** The player's gold and ingots, and whatever else a screen sells for. */
export function Purses({ children }: { children: ComponentChildren }) {
  return (
    <div class={css.purses}>
      <CurrencyChip name="label_coin" currency="gold" amount={FString.moneyTransStr(DUser.goldCoin)} />
      <CurrencyChip name="label_gem" currency="ingot" amount={FString.moneyTransStr(DUser.gem)} />
      {children}
    </div>
  );
}

/**
 * Both optional texts arrive ready to show: the order history passes the creation time as `spec`
 * and "X3" as `count` for a quantity of 3.
 */
interface GoodsLineProps {
  img: string;
  title: string;
  spec?: string;
  count?: string;
  /** The price. */
  children: ComponentChildren;
}

/**
 * The text column stretches to the height of the picture, so the space between its lines puts the
 * title at the top and the price with the count at the bottom.
 */
export function GoodsLine({ img, title, spec, count, children }: GoodsLineProps) {
  return (
    <Line gap={24} align="stretch">
      <Picture class={css.thumb} src={img} />
      <Column grow gap={4} justify="space-between">
        <Text name="label_product_name" bold clip>
          {title}
        </Text>
        <Text name="label_spec" size="s" tone="soft" clip>
          {spec}
        </Text>
        <Line justify="space-between">
          {children}
          <Text name="label_num" tone="soft" class={css.whole}>
            {count}
          </Text>
        </Line>
      </Column>
    </Line>
  );
}

/**
 * Name and phone may wrap when they don't fit on one line. The pin is decoration and is hidden
 * from screen readers.
 */
export function Receiver({ who, tel, address }: { who: string; tel: string; address: string }) {
  return (
    <Line gap={20} grow>
      <MapPin class={css.pin} size={40} aria-hidden />
      <Column grow gap={4}>
        <Line wrap gap={20}>
          <Text name="label_name" bold class={css.spaced}>
            {who}
          </Text>
          <Text name="label_phone" tone="soft">
            {tel}
          </Text>
        </Line>
        <Text name="label_address" size="s">
          {address}
        </Text>
      </Column>
    </Line>
  );
}
