// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { open } from '#halls/testing/screen.ts';
import { fakeFetch } from '#net/testing/fake-fetch.ts';
import type { CardOrder } from '#protocol/replies/cards.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UICardTicket } from './request.tsx';

// Replaces the timers for each test and restores them afterwards, so none carry over.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('keeps a form whose request is refused, and does not call it submitted', async () => {
  // Refuses all requests alike, including the one for saved details on opening.
  fakeFetch(() => ({ code: 2, msg: '已申请过发票' }));
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockReturnValue(undefined);
  const screen = new UICardTicket();
  const close = vi.spyOn(screen, 'close').mockReturnValue();
  const { control, tap } = await open(screen, { orderNo: '1' } as CardOrder);
  // Fills the two fields a personal invoice requires; otherwise the check would stop the
  // submission before any request.
  for (const [name, value] of Object.entries({ input_ticketTitle: '烂柯棋院', input_email: 'a@b.c' }))
    Object.assign(control(name) ?? document.body, { value }).dispatchEvent(new Event('input'));
  // Drops the message caused by the refused request on opening.
  toast.mockClear();
  await tap('btn_submit');
  // Exactly one message, the refusal, and no call to `close`.
  expect([toast.mock.calls.map(([text]) => text), close.mock.calls]).toEqual([['已申请过发票'], []]);
});
