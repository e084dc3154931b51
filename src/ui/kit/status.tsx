import type { ComponentChildren } from 'preact';
import { useState } from 'preact/hooks';
import { clamp } from '#core/util/clamp.ts';
import { uncaught } from '../uncaught.ts';
import { Button } from './button.tsx';
import { cx } from './classes.ts';
import css from './status.module.css';

/** A black and a white stone circling each other. */
export function Spinner({ size = 56 }: { size?: number }) {
  return (
    <svg class={css.spinner} width={size} height={size} viewBox="-24 -24 48 48" role="img" aria-label="加载中">
      <circle r="15" fill="none" stroke="var(--gold)" stroke-width="1.5" opacity="0.6" />
      <circle cx="-14" r="8.5" fill="#20292a" stroke="var(--gold)" />
      <circle cx="14" r="8.5" fill="#fffdf8" stroke="var(--gold)" />
    </svg>
  );
}

/** `value` runs from 0 to 1. */
export function Progress({ value, name, class: className }: { value: number; name?: string; class?: string }) {
  const percent = Math.floor(100 * clamp(value, 0, 1));
  return (
    <div
      class={cx(css.progress, className)}
      role="progressbar"
      aria-label="进度"
      aria-valuenow={percent}
      data-name={name}
    >
      <div style={{ width: `${percent}%` }} />
    </div>
  );
}

/** An uncaught error may have ended the code that it waits for, so after one it no longer promises anything. */
export function Loading({ children = '加载中…' }: { children?: ComponentChildren }) {
  const [uncaughtBefore] = useState(uncaught.count);
  if (uncaught.count > uncaughtBefore) return <Failed />;
  return (
    <div class={css.state} data-name="state_loading">
      <Spinner size={72} />
      {children}
    </div>
  );
}

/** Hills over still water, under a sun or a rain cloud. */
function Landscape({ rain }: { rain?: boolean }) {
  return (
    <svg width="280" height="180" viewBox="0 0 140 90" fill="none" stroke-linecap="round" aria-hidden="true">
      {rain ? (
        <path
          d="M88 26a7 7 0 0 1 2-14 10 10 0 0 1 19 1 6.5 6.5 0 0 1 0 13zM92 31l-2 5M100 31l-2 5M108 31l-2 5"
          stroke="var(--gold)"
          stroke-width="1.6"
        />
      ) : (
        <circle cx="100" cy="22" r="11" fill="var(--gold)" opacity="0.8" />
      )}
      <path d="M52 64c14-8 20-26 30-26s18 20 46 26z" fill="#8fb5ad" opacity="0.5" />
      <path d="M10 64c18-8 26-42 39-42s20 34 44 42z" fill="#5d948d" opacity="0.7" />
      <path d="M24 72h40m10 0h34M44 80h22m8 0h16" stroke="#5d948d" stroke-width="1.6" opacity="0.7" />
    </svg>
  );
}

export function Empty({
  name = 'state_empty',
  children = '暂无数据',
}: {
  name?: string;
  children?: ComponentChildren;
}) {
  return (
    <div class={css.state} data-name={name}>
      <Landscape />
      {children}
    </div>
  );
}

export function Failed({ onRetry, children = '加载失败' }: { onRetry?: () => unknown; children?: ComponentChildren }) {
  return (
    <div class={css.state} data-name="state_failed">
      <Landscape rain />
      {children}
      {onRetry && (
        <Button name="btn_retry" variant="secondary" small onTap={onRetry}>
          重试
        </Button>
      )}
    </div>
  );
}

/** Stands in for what a screen is loading. `failure` is the message, or `true` for the usual one. */
export function Pending({ failure, onRetry }: { failure: string | boolean | undefined; onRetry: () => unknown }) {
  if (!failure) return <Loading />;
  return <Failed onRetry={onRetry}>{failure === true ? undefined : failure}</Failed>;
}
