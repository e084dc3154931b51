import { FNative, native } from '#core/native/native.ts';
import { FString } from '#core/text/text.ts';
import { uicenter } from './uicenter.ts';

/** Puts a text on the clipboard and says so. */
export function copyText(text: string): void {
  if (FNative.isMobile) native.CopyText({ text });
  else FString.copyToStr(text);
  uicenter.createWaitBox('复制成功');
}
