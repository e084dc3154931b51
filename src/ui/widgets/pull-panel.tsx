/*
 * Wraps content in a scrolling panel and reports when it is pulled far enough past its top or its
 * end. Mouse drags, touches and wheel turns take separate ways in, but all are turned into an
 * overshoot, which is compared with one threshold. Drags also shift the content a little until
 * they are let go; the wheel does not. `onPull` can be called many times in one gesture, so the
 * receiver has to ignore repeats, as `PulledList` does with its pause.
 */
import type { ComponentChildren } from 'preact';
import { useRef, useState } from 'preact/hooks';
import { clamp } from '#core/util/clamp.ts';
import { stage } from '#engine/stage.ts';
import { useDrag } from './drag.ts';
import css from './pull-panel.module.css';

const PULL_DISTANCE = 100;
/** How much of an overshoot the content follows, and how far at most. */
const GIVE = 0.5;
const MAX_GIVE = 90;

/** `newest` is the top. */
export type PullEnd = 'newest' | 'older';

interface PullPanelProps {
  name?: string;
  onPull: (end: PullEnd) => void;
  children: ComponentChildren;
}

/** A scrolling panel that can be pulled past either end, by finger, mouse or wheel. */
export function PullPanel({ name, onPull, children }: PullPanelProps) {
  const panel = useRef<HTMLDivElement>(null);
  // Kept in a ref, since changes to it need no redraw: `top` is the scroll position when a drag
  // began, `y` where the finger came down, `rolled` the wheel's overshoot so far.
  const gesture = useRef({ top: 0, y: 0, rolled: 0 }).current;
  const [give, setGive] = useState(0);

  const scrollTop = () => panel.current?.scrollTop ?? 0;
  // Negative above the top, positive below the end, 0 between. With a content of 1000 in a panel
  // of 400 the end is at 600, so 750 gives 150 and -30 stays -30.
  const overshoot = (top: number) => {
    const { scrollHeight = 0, clientHeight = 0 } = panel.current ?? {};
    return top < 0 ? top : Math.max(0, top - (scrollHeight - clientHeight));
  };
  const report = (past: number) => Math.abs(past) > PULL_DISTANCE && onPull(past < 0 ? 'newest' : 'older');
  // A drag of 120 down from the top gives -120: the content moves 60 and `newest` is reported.
  const dragBy = (distance: number) => {
    const past = overshoot(gesture.top - distance);
    setGive(clamp(-past * GIVE, -MAX_GIVE, MAX_GIVE));
    report(past);
  };
  const letGo = () => setGive(0);

  useDrag(panel, {
    // The position is noted for touches too, because `onTouchStart` records only `y`.
    start: ({ pointerType }) => {
      gesture.top = scrollTop();
      return pointerType === 'mouse';
    },
    move: ({ y }) => {
      panel.current?.scrollTo(0, gesture.top - y);
      dragBy(y);
    },
    end: letGo,
  });

  // A finger's pointer events stop once the browser scrolls; its touch events go on.
  const fingerY = ({ touches: [touch] }: TouchEvent) => (touch ? stage.toLocal(touch).y : gesture.y);
  const roll = ({ deltaY }: WheelEvent) => {
    const past = overshoot(scrollTop() + deltaY);
    // Small turns add up: three of -40 at the top make -120 and report. A turn that stays within
    // the content sets the sum back to 0.
    gesture.rolled = past && gesture.rolled + past;
    report(gesture.rolled);
  };

  return (
    <div
      ref={panel}
      class={css.panel}
      data-name={name}
      onTouchStart={(event) => (gesture.y = fingerY(event))}
      onTouchMove={(event) => dragBy(fingerY(event) - gesture.y)}
      onTouchEnd={letGo}
      onTouchCancel={letGo}
      onWheel={roll}
    >
      <div class={css.clip}>
        <div class={css.pulled} style={{ translate: `0 ${give}px`, transitionDuration: give ? '0s' : undefined }}>
          <p class={css.above}>下拉刷新</p>
          {children}
        </div>
      </div>
    </div>
  );
}
