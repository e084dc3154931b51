/*
 * Plays scenes of CSudoku on a UISudokuBoard, with TestTable as the server. setUp joins table,
 * board and game and registers the clean-up; playing also starts the game, delivers a first record
 * and empties the list of sent requests, so that a test sees only what it causes itself. The
 * scenes then push messages, type digits into the top row, and compare the board, toasts, open
 * screens and requests. Reading the sent requests empties their list, so the order of those reads
 * matters.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { DUser } from '#core/user.ts';
import { storage } from '#engine/storage.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { CSocket } from '#net/socket/socket.ts';
import { DRoom } from '#play/model/room.ts';
import { RecordMgr } from '#play/replay/records.ts';
import { CGameMgr } from '#play/router.ts';
import { ME, RIVAL, TestTable } from '#play/testing/table.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { type GameRecord, GameState } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { FConst, GameOp } from '#protocol/operations.ts';
import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { MatchMode } from '#protocol/sudoku-match.ts';
import { SUDOKU_UI_TYPE, TOUCH_TYPE } from '#rules/sudoku/model.ts';
import { UISudokuBoard } from '../board/board.ts';
import { CSudoku } from './controller.ts';
import { CsudokuMgr } from './manager.ts';

const BLANK = '0'.repeat(81);
/**
 * Two puzzles of different size: 16 cells make a 4 by 4 grid and 81 a 9 by 9 one, as gongs lists
 * them. b repeats the first of the books.
 */
const SEVERAL = { md: MatchMode.MoreSpeed, b: '0'.repeat(16), books: `${'0'.repeat(16)},${BLANK}`, gongs: '4,9' };
const success = <Data>(data: Data) => ({ ok: true as const, data, reply: { code: 1, result: data } });

function setUp() {
  const table = new TestTable(GameKind.sudoku);
  const board = new UISudokuBoard();
  const game = new CSudoku(board);
  // As its screen does.
  CsudokuMgr.game = game;
  // Runs even when an expectation fails, so neither a running game nor stored entries reach the
  // next test.
  onTestFinished(() => {
    game.end();
    storage.clear();
  });
  // Enters a digit as a player would: touch the cell in column x of the top row, choose the digit,
  // then reset the input so that the next call starts afresh.
  const type = (digit: number, x: number) => {
    const cell = board.cellAt(x, 0);
    if (cell) board.input.onTouch(cell);
    board.input.selectOptIndex(digit);
    board.input.reset();
  };
  // The first three cells of the top row, with 0 for an empty one: '500' is a 5 in the first cell.
  const row = () => board.getBoardNum().slice(0, 3);
  return { table, board, game, type, row };
}

/**
 * The op chooses which message brings the first record, since several handlers can open a game.
 * The changes are laid over a blank board with 600 seconds left.
 */
function playing(changes: GameRecord = {}, op = GameOp.GAME) {
  const play = setUp();
  play.game.start();
  play.table.push(op, play.table.record({ b: BLANK, surplusTime: 600, ...changes }));
  // Drops what the opening itself has asked for, such as the subscription of a watcher.
  play.table.sent();
  return play;
}

