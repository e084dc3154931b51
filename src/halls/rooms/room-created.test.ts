// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { GAME_ID, TestTable } from '#play/testing/table.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { RoomCreated } from './room-created.tsx';

/**
 * Opens the dialog for a room and dismisses it once. The data getter is mocked because the dialog
 * is built directly, not shown through uicenter. The bare call to sent discards the first request,
 * so a test sees only later ones.
 */
function dismissedRoom() {
  const table = new TestTable(GameKind.cchess);
  const dialog = new RoomCreated();
  vi.spyOn(dialog, 'data', 'get').mockReturnValue({ gameId: GAME_ID, gameKind: GameKind.cchess, roomCode: '123456' });
  dialog.onLoadCompleted(dialog.data);
  onTestFinished(() => dialog.release());
  dialog.onBackPress();
  table.sent();
  return { table, dialog };
}

// No answer is pushed between the two dismissals, so the second must send its own DEL.
it('asks again when the first dismissal went unanswered', () => {
  const { table, dialog } = dismissedRoom();
  dialog.onBackPress();
  expect(table.sent()).toMatchObject([{ op: GameOp.DEL, groupId: GAME_ID }]);
});

// The first push names another room and the second another game, so both leave the game screen
// standing. The third matches, and the screen's whole group is cleared.
it('stays open when a room of another game or kind is deleted', () => {
  const { table } = dismissedRoom();
  table.screens.set('CChessGame', { group: uiCreateGroup.cnchess });
  table.push(GameOp.DEL, undefined, { group_id: 'g2' });
  table.push(GameOp.DEL, undefined, { op: localToSvrOp(GameOp.DEL, GameKind.checkers) });
  expect(table.screens.size).toBe(1);
  table.push(GameOp.DEL);
  expect(table.screens.size).toBe(0);
});
