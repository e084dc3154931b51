// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import { AddressSex } from '#protocol/replies/market.ts';
import type { SystemTipOptions } from '#ui/dialogs/options.ts';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIAddAddress } from './form.tsx';
import { UIAddress } from './list.tsx';

/**
 * The flag is 0 because the form sends 0, and the test compares the whole record.
 */
const HOME = { id: '7', acquiescence: 0, name: '沈', tel: '139', address: '南山路', room: '502', sex: AddressSex.man };

/**
 * Moves the fake clock by nothing, which still runs the timers that are due and lets waiting
 * promises go on.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('saves an edited address under its id, and lists it anew', async () => {
  let stored: unknown = HOME;
  // Plays the server with one stored address: a save replaces it with the JSON found from the
  // first brace of the request on, and each reply lists it.
  fakeFetch((line) => {
    if (line.includes('save/address')) stored = JSON.parse(line.slice(line.indexOf('{')));
    return { code: 1, result: { list: [stored] } };
  });
  // With `show` stubbed, no form opens by itself. The test takes the data meant for it, `callBack`
  // included, and opens the form with that, so the save can reach the list.
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const list = await open(new UIAddress(), {});
  await list.tap('btn_edit');
  const form = await open(new UIAddAddress(), show.mock.calls.find(([name]) => name === 'AddAddress')?.[2]?.data ?? {});
  Object.assign(form.control('input_room') ?? document.body, { value: '601' }).dispatchEvent(new Event('input'));
  await form.tap('btn_confirm');
  expect(stored).toEqual({ ...HOME, room: '601' });
  expect(list.control('item_address')?.textContent).toContain('南山路601');
});

it('deletes an address only after the question, and keeps it at a refusal', async () => {
  let list = [HOME];
  // One code for each delete request: 0 refuses, then 1 deletes. The length left over tells how
  // many requests have gone out.
  const codes = [0, 1];
  fakeFetch((line) => {
    if (line !== 'GET api/product/del/address?id=7') return { code: 1, result: { list } };
    const code = codes.shift();
    if (code === 1) list = [];
    return { code, msg: '稍后再试' };
  });
  const show = vi.spyOn(uicenter, 'show').mockReturnValue(undefined);
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const { control, tap } = await open(new UIAddress(), {});
  for (const kept of [true, false]) {
    await tap('btn_delete');
    // The tap alone must send nothing, so the code of this round is still there: two in the first
    // round, one in the second.
    expect(codes).toHaveLength(kept ? 2 : 1);
    const [screen, layer, question] = show.mock.lastCall ?? [];
    expect([screen, layer]).toEqual(['UISystemMessage', UILayer.sceneTop]);
    const { okCall } = (question?.data ?? {}) as SystemTipOptions;
    // Stands for the player's consent, since the stubbed `show` draws no question.
    okCall?.();
    await settle();
    expect(control('item_address') !== null).toBe(kept);
    expect(toast.mock.calls.some(([text]) => text === '删除成功!')).toBe(!kept);
  }
});
