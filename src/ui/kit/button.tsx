import type { LucideIcon } from 'lucide-preact';
import type { ComponentChildren, CSSProperties } from 'preact';
import { memo } from '#engine/memo.ts';
import { Badge } from './badge.tsx';
import css from './button.module.css';
import { cx } from './classes.ts';
import { quickTap } from './quick-tap.ts';

export interface TapProps {
  name?: string;
  onTap?: () => unknown;
  disabled?: boolean;
  /** For a control whose look is a picture. */
  label?: string;
  /** For one of several choices, or a toggle. */
  selected?: boolean;
  /** For the keys of a game, which lie on nothing that scrolls: every finger acts for itself, and as it lifts. */
  quick?: boolean;
  class?: string;
  style?: CSSProperties;
  children?: ComponentChildren;
}

/** A button without a look of its own. */
export function Tap({ name, onTap, label, selected, quick, class: className, ...rest }: TapProps) {
  return (
    <button
      type="button"
      class={cx(css.tap, quick && css.quick, className)}
      data-name={name}
      aria-label={label}
      aria-pressed={selected}
      onClick={(event) => {
        event.stopPropagation();
        onTap?.();
      }}
      {...(quick && quickTap(onTap))}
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
