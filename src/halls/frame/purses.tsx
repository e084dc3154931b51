/*
 * Shows the player's three balances as chips and reports which one was tapped. One table ties each
 * chip's name, currency, DUser field and control together, and the control type is derived from
 * it, so a new currency starts with a new row there.
 */
import { FString, textWidth } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { cx } from '#ui/kit/classes.ts';
import css from './purses.module.css';

const PURSES = [
  { name: 'box_coin', currency: 'gold', field: 'goldCoin', control: 'coin' },
  { name: 'box_gem', currency: 'ingot', field: 'gem', control: 'yuanbao' },
  { name: 'box_diamond', currency: 'diamond', field: 'diamondNum', control: 'diamond' },
] as const;
/** Longer balances would leave the player's number beside them no room. */
const ROOMY = 14;

export type PurseControl = (typeof PURSES)[number]['control'];

/** The player's balances, at the end of a hall's first line. */
export function Purses({ onTap }: { onTap: (control: PurseControl) => void }) {
  // Formatted ahead of the chips because the width of all amounts together decides the tight
  // class; a total of exactly 14 still counts as roomy. The chips pick their amount by index.
  const amounts = PURSES.map(({ field }) => FString.moneyTransStr(DUser[field]));
  return (
    <div class={cx(css.purses, textWidth(amounts.join('')) > ROOMY && css.tight)}>
      {PURSES.map(({ name, currency, control }, index) => (
        <CurrencyChip
          key={name}
          name={name}
          currency={currency}
          amount={amounts[index] ?? ''}
          onTap={() => onTap(control)}
        />
      ))}
    </div>
  );
}