describe('a duel', () => {
  it('sends one entry at a time, also at a seat table, and withdraws one that is refused', () => {
    const { table, type, row } = playing({}, GameOp.GAME_START);
    type(5, 0);
    // The first MOVE is still unanswered, so this digit is neither sent nor drawn; only the toast
    // tells of it.
    type(6, 1);
    expect([table.sentOps(), table.toasts, row()]).toEqual([['MOVE'], ['请勿过快点击'], '500']);
    table.push(GameOp.MOVE, undefined, { code: GameRespCode.FAIL, msg: '该格已有数字' });
    expect(row()).toBe('000');
  });

  it("wipes a wrong digit, but not the rival's right one in its place", () => {
    const { table, game, type, row } = playing();
    for (const x of [0, 1]) {
      type(5, x);
      // A cmd is digit, column, row: '510' is a 5 in the second cell. Result 1 marks it as wrong,
      // while the rival's 7 below has result 0.
      table.push(GameOp.MOVE, { cmd: `5${x}0`, result: 1 }, { from_id: ME });
    }
    table.push(GameOp.MOVE, { cmd: '700', result: 0, bscore: 30, t: 100 });
    // The 7 has replaced the first wrong 5 at once, while the second still stands until its delay
    // is over. Wiping by cell alone would then take the 7 away as well.
    expect(row()).toBe('750');
    // Long enough for the wiping and for one tick of the clock, which takes t from 100 to 99.
    vi.advanceTimersByTime(1100);
    expect([row(), game.duel.tips.top, game.duel.scores[0], game.clock.secondsLeft]).toEqual([
      '700',
      '红方错误蓝方得分',
      30,
      99,
    ]);
  });

  it("takes a new game only after its own has ended, and ignores a stranger's presence", () => {
    const { table, game } = playing();
    table.push(GameOp.ONLINE_TIP, [{ p: 'stranger', o: 1 }]);
    // The held game is still Playing, so turnTo refuses the new record and 'g1' stays.
    table.push(GameOp.START, table.record({ id: 'g2' }));
    expect([game.seats.bottom.online, game.gameId]).toEqual([undefined, 'g1']);
    // An accepted draw ends the game, after which a new one may be taken.
    table.push(GameOp.CNF_DRAW, { a: true, s: GameState.Ended });
    // Refused for its kind although the own game is over. Only the sudoku game after it leads to a
    // request, so exactly one GAME is expected.
    table.push(GameOp.START, table.record({ id: 'g3', t: GameKind.go }));
    table.push(GameOp.START, table.record({ id: 'g2' }));
    expect(table.sent()).toMatchObject([{ op: GameOp.GAME, groupId: 'g2' }]);
  });
});

it('takes only the replayed end in a review', () => {
  const { table, game } = playing();
  const ended = vi.fn();
  game.events.on('ended', table, ended);
  const body = { s: GameState.Ended, rs: '1-0' };
  game.isPlayRecord = true;
  // Arrives with the kind of the table, as a live end does, and is therefore ignored in a review.
  table.push(GameOp.GAME_END, body);
  expect(ended).not.toHaveBeenCalled();
  const replayed = { op: GameOp.GAME_END, code: GameRespCode.SUCCESS, group_id: 'g1', body: JSON.stringify(body) };
  // The same body under GameKind.unknown counts as replayed, the one case in which onGameEnd
  // finishes a review.
  CSocket.event(FConst.gameEvent.get(GameOp.GAME_END), replayed, GameKind.unknown);
  expect(ended).toHaveBeenCalledOnce();
});

describe('a socket login', () => {
  it('repeats the entry request once while no record is held', () => {
    const { table, game } = setUp();
    game.start();
    CsudokuMgr.joinRoom('123456');
    table.sent();
    table.login();
    // With no id held, onSocketLogined goes through enterGame again and repeats the join by room
    // code, which also travels as a GAME request.
    expect(table.sentOps()).toEqual(['GAME']);
  });

  it('fetches a duel once and leaves the tool alone; nothing is asked in between', () => {
    const { table, board } = playing();
    board.input.touchType = TOUCH_TYPE.FILL_RECORD;
    // Twenty seconds without a message must cause no request; otherwise more than the single GAME
    // after the login would be listed.
    vi.advanceTimersByTime(20_000);
    // onSocketLogined returns for a loaded game in play and leaves the fetching to syncGame, so
    // the request does not go out twice.
    table.login();
    table.push(GameOp.GAME, table.record({ b: BLANK }));
    expect([table.sentOps(), board.input.touchType]).toEqual([['GAME'], TOUCH_TYPE.FILL_RECORD]);
  });

  it('subscribes a watcher anew', () => {
    // The user is neither of the two players, which makes him a watcher.
    const watched = { b: BLANK, pp: [{ id: RIVAL }, { id: 'other' }] };
    const { table } = playing(watched);
    table.login();
    // accept asks to watch on each record of a running game, not just the first, so the
    // subscription is renewed here.
    table.push(GameOp.GAME, table.record(watched));
    expect(table.sentOps()).toEqual(['GAME', 'SUDO_WATCH']);
  });

  it.each([
    ['code 3041', undefined, GameRespCode.REPLAY_ONLY],
    ['its record', { s: GameState.Ended }, GameRespCode.SUCCESS],
  ])('leads to the review of a game that has ended meanwhile, told by %s', (_, changes, code) => {
    const { table, game } = playing();
    // In the first case there is no body, only the code; in the second the code is a success and
    // the state Ended decides. The review must be switched on before its recording has loaded, as
    // nothing is awaited here.
    table.push(GameOp.GAME, changes && table.record(changes), { code });
    expect([game.isPlayRecord, table.toasts]).toEqual([true, ['对局已结束，进入复盘录像']]);
  });

  it('changes nothing under the result when its answer comes after the end, and a rematch still begins', () => {
    const { table, game } = playing();
    table.login();
    table.push(GameOp.GAME_END, { s: GameState.Ended, rs: '1-0' });
    // Answers the request made at the login, but the state is Ended by now, so onRecord drops it
    // instead of opening a review over the result.
    table.push(GameOp.GAME, undefined, { code: GameRespCode.REPLAY_ONLY });
    // turnTo accepts this because the old game is no longer Playing, and sends the second GAME.
    table.push(GameOp.START, table.record({ id: 'g2' }));
    table.push(GameOp.GAME, table.record({ id: 'g2', b: BLANK }), { group_id: 'g2' });
    expect([game.takesPart, table.toasts, table.sentOps()]).toEqual([true, [], ['GAME', 'GAME']]);
  });
});

