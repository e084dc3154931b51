import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';

/** Toasts and effects are neither, and leave the focus where it is. */
const PAGE_OR_DIALOG = '[data-opaque], [role="dialog"]';

/** By a screen's frame. */
const lastFocused = new WeakMap<Element, HTMLElement>();

function frontmost(layers: Element): Element | undefined {
  return [...layers.children].findLast((frame) => frame.querySelector(PAGE_OR_DIALOG));
}

function returnFocus(layers: Element): void {
  const frame = frontmost(layers);
  if (!frame || document.activeElement !== document.body) return;
  // Until the page has been laid out again, a screen that was covered refuses the focus.
  frame.getBoundingClientRect();
  lastFocused.get(frame)?.focus({ preventScroll: true });
}

/** Moves the focus into a screen as it opens. As it closes, the screen below gets it back where it had it. */
export function useScreenFocus(ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const frame = ref.current;
    const layers = frame?.parentElement;
    if (!frame || !layers) return;
    frame.addEventListener('focusin', ({ target }) => target instanceof HTMLElement && lastFocused.set(frame, target));
    if (frontmost(layers) === frame && !frame.contains(document.activeElement)) frame.focus({ preventScroll: true });
    // A toast that goes must not put the caret back into a field that the player has left.
    return () => {
      if (lastFocused.has(frame)) queueMicrotask(() => returnFocus(layers));
    };
  }, []);
}
