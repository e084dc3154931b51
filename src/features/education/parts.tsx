import { useRef } from 'preact/hooks';
import type { PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { type Option, Tabs } from '#ui/kit/choice.tsx';
import { useDragScroll } from '#ui/widgets/drag.ts';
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
}

/** Tabs for a teal ground. A row that is too long scrolls. */
export function GoldTabs<Value>(props: GoldTabsProps<Value>) {
  const row = useRef<HTMLDivElement>(null);
  useDragScroll(row);
  return (
    <div ref={row} class={css.tabRow}>
      <Tabs {...props} variant="pills" class={css.tabs} />
    </div>
  );
}
