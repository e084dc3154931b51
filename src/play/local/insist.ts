import { Logger } from '#core/log/log.ts';
import type { Owner } from '#engine/owner.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { uicenter } from '#ui/uicenter.ts';

/**
 * Has the computer do its part. It can fail, for want of its worker perhaps. The game cannot go on without it, so the
 * player may only have it try again.
 */
export async function insist<T>(owner: Owner, work: () => Promise<T>): Promise<T> {
  try {
    return await owner.own(work());
  } catch (error) {
    Logger.warn('insist', 'the computer could not play', error);
  }
  await owner.own(retryAgreed(owner, { tip: '电脑暂时无法落子，请重试', okTxt: '重试', onlyConfirm: true }));
  return insist(owner, work);
}

/** Until the player has something tried again. The back key does not put it off, and the question ends with its owner. */
export function retryAgreed(owner: Pick<Owner, 'onRelease'>, question: SystemTipOptions): Promise<void> {
  return new Promise((resolve) => {
    const retry = () => {
      withdraw();
      resolve();
    };
    const options = { ...question, okCall: retry, backCall: retry };
    const withdraw = owner.onRelease(() => uicenter.withdrawSystemTip(options));
    uicenter.showSystemTip(options);
  });
}
