// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { clock } from '#engine/clock.ts';
import { Owner } from '#engine/owner.ts';
import { EPayment } from '#protocol/pay.ts';
import { Payment, type PaymentTerms } from './payment.ts';

const PAID = '{"resultStatus":"9000"}';

function onPhone(terms: Partial<PaymentTerms> = {}) {
  vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
  // The stub only records the call, so a payment stays open until a test answers it.
  const shell = vi.spyOn(FNative, 'pay').mockImplementation(() => {});
  const owner = new Owner();
  const [onOutcome, onEnd] = [vi.fn(), vi.fn()];
  const payment = new Payment(owner, {
    channel: EPayment.ALIPAY,
    // `terms` is spread after these defaults, so a test can replace any of them, or drop the
    // deadline by passing undefined.
    request: async () => ({ ok: true, data: { orderString: 'signed' } }),
    deadline: { ms: 60_000, onEnd },
    onOutcome,
    ...terms,
  });
  // Calls the callback of the latest sheet, then waits, because a confirmation finishes
  // asynchronously after the shell's answer.
  const answer = async (text: string) => {
    shell.mock.lastCall?.[0](text);
    await vi.waitFor(() => expect(payment.paying).toBe(false));
  };
  return { owner, payment, shell, answer, onOutcome, onEnd };
}

function passDeadline(): void {
  // 61 seconds exceed both the 60-second deadline and the 3000 ms allowed to the shell, so the
  // tick can end either.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 61_000);
  clock.tick();
}

afterEach(() => vi.restoreAllMocks());

test('one sheet opens at a time, and a cancelled one can be tried again until the deadline', async () => {
  const { payment, shell, answer, onOutcome, onEnd } = onPhone();
  // The second call meets `paying`, which the first sets before it awaits anything. The third,
  // below, meets it again because the sheet is open.
  await Promise.all([payment.pay(), payment.pay()]);
  await payment.pay();
  expect(shell).toHaveBeenCalledTimes(1);
  await answer('{"resultStatus":"6001"}');
  expect(onOutcome).toHaveBeenLastCalledWith('cancelled', false);
  await payment.pay();
  expect(shell).toHaveBeenCalledTimes(2);
  passDeadline();
  expect(onEnd).toHaveBeenCalledOnce();
});

test('a shell that never answers gives the button back once the app is in front again, and may still answer', async () => {
  const { payment, answer, onOutcome } = onPhone({ deadline: undefined });
  await payment.pay();
  // Coming to the front only starts the wait for the shell, so the button is still taken right
  // after it.
  stageBus.event(UI_EVENT.UI_BACK_GROUND, 0);
  expect(payment.paying).toBe(true);
  passDeadline();
  expect(payment.paying).toBe(false);
  // Giving up the wait keeps the callback valid, so a late answer still counts. `late` is false
  // because the owner was not released.
  await answer(PAID);
  expect(onOutcome).toHaveBeenCalledWith('paid', false);
});

test('after a paid answer only the confirmation is repeated, and the order never times out', async () => {
  const confirm = vi.fn().mockResolvedValueOnce('unconfirmed').mockResolvedValue('paid');
  const { payment, shell, answer, onOutcome, onEnd } = onPhone({ confirm });
  await payment.pay();
  await answer(PAID);
  // The paid answer is held unconfirmed at this point, which keeps `onEnd` from running.
  passDeadline();
  await payment.pay();
  // The order is paid by now, so this call returns at once and adds no third outcome.
  await payment.pay();
  expect(onOutcome.mock.calls.map(([outcome]) => outcome)).toEqual(['unconfirmed', 'paid']);
  expect(shell).toHaveBeenCalledOnce();
  expect(onEnd).not.toHaveBeenCalled();
});

test.each([
  ['{"result":"0"}', [['paid', true]]],
  ['{"result":1}', []],
])("the answer %s to a closed screen is read by the server's channel", async (text, heard) => {
  // The request names WeChat although the screen chose Alipay, so the answer must be read in
  // WeChat's form.
  const request = async () => ({ ok: true as const, data: { orderString: 'signed', channel: EPayment.WX as const } });
  const { owner, payment, answer, onOutcome } = onPhone({ request });
  await payment.pay();
  // Releasing the owner first makes the payment late: 'paid' is reported with true, and an unpaid
  // answer not at all.
  owner.release();
  await answer(text);
  expect(onOutcome.mock.calls).toEqual(heard);
});
