import type { RefObject } from 'preact';
import { useLayoutEffect, useState } from 'preact/hooks';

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
  // Read before the screen is in the page, where it hides the control that opened it.
  const [before] = useState(() => document.activeElement);
  useLayoutEffect(() => {
    const element = frame.current;
    if (!element || element.contains(document.activeElement) || !isFrontmost(element)) return;
    element.focus({ preventScroll: true });
    return () =>
      queueMicrotask(() => {
        if (document.activeElement !== document.body || !(before instanceof HTMLElement)) return;
        // Until the page has been laid out again, the screen below still counts as hidden and refuses the focus.
        document.body.getBoundingClientRect();
        before.focus({ preventScroll: true });
      });
  }, []);
}
