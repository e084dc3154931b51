import { FNative } from '#core/native/native.ts';
import { uicenter } from './uicenter.ts';

const SECOND_PRESS_MS = 2000;

let warnedAt = Number.NEGATIVE_INFINITY;

/** The back key of a screen with nothing behind it: the first press warns, a prompt second one leaves the app. */
export function backPress(): void {
  if (Date.now() - warnedAt <= SECOND_PRESS_MS) {
    FNative.exitApp();
    // A page cannot close itself. Before it lies its own entry, and before that the page that led here.
    if (!FNative.isMobile) history.go(-2);
    return;
  }
  warnedAt = Date.now();
  uicenter.createWaitBox('再次点击返回键退出游戏！');
}
