import { goBackByHistory } from '#ui/exit-guard.ts';

const SENTINEL = 'pinglan:back';

/** The phone's back key; in a browser, Escape and the history's back stand in for it. */
export function backListener(goBack: () => void): void {
  globalThis.nativeRuntime?.onBackKey?.(goBack);

  window.addEventListener('keydown', (event) => {
    // While an input method is composing, Escape belongs to it.
    if (event.key === 'Escape' && !event.repeat && !event.isComposing && !event.defaultPrevented) goBack();
  });

  const arm = () => history.state !== SENTINEL && history.pushState(SENTINEL, '');
  window.addEventListener('popstate', () => {
    if (history.state === SENTINEL) return;
    arm();
    goBackByHistory(goBack);
  });
  arm();
}
