/*
 * Checks that new counts keep the chosen piece while some of it is left and drop it afterwards.
 */
import { expect, test } from 'vitest';
import { ICColor } from '#rules/chess/piece.ts';
import { FChessSetManual, ManualPiece } from './set-manual.tsx';

test('a chosen piece stays chosen until none of it is left', () => {
  const manual = new FChessSetManual();
  manual.setSelect('BN');
  manual.refreshManual(new Map([['BN', 1]]));
  expect([manual.curPieceType, manual.curColorType]).toEqual([ManualPiece.BKNIGHT, ICColor.BLACK]);
  // BN is absent here rather than 0; both count as none left.
  manual.refreshManual(new Map([['WQ', 1]]));
  expect([manual.curPieceType, manual.curColorType]).toEqual([ManualPiece.EMPTY, ICColor.COLOR_NONE]);
});
