import { ChevronRight, type LucideIcon } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { Tap } from './button.tsx';
import { cx } from './classes.ts';
import css from './layout.module.css';

interface BoxProps {
  name?: string;
  class?: string;
  children?: ComponentChildren;
}

interface FlexProps extends BoxProps {
  gap?: number;
  align?: 'start' | 'center' | 'end' | 'stretch' | 'baseline';
  justify?: 'start' | 'center' | 'end' | 'space-between' | 'space-around';
  /** Takes the free room of its own container. */
  grow?: boolean;
  wrap?: boolean;
}

function flex(base: string | undefined, { name, gap, align, justify, grow, wrap, ...box }: FlexProps) {
  return (
    <div
      class={cx(base, grow && css.grow, wrap && css.wrap, box.class)}
      style={{ gap: gap === undefined ? undefined : `${gap}px`, alignItems: align, justifyContent: justify }}
      data-name={name}
    >
      {box.children}
    </div>
  );
}

export function Column(props: FlexProps) {
  return flex(css.column, props);
}

export function Line(props: FlexProps) {
  return flex(css.line, props);
}

interface CardProps extends BoxProps {
  title?: ComponentChildren;
  /** No padding: for a card of rows. */
  flush?: boolean;
}

export function Card({ name, title, flush, class: className, children }: CardProps) {
  return (
    <div class={cx(css.card, flush && css.flush, className)} data-name={name}>
      {title && <h2 class={css.cardTitle}>{title}</h2>}
      {children}
    </div>
  );
}

export interface RowProps extends BoxProps {
  icon?: LucideIcon;
  /** An avatar, a medal. */
  leading?: ComponentChildren;
  title: ComponentChildren;
  detail?: ComponentChildren;
  /** Quiet text at the right end. Controls go in the children, which must not be buttons if the row is one. */
  value?: ComponentChildren;
  onTap?: () => unknown;
  /** A row that can be tapped has an arrow unless this is false. */
  arrow?: boolean;
  /** A card of its own, instead of a line in one. */
  card?: boolean;
}

export function Row({ name, icon: Icon, leading, title, detail, value, onTap, arrow, card, ...box }: RowProps) {
  const className = cx(css.row, card && css.rowCard, box.class);
  const content = (
    <>
      {Icon && <Icon class={css.rowIcon} size={38} strokeWidth={1.8} aria-hidden />}
      {leading}
      <span class={css.rowText}>
        <span class={css.rowTitle}>{title}</span>
        {detail && <span class={css.rowDetail}>{detail}</span>}
      </span>
      {value !== undefined && <span class={css.rowValue}>{value}</span>}
      {box.children}
      {(arrow ?? onTap) && <ChevronRight class={css.arrow} size={32} aria-hidden />}
    </>
  );
  return onTap ? (
    <Tap name={name} class={className} onTap={onTap}>
      {content}
    </Tap>
  ) : (
    <div class={className} data-name={name}>
      {content}
    </div>
  );
}

interface TextProps extends BoxProps {
  size?: 's' | 'l' | 'xl';
  tone?: 'soft' | 'cinnabar' | 'teal' | 'gold';
  bold?: boolean;
  brush?: boolean;
  center?: boolean;
  /** One line, cut with an ellipsis. */
  clip?: boolean;
}

export function Text({ name, size, tone, bold, brush, center, clip, class: className, children }: TextProps) {
  const marks = [bold && css.bold, brush && css.brush, center && css.center, clip && css.clip];
  return (
    <span class={cx(css.text, size && css[size], tone && css[tone], ...marks, className)} data-name={name}>
      {children}
    </span>
  );
}
