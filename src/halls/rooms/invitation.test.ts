// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import { CGameMgr } from '#play/router.ts';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import './setup.ts';

const INVITATION = { name: '听雨', type: GameKind.cchess, roomId: '012345' };

afterEach(() => vi.restoreAllMocks());

it('drops an invitation without a body', () => {
  const table = new TestTable(GameKind.cchess);
  table.push(GameOp.FIGHT_INVITE, undefined);
  expect([...table.screens.keys()]).toEqual([]);
});

it('says why the server refused the player’s own invitation', () => {
  const toast = vi.spyOn(uicenter, 'createWaitBox');
  new TestTable(GameKind.cchess).push(GameOp.FIGHT_INVITE, undefined, { code: 2, msg: '邀请过于频繁' });
  expect(toast).toHaveBeenCalledExactlyOnceWith('邀请过于频繁');
});

it('joins by the room code and refuses by the group id', () => {
  const ask = vi.spyOn(CSystemMessageMgr, 'showFightInvite');
  const join = vi.spyOn(CGameMgr, 'startJoin').mockResolvedValue();
  const refuse = vi.spyOn(CGameMgr, 'refuseInvite').mockResolvedValue();
  new TestTable(GameKind.cchess).push(GameOp.FIGHT_INVITE, INVITATION, { group_id: 'g7' });
  const [, , onAccept, onRefuse] = ask.mock.lastCall ?? [];
  onAccept?.();
  onRefuse?.();
  expect(join).toHaveBeenCalledWith('012345', GameKind.cchess);
  expect(refuse).toHaveBeenCalledWith(GameKind.cchess, 'g7');
});