it.each([
  ['a race', {}, GameOp.SUDO_SPECIAL_SUBMIT],
  ['a speed match', { md: MatchMode.Speed }, GameOp.SUDO_CONFIRM],
])('hands the answer of %s in again after a login, until the server has said something to it', async (_, setup, op) => {
  // Only the first cell is empty, so a single digit completes the board and it can be handed in.
  const b = `0${'1'.repeat(80)}`;
  const record = { b, specialMode: ESpecialMode.NineDiagonal, ...setup };
  const { table, game, type } = playing(record);
  const handInAgain = async () => {
    table.sent();
    table.login();
    // Lets pending promises and timers without delay run before the record arrives.
    await vi.advanceTimersByTimeAsync(0);
    table.push(GameOp.GAME, table.record(record));
    // sentOps gives names, so the numeric op is turned into its name by the enum's reverse lookup.
    return table.sentOps().filter((sent) => sent === GameOp[op]).length;
  };
  type(5, 0);
  game.sheet.submit();
  // Without an answer the submission is repeated at each login, not just at the first.
  expect([await handInAgain(), await handInAgain()]).toEqual([1, 1]);
  // A refusal is an answer too, and ends the repeating.
  table.push(op, undefined, { code: GameRespCode.ANSWER_REFUSED, from_id: ME });
  expect(await handInAgain()).toBe(0);
  game.sheet.submit();
  // Typing after the second submission must likewise leave nothing to hand in again.
  type(6, 0);
  expect(await handInAgain()).toBe(0);
});

describe('a friend room', () => {
  function waiting(record: GameRecord) {
    const play = setUp();
    CsudokuMgr.joinRoom('123456');
    play.game.start();
    // A waiting record with gt FRIEND is handed to the room instead of being drawn. As crb is not
    // the user in these tests, he counts as the one who joins.
    play.table.push(GameOp.GAME, play.table.record({ s: GameState.Waiting, gt: GameGt.FRIEND, ...record }));
    play.table.sent();
    return play;
  }

  it.each([
    ['rejectJoin', 'LEAVE'],
    ['inviteRejectJoin', 'REFUSE_INVITE'],
  ] as const)('is left by %s with %s', (answer, op) => {
    const { table } = waiting({ crb: RIVAL });
    expect(table.screens.has('ConfirmJoin')).toBe(true);
    CsudokuMgr[answer]();
    expect([table.sentOps(), table.screens.size]).toEqual([[op], 0]);
  });

  it('closes when the server refuses to make it', async () => {
    const { table, game } = setUp();
    game.start();
    CsudokuMgr.startCreate({ tm: 600 });
    // Awaited because the creation runs through a promise, and the screen closes only after its
    // answer.
    await table.answer(GameOp.NEW, undefined, { code: GameRespCode.FAIL, msg: '金币不足' });
    expect([table.toasts, table.screens.size]).toEqual([['金币不足'], 0]);
  });

  it.each([
    [GameRespCode.FAIL, true],
    [GameRespCode.GAME_GONE, false],
    [8307, false],
  ])('tells of a start refused with %i, and stays open: %s', (code, stays) => {
    // The message is shown for each of the three codes, but only the codes for a game or room that
    // is gone also close the screen.
    const { table } = waiting({ crb: RIVAL });
    table.push(GameOp.START, undefined, { code, msg: '无法开始' });
    expect([table.toasts, table.screens.has('SudokuGame')]).toEqual([['无法开始'], stays]);
  });
});

