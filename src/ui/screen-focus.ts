import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';

/** Toasts and effects are neither, and leave the focus where it is. */
const PAGE_OR_DIALOG = '[data-opaque], [role="dialog"]';

function isFrontmost(frame: Element): boolean {
  for (let above = frame.nextElementSibling; above; above = above.nextElementSibling) {
    if (above.querySelector(PAGE_OR_DIALOG)) return false;
  }
  return frame.querySelector(PAGE_OR_DIALOG) !== null;
}

/** Moves the focus into a screen as it opens, and back to where it was when the screen has closed. */
export function useScreenFocus(frame: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const before = document.activeElement;
    const element = frame.current;
    if (!element || element.contains(before) || !isFrontmost(element)) return;
    element.focus({ preventScroll: true });
    return () =>
      queueMicrotask(() => {
        const isLost = document.activeElement === document.body;
        if (isLost && before instanceof HTMLElement) before.focus({ preventScroll: true });
      });
  }, []);
}
