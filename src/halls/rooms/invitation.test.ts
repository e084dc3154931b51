// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import './setup.ts';

// The spy sits on the shared uicenter, so it must be undone before another test uses it.
afterEach(() => vi.restoreAllMocks());

// With no body there is no room to offer, so no screen may open.
it('drops an invitation without a body', () => {
  const table = new TestTable(GameKind.cchess);
  table.push(GameOp.FIGHT_INVITE, undefined);
  expect([...table.screens.keys()]).toEqual([]);
});

// A refusal also comes without a body, but its code and msg make friendsInvite show the text.
it('says why the server refused the player’s own invitation', () => {
  const toast = vi.spyOn(uicenter, 'createWaitBox');
  new TestTable(GameKind.cchess).push(GameOp.FIGHT_INVITE, undefined, { code: 2, msg: '邀请过于频繁' });
  expect(toast).toHaveBeenCalledExactlyOnceWith('邀请过于频繁');
});
