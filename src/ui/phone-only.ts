import { FNative } from '#core/native/native.ts';
import { uicenter } from './uicenter.ts';

/** For what only the phone shell can do: a browser says so instead of doing nothing. */
export function phoneOnly(action: () => void): void {
  if (FNative.isMobile) action();
  else uicenter.createWaitBox('此功能只有在移动设备上开放');
}
