import { isMissing, type ToldResult, telling } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { retryAgreed } from '#play/local/insist.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { Screen } from '#ui/screen.ts';

/**
 * Reports a puzzle's result until the server has answered, first by itself, then each time that the player says so. A
 * player who leaves meanwhile has it sent a last time. A refusal is told.
 */
export async function handIn<Reply>(
  screen: Pick<Screen, 'busy' | 'close' | 'onRelease'>,
  send: (isRepeat: boolean) => Promise<HttpResult<Reply>>,
): Promise<ToldResult<Reply>> {
  const report = (isRepeat: boolean) => screen.busy(uiloading.hearOut(send(isRepeat)));
  let reply = await report(false);
  if (isMissing(reply)) reply = await report(true);
  while (isMissing(reply)) {
    const withdraw = screen.onRelease(() => void send(true));
    const tip = '网络不稳定，结果尚未提交';
    await retryAgreed(screen, { tip, okTxt: '再试', cancelTxt: '退出', cancelCall: () => screen.close() });
    withdraw();
    reply = await report(true);
  }
  return telling(Promise.resolve(reply));
}
