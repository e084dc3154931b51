// @vitest-environment happy-dom

import { expect, it, vi } from 'vitest';
import { TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { chessNotation } from '../line.ts';
import '../setup.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { ChessResult, ChessUtils } from '../game/utils.ts';
import { chessAdapter } from './controller.ts';
import { ICChessMgr } from './manager.ts';

it('follows the echoes into a record that reads back, and fetches the game for a move that it cannot read', () => {
  const table = new TestTable(GameKind.chess);
  ICChessMgr.startFast();
  table.push(GameOp.QUICK_JOIN, table.record({ b: '[Game "Chess"]' }));
  const game = ICChessMgr.getFastGame();
  const moved = vi.fn();
  game.events.on('moved', table, (_, effect) => moved(effect));
  // After e4 and f5 the diagonal from h5 to e8 is open, so Qh5 gives check. Qd4 is no legal
  // answer: the pawn on d7 still blocks the queen, hence three moved events and one GAME request.
  for (const [index, cmd] of ['e4', 'f5', 'Qh5', 'Qd4'].entries()) table.push(GameOp.MOVE, { s: index + 1, cmd });
  expect(moved.mock.calls.flat()).toEqual([undefined, undefined, 'check']);
  expect(table.sentOps()).toEqual(['GAME']);
  // The text grows move by move, so reading it from scratch must give the same start, moves and
  // turn.
  expect(chessAdapter.notation.read(game.line.text, {})).toEqual(game.line);
});

it('describes a room without limits', () => {
  expect(chessAdapter.roomRules({ tm: 0, st: 0 })).toEqual(['局时：不限时', '步时、局时超时判负']);
});

// Both tags leave out trailing FEN fields. The second stops after the side to move and names no
// castling rights, yet White must still be able to castle.
it.each([
  ['r3k2r/8/8/8/8/8/8/R3K2R w KQ', '1. O-O'],
  ['rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w', '1. e4 e5 2. Nf3 Nc6 3. Bc4 Bc5 4. O-O'],
])('castles from the short FEN tag %s', (fen, moves) => {
  expect(chessNotation.read(`[FEN "${fen}"] ${moves}`, {}).moves.at(-1)).toBe('O-O');
});

// The result is seen from the given colour, and no colour reads like White. The tag in the last
// row overrides a plain 1-0.
it.each([
  ['1-0', ICColor.COLOR_NONE, '', ChessResult.WIN],
  ['1-0', ICColor.BLACK, '', ChessResult.LOSS],
  ['0-1', ICColor.BLACK, '', ChessResult.WIN],
  ['1-0', ICColor.WHITE, '无效对局', ChessResult.UNKNOWN],
])('result %s for colour %i %s', (result, color, tag, expected) => {
  expect(ChessUtils.getResultByEndStr(result, color, tag)).toBe(expected);
});
