// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest';
import { open as show } from '#halls/testing/screen.ts';
import { UIClubSuccess } from '#modes/clubs/table/waiting-room.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { resultOf } from '#net/http/result.ts';
import { Bubbles } from '#play/screen/bubbles.ts';
import { GAME_ID, ME, RIVAL, TestTable } from '#play/testing/table.ts';
import { GameState, ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { ClubCNChess } from './controller.ts';
import { UIClubCChessGame } from './game.tsx';

/**
 * The user sits on the right and the rival on the left, with no game begun; the tests spread this
 * desk and change only what they are about.
 */
const DESK: DClubTableInfo = {
  roomId: 7,
  tableId: 8,
  tableSerial: 1,
  status: TableStatus.seated,
  playerIdLeft: RIVAL,
  playerIdRight: ME,
};

/**
 * Starts the controller first and then pushes the table's answer to the join, since a desk reaches
 * it both as constructor data and as a message. The game is ended after each test, even one that
 * fails.
 */
function open(desk = DESK) {
  const table = new TestTable(GameKind.cchess);
  const game = new ClubCNChess(desk);
  game.start();
  onTestFinished(() => game.end());
  table.push(GameOp.CLUB_JOIN_DESK, desk);
  return { table, game };
}

// Three messages that must not disturb the running game come first: a leave by a passer-by, a join
// that names another left player, and a record with another game id and group. The game id, the
// turn and the rival's seat must come through unchanged.
it('keeps its game through the messages of other tables, and its clock through a draw offer', () => {
  const { table, game } = open();
  table.push(GameOp.CLUB_GAME_START, table.record());
  table.push(GameOp.CLUB_LEAVE_DESK, {}, { from_id: 'passer-by' });
  table.push(GameOp.CLUB_JOIN_DESK, { ...DESK, playerIdLeft: 'other' });
  table.push(GameOp.GAME, table.record({ id: 'other' }), { group_id: 'other' });
  table.push(GameOp.DRAW);
  vi.advanceTimersByTime(4200);
  expect([game.gameId, game.isSelfTurn(), game.seats.top.player?.id]).toEqual([GAME_ID, true, RIVAL]);
  // The clock has to run on through the 4200 ms after the draw offer. An upper bound is enough to
  // show that and leaves the exact tick open.
  expect(game.seats.bottom.player?.gameTime).toBeLessThanOrEqual(597);
});

// Neither seat holds the user here, which makes him a watcher. The table is already playing, so
// joining it asks for the running game and the number of viewers at once.
it('shows a watcher the left seat at the bottom, and the turn of a game that black begins', () => {
  const { table, game } = open({ ...DESK, status: TableStatus.playing, gameId: GAME_ID, playerIdRight: 'third' });
  expect(table.sentOps()).toEqual(['GAME', 'VIEW_COUNT']);
  const pp = [{ id: RIVAL, c: ServerColor.Black }, { id: 'third' }];
  // The FEN ends in "b" and the rival is given black, so the bottom colour and the side to move
  // must both come out black, and the top seat white.
  table.push(GameOp.GAME, table.record({ pp, b: '[FEN "3k5/9/9/9/9/9/9/9/R8/4K4 b"]' }));
  expect(LHttpAPI.httpReq).not.toHaveBeenCalled();
  // A watcher is not asked for a rematch, so this must raise no toast.
  table.push(GameOp.CLUB_AGAIN);
  expect([game.seats.bottom.player?.id, game.seats.top.color, table.toasts]).toEqual([RIVAL, ServerColor.White, []]);
  expect([game.bottomColor, game.currentColor]).toEqual([ServerColor.Black, ServerColor.Black]);
});

// Both messages in the loop report the same end, and only the first may emit it. The guard holds
// for one game, not for the table: the game with id "next" ends later and brings the count to two.
it('tells an end once, and leaves the rematch of the second player unsent', async () => {
  const { table, game } = open();
  const ended = vi.fn();
  game.events.on('ended', table, ended);
  table.push(GameOp.CLUB_GAME_START, table.record());
  for (const op of [GameOp.RESIGN, GameOp.CHECK_GAME_END]) table.push(op, { s: GameState.Ended, rs: '1-0' });
  expect(ended).toHaveBeenCalledOnce();
  table.push(GameOp.CLUB_START_DESK);
  // The word of readiness came from the rival, so only the left status turns to 1.
  expect([game.roomInfo?.playerLeftStatus, game.roomInfo?.playerRightStatus]).toEqual([1, 0]);

  table.push(GameOp.CLUB_AGAIN);
  // The rival has already asked for the rematch, so the user's own call sends nothing.
  await game.againCall();
  expect([table.toasts, table.sentOps()]).toEqual([['对方请求再来一局'], []]);
  table.push(GameOp.CLUB_GAME_START, table.record({ id: 'next' }));
  table.push(GameOp.RESIGN, { s: GameState.Ended, rs: '0-1' }, { group_id: 'next' });
  expect(ended).toHaveBeenCalledTimes(2);
});

/** His table as it is after the next login. */
const answerWith = (changes: Partial<DClubTableInfo>) =>
  vi.mocked(LHttpAPI.httpReq).mockResolvedValue(resultOf({ code: 1, result: { ...DESK, ...changes } }));

it('after a cut looks at its table unheard, whose game may have begun, and fetches the last moves of one that has ended', async () => {
  const { table, game } = open();
  // He stays at the table when his leave is refused.
  game.leaveDesk();
  // Code 0 is the refusal. Advancing the timers by 0 ms lets pending promises settle, and reading
  // the sent messages empties them, so that the next check sees only what the login causes.
  table.push(GameOp.CLUB_LEAVE_DESK, undefined, { code: 0, from_id: ME });
  await vi.advanceTimersByTimeAsync(0);
  table.sent();
  // The desk fetched after the login names a game that the client has not seen begin, so it has to
  // ask for that game.
  answerWith({ status: TableStatus.playing, gameId: GAME_ID });
  table.login();
  await vi.advanceTimersByTimeAsync(0);
  expect(table.sentOps()).toEqual(['GAME']);
  table.push(GameOp.CLUB_GAME_START, table.record());
  table.sent();
  // The end is told without the moves that led to it, hence a second request for the record.
  table.push(GameOp.CHECK_GAME_END, { s: GameState.Ended, rs: '1-0' });
  expect(table.sentOps()).toEqual(['GAME']);
});

it('keeps a result as long as nobody new sits down, and closes when his own seat is gone', async () => {
  const { table, game } = open();
  const cover = vi.fn();
  game.tableEvents.on('cover', table, cover);
  table.push(GameOp.CLUB_GAME_START, table.record());
  table.push(GameOp.RESIGN, { s: GameState.Ended, rs: '1-0' });
  // The rival is back, or a watcher has come.
  table.push(GameOp.CLUB_JOIN_DESK, DESK);
  // The answer must be in place before the login that fetches it. Each call starts again from
  // DESK, so changes do not add up: the second one has the rival back in his seat.
  const relogin = async (changes: Partial<DClubTableInfo>) => {
    answerWith(changes);
    table.login();
    await vi.advanceTimersByTimeAsync(0);
  };
  // An emptied rival seat clears the top player but neither covers the result nor raises a toast;
  // only the loss of his own seat tells the user that he was removed.
  await relogin({ playerIdLeft: undefined });
  expect([cover.mock.calls, game.seats.top.player, table.toasts]).toEqual([[], undefined, []]);
  await relogin({ playerIdRight: undefined });
  expect([cover.mock.calls, table.toasts]).toEqual([[], ['您已被移出该棋桌']]);
});

// The controller is neither started nor answered here. Leaving must still close the game screen
// and send the leave message.
it('can be left before the table has answered', () => {
  const table = new TestTable(GameKind.cchess);
  table.screens.set('UIClubCChessGame', { group: uiCreateGroup.cnchess });
  new ClubCNChess(DESK).leaveDesk();
  expect([table.screens.size, table.sentOps()]).toEqual([0, ['CLUB_LEAVE_DESK']]);
});

// Both seats are ready from the start, yet five seconds pass without a countdown; only a
// CLUB_START_DESK message sets it going. After the rival leaves, five more seconds must not close
// the dialog.
it('counts down only on a word of readiness, and waits on when the other seat empties meanwhile', async () => {
  const { table, game } = open({ ...DESK, playerLeftStatus: 1, playerRightStatus: 1 });
  const waiting = new UIClubSuccess();
  // Stubbed so that a finished countdown would show up as a call and leave the dialog in place.
  const close = vi.spyOn(waiting, 'close').mockReturnValue();
  // Read anew at each call, so the dialog follows the room as messages change it.
  const info = () => game.roomInfo ?? DESK;
  const { control } = await show(waiting, { gameType: GameKind.cchess, info, callFun() {} });
  vi.advanceTimersByTime(5000);
  table.push(GameOp.CLUB_START_DESK);
  vi.advanceTimersByTime(1500);
  expect(control('label_countdown')?.textContent).toBe('2');
  table.push(GameOp.CLUB_LEAVE_DESK);
  vi.advanceTimersByTime(5000);
  expect(close).not.toHaveBeenCalled();
  expect(control('btn_start')).not.toBeNull();
});

async function showGame() {
  const table = new TestTable(GameKind.cchess);
  const shown = await show(new UIClubCChessGame(), DESK);
  // The join answer carries the times that DESK lacks: 900 seconds must be shown as 15 minutes.
  table.push(GameOp.CLUB_JOIN_DESK, { ...DESK, gameTime: 900, stepTime: 60, awardTime: 0, showType: 0 });
  table.push(GameOp.CLUB_GAME_START, table.record());
  return { table, ...shown };
}

it('shows the rule that the table has answered with, and the card of the user alone', async () => {
  const { table, control, tap } = await showGame();
  await tap('btn_rule');
  expect(control('box_message_show')?.textContent).toContain('局时：15分钟');
  // Tapping the rival's header opens nothing; the user's own opens his card, with his id as both
  // the owner and the visitor.
  await tap('view_top_header');
  expect(table.screens.has('CChessPersonalMessage')).toBe(false);
  await tap('view_bottom_header');
  expect(table.screens.get('CChessPersonalMessage')?.data).toEqual({ id: ME, visitId: ME });
});

it('hides what the players say once the ended game is reviewed', async () => {
  vi.spyOn(Bubbles.prototype, 'textOf').mockReturnValue('好棋');
  const { table, control } = await showGame();
  table.push(GameOp.RESIGN, { s: GameState.Ended, rs: '1-0' });
  expect(control('view_chat_up')?.textContent).toBe('好棋');
  // Looks for the open screen by its callback rather than by name, and starts the review as a tap
  // there would.
  for (const { data } of table.screens.values()) {
    if (data instanceof Object && 'reviewCallBack' in data && data.reviewCallBack instanceof Function)
      data.reviewCallBack();
  }
  expect(control('view_chat_up')).toBeNull();
});
