/*
 * Tells which editions the running app counts as. The checks are functions, run at each question
 * and not once at loading, and several may hold together.
 */
import { DPcContrl, DVersion } from '#core/config/build.ts';
import { Logger } from '#core/log/log.ts';
import { FNative } from '#core/native/native.ts';
import { CMall } from '#net/pay/mall.ts';

declare global {
  interface Window {
    /** The desktop program that shows the chess-court build. */
    courtHost?: { send(message: 'close'): void };
  }
}

const EDITIONS = {
  court: () => DPcContrl.isChessCourt,
  partner: () => DVersion.checkIsVeku(),
  androidReview: () => DVersion.checkAndoridReview(),
  appleReview: () => FNative.isIos && DVersion.reaches(DVersion.support_apple_review),
  /** An app older than the shop. */
  shopless: () => !CMall.isSupport(),
};

export type Edition = keyof typeof EDITIONS;

/**
 * One match is enough. With no names the answer is false, so an entry without `hiddenIn` is
 * offered everywhere.
 */
export const isEdition = (...editions: readonly Edition[]): boolean => editions.some((name) => EDITIONS[name]());

/**
 * Without the desktop host nothing is sent. An error from it is logged and goes no further, so the
 * caller carries on.
 */
export function closeCourtWindow(): void {
  try {
    window.courtHost?.send('close');
  } catch (error) {
    Logger.warn('GameHall', `the court's window did not close: ${error}`);
  }
}
