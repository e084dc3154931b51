import { expect, type Page } from '@playwright/test';

/** What shows for a second or two of real time, and may be gone before a slow machine has looked at it. */
const FLEETING = {
  clubCountdown: '[data-screen="UIClubSuccess"] [role="timer"]',
  toast: '[data-screen="UICommonWaitBox"]',
  phoneToast: '[data-name="phone_toast"]',
  gift: '[data-name="box_gifts"] [aria-label]',
  duelTip: '[data-name="top_tip"]',
  drawnOpening: '[data-screen="UICheckersStartDialog"]',
  grantedSpin: '[data-screen="RouletteGetCount"]',
};

declare global {
  /** The texts that each fleeting thing has shown since the last touch. */
  var glimpses: Record<string, Set<string>>;
}

export function recordGlimpses(page: Page): Promise<unknown> {
  return page.addInitScript((selectors) => {
    const record = () => {
      for (const [name, selector] of Object.entries(selectors)) {
        glimpses[name] ??= new Set();
        for (const each of document.querySelectorAll(selector)) glimpses[name].add(each.ariaLabel ?? each.textContent);
      }
    };
    const forget = () => {
      globalThis.glimpses = {};
      record();
    };
    forget();
    addEventListener('pointerdown', forget, true);
    new MutationObserver(record).observe(document, { subtree: true, childList: true, characterData: true });
  }, FLEETING);
}

/** Waits until the thing shows the text, or has shown it since the device was last touched. */
export function expectGlimpse({ page }: { page: Page }, name: keyof typeof FLEETING, text: string): Promise<void> {
  const shown = () => page.evaluate((key) => [...(glimpses[key] ?? [])], name);
  return expect.poll(shown, { message: name, intervals: [25, 50, 100] }).toContainEqual(expect.stringContaining(text));
}
