import type { LucideIcon } from 'lucide-preact';
import type { ComponentChildren, CSSProperties, TargetedTouchEvent } from 'preact';
import { memo } from '#engine/memo.ts';
import { Badge } from './badge.tsx';
import css from './button.module.css';
import { cx } from './classes.ts';

export interface TapProps {
  name?: string;
  onTap?: () => unknown;
  disabled?: boolean;
  /** For a control whose look is a picture. */
  label?: string;
  /** For one of several choices, or a toggle. */
  selected?: boolean;
  /** For the keys of a game, which lie on nothing that scrolls: acts as the finger lifts, ahead of the browser's click. */
  quick?: boolean;
  class?: string;
  style?: CSSProperties;
  children?: ComponentChildren;
}

/** False if the finger has slid off the button, or something has come up over it. */
function liftsOn({ currentTarget, changedTouches: [touch] }: TargetedTouchEvent<HTMLButtonElement>): boolean {
  return !!touch && currentTarget.contains(document.elementFromPoint(touch.clientX, touch.clientY));
}

/** A button without a look of its own. */
export function Tap({ name, onTap, label, selected, quick, class: className, ...rest }: TapProps) {
  const onLift = (event: TargetedTouchEvent<HTMLButtonElement>) => {
    if (rest.disabled || !event.cancelable || !liftsOn(event)) return;
    event.preventDefault();
    onTap?.();
  };
  return (
    <button
      type="button"
      class={cx(css.tap, className)}
      data-name={name}
      aria-label={label}
      aria-pressed={selected}
      onClick={(event) => {
        event.stopPropagation();
        onTap?.();
      }}
      onTouchEnd={quick ? onLift : undefined}
      {...rest}
    />
  );
}

export interface ButtonProps extends TapProps {
  /** `primary` is for the one main action; `light` is the outline for teal grounds. */
  variant?: 'primary' | 'secondary' | 'teal' | 'gold' | 'light' | 'link';
  small?: boolean;
  /** As wide as its container. */
  block?: boolean;
  icon?: LucideIcon;
}

export function Button({ variant = 'primary', small, block, icon: Icon, children, ...tap }: ButtonProps) {
  return (
    <Tap {...tap} class={cx(css.button, css[variant], small && css.small, block && css.block, tap.class)}>
      {Icon && <Icon size={small ? 28 : 34} aria-hidden />}
      {children}
    </Tap>
  );
}

export interface IconButtonProps extends Omit<TapProps, 'children'> {
  icon: LucideIcon;
  label: string;
  /** Writes the label under the icon. */
  captioned?: boolean;
  /** A count, or true for a dot. */
  badge?: number | boolean;
  size?: number;
}

const Glyph = memo(({ icon: Icon, size }: { icon: LucideIcon; size: number }) => (
  <Icon size={size} strokeWidth={1.8} aria-hidden />
));

export function IconButton({ icon, label, captioned, badge, size = 44, ...tap }: IconButtonProps) {
  return (
    <Tap {...tap} label={captioned ? undefined : label} class={cx(css.iconButton, tap.class)}>
      <span class={css.icon}>
        <Glyph icon={icon} size={size} />
        <Badge value={badge} corner />
      </span>
      {captioned && label}
    </Tap>
  );
}
