/*
 * Small read-only marks for counts, labels, money and rank. Each is drawn from its props alone,
 * and the module shares only the currency table, which supplies both the icon and the spoken name
 * of an amount. Only the currency chip can react to a tap, and then only if it is given a handler.
 */
import { Coins, createLucideIcon, Feather, Gem, Sparkles } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import css from './badge.module.css';
import { cx } from './classes.ts';

/** An unread count, or a dot for true; nothing for 0 or false. `corner` pins it to its positioned parent. */
export function Badge({ value, corner, name }: { value?: number | boolean; corner?: boolean; name?: string }) {
  // From here on the value is true or a number other than 0. True draws an empty dot, 99 is
  // written out, and 100 becomes 99+.
  if (!value) return null;
  return (
    <span class={cx(value === true ? css.dot : css.count, corner && css.corner)} data-name={name ?? 'badge'}>
      {value !== true && (value > 99 ? '99+' : value)}
    </span>
  );
}

interface TagProps {
  tone?: 'teal' | 'gold' | 'cinnabar' | 'muted';
  name?: string;
  children: ComponentChildren;
}

export function Tag({ tone = 'teal', name, children }: TagProps) {
  return (
    <span class={cx(css.tag, css[tone])} data-name={name}>
      {children}
    </span>
  );
}

/**
 * Drawn as two strokes, the hull and the arc above it, and built by lucide's own factory so that
 * it takes the same props as the library icons beside it.
 */
const Ingot = createLucideIcon('ingot', [
  ['path', { d: 'M2 9c3 2 6 3 10 3s7-1 10-3c-1 7-4 10-10 10S3 16 2 9z', key: 'boat' }],
  ['path', { d: 'M7.5 11a4.5 5.5 0 0 1 9 0', key: 'crown' }],
]);

/**
 * The keys are also the type of the chip's `currency`, so a currency added here is accepted there
 * at once.
 */
export const CURRENCIES = {
  gold: { Icon: Coins, label: '金币' },
  ingot: { Icon: Ingot, label: '元宝' },
  diamond: { Icon: Gem, label: '钻石' },
  feather: { Icon: Feather, label: '羽毛' },
  points: { Icon: Sparkles, label: '积分' },
};

interface CurrencyChipProps {
  currency: keyof typeof CURRENCIES;
  amount: number | string;
  name?: string;
  /** Makes it a button that leads to more. */
  onTap?: () => unknown;
}

export function CurrencyChip({ currency, amount, name, onTap }: CurrencyChipProps) {
  const { Icon, label } = CURRENCIES[currency];
  // Without a handler it stays a plain span, so nothing that does nothing is offered as a button.
  const Chip = onTap ? 'button' : 'span';
  return (
    <Chip class={css.currency} data-name={name} onClick={onTap}>
      <Icon size={28} aria-label={label} />
      {amount}
    </Chip>
  );
}

/** A place in a ranking, from 1: the first three get a medal. */
export function Medal({ place }: { place: number | string }) {
  // Only numbers earn a medal: 3 gets one, while 4 or the text '3' leaves the attribute off and
  // shows just the place.
  return (
    <span class={css.place} data-medal={typeof place === 'number' && place >= 1 && place <= 3 ? place : undefined}>
      {place}
    </span>
  );
}
