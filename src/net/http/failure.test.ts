// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { uicenter } from '#ui/uicenter.ts';
import { settling } from './failure.ts';
import { abandoned, failure, type HttpResult, resultOf } from './result.ts';

const BOUGHT = resultOf<number>({ code: 1, result: 5 });
const REFUSED = resultOf<number>({ code: 2, msg: '金币不足' });

afterEach(() => vi.restoreAllMocks());

/** A purchase whose answers and readings come in the order given. */
function purchase(answers: HttpResult<number>[], readings: ({ ok: boolean } | { ok: true; answer: number })[] = []) {
  const boxes = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  const send = vi.fn(async (_count: number) => answers.shift() ?? BOUGHT);
  const readAgain = vi.fn(async () => readings.shift() ?? { ok: true });
  const buy = settling(send, { readAgain, text: '请核对余额' });
  return { buy, send, readAgain, said: () => boxes.mock.calls.map(([text]) => text) };
}

it('reads the state again after a missing answer only', async () => {
  const { buy, readAgain, said } = purchase([BOUGHT, REFUSED, abandoned(), failure()]);
  expect([await buy(1), await buy(1), await buy(1)]).toMatchObject([{ data: 5 }, { told: true }, { told: true }]);
  expect(readAgain).not.toHaveBeenCalled();
  expect(await buy(1)).toMatchObject({ ok: false, told: true });
  expect(readAgain).toHaveBeenCalledTimes(1);
  expect(said()).toEqual(['金币不足', '请核对余额']);
});

it('buys nothing more until the state has been read', async () => {
  const { buy, send, said } = purchase([failure()], [{ ok: false }, { ok: false }, { ok: true }]);
  for (let tap = 0; tap < 3; tap++) expect((await buy(1)).ok).toBe(false);
  expect(send).toHaveBeenCalledTimes(1);
  expect(said()).toEqual([failure().msg, failure().msg, '请核对余额']);
  expect((await buy(1)).ok).toBe(true);
});

it('goes on with the answer that the state gives', async () => {
  const { buy, said } = purchase([failure()], [{ ok: true, answer: 7 }]);
  expect(await buy(1)).toMatchObject({ ok: true, data: 7 });
  expect(said()).toEqual([]);
});

it('sends nothing for a second tap meanwhile', async () => {
  const { buy, send } = purchase([]);
  const [first, second] = await Promise.all([buy(1), buy(1)]);
  expect([first.ok, second.ok]).toEqual([true, false]);
  expect(send).toHaveBeenCalledTimes(1);
});
