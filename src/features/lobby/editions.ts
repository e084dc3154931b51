import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';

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
