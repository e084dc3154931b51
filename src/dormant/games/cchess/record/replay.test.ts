// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { PIECE } from '#rules/cchess/model.ts';
import { uicenter } from '#ui/uicenter.ts';
import { FCCReplay } from './replay.ts';

test('a replay refuses an illegal move, and tells that a mate has ended it', () => {
  // The rook goes along its row to the D file and checks the king there. The other king commands
  // the E file, so there is no way out.
  const record = '[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 w"]';
  const from = { x: 0, y: 8 };
  const said = vi.spyOn(uicenter, 'createWaitBox').mockImplementation(() => undefined);
  const replay = Object.assign(new FCCReplay(), { pgn: record, leftTop: true });
  expect([replay.playFromMv(from, { x: 1, y: 1 }), replay.playFromMv(from, { x: 3, y: 8 })]).toEqual([false, true]);
  expect(said.mock.calls).toEqual([['非法走棋'], ['棋局结束！']]);
  expect(replay.pgn).toBe(`${record}\n1. A1-D1`);
  // Points are now row-first: column 0, row 8 comes back as x 8, y 0.
  replay.leftTop = false;
  expect([replay.currentMove?.from, replay.getPieceAtPos({ x: 8, y: 3 }).piece]).toEqual([{ x: 8, y: 0 }, PIECE.ROOK]);
});