describe('a competition game', () => {
  it.each([
    [GameRespCode.SUCCESS, ['GAME'], 1],
    [GameRespCode.FAIL, [], 0],
  ])('is joined by its code, and the answer %i is followed', (code, asked, screens) => {
    const { table, game } = setUp();
    game.start();
    CsudokuMgr.startMatch(true, 'CUP');
    expect(table.sentOps()).toEqual(['JOIN_MATCH_ARRANGE']);
    // Only the code 'CUP' is held so far, so there is no id to compare and the message passes
    // checkGame. On success turnTo asks for the whole game; on failure the screen is left and
    // nothing is sent.
    table.push(GameOp.JOIN_MATCH_ARRANGE, table.record({ gt: GameGt.MATCH }), { code });
    expect([table.sentOps(), table.screens.size]).toEqual([asked, screens]);
  });

  it('is no friend room while it waits, and stands at no desk', () => {
    // JSON.parse brings in a null as a server message would, past the type check. accept tests
    // deskId for truth, so null does not switch the screen to the seat layout.
    const { table } = playing({ s: GameState.Waiting, gt: GameGt.MATCH, ...JSON.parse('{"deskId":null}') });
    expect([table.screens.size, CsudokuMgr.uitype]).toEqual([0, SUDOKU_UI_TYPE.NORMAL]);
  });

  it('shows the entries of a speed match that were made elsewhere', () => {
    const { table, game, row } = playing({ md: MatchMode.Speed });
    table.push(GameOp.SUDO_SPEED_MOVE, { cmd: '500' });
    table.push(GameOp.SUDO_SPEED_MOVE, { cmd: '610', t: 200 });
    // Belongs to another game, so the 7 must not appear in the third cell.
    table.push(GameOp.SUDO_SPEED_MOVE, { cmd: '720' }, { group_id: 'g2' });
    expect([row(), game.clock.secondsLeft]).toEqual(['560', 200]);
    // Names digit and cell like an entry, but empties the cell: '560' becomes '060'.
    table.push(GameOp.SUDO_CLEAR_MOVE, { cmd: '500' });
    expect(row()).toBe('060');
  });
});

it('draws the digit of a player without a colour, and lets a later end replace the first', () => {
  const { table, game, row } = playing({ pp: [{ id: RIVAL }, { id: ME, c: 1 }] });
  table.push(GameOp.MOVE, { cmd: '700', result: 0 });
  // Only a refused message counts as late after the end. The second end is a success, so it passes
  // checkPlayed and '0-1' replaces '1-0'.
  for (const rs of ['1-0', '0-1']) table.push(GameOp.GAME_END, { s: GameState.Ended, rs });
  expect([row(), game.endGameMsg?.rs]).toEqual(['700', '0-1']);
});

it("gives a newcomer his reward after the first game that he has played, and ends the hall's guide", () => {
  const watched = playing({ pp: [{ id: RIVAL }, { id: 'other' }] });
  DUser.guidance = 0;
  // finish reads takesPart before it sets the state to Ended; for a watcher it is false, so no
  // reward follows.
  watched.table.push(GameOp.GAME_END, { s: GameState.Ended });
  expect(DUser.guidance).toBe(0);
  // The default players include the user, so this record alone makes him a participant, before the
  // requested GAME is answered.
  watched.table.push(GameOp.START, watched.table.record({ id: 'g2' }));
  watched.table.push(GameOp.GAME_END, { s: GameState.Ended }, { group_id: 'g2' });
  expect([DUser.guidance, watched.table.screens.has('GetItem')]).toEqual([1, true]);
});

