import { Coins, Gem, Plus } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import css from './badge.module.css';
import { cx } from './classes.ts';

/** An unread count, or a dot for true; nothing for 0 or false. `corner` pins it to its positioned parent. */
export function Badge({ value, corner, name }: { value?: number | boolean; corner?: boolean; name?: string }) {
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

const CURRENCIES = { gold: { Icon: Coins, label: '金币' }, ingot: { Icon: Gem, label: '元宝' } };

interface CurrencyChipProps {
  currency: keyof typeof CURRENCIES;
  amount: number | string;
  name?: string;
  /** Makes it a button that leads to more. */
  onTap?: () => unknown;
}

export function CurrencyChip({ currency, amount, name, onTap }: CurrencyChipProps) {
  const { Icon, label } = CURRENCIES[currency];
  const Chip = onTap ? 'button' : 'span';
  return (
    <Chip class={css.currency} data-name={name} onClick={onTap}>
      <Icon size={28} aria-label={label} />
      {amount}
      {onTap && <Plus size={22} aria-hidden />}
    </Chip>
  );
}

/** A place in a ranking, from 1: the first three get a medal. */
export function Medal({ place }: { place: number | string }) {
  return (
    <span class={css.place} data-medal={typeof place === 'number' && place >= 1 && place <= 3 ? place : undefined}>
      {place}
    </span>
  );
}
