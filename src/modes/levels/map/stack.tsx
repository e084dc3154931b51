import { useLayoutEffect, useRef } from 'preact/hooks';
import { wholeLevel } from '#protocol/level-code.ts';
import type { DEndgameLevel } from '#protocol/replies/levels.ts';
import { useDragScroll } from '#ui/widgets/drag.ts';
import css from './map.module.css';
import type { DEndgameArrInfo, DEndgameComData, MapScreen } from './model.ts';
import { pageData, UIComEndgameLevelArr } from './page.tsx';

const END_MARGIN = 200;

/** What a scrolling map shows. Each new one is scrolled to anew. */
export interface Stack {
  /** From the lowest. */
  pages: readonly DEndgameArrInfo[];
  /** The level to bring into view, counted from 0 along these pages. */
  focus: number;
}

/** All the levels of a chapter, with the current one in view; without one, the end. */
export function wholeChapter(code: string, levels: DEndgameLevel, { levelPosArr }: DEndgameComData): Stack {
  const count = levels.smallPoints?.length ?? 0;
  const current = wholeLevel(levels.currentPoint);
  return {
    pages: Array.from({ length: Math.ceil(count / levelPosArr.length) }, (_, pass) => pageData(code, pass, levels)),
    focus: current > 0 ? current - 1 : count,
  };
}

interface PageStackProps {
  map: MapScreen;
  stack: Stack;
  sceneData: DEndgameComData;
  /** How far above the foot of the stage the level in view stands. */
  margin?: number;
  /** The panel was let go near its top (1) or its foot (-1). */
  onRelease?: (end: 1 | -1) => unknown;
}

/** Pages in a panel that scrolls from its foot, so that its `scrollTop` is 0 there and negative above. */
export function PageStack({ map, stack, sceneData, margin, onRelease }: PageStackProps) {
  const panel = useRef<HTMLDivElement>(null);
  useDragScroll(panel);
  useLayoutEffect(() => {
    const { levelPosArr, bigPointBgH } = sceneData;
    const place = levelPosArr[stack.focus % levelPosArr.length];
    const height = Math.floor(stack.focus / levelPosArr.length) * bigPointBgH + (place?.bottom ?? 0);
    panel.current?.scrollTo(0, (margin ?? 0.15 * bigPointBgH) - height);
  }, [stack]);

  function release(): void {
    if (!panel.current) return;
    const { scrollTop, scrollHeight, clientHeight } = panel.current;
    if (scrollHeight - clientHeight + scrollTop < END_MARGIN) onRelease?.(1);
    else if (-scrollTop <= END_MARGIN) onRelease?.(-1);
  }

  return (
    <div
      ref={panel}
      class={css.stack}
      data-name="panel_data"
      onTouchEnd={release}
      onPointerUp={({ pointerType }) => pointerType === 'mouse' && release()}
    >
      {stack.pages.map((page) => (
        <UIComEndgameLevelArr key={page.pass} map={map} endgameData={page} sceneData={sceneData} />
      ))}
    </div>
  );
}
