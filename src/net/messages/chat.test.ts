// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { watch } from '#engine/observable.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import { GameOp } from '#protocol/operations.ts';
import { uicenter } from '#ui/uicenter.ts';
import { CSocket } from '../socket/socket.ts';
import { SocketListener as listener } from './chat.ts';

/**
 * Feeds a message straight into the socket's handler. `fields` is spread last, so it can replace
 * the code and even the body.
 */
function push(op: GameOp, body: object, fields: Partial<DGameResp> = {}): void {
  CSocket.handlerMessage({ op, code: 1, body: JSON.stringify(body), ...fields });
}

beforeEach(() => {
  DUser.playerId = 'me';
  // The listener is one shared instance, so the fields that a test expects to find undefined are
  // reset first.
  Object.assign(listener, { newPublicMsg: undefined, newTeachMsg: undefined });
});

it('files a private message under the other party, and tells of an equal one again', () => {
  const partners: unknown[] = [];
  const stop = watch(
    () => listener.newPrivateMsg,
    (message) => partners.push(message?.keyId),
    { skipFirst: true },
  );
  push(GameOp.PRIVATE_MSG, { content: '在吗' }, { from_id: 'a', to_id: ['me'] });
  push(GameOp.PRIVATE_MSG, { content: '在吗' }, { from_id: 'a', to_id: ['me'] });
  // Sent by the player, so the last receiver other than `me` gives the partner, `b`. The two
  // messages above have `me` as their sole receiver and fall back to the sender, `a`.
  push(GameOp.PRIVATE_MSG, { content: '在' }, { from_id: 'me', to_id: ['b'] });
  stop();
  expect(partners).toEqual(['a', 'a', 'b']);
});

it('takes public and gift chat of a game, and drops comments and unreadable bodies', () => {
  push(GameOp.MSG, { c: 2, ct: '点评' });
  // The body is cut short and cannot be parsed, so neither field may change.
  push(GameOp.MSG, {}, { body: '{"c":1' });
  expect([listener.newPublicMsg, listener.newTeachMsg]).toEqual([undefined, undefined]);

  // `d` arrives as a string and `id` as a number; the record holds them the other way round.
  // Without a `nickName`, the teaching message takes its name from `n`.
  push(GameOp.MSG, { c: 3, ct: '送花', n: '听松', d: '1798280000123', id: 9 }, { from_id: 'a', group_id: 'game' });
  expect(listener.newPublicMsg).toMatchObject({ id: 'a', msgId: '9', name: '听松', createAt: 1798280000123 });
  expect(listener.newTeachMsg).toMatchObject({ keyId: 'game', content: '送花', nickName: '听松' });
});

it.each([GameOp.MSG, GameOp.LIVE_MESSAGE])('shows why a message of operation %i was refused', (op) => {
  const toast = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => {});
  CSocket.handlerMessage({ op, code: 2, msg: '您已被禁言' });
  expect(toast.mock.calls).toEqual([['您已被禁言']]);
});

it("appends to the history of the account's own conversation", () => {
  const message = { id: 'a', keyId: 'a', msgId: '1', nickName: '', avatar: '', content: '一', sendTime: 1 };
  DUser.uid = 'u1';
  listener.saveChatLocal('a', message);
  listener.saveChatLocal('a', { ...message, content: '二' });
  expect(DCache.getLocalDataByJson('chatLocalDataa')).toMatchObject([{ content: '一' }, { content: '二' }]);
  // The key is the same, but another account must find nothing under it.
  DUser.uid = 'u2';
  expect(DCache.getLocalDataByJson('chatLocalDataa')).toBeUndefined();
});
