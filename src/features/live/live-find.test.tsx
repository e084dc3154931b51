// @vitest-environment happy-dom
import { render } from 'preact';
import { expect, it, onTestFinished, vi } from 'vitest';
import { LHttpAPI } from '#net/http/api.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UILiveFind } from './live-find.tsx';
import { PAGE_SIZE } from './live-list.tsx';

// Pages 1 and 2 hold the same games, as if newer ones had pushed them along, so page 2 adds no new
// id. The list must still ask for page 3, whose empty reply ends the search.
it('goes on past a page of games that newer ones have pushed there', async () => {
  vi.useFakeTimers();
  vi.spyOn(uicenter, 'createWaitBox').mockReturnValue();
  // There is no real layout in this environment, so the list is given a height.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(100);
  const games = Array.from({ length: PAGE_SIZE }, (_, id) => ({ id: String(id) }) as GameRow);
  const ask = vi.spyOn(LHttpAPI, 'reqGameListByNickName').mockImplementation(async (page) => {
    // The limit on calls ends the paging even if the page number stopped rising.
    const data = page < 3 && ask.mock.calls.length < 9 ? games : [];
    return { ok: true, data, reply: { code: 1, result: data } };
  });
  const screen = new UILiveFind();
  screen.begin(undefined);
  onTestFinished(() => screen.end());
  const root = document.createElement('div');
  // Renders before looking, so the element found reflects the screen's current state.
  const control = (name: string) => {
    render(screen.render(), root);
    return root.querySelector<HTMLElement>(`[data-name="${name}"]`);
  };
  const input = control('input_find');
  if (!(input instanceof HTMLInputElement)) throw new Error('no input');
  input.value = '棋';
  input.dispatchEvent(new Event('input', { bubbles: true }));
  control('btn_find')?.click();
  // Each turn lets the pending replies settle and then draws the result; five turns leave room for
  // more than the three expected requests.
  for (let turn = 0; turn < 5; turn++) {
    await vi.advanceTimersByTimeAsync(0);
    control('btn_find');
  }
  expect(ask.mock.calls.map(([page]) => page)).toEqual([1, 2, 3]);
});
