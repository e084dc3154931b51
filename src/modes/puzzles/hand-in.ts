import { taps } from '#engine/taps.ts';
import { isMissing, type ToldResult, telling } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import { SETTLING_MS } from '#play/calls/calls.ts';
import { retryAgreed } from '#play/local/insist.ts';
import { uiloading } from '#ui/busy-lock.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The puzzles whose result has yet to be heard and shown. */
const pending = new Set<object>();

export const isHandingIn = (puzzle: object): boolean => pending.has(puzzle);

/**
 * Reports a puzzle's result until the server has answered, first by itself, then each time that the player says so. A
 * player who leaves meanwhile has it sent a last time. A refusal is told. If a game has begun since, the player hears of all
 * this once he is back, as it would cover the game.
 */
export async function handIn<Reply>(
  screen: Pick<Screen<unknown>, 'busy' | 'close' | 'delay' | 'onRelease' | 'onReturn' | 'own'>,
  send: (isRepeat: boolean) => Promise<HttpResult<Reply>>,
): Promise<ToldResult<Reply>> {
  const settle = () => void pending.delete(screen);
  const untilBack = async () => {
    while (uicenter.isCovered(screen)) {
      await new Promise<void>((resolve) => screen.onReturn(resolve));
      // One game may only make way for the next.
      taps.settle(SETTLING_MS);
      await screen.delay(SETTLING_MS);
    }
  };
  pending.add(screen);
  screen.onRelease(settle);
  const report = (isRepeat: boolean) => {
    const answer = uiloading.hearOut(send(isRepeat));
    return uicenter.isCovered(screen) ? screen.own(answer) : screen.busy(answer);
  };
  let reply = await report(false);
  if (isMissing(reply)) reply = await report(true);
  while (isMissing(reply)) {
    const withdraw = screen.onRelease(() => void send(true));
    await untilBack();
    const tip = '网络不稳定，结果尚未提交';
    await retryAgreed(screen, { tip, okTxt: '再试', cancelTxt: '退出', cancelCall: () => screen.close() });
    withdraw();
    reply = await report(true);
  }
  await untilBack();
  settle();
  return telling(Promise.resolve(reply));
}
