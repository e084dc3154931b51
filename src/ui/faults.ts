import { uiloading } from './busy-lock.ts';
import { UILayer } from './layers.ts';
import { uicenter } from './uicenter.ts';
import { uncaught } from './uncaught.ts';

function tell(error: unknown): void {
  // The browser's own notices and the errors of foreign scripts come without one.
  if (!(error instanceof Error)) return;
  uncaught.count++;
  uiloading.hide();
  uicenter.createWaitBox('出了点问题，请稍后再试');
}

/**
 * What the player gets when code throws, most often over a reply of the wrong shape: a message and a way on. The error
 * itself stays uncaught.
 */
export function answerFaults(): void {
  window.addEventListener('error', ({ error }) => tell(error));
  window.addEventListener('unhandledrejection', ({ reason }) => tell(reason));
  uicenter.events.on('givenUp', uicenter, ({ layer }) => {
    if (layer > UILayer.scene) return;
    // Nothing lies under such a screen to go back to.
    const reload = () => location.reload();
    uicenter.showSystemTip({ tip: '出了点问题，请重新加载', okTxt: '重新加载', onlyConfirm: true, okCall: reload });
  });
}
