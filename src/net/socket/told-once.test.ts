/*
 * Runs `follow` on fake time, raising events on `CSocket` directly instead of receiving frames,
 * with requests that draw a failure and then two successes from one queue.
 */
import { expect, test, vi } from 'vitest';
import { SOCKET_EVENT } from '#core/events.ts';
import { Owner } from '#engine/owner.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { failure, type HttpResult } from '../http/result.ts';
import { CSocket } from './socket.ts';
import { follow } from './told-once.ts';

const answer = (data: string): HttpResult<string> => ({ ok: true, data, reply: { code: 1, result: data } });

const push = () => CSocket.event(FConst.gameEvent.get(GameOp.MSG), { op: GameOp.MSG, code: 1 }, GameKind.unknown);

test('a push and a login are hints to read, until somebody answers; an older answer shows nothing', async () => {
  vi.useFakeTimers();
  const owner = new Owner();
  const replies = [failure(), answer('first'), answer('second')];
  const request = vi.fn(async () => replies.shift() ?? failure());
  const shown: unknown[] = [];
  follow(owner, [GameOp.MSG], request, (reply) => shown.push(reply.ok && reply.data));

  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  // The failed first request is repeated after a wait that ends between 4900 and 5100 ms, so there
  // is one call here and 'first' after the next step.
  await vi.advanceTimersByTimeAsync(4900);
  expect(request).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(200);
  expect(shown).toEqual(['first']);

  // The push gets this 100 ms reply and the login gets 'second' at once; when 'late' arrives, a
  // newer turn has begun and it is dropped.
  request.mockImplementationOnce(() => new Promise((resolve) => setTimeout(() => resolve(answer('late')), 100)));
  push();
  CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
  await vi.advanceTimersByTimeAsync(200);
  expect(shown).toEqual(['first', 'second']);
  owner.release();
  vi.useRealTimers();
});
