import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { type Option, Tabs } from '#ui/kit/choice.tsx';
import { cx } from '#ui/kit/classes.ts';
import css from './education.module.css';

export const NIGHT = css.night;

/** A game's emblem on a plate against which both its colours show. */
export function GamePlate({ kind, size }: { kind: PlayableKind; size: number }) {
  return <Emblem kind={kind} size={size} class={css.plate} />;
}

interface GoldTabsProps<Value> {
  options: readonly Option<Value>[];
  value: Value | undefined;
  onChange: (value: Value) => unknown;
  name?: string;
  class?: string;
}

/** Tabs for a teal ground. */
export function GoldTabs<Value>(props: GoldTabsProps<Value>) {
  return <Tabs {...props} variant="pills" class={cx(css.tabs, props.class)} />;
}