it('keeps the first game time of a review', () => {
  const { table, game } = playing();
  game.isPlayRecord = true;
  // In a review this only draws the record again. renderFirstTimer prefers the 600 it already has
  // to the new 30.
  table.push(GameOp.START, table.record({ b: BLANK, surplusTime: 30 }));
  expect(game.clock.secondsLeft).toBe(600);
});

it('opens the game that was tapped, not the late answer about the one before', () => {
  const { table, game } = setUp();
  game.start();
  CsudokuMgr.startWatch('g2');
  // Both messages are about the game before. The held id is already 'g2', so checkGame drops them;
  // the second would otherwise open a review.
  table.push(GameOp.GAME, table.record({ pp: [{ id: RIVAL }] }));
  table.push(GameOp.GAME, undefined, { code: GameRespCode.REPLAY_ONLY });
  expect([game.isLoaded, game.isPlayRecord]).toEqual([false, false]);
  table.push(GameOp.GAME, table.record({ id: 'g2', pp: [{ id: RIVAL }] }), { group_id: 'g2' });
  expect(game.isLoaded).toBe(true);
});

it('asks for no join rule after a speed join', () => {
  // gt MATCH would send getJoinRule to restore the competition, but a speed join calls onRecord
  // with asksRule false.
  playing({ md: MatchMode.Speed, gt: GameGt.MATCH, rc: 'CUP' }, GameOp.SUDO_SPEED_JOIN);
  expect(DRoom.joinRule?.id).not.toBe('CUP');
});

describe('a match of several puzzles', () => {
  it('is never playable for a watcher, who is told once that he watches', () => {
    const watched = { ...SEVERAL, pp: [{ id: RIVAL }] };
    const { table, game, board } = playing(watched);
    // The second record renews the watching, but the toast is tied to the first one.
    table.push(GameOp.GAME, table.record(watched));
    // Changing the puzzle must not make the board playable either.
    game.topics.setTopic(1);
    expect([board.canPlay, DRoom.roomType, table.toasts]).toEqual([false, RoomType.OBSERVAL, ['对局已开始，进入观战']]);
  });

  it('reports an undoing and a clearing under their puzzle, and plays on after any refused submission', () => {
    const { table, game, type } = playing(SEVERAL);
    type(3, 0);
    game.sheet.onCancelMove();
    game.sheet.allClear();
    // An operation is old digit, new digit, column, row and a letter: '0300N' enters 3 in the
    // first cell, '3000C' undoes it, '0000A' clears. The last report holds all three, under puzzle
    // 0.
    expect(table.sent().at(-1)?.body).toEqual({ answer: SEVERAL.b, operation: '0300N,3000C,0000A', num: 0 });
    game.topics.setTopic(1);
    game.sheet.submit();
    expect(game.sheet.isWaitingForResult).toBe(true);
    // Any refusal must release the waiting, or the player could not go on with the puzzles.
    table.push(GameOp.SUDO_CONFIRM, undefined, { code: GameRespCode.FAIL });
    expect(game.sheet.isWaitingForResult).toBe(false);
  });

  it('keeps the notes and candidates of each puzzle, and reports each again after a login', () => {
    const { table, game, board, type } = playing(SEVERAL);
    type(3, 0);
    // A second digit in the same cell makes both candidates, '34', and adds nothing to the report.
    type(4, 0);
    board.input.touchType = TOUCH_TYPE.FILL_RECORD;
    type(2, 1);
    game.topics.setTopic(1);
    // The second puzzle must not show the note made in the first.
    expect(board.cellAt(1, 0)?.noteArray).not.toContain(1);
    type(9, 2);
    // The argument is a step, so -1 leads back to the first puzzle. Note 2 stands at index 1 of
    // noteArray.
    game.topics.setTopic(-1);
    expect([board.cellAt(0, 0)?.cacheStr, board.cellAt(1, 0)?.noteArray[1]]).toEqual(['34', 1]);

    table.sent();
    table.login();
    // The reports go out before the fetch, one for each puzzle with its own num. The note is in
    // neither.
    expect(table.sent()).toMatchObject([
      { body: { operation: '0300N', num: 0 } },
      { body: { operation: '0920N', num: 1 } },
      { op: GameOp.GAME },
    ]);
  });
});

