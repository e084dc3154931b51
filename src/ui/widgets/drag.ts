/*
 * Turns pointer events into a start, a run of offsets and an end, for one press at a time.
 * `useDrag` does the tracking and keeps a drag from also counting as a click; `useDragScroll`
 * builds on it to move a scrolling element. The press begins on the element, but its moves and its
 * end are heard on the window.
 */
import type { RefObject } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { type Point, stage } from '#engine/stage.ts';

export interface DragHandlers {
  /** Return false to leave this press alone. */
  start?: (press: PointerEvent) => unknown;
  /** Offsets from the press, in design units. */
  move: (offset: Point) => void;
  end?: (offset: Point, cancelled: boolean) => void;
  /** A press that moves this far is no longer a tap on what lies under it. */
  tapDistance?: number;
}

/** Follows one press, by finger or mouse, also outside the element. */
export function useDrag(target: RefObject<HTMLElement | null>, handlers: DragHandlers): void {
  const latest = useRef(handlers);
  // The listeners are attached once, so they read the handlers of the latest render through this
  // ref.
  latest.current = handlers;
  useLayoutEffect(() => {
    const element = target.current;
    if (!element) return;
    let press: { id: number; from: Point; offset: Point } | undefined;
    let dragged = false;
    const down = (event: PointerEvent) => {
      // A second finger is ignored while one is down, and so are mouse buttons other than the main
      // one.
      if (press || event.button > 0) return;
      dragged = false;
      if (latest.current.start?.(event) !== false)
        press = { id: event.pointerId, from: stage.toLocal(event), offset: { x: 0, y: 0 } };
    };
    const move = (event: PointerEvent) => {
      if (press?.id !== event.pointerId) return;
      const { x, y } = stage.toLocal(event);
      press.offset = { x: x - press.from.x, y: y - press.from.y };
      // Once set, this stays set even if the pointer comes back, and until the next press, since
      // the click arrives after the release.
      dragged ||= Math.max(Math.abs(press.offset.x), Math.abs(press.offset.y)) >= (latest.current.tapDistance ?? 20);
      latest.current.move(press.offset);
    };
    const up = (event: PointerEvent) => {
      if (press?.id !== event.pointerId) return;
      const { offset } = press;
      press = undefined;
      latest.current.end?.(offset, event.type === 'pointercancel');
    };
    const click = (event: MouseEvent) => {
      // Caught in the capture phase, before the children see it. A click from the keyboard has a
      // `detail` of 0 and passes.
      if (dragged && event.detail > 0) event.stopPropagation();
    };
    const listening = new AbortController();
    const { signal } = listening;
    element.addEventListener('pointerdown', down, { signal });
    element.addEventListener('click', click, { signal, capture: true });
    window.addEventListener('pointermove', move, { signal });
    window.addEventListener('pointerup', up, { signal });
    window.addEventListener('pointercancel', up, { signal });
    return () => listening.abort();
  }, [target]);
}

/** Lets a mouse drag a scrolling element as a finger does. */
export function useDragScroll(target: RefObject<HTMLElement | null>): void {
  const origin = useRef({ left: 0, top: 0 });
  useDrag(target, {
    start: (press) => {
      origin.current = { left: target.current?.scrollLeft ?? 0, top: target.current?.scrollTop ?? 0 };
      return (
        press.pointerType === 'mouse' && !(press.target instanceof Element && press.target.closest('input, textarea'))
      );
    },
    // Offsets count from the press, so they apply to the scroll position saved then: from a top of
    // 200, dragging down 50 scrolls to 150.
    move: ({ x, y }) => target.current?.scrollTo(origin.current.left - x, origin.current.top - y),
  });
}
