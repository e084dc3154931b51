import { useLayoutEffect, useRef } from 'preact/hooks';
import { IconButton } from '#ui/kit/button.tsx';
import { useDragScroll } from '#ui/widgets/drag.ts';
import css from './mall.module.css';
import type { PageType, Tab } from './tabs.ts';

/** How many tabs fit; the style sheet has it too. */
const IN_VIEW = 4;

/** The first tab in view after a choice: one at the edge, or beyond, brings its neighbour along. */
export function firstInView(first: number, chosen: number, count: number): number {
  if (chosen < first) return chosen;
  if (chosen === first) return Math.max(0, first - 1);
  return chosen < first + IN_VIEW - 1 ? first : Math.min(chosen + 2 - IN_VIEW, count - IN_VIEW);
}

function BtnItem({ tab, selected, onTap }: { tab: Tab; selected: boolean; onTap: () => unknown }) {
  return (
    <IconButton
      name={`tab_${tab.key}`}
      icon={tab.icon}
      size={40}
      label={tab.caption ?? tab.title}
      captioned
      selected={selected}
      onTap={onTap}
    />
  );
}

interface TabRowProps {
  tabs: readonly Tab[];
  chosen: PageType;
  onChoose: (tab: Tab) => unknown;
}

export function TabRow({ tabs, chosen, onChoose }: TabRowProps) {
  const row = useRef<HTMLElement>(null);
  useDragScroll(row);
  useLayoutEffect(() => {
    if (!row.current) return;
    const { scrollLeft, clientWidth } = row.current;
    const width = clientWidth / IN_VIEW || 1;
    const index = tabs.findIndex(({ type }) => type === chosen);
    row.current.scrollTo({ left: firstInView(Math.round(scrollLeft / width), index, tabs.length) * width });
  }, [chosen]);
  return (
    <nav ref={row} class={css.tabs} aria-label="商品分类">
      {tabs.map((tab) => (
        <BtnItem key={tab.key} tab={tab} selected={tab.type === chosen} onTap={() => onChoose(tab)} />
      ))}
    </nav>
  );
}
