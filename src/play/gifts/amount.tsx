/*
 * Supplies the price line and the quantity counter for buying dialogs. Neither holds state: they
 * show the numbers passed in, and the counter reports the taps to its owner, which works out the
 * new count.
 */
import { Minus, Plus } from 'lucide-preact';
import { CURRENCIES } from '#ui/kit/badge.tsx';
import { Button, IconButton } from '#ui/kit/button.tsx';
import css from './gifts.module.css';

interface PriceLineProps {
  caption: string;
  name: string;
  currency: keyof typeof CURRENCIES;
  /** None while it is not known. */
  amount: number | undefined;
}

/**
 * `??` keeps a price of 0 visible as 0; only a missing amount becomes "--".
 */
export function PriceLine({ caption, name, currency, amount }: PriceLineProps) {
  const { Icon, label } = CURRENCIES[currency];
  return (
    <div class={css.priceLine}>
      {caption}
      <b class={css.price} data-name={name}>
        <Icon size={32} aria-label={label} />
        {amount ?? '--'}
      </b>
    </div>
  );
}

interface CounterProps {
  count: number;
  byTen: boolean;
  /**
   * Receives the step, -1, 1 or 10, and not the new count. The counter sets no limits, so the
   * owner has to keep the count in range.
   */
  onChange: (delta: number) => unknown;
}

/** How many of a thing to buy. */
export function Counter({ count, byTen, onChange }: CounterProps) {
  return (
    <div class={css.counter}>
      <IconButton name="btn_decrease" icon={Minus} size={32} label="减少" onTap={() => onChange(-1)} />
      <output data-name="label_count">{count}</output>
      <IconButton name="btn_plus" icon={Plus} size={32} label="增加" onTap={() => onChange(1)} />
      {byTen && (
        <Button name="btn_add_10" variant="secondary" small onTap={() => onChange(10)}>
          +10
        </Button>
      )}
    </div>
  );
}
