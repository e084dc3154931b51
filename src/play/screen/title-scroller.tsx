import { useLayoutEffect, useRef } from 'preact/hooks';
import { memo } from '#engine/memo.ts';
import { useOwner } from '#engine/view.tsx';
import css from './layout.module.css';

/** All that the header's two buttons leave. */
const MAX_WIDTH = 540;
const GAP = 20;
/** Design units a second. */
const SPEED = 50;

/** A title that crosses its window again and again when it is too wide to stand still. */
export const TitleScroller = memo(({ text, room = MAX_WIDTH }: { text: string; room?: number }) => {
  const owner = useOwner();
  const moving = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const label = moving.current;
    const width = label?.offsetWidth ?? 0;
    if (!label || width <= room) return;
    const cross = (from: number) =>
      owner.tween({
        from,
        to: -width,
        duration: (1000 * (from + width)) / SPEED,
        onUpdate: (x) => (label.style.translate = `${x}px`),
        onComplete: () => cross(room + GAP),
      });
    cross(0);
    return () => {
      owner.release();
      label.style.translate = '';
    };
  }, [text, room]);
  return (
    <h1 class={css.title} style={{ maxWidth: `${room}px` }} data-name="label_title">
      <span ref={moving}>{text}</span>
    </h1>
  );
});
