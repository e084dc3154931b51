/*
 * Checks that request ids stay distinct and that a wait for an answer ends only on the right
 * signal. Messages are fed to `CSocket` directly as events, so the real handlers run without a
 * connection.
 */
import { expect, test, vi } from 'vitest';
import { SOCKET_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { GameKind } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { answerTo } from './said.ts';
import { CSocket } from './socket.ts';
import { FSocket } from './transport.ts';

const hear = (fields: { request_id?: string; from_id?: string }) =>
  CSocket.event(FConst.gameEvent.get(GameOp.MSG), { op: GameOp.MSG, code: 1, ...fields }, GameKind.unknown);

test('requests of one millisecond have ids of their own', () => {
  vi.spyOn(Math, 'random').mockReturnValue(0);
  // With the clock and the random source both fixed, neither can be what keeps the ids apart.
  vi.spyOn(Date, 'now').mockReturnValue(1e12);
  expect(new Set([1, 2, 3].map(() => FSocket.requestId())).size).toBe(3);
});

test.each<[string, () => void, boolean]>([
  ['its own answer', () => hear({ request_id: 'mine', from_id: 'me' }), true],
  ['an answer that names no request', () => hear({ from_id: 'me' }), true],
  ['a new login', () => CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS), false],
])('what is said is settled by %s', async (_by, happen, isAnswered) => {
  DUser.playerId = 'me';
  const settled = vi.fn();
  const said = answerTo(GameOp.MSG, 'mine').then(settled);
  // Neither message may settle the wait: the first names another request, the second names none
  // and comes from another player.
  hear({ request_id: 'other', from_id: 'me' });
  hear({ from_id: 'another' });
  // Gives a wrongly settled promise the turn it needs to call `settled`, or the next check would
  // pass regardless.
  await Promise.resolve();
  expect(settled).not.toHaveBeenCalled();
  happen();
  await said;
  expect(settled).toHaveBeenCalledWith(isAnswered ? expect.objectContaining({ op: GameOp.MSG }) : undefined);
});
