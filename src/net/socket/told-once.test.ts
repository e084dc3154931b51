import { expect, test, vi } from 'vitest';
import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { Owner } from '#engine/owner.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { failure, type HttpResult } from '../http/result.ts';
import { CSocket } from './socket.ts';
import { answerTo, follow } from './told-once.ts';

const answer = (data: string): HttpResult<string> => ({ ok: true, data, reply: { code: 1, result: data } });

const hear = (fields: { request_id?: string; from_id?: string }) =>
  CSocket.event(FConst.gameEvent.get(GameOp.MSG), { op: GameOp.MSG, code: 1, ...fields }, GameKind.unknown);

test('a push and a login are hints to read, until somebody answers; an older answer shows nothing', async () => {
  vi.useFakeTimers();
  const owner = new Owner();
  const replies = [failure(), answer('first'), answer('second')];
  const request = vi.fn(async () => replies.shift() ?? failure());
  const shown: unknown[] = [];
  follow(owner, [GameOp.MSG], request, (reply) => shown.push(reply.ok && reply.data));

  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  await vi.advanceTimersByTimeAsync(4900);
  expect(request).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(200);
  expect(shown).toEqual(['first']);

  request.mockImplementationOnce(() => new Promise((resolve) => setTimeout(() => resolve(answer('late')), 100)));
  hear({});
  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  await vi.advanceTimersByTimeAsync(200);
  expect(shown).toEqual(['first', 'second']);
  owner.release();
  vi.useRealTimers();
});

test.each<[string, () => void, boolean]>([
  ['its own answer', () => hear({ request_id: 'mine', from_id: 'me' }), true],
  ['an answer that names no request', () => hear({ from_id: 'me' }), true],
  ['a new login', () => CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS), false],
])('what is said is settled by %s', async (_by, happen, isAnswered) => {
  DUser.playerId = 'me';
  const settled = vi.fn();
  const said = answerTo(GameOp.MSG, () => 'mine').then(settled);
  hear({ request_id: 'other', from_id: 'me' });
  hear({ from_id: 'another' });
  await Promise.resolve();
  expect(settled).not.toHaveBeenCalled();
  happen();
  await said;
  expect(settled).toHaveBeenCalledWith(isAnswered ? expect.objectContaining({ op: GameOp.MSG }) : undefined);
});
