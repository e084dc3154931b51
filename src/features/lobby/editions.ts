import { DVersion } from '#core/build.ts';
import { FNative } from '#core/native/native.ts';
import { isRegistered } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Which of the lobby's entries this edition of the app offers. */
export function lobbyOffers() {
  const review = DVersion.checkAndoridReview();
  const partner = DVersion.checkIsVeku();
  return {
    currencies: DVersion.reaches(DVersion.mall_app) && !review && !partner,
    shop: !review && !partner,
    bills: !review,
    market: !partner,
    lottery: !partner,
    sudoku: !partner,
    courses: !FNative.isMobile || DVersion.reaches(DVersion.support_teach),
  };
}

/** False, after saying so, for a screen that the app does not have: a tap on its entry must not go unanswered. */
export function checkOffered(screen: string | undefined): boolean {
  const offered = isRegistered(screen ?? '');
  if (!offered) uicenter.createWaitBox('敬请期待');
  return offered;
}
