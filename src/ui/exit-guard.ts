import { FNative } from '#core/native/native.ts';
import { wallTime } from '#core/time/timer.ts';
import { uicenter } from './uicenter.ts';

const SECOND_PRESS_MS = 2000;

let warnedAt = Number.NEGATIVE_INFINITY;
let byHistory = false;

/** The back key of a screen with nothing behind it: the first press warns, a prompt second one leaves the app. */
export function backPress(): void {
  if (wallTime() - warnedAt <= SECOND_PRESS_MS) {
    FNative.exitApp();
    // Before the entry that catches the back key lies the page's own, and before that the page that led here.
    if (byHistory && !FNative.isMobile) history.go(-2);
    return;
  }
  warnedAt = wallTime();
  uicenter.createWaitBox('再次点击返回键退出游戏！');
}

/** The history's back stands in for the back key. It alone leaves a browser's page: Escape is no wish to go. */
export function goBackByHistory(goBack: () => void): void {
  byHistory = true;
  try {
    goBack();
  } finally {
    byHistory = false;
  }
}
