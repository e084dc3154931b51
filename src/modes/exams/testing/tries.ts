/*
 * Drives a payment dialog through three taps on its pay button, with the network and the phone's
 * payment shell replaced by mocks. The purchases are counted after each tap and the shell's
 * payments at the end, so a test can see whether a retry pays twice. The caller must have mocked
 * LHttpAPI.httpReq and switched on fake timers beforehand.
 */
import { render } from 'preact';
import { onTestFinished, vi } from 'vitest';
import { FNative } from '#core/native/native.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { type OrderedTries, orderedTries, type UITriesPay } from '../hall/tries-pay.tsx';

/**
 * One reply for each tap, in this order: refused, accepted without a result, accepted with one.
 */
const CONFIRMATIONS = [
  { code: 2, msg: '订单确认中' },
  { code: 1, result: null },
  { code: 1, result: {} },
];

/** Taps the pay button while the confirmation fails, comes empty and comes whole. Gives the purchases after each tap. */
export async function payThrice(dialog: UITriesPay<OrderedTries>) {
  const payCall = vi.fn();
  vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
  // The dialog must stay usable for the next tap, so closing does nothing.
  vi.spyOn(dialog, 'close').mockReturnValue();
  const shell = vi.spyOn(FNative, 'pay').mockImplementation((answer) => answer('{"resultStatus":"9000"}'));
  const request = vi.mocked(LHttpAPI.httpReq);
  dialog.begin(orderedTries({ price: 60, orderNo: '1', expireTime: 60_000 }, payCall));
  const page = document.createElement('div');
  render(dialog.render(), page);
  onTestFinished(() => {
    render(null, page);
    dialog.end();
  });

  // Queued for one request only: the first gets the order string, and those after it get the
  // confirmation set in the loop.
  request.mockResolvedValueOnce(resultOf({ code: 1, result: { orderString: 'signed' } }));
  const bought: number[] = [];
  for (const confirmation of CONFIRMATIONS) {
    request.mockResolvedValue(resultOf(confirmation));
    page.querySelector<HTMLElement>('[data-name="btn_right"]')?.click();
    // Lets the pending promises run before the purchases are counted.
    await vi.advanceTimersByTimeAsync(0);
    bought.push(payCall.mock.calls.length);
  }
  return { bought, payments: shell.mock.calls.length };
}
