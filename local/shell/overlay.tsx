/*
 * Keeps the surfaces that the phone shows over the app, and one toast, in signals that Overlay
 * draws from. Presenting adds a panel on top and gives a promise, which settles when that panel is
 * closed, with or without an answer.
 */
import { signal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import css from './phone.module.css';

const TOAST_MS = 2000;

interface Panel {
  content: ComponentChildren;
  dismiss(): void;
}

const panels = signal<readonly Panel[]>([]);
const toastText = signal('');
let toastTimer: ReturnType<typeof setTimeout> | undefined;

/** Puts one of the phone's own surfaces over the app. Dismissing it answers with nothing. */
export function present<T>(draw: (close: (answer?: T) => void) => ComponentChildren): Promise<T | undefined> {
  return new Promise((resolve) => {
    const close = (answer?: T) => {
      // Removes by identity, so panels may close in any order, and closing one twice changes
      // nothing.
      panels.value = panels.value.filter((other) => other !== panel);
      resolve(answer);
    };
    // The drawing function runs once and must keep close for later, since panel does not exist
    // until it returns.
    const panel: Panel = { content: draw(close), dismiss: () => close() };
    // A new array, because the signal does not notice a push into the old one.
    panels.value = [...panels.value, panel];
  });
}

/** False when the app itself is on top. */
export function dismissTop(): boolean {
  const top = panels.value.at(-1);
  top?.dismiss();
  return top !== undefined;
}

export function toast(text: string): void {
  toastText.value = text;
  // Without this, the timer of an earlier toast would cut the new one short.
  clearTimeout(toastTimer);
  toastTimer = setTimeout(() => (toastText.value = ''), TOAST_MS);
}

export function Overlay() {
  return (
    <>
      {panels.value.map((panel) => (
        <div key={panel}>{panel.content}</div>
      ))}
      {toastText.value && (
        <p class={css.toast} role="status" data-name="phone_toast">
          {toastText.value}
        </p>
      )}
    </>
  );
}
