import { ChevronLeft } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { ScreenContext } from '../screen-context.ts';
import { IconButton } from './button.tsx';
import { cx } from './classes.ts';
import css from './page.module.css';
import { SCROLLS } from './scrolls.ts';

export interface TitleBarProps {
  title?: ComponentChildren;
  /** Closes the screen unless given; false leaves the arrow out. */
  onBack?: (() => unknown) | false;
  backName?: string;
  /** Stands in place of the back arrow. */
  leading?: ComponentChildren;
  /** The right end of the bar. */
  actions?: ComponentChildren;
}

function TitleBar({ title, onBack, backName = 'btn_back', leading, actions }: TitleBarProps) {
  const screen = useContext(ScreenContext);
  const back = onBack ?? (() => screen?.close());
  return (
    <header class={css.bar}>
      <div class={css.ends}>
        {leading ?? (back && <IconButton name={backName} icon={ChevronLeft} label="返回" onTap={back} />)}
      </div>
      <h1 class={css.title} data-name="label_title">
        {title}
      </h1>
      <div class={cx(css.ends, css.actions)}>{actions}</div>
    </header>
  );
}

export interface PageProps extends TitleBarProps {
  /** `teal` is the deep ground with waves along its foot. */
  tone?: 'paper' | 'teal';
  /** Stays under the title bar while the body scrolls: tabs, a search field. */
  header?: ComponentChildren;
  /** Stays at the foot. */
  footer?: ComponentChildren;
  /** The body is a bare flex column that does not scroll: for a list or board that fills it. */
  bare?: boolean;
  class?: string;
  /** A class for the body. */
  bodyClass?: string;
  children?: ComponentChildren;
}

/** A full screen, clear of the notch. It has a title bar when it has a `title`. */
export function Page({
  tone = 'paper',
  header,
  footer,
  bare,
  class: className,
  bodyClass,
  children,
  ...bar
}: PageProps) {
  return (
    <div class={cx(css.page, css[tone], className)} data-opaque>
      <div class={cx(css.head, bar.title !== undefined && css.titled)}>
        {bar.title !== undefined && <TitleBar {...bar} />}
      </div>
      {header}
      <div class={cx(bare ? css.bare : css.body, bodyClass)} {...(!bare && SCROLLS)}>
        {children}
      </div>
      {footer && <footer class={css.footer}>{footer}</footer>}
    </div>
  );
}
