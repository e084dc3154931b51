// @vitest-environment happy-dom
import { h, render } from 'preact';
import { expect, it, vi } from 'vitest';
import { Scene } from '#engine/view.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { ChatType } from '#protocol/chat.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { GAME_ID, TestTable } from '../testing/table.ts';
import { UIChat } from './chat.tsx';

it('shows the history oldest first, then each pushed line of its own game once', async () => {
  const table = new TestTable(GameKind.unknown);
  // Newest first, 2 before 1, so the expected order holds only if the panel reverses the reply.
  const data = [2, 1].map((id) => ({ id, gameId: GAME_ID, content: `line ${id}`, datetime: 0 }));
  vi.spyOn(LHttpAPI, 'reqGameChat').mockResolvedValue({ ok: true, data, reply: { code: 1, msg: '', result: data } });
  const say = (id: number, group_id = GAME_ID) =>
    table.push(GameOp.MSG, { id, c: ChatType.PUBLIC, ct: `line ${id}` }, { group_id });

  const chat = new UIChat();
  chat.begin({ gameId: GAME_ID });
  say(2);
  say(3);
  // Lets the mocked reply through, so that what follows meets the merged list.
  await vi.advanceTimersByTimeAsync(0);
  say(4, 'another game');
  say(5);

  const page = document.createElement('div');
  render(h(Scene, { of: chat }), page);
  const lines = [...page.querySelectorAll('[data-name=label_content]')].map((line) => line.textContent);
  expect(lines).toEqual(['line 1', 'line 2', 'line 3', 'line 5']);
  chat.end();
});