it.each([
  ['a speed match', { md: MatchMode.Speed, b: BLANK }],
  ['a match of several puzzles', SEVERAL],
])('keeps a digit that is typed while %s is fetched again', (_, setup) => {
  const { table, type, row } = playing(setup);
  table.login();
  type(3, 0);
  // This record is still blank, as the server made it without the 3. Drawing it must not wipe the
  // digit typed meanwhile.
  table.push(GameOp.GAME, table.record(setup));
  type(4, 1);
  expect(row()).toBe('340');
  // The report is cumulative: the later digit goes out together with the one typed during the
  // fetch.
  expect(table.sent().at(-1)?.body).toMatchObject({ operation: '0300N,0410N' });
});

it('reviews a speed match that was not handed in by its last report', async () => {
  const { table, game, row } = setUp();
  const frame = (op: GameOp, body: object) => ({
    op: { op, game: GameKind.sudoku },
    msg: { op, code: GameRespCode.SUCCESS, body: JSON.stringify(body) },
  });
  // The second report contains the first, so the last one alone gives the final board, '560'.
  const reports = ['0500N', '0500N,0610N'].map((operation) => frame(GameOp.SUDO_UPDATE_INFO, { operation }));
  const frames = [frame(GameOp.GAME, table.record({ md: MatchMode.Speed, b: BLANK })), ...reports];
  vi.spyOn(RecordMgr, 'getRecord').mockResolvedValue({ ok: true, frames, operations: [] });
  await game.review.startReview('g1');
  expect(row()).toBe('560');
});

it.each([
  [MatchMode.Speed, 0, undefined, true],
  [MatchMode.Speed, 1, 0, true],
  [MatchMode.Speed, 1, 1, true],
  [MatchMode.Duel, 1, undefined, false],
])('enters a competition of mode %i and difficulty %i (state %s)', async (mode, difficulty, state, isSpeed) => {
  const { table } = setUp();
  // Registers the sudoku manager, so that the general one can route the entry to it.
  CGameMgr.register(GameKind.sudoku, CsudokuMgr);
  vi.spyOn(CNoticMgr, 'checkPreTip').mockResolvedValue(false);
  vi.spyOn(LHttpAPI, 'getIsNeedDifficulty').mockResolvedValue(success({ state }));
  await CsudokuMgr.startSudokuMatch(1, mode, difficulty, 'CUP', GameKind.sudoku, '[]');
  // Only state 1 leads to the choice of difficulty; 0 and a missing state both open the game
  // directly.
  expect([...table.screens.keys()]).toEqual([state ? 'CompetitionSelectDifficulty' : 'SudokuGame']);
  if (!state) expect(DRoom.isSpeed).toBe(isSpeed);
});

it('fetches the game again when it has fallen behind, and refuses an invitation only before the start', () => {
  const { table, game } = playing();
  table.push(GameOp.GAME, undefined, { code: GameRespCode.PUZZLE_OUT_OF_STEP });
  game.reqRefuseInvite();
  expect(table.sentOps()).toEqual(['GAME']);
  // Changes only the state of the held record, which is all that reqRefuseInvite looks at besides
  // the id.
  game.gameInfo = { ...game.gameInfo, s: GameState.Waiting };
  game.reqRefuseInvite();
  expect(table.sentOps()).toEqual(['REFUSE_INVITE']);
});

it.each([
  [7, { id: 7, type: GameKind.sudoku }],
  [9, { id: 'g1', type: GameKind.sudoku }],
])('restores join rule %i from the sudoku rules, or keeps its own', async (ruleId, expected) => {
  // The record has already asked for the rule once, before the mock is in place; the explicit call
  // below is the one that is checked.
  const { game } = playing({ gt: GameGt.FRIEND, ruleId });
  const times = { gt: 0, gameTime: 600, stepTime: 0, preStepTime: 0, awardTime: 0, byoyomi: 0, countdownCount: 0 };
  const data = [
    { ...times, id: 9, type: GameKind.go },
    { ...times, id: 7, type: GameKind.sudoku },
  ];
  vi.spyOn(LHttpAPI, 'reqJoinRule').mockResolvedValue(success(data));
  await game.getJoinRule();
  expect(DRoom.joinRule).toMatchObject(expected);
});
