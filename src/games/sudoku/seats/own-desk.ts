/*
 * Carries out the player's actions at whatever desk CTableMgr.deskInfo holds when they are called,
 * so that the screens need not pass a desk along. Getting ready by button records the step and
 * then sends the request.
 */
import { DUser } from '#core/user.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { BehaviorArea, SudokuPlay } from '#net/analytics/analytics-events.ts';
import { CTableMgr } from '#play/tables/table-manager.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';

/**
 * Desks of a kind that is not listed here are not counted: the lookup gives undefined and record()
 * sends nothing.
 */
const COUNTED_AS: Partial<Record<GameGt, SudokuPlay>> = {
  [GameGt.FAST]: SudokuPlay.match,
  [GameGt.GOLD]: SudokuPlay.goldTable,
};

export const isUser = ({ playerId }: { playerId: string }): boolean => playerId === DUser.playerId;

/** What the player does at the desk where he sits. Without one, nothing happens. */
export const ownDesk = {
  record(step: 'MATCHING' | 'MATCHING_SUCCESS'): void {
    const gt = CTableMgr.deskInfo?.gt;
    const play = gt !== undefined && COUNTED_AS[gt];
    if (play) calculate.sendApiEvent(step, BehaviorArea.sudoku, play);
  },

  setReady(isReady: 0 | 1): void {
    const desk = CTableMgr.deskInfo;
    if (desk) CTableMgr.reqTableReady(GameKind.sudoku, desk.ruleId, desk.deskId, isReady);
  },

  // Only the button comes this way. A screen that calls setReady(1) itself records no MATCHING
  // step.
  onReadyClick(): void {
    ownDesk.record('MATCHING');
    ownDesk.setReady(1);
  },

  leave(): void {
    const desk = CTableMgr.deskInfo;
    if (desk) CTableMgr.leaveTable(GameKind.sudoku, desk.ruleId, desk.deskId);
  },
};
