// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import '../setup.ts';
import { chessAdapter } from './controller.ts';
import { ICChessMgr } from './manager.ts';

it('follows the echoes into a record that reads back, and fetches the game for a move that it cannot read', () => {
  const table = new TestTable(GameKind.chess);
  ICChessMgr.startFast();
  table.push(GameOp.QUICK_JOIN, table.record({ b: '[Game "Chess"]' }));
  const game = ICChessMgr.getFastGame();
  const moved = vi.fn();
  game.events.on('moved', table, (_, effect) => moved(effect));
  for (const [index, cmd] of ['e4', 'f5', 'Qh5', 'Qd4'].entries()) table.push(GameOp.MOVE, { s: index + 1, cmd });
  expect(moved.mock.calls.flat()).toEqual([undefined, undefined, 'check']);
  expect(table.sentOps()).toEqual(['GAME']);
  expect(chessAdapter.notation.read(game.line.text, {})).toEqual(game.line);
});

it('describes a room without limits', () => {
  expect(chessAdapter.roomRules({ tm: 0, st: 0 })).toEqual(['局时：不限时', '步时、局时超时判负']);
});
