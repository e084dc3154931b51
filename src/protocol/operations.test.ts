/*
 * Checks that folding a kind into an operation and splitting it again agree in both directions,
 * and that event names stay distinct.
 */
import { expect, it } from 'vitest';
import { GameKind } from './kinds.ts';
import { FConst, GameOp, isMessageOp, localToSvrOp, svrToLocalOp } from './operations.ts';

it.each([
  [GameOp.CANCEL, GameKind.unknown, 302],
  [GameOp.MOVE, GameKind.unknown, 1006],
  [GameOp.MOVE, GameKind.cchess, 21006],
  [GameOp.ONLINE_TIP, GameKind.go, 10501],
  [GameOp.EXAM_BEGIN, GameKind.checkers_exam, 6014004],
  [GameOp.NEW, GameKind.mine, 100861001],
])('operation %i of kind %i travels as %i', (op, game, wire) => {
  expect(localToSvrOp(op, game)).toBe(wire);
  expect(svrToLocalOp(wire)).toEqual({ game, op });
});

it('gives every operation that reaches listeners an event of its own', () => {
  const ops = Array.from({ length: 10000 }, (_, op) => op).filter(isMessageOp);
  // Counts distinct names, so two operations sharing a name would lower it and a new operation
  // raises it.
  expect(new Set(ops.map((op) => FConst.gameEvent.get(op))).size).toBe(175);
  expect(FConst.gameEvent.get(GameOp.ONLINE_TIP)).toBe('GameOp.TEACH_TO_STUDENT_ANI');
  expect(FConst.gameEvent.get(GameOp.JOIN_MATCH)).toBe('GameOp.JOINMATCH');
  // A heartbeat is a real operation without an event; 5 is no operation at all.
  expect([FConst.gameEvent.get(GameOp.HEART), FConst.gameEvent.get(5)]).toEqual([undefined, undefined]);
});
