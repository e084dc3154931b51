import type { TargetedPointerEvent } from 'preact';
import { taps } from '#engine/taps.ts';

/** False if the finger has slid off the button, or something has come up over it. */
function liftsOn({ currentTarget, clientX, clientY }: TargetedPointerEvent<HTMLButtonElement>): boolean {
  return currentTarget.contains(document.elementFromPoint(clientX, clientY));
}

/**
 * For the keys and cells of a game, which lie on nothing that scrolls, beside their `onClick`. Each finger acts as it
 * lifts, ahead of the browser's click, which waits, and comes for none of two fingers that overlap.
 */
export function quickTap(onTap: (() => unknown) | undefined) {
  return {
    onPointerDown(event: TargetedPointerEvent<HTMLButtonElement>) {
      const { currentTarget: button, pointerType } = event;
      if (pointerType !== 'mouse') taps.press(event, () => !button.disabled && onTap?.());
    },
    onPointerUp(event: TargetedPointerEvent<HTMLButtonElement>) {
      if (liftsOn(event)) taps.lift(event);
      else taps.cancel(event);
    },
    onPointerCancel: (event: PointerEvent) => taps.cancel(event),
    /** No click follows. */
    onTouchEnd: (event: TouchEvent) => event.cancelable && event.preventDefault(),
  };
}
