// These run in the page, so they can use nothing from outside themselves.
import type { Point } from '#engine/stage.ts';

/** The middle of a match that is drawn and that a finger would reach there. */
export function reachable(selector: string): Point | undefined {
  for (const element of document.querySelectorAll(selector)) {
    const { left, top, width, height } = element.getBoundingClientRect();
    const middle = { x: left + width / 2, y: top + height / 2 };
    if (element.contains(document.elementFromPoint(middle.x, middle.y))) return middle;
  }
  return undefined;
}

export function boardPoint(point: string): Point {
  const slab = document.querySelector<SVGGElement>(`[data-points~="${point}"]`);
  const [rows = 0, cell = 0, left = 0, top = 0] = slab?.dataset.grid?.split(' ').map(Number) ?? [];
  const index = slab?.dataset.points?.split(' ').indexOf(point) ?? 0;
  const sheet = slab?.ownerSVGElement;
  if (!sheet) throw new Error(`No board has ${point}`);
  // Not by getScreenCTM, in which some engines leave the stage's scale out.
  const box = sheet.getBoundingClientRect();
  const { width, height } = sheet.viewBox.baseVal;
  const scale = Math.min(box.width / width, box.height / height);
  return {
    x: box.left + box.width / 2 + (left + Math.floor(index / rows) * cell - width / 2) * scale,
    y: box.top + box.height / 2 + (top + (index % rows) * cell - height / 2) * scale,
  };
}

export function fill(selector: string, text: string): void {
  const input = document.querySelector<HTMLInputElement>(selector);
  if (!input) throw new Error(`No ${selector}`);
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
}

/** Ends what is sliding in or out, and says whether the top screen has its answers and its lettering. */
export function comeToRest(): boolean {
  for (const animation of document.getAnimations()) {
    if (Number(animation.effect?.getComputedTiming().endTime) < 1000) animation.finish();
  }
  const waiting = document.querySelector('[data-name="busy"], [data-screen]:last-child [data-name="state_loading"]');
  return !waiting && [...document.fonts].every(({ status }) => status !== 'loading');
}

/** What is drawn in the wrong place, though nothing has thrown. */
export function misplaced(): string[] {
  const faults: string[] = [];
  for (const letter of document.querySelectorAll<SVGTextElement>('[data-emblem] text')) {
    const { y, height } = letter.getBBox();
    const offset = Math.abs(y + height / 2 - Number(letter.getAttribute('y')));
    if (height > 0 && offset > height / 8) faults.push(`the emblem's ${letter.textContent} is off its middle`);
  }
  for (const ring of document.querySelectorAll('[data-name="CircleLine"]')) {
    const own = ring.getBoundingClientRect();
    const head = ring.parentElement?.getBoundingClientRect() ?? own;
    const gaps = [head.left - own.left, head.top - own.top, own.right - head.right, own.bottom - head.bottom];
    if (Math.min(...gaps) < 0 || Math.max(...gaps) - Math.min(...gaps) > 2)
      faults.push('the turn ring is off its head');
  }
  const stage = document.getElementById('stage')?.getBoundingClientRect();
  for (const page of document.querySelectorAll('[data-screen]:last-child [data-opaque]')) {
    const { width, height } = page.getBoundingClientRect();
    if (Math.abs(width - (stage?.width ?? 0)) + Math.abs(height - (stage?.height ?? 0)) > 2) {
      faults.push('the page does not fill the stage');
    }
  }
  return faults;
}

declare global {
  var uncaught: string[] | undefined;
}

/** Gives the errors since the last call, and listens from the first call on. */
export function takeErrors(): string[] {
  if (!globalThis.uncaught) {
    globalThis.uncaught = [];
    addEventListener('error', ({ message }) => globalThis.uncaught?.push(message));
    addEventListener('unhandledrejection', ({ reason }) => globalThis.uncaught?.push(String(reason)));
  }
  return globalThis.uncaught.splice(0);
}
