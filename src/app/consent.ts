import { FNative } from '#core/native/native.ts';
import { DCache } from '#core/storage/cache.ts';

const KEY = 'isAgreePrivacyPolicy';

export function hasConsent(): boolean {
  return DCache.getGlobalDataByString(KEY) === 'yes';
}

/** The shell starts its own services only once the player has agreed. */
export function recordConsent(): void {
  DCache.setGlobalDataByString(KEY, 'yes');
  FNative.initNativeData();
}
