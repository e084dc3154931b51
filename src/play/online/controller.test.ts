// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { SOCKET_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { failure } from '#net/http/result.ts';
import { CNoticMgr } from '#net/messages/notices.ts';
import { forgetLeft } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { ClockType, type GameRecord, GameState, otherColor, ServerColor } from '#protocol/game.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp, localToSvrOp } from '#protocol/operations.ts';
import { uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UIMatchFight } from '../matchmaking/match-fight.ts';
import { DRoom, setJoinRule } from '../model/room.ts';
import { CGameMgr } from '../router.ts';
import { GAME_ID, ME, RIVAL, TestTable } from '../testing/table.ts';
import type { GameAdapter } from './adapter.ts';
import { CGameOnline } from './controller.ts';
import { BoardGameMgr } from './manager.ts';
import { stepTimeRules } from './room-rules.ts';

const KIND = GameKind.cchess;

/** A game whose record is its moves with blanks between, and in which any word but "bad" is a move. */
const adapter: GameAdapter = {
  kind: KIND,
  notation: {
    // Blanks at the ends or in a row give empty words, which the filter drops, so an empty text is
    // a line without moves. White begins: after "a b" it is White's turn, after "a b c" Black's.
    read(text) {
      const moves = text.split(' ').filter(Boolean);
      return { start: '', moves, text, turn: moves.length % 2 ? ServerColor.Black : ServerColor.White };
    },
    // Returning undefined for "bad" is how a notation reports an unplayable move. A played move
    // extends `moves` and passes the turn, but `text` stays that of the last record read, so the
    // tests compare moves and not text.
    play: (line, { cmd }) =>
      cmd === 'bad' ? undefined : { line: { ...line, moves: [...line.moves, cmd], turn: otherColor(line.turn) } },
  },
  screens: {
    group: uiCreateGroup.cnchess,
    game: 'CChessGame',
    result: 'CChessResult',
    roomCreated: 'CChessCreateRoomSuccess',
    confirmJoin: 'UICCConfimJoin',
    drawOffer: 'CChessSummationApply',
  },
  moveSound: '',
  roomRules: stepTimeRules,
  afterRefusedRematch: 'review',
  secondGameDisplaces: false,
  relays: 'eleBoards',
  refetchesOutOfStep: true,
  closesGoneRoom: true,
  leavesRefusedMatch: true,
  unnamedColor: undefined,
  showsMoveMessage: true,
  masksRefereeWait: false,
  rewardsAgreedDraw: false,
  countsLateWatchers: true,
  keepsCreatedRooms: false,
  creatorAnswers: false,
  followsPartner: true,
};
/**
 * One manager serves all the tests of this file, so a game left in it can outlive its test; the
 * factory builds a new controller whenever the manager asks for one.
 */
const manager = new BoardGameMgr(KIND, () => new CGameOnline(adapter));
CGameMgr.register(KIND, manager);

/**
 * Black wins by this result. The user has White in the default record, so for him it is a loss.
 */
const LOST = { s: GameState.Ended, rs: '0-1' };
const fromMe = { from_id: ME };
/**
 * `s` is the number of the move itself, counted from 1: move(1) fits a game without moves, and
 * move(2) leaves a gap there. The 590 s are what the mover has left by the server's count.
 */
const move = (s: number, cmd = 'a') => ({ cmd, s, t: 590, tp: ClockType.GameTime });
const succeed = <T>(data: T) => ({ ok: true as const, data, reply: { code: 1, result: data } });

/**
 * The search has to begin before the pairing is pushed, since it is what makes the controller that
 * takes the record. The listener on `ended` is added afterwards, so it hears only ends that come
 * after the pairing.
 */
function play(changes?: GameRecord) {
  const table = new TestTable(KIND);
  manager.startFast();
  table.push(GameOp.QUICK_JOIN, table.record(changes));
  const game = manager.getFastGame();
  const ended = vi.fn();
  game.events.on('ended', table, ended);
  return { table, game, ended };
}

/**
 * The last call to `sent` throws away the requests made so far, because reading them also empties
 * the list. What a test reads later was therefore sent after the record arrived.
 */
function watch(table: TestTable, changes: GameRecord, isReconnect = false) {
  manager.startWatch(GAME_ID, isReconnect);
  const game = manager.getWatchGame(GAME_ID);
  table.push(GameOp.GAME, table.record(changes));
  table.sent();
  return game;
}

/**
 * Answers through the callback that the controller handed to the dialog, as a button press would.
 * The checks on `data` are there to narrow its type; if there were no callback, nothing would be
 * sent and the caller's next expectation would fail.
 */
function answerOffer(table: TestTable, dialog: 'CChessSummationApply' | 'GoAgainApply', agreed: boolean) {
  const data = table.screens.get(dialog)?.data;
  expect(data).toMatchObject({ name: '对手' });
  if (data instanceof Object && 'answer' in data && typeof data.answer === 'function') data.answer(agreed);
}

/**
 * Neither player is the user, so a record with these two makes him a watcher. The first has White
 * and is expected in the top seat.
 */
const strangers = [
  { id: 'a', c: ServerColor.White, tp: ClockType.GameTime, t: 100 },
  { id: 'b', c: ServerColor.Black, tp: ClockType.GameTime, t: 100 },
];

describe('a matched game', () => {
  it('swaps the search for the game screen and seats the user at the bottom', () => {
    const { table, game } = play();
    expect([...table.screens.keys()]).toEqual(['CChessGame']);
    expect(DRoom.rule?.game).toBe(game);
    expect([game.seats.top.player?.id, game.seats.bottom.player?.id]).toEqual([RIVAL, ME]);
    expect(game.isSelfTurn()).toBe(true);
  });

  // The player comes back by way of a watch, and then both the pairing and the requested record
  // arrive for the same game. The controller on the screen must take the move after them, with the
  // room type changed to that of a quick game and no second request sent.
  it('goes on where its pairing finds the player on his way back to it', () => {
    const table = new TestTable(KIND);
    manager.startWatch(GAME_ID, true);
    for (const op of [GameOp.QUICK_JOIN, GameOp.GAME]) table.push(op, table.record());
    table.push(GameOp.MOVE, move(1));
    const { game } = DRoom.rule ?? {};
    expect([table.sentOps(), game?.currentStep, game?.roomType]).toEqual([['GAME'], 1, RoomType.FAST]);
  });

  it('closes a refused search and says why', () => {
    const table = new TestTable(KIND);
    manager.startFast();
    table.push(GameOp.QUICK_JOIN, undefined, { code: 8304, msg: '金币不足' });
    expect(table.screens.size).toBe(0);
    expect(table.toasts).toEqual(['金币不足']);
  });

  // The two mocks tie a real search screen to the screen calls: showing it begins the search, and
  // clearing the group ends it. They must be in place before startFast, which opens the screen.
  // The stop from the server then has to lead to a CANCEL sent by the screen.
  it('has the search screen cancel a search that the server stops', () => {
    const table = new TestTable(KIND);
    const screen = new UIMatchFight();
    setJoinRule({ id: 5 });
    vi.mocked(uicenter.show).mockImplementationOnce(() => void screen.begin({ gameType: KIND }));
    vi.mocked(uicenter.clearGroup).mockImplementationOnce(() => screen.end());
    manager.startFast();
    table.push(GameOp.QUICK_JOIN, undefined, { code: GameRespCode.SEARCH_STOPPED });
    expect(table.sentOps()).toContain('CANCEL');
    forgetLeft();
  });

  // The cancelled controller must stay without a game id. Had it still listened, it could have
  // claimed the record that belongs to the competition game.
  it('leaves a competition pairing to its own controller after a cancelled quick search', () => {
    const table = new TestTable(KIND);
    manager.startFast();
    const cancelled = manager.getFastGame();
    manager.startMatch(false);
    table.push(GameOp.JOIN_MATCH, table.record());
    expect([cancelled.gameId, manager.getMatchGame().gameId]).toEqual([undefined, GAME_ID]);
  });

  // Player ids are compared strictly, so a 7 from the wire would not equal the user's '7' unless
  // it was turned into a string first. Without that he would be seated as a stranger and could not
  // move.
  it('knows its user by an id that comes as a number', () => {
    const table = new TestTable(KIND);
    DUser.playerId = '7';
    manager.startFast();
    const sitters = [
      { id: 8, c: ServerColor.Black },
      { id: 7, c: ServerColor.White },
    ];
    table.push(GameOp.QUICK_JOIN, { ...table.record(), pp: sitters });
    const game = manager.getFastGame();
    expect([game.seats.bottom.player?.id, game.isSelfTurn()]).toEqual(['7', true]);
  });

  it('moves only on the echo, which passes the turn and the clock', () => {
    const { table, game } = play();
    const { top, bottom } = game.seats;
    // The first tick, at 200 ms, only notes the time, and the remaining 3000 ms take 3 s from both
    // figures of the player to move: 600 to 597 and 30 to 27. His opponent's clock stands.
    vi.advanceTimersByTime(3200);
    expect([bottom.player?.gameTime, bottom.player?.stepTime, top.player?.gameTime]).toEqual([597, 27, 600]);
    game.sendMove({ cmd: 'a' });
    expect(table.sent()).toEqual([{ op: GameOp.MOVE, body: { cmd: 'a' }, groupId: GAME_ID }]);
    expect(game.currentStep).toBe(0);

    // The echo replaces the local 597 by the server's 590 and shows the step limit of his next
    // move, 30 s. From then on the opponent's clock runs, 600 to 599, and the second sendMove
    // sends nothing because the turn has passed.
    table.push(GameOp.MOVE, move(1), fromMe);
    vi.advanceTimersByTime(1200);
    expect([bottom.player?.gameTime, bottom.player?.stepTime, top.player?.gameTime]).toEqual([590, 30, 599]);
    game.sendMove({ cmd: 'b' });
    expect(table.sentOps()).toEqual([]);
  });

  it.each([
    ['skips a step', move(2), {}, ['GAME']],
    ['cannot be played', move(1, 'bad'), {}, ['GAME']],
    ['is refused as out of step', undefined, { code: GameRespCode.OUT_OF_STEP }, ['GAME']],
    ['is of another game', move(1), { group_id: 'g2' }, []],
    ['is of another kind', move(1), { op: localToSvrOp(GameOp.MOVE, GameKind.chess) }, []],
  ])('drops a move that %s', (_, body, envelope, requests) => {
    // In the first three cases the client may be behind, so the whole game is fetched. A message
    // for another game or kind says nothing about this one and must not cause a request. In no
    // case may the step or the opponent's clock change.
    const { table, game } = play();
    table.push(GameOp.MOVE, body, envelope);
    expect([game.currentStep, game.seats.top.player?.gameTime]).toEqual([0, 600]);
    expect(table.sentOps()).toEqual(requests);
  });

  it('ends once, with the rank change kept, and rewards only the first game', () => {
    const { table, game, ended } = play();
    // The end opens GetItem and raises `guidance` from 0 to 1, so it has to be 0 here for the
    // reward to show.
    DUser.guidance = 0;
    DUser.cnchessRank = '业1';
    table.push(GameOp.LEVEL_UP, { r: '业2', up: 1 }, { op: GameOp.LEVEL_UP });
    table.push(GameOp.RESIGN, LOST);
    // The same end is reported a second time by another message, and `ended` must still have fired
    // once.
    table.push(GameOp.GAME_END, LOST);
    expect(ended.mock.calls).toEqual([[LOST, ServerColor.White]]);
    expect(game.rankInfo).toEqual({ r: '业2', up: 1, old: '业1' });
    expect([DUser.cnchessRank, game.seats.bottom.player?.getRank(KIND)]).toEqual(['业2', '业2']);
    expect([table.screens.has('GetItem'), DUser.guidance]).toEqual([true, 1]);
    // Twenty seconds would cover four of the five-second snapshot requests; none may be sent once
    // the game is over.
    vi.advanceTimersByTime(20_000);
    expect(table.sentOps()).toEqual([]);
  });

  // Without `stl` the step time starts at -1 and its floor is -1 too, so it stays hidden. A floor
  // of 0 would show it as a limit that has run out.
  it('counts only the game time of a player without a step time', () => {
    const { game } = play({ pp: [{ id: RIVAL }, { id: ME, c: ServerColor.White, tp: ClockType.GameTime, t: 600 }] });
    vi.advanceTimersByTime(1200);
    expect(game.seats.bottom.player).toMatchObject({ gameTime: 599, stepTime: -1 });
  });

  // The repeated pairing carries no moves. Taking its line would undo the move already played.
  it('keeps its moves when the pairing comes again', () => {
    const { table, game } = play();
    table.push(GameOp.MOVE, move(1));
    table.push(GameOp.QUICK_JOIN, table.record());
    expect(game.currentStep).toBe(1);
  });

  // The record says that the game is over but not with what result, so `ended` waits for the
  // answer to CHECK_GAME_END. The record comes twice, and the end must still be announced once,
  // with the moves of the record kept.
  it('asks for the result when a record is the first to tell of the end', () => {
    const { table, game, ended } = play();
    for (let times = 2; times > 0; times--) table.push(GameOp.GAME, table.record({ b: 'a', s: GameState.Ended }));
    expect(table.sentOps()).toContain('CHECK_GAME_END');
    table.push(GameOp.CHECK_GAME_END, LOST);
    expect([ended.mock.calls, game.line.moves]).toEqual([[[LOST, ServerColor.White]], ['a']]);
  });

  it('can be made a favourite after its end, and be taken out again', async () => {
    vi.spyOn(LHttpAPI, 'reqGameExt').mockResolvedValue(succeed({ favorite: false }));
    vi.spyOn(LHttpAPI, 'reqAddFavorite').mockResolvedValue(succeed(undefined));
    const { table, game } = play();
    table.push(GameOp.RESIGN, LOST);
    // Lets the pending answers settle, so that the favourite's state is known before it is
    // toggled.
    await vi.advanceTimersByTimeAsync(0);
    await game.favourite.toggle();
    expect([game.favourite.isSet, table.toasts]).toEqual([true, ['收藏成功']]);

    // The first removal fails and must leave the mark set, as the server still holds the
    // favourite. Only the second one, which succeeds, clears it.
    const remove = vi.spyOn(LHttpAPI, 'reqCancelFavorite').mockResolvedValueOnce(failure());
    await game.favourite.toggle();
    expect(game.favourite.isSet).toBe(true);
    remove.mockResolvedValue(succeed(undefined));
    await game.favourite.toggle();
    expect(remove).toHaveBeenLastCalledWith(GAME_ID, KIND);
    expect([game.favourite.isSet, table.toasts.at(-1)]).toEqual([false, '取消收藏']);
  });

  // An `o` of 1 makes the rival's `online` false, while 'watcher' has no seat and changes nothing.
  // The second message is addressed by the competition's code instead of the game's id; it sets
  // `entered` to false and `online` back to true. No message names the user, so his own fields
  // stay undefined.
  it('keeps presence for its own players only', () => {
    const { table, game } = play({ rc: 'cup' });
    const { top, bottom } = game.seats;
    table.push(
      GameOp.ONLINE_TIP,
      [RIVAL, 'watcher'].map((p) => ({ p, o: 1 })),
    );
    expect([top.online, bottom.online]).toEqual([false, undefined]);
    table.push(GameOp.MATCH_USER_ENTER_STATUS, [{ playerId: RIVAL, lastCode: 1, isonline: 0 }], { group_id: 'cup' });
    expect([top.entered, top.online, bottom.entered]).toEqual([false, true, undefined]);
  });
});

describe('resynchronisation', () => {
  // The request tells how many moves are held, here 2. An equal record must leave the very same
  // line object in place, since whoever follows the line takes a new object for a change. Three
  // moves make it Black's turn, and so not the user's.
  it('asks for a snapshot every five seconds, and replaces the line only when it differs', () => {
    const { table, game } = play({ b: 'a b' });
    const { line } = game;
    vi.advanceTimersByTime(5000);
    expect(table.sent()).toEqual([{ op: GameOp.SNAPSHOT, body: { stp: 2 }, groupId: GAME_ID }]);
    table.push(GameOp.SNAPSHOT, table.record({ b: 'a b' }));
    expect(game.line).toBe(line);
    table.push(GameOp.SNAPSHOT, table.record({ b: 'a b c' }));
    expect([game.currentStep, game.isSelfTurn()]).toEqual([3, false]);
  });

  // Setting the system time moves the clock by a second without running any timer, as when a page
  // is suspended. The next ticks have to notice the gap. The case of 0 ms covers a gap that opens
  // before the first tick has run.
  it.each([1500, 0])('fetches the game after a time away that began %i ms into it', (played) => {
    const { table } = play();
    vi.advanceTimersByTime(played);
    expect(table.sentOps()).toEqual([]);
    vi.setSystemTime(Date.now() + 1000);
    vi.advanceTimersByTime(250);
    expect(table.sentOps()).toEqual(['GAME']);
  });

  // An empty answer to CHECK_GAME_END means that there is no result yet, so the game goes on; only
  // an answer with a result ends it.
  it('learns of an end that it missed while offline', () => {
    const { table, ended } = play();
    stageBus.event(UI_EVENT.NET_RECOVER);
    expect(table.sentOps()).toEqual(['CHECK_GAME_END']);
    table.push(GameOp.CHECK_GAME_END);
    expect(ended).not.toHaveBeenCalled();
    table.push(GameOp.CHECK_GAME_END, LOST);
    expect(ended).toHaveBeenCalledWith(LOST, ServerColor.White);
  });
});

describe('a running game that the server no longer knows', () => {
  // Brings a running game to the point where its refetch is refused. The refusal's message is held
  // back and the screen stays open, because the game may simply have ended; the answer to
  // CHECK_GAME_END decides between the two cases below.
  function refused() {
    const table = new TestTable(KIND);
    manager.startFast();
    table.push(GameOp.QUICK_JOIN, table.record());
    table.login();
    table.push(GameOp.GAME, undefined, { code: GameRespCode.GAME_GONE, msg: '房间不存在' });
    expect([table.toasts, table.screens.size]).toEqual([[], 1]);
    return table;
  }

  it('still shows the result that comes after the refusal', () => {
    const table = refused();
    table.push(GameOp.CHECK_GAME_END, LOST);
    expect([table.toasts, DRoom.rule?.game?.endGameMsg]).toEqual([[], LOST]);
  });

  it('is left when it has no result either', () => {
    const table = refused();
    table.push(GameOp.CHECK_GAME_END);
    expect([table.toasts, table.screens.size]).toEqual([['房间不存在'], 0]);
  });
});

describe('offers', () => {
  // The snapshot pushed during the offer must not restart the clock, so it still shows 600 after 4
  // s. After the refusal the first tick only notes the time again, and of 2200 ms exactly 2 s are
  // counted: 598.
  it('holds the clock through a draw offer, whatever records come, until it is refused', () => {
    const { table, game } = play();
    table.push(GameOp.DRAW, undefined, fromMe);
    table.push(GameOp.SNAPSHOT, table.record());
    vi.advanceTimersByTime(4000);
    expect(game.seats.bottom.player?.gameTime).toBe(600);
    table.push(GameOp.CNF_DRAW, { a: false });
    vi.advanceTimersByTime(2200);
    expect(game.seats.bottom.player?.gameTime).toBe(598);
    expect(table.toasts).toEqual(['等待对方确认...', '对方已拒绝']);
  });

  // No DRAW came before the refusal, so the clock was never paused here and has run on while the
  // server's stood. Fetching the game brings the server's figures back.
  it('asks for the clocks when an offer that was not heard of, and held them, is refused', () => {
    const { table } = play();
    table.push(GameOp.CNF_DRAW, { a: false });
    expect(table.sent()).toMatchObject([{ op: GameOp.GAME, groupId: GAME_ID }]);
  });

  // `guidance` stays at 0 because this adapter has `rewardsAgreedDraw` off, although the game ends
  // like any other.
  it('ends by an accepted draw, without the first-game reward', () => {
    const { table, game, ended } = play();
    DUser.guidance = 0;
    table.push(GameOp.DRAW);
    answerOffer(table, 'CChessSummationApply', true);
    expect(table.sent()).toMatchObject([{ op: GameOp.CNF_DRAW, body: { a: true }, groupId: GAME_ID }]);
    table.push(GameOp.CNF_DRAW, { a: true, rs: '1/2-1/2' }, fromMe);
    expect([ended.mock.calls.length, game.gameStatus, DUser.guidance]).toEqual([1, GameState.Ended, 0]);
  });

  it('agrees a rematch after its end, and then listens to the next game', async () => {
    const { table, game } = play({ b: 'a' });
    table.push(GameOp.RESIGN, LOST);
    table.sent();
    table.push(GameOp.AGAIN);
    // The dialog opens only after pending promises have settled, so it cannot be answered right
    // after the push.
    await vi.advanceTimersByTimeAsync(0);
    answerOffer(table, 'GoAgainApply', true);
    expect(table.sent()).toEqual([{ op: GameOp.CNF_AGAIN, body: { id: RIVAL, a: true }, groupId: GAME_ID }]);
    // The next game has its own id, and its messages come under that id as their group. The
    // controller must take both over, drop the old move 'a' and the old result, and count the
    // first move of the new game as step 1.
    table.push(GameOp.START, table.record({ id: 'g2' }), { group_id: 'g2' });
    table.push(GameOp.MOVE, move(1, 'x'), { group_id: 'g2', ...fromMe });
    expect([game.gameId, game.line.moves, game.endGameMsg]).toEqual(['g2', ['x'], undefined]);
  });

  it('reviews after a refused rematch, and does not take a game of other players for one', () => {
    const { table, game } = play();
    const review = vi.fn();
    game.events.on('reviewWanted', table, review);
    table.push(GameOp.RESIGN, LOST);
    // The players are the same, but the changed title makes it another pairing by the measure of
    // checkOtherGame, so the finished game has to stay in place.
    table.push(GameOp.START, table.record({ id: 'g2', tt: '第二轮' }));
    table.push(GameOp.CNF_AGAIN, { a: false });
    expect([game.gameId, table.screens.has('UICommonSelectorBox')]).toEqual([GAME_ID, true]);
    expect([review.mock.calls.length, table.toasts]).toEqual([1, ['对方拒绝再来一局']]);
  });
});

describe('friend rooms', () => {
  // A friend room opened by the rival, which makes the user its joiner. Tests in which he is the
  // creator set `crb` to himself, and leave him alone in `pp` while nobody has joined yet.
  const waiting = { s: GameState.Waiting, gt: GameGt.FRIEND, ri: '123456', crb: RIVAL };

  it('shows the creator the code, and deletes the room only when its own invitation is refused', async () => {
    const table = new TestTable(KIND);
    manager.startCreate({ t: KIND, tm: 600 });
    await table.answer(GameOp.NEW, table.record({ ...waiting, crb: ME, pp: [{ id: ME }] }));
    expect(table.screens.get('CChessCreateRoomSuccess')?.data).toMatchObject({ roomCode: '123456' });
    // A refusal for another room must pass without effect, so NEW is still the only request. The
    // next one is for this room: it sends DEL and clears the code.
    table.push(GameOp.REFUSE_INVITE, undefined, { group_id: 'g2' });
    expect(table.sentOps()).toEqual(['NEW']);
    table.push(GameOp.REFUSE_INVITE);
    expect([table.sentOps(), table.toasts, manager.createRoomCode()]).toEqual([['DEL'], ['好友已拒绝'], '']);
  });

  // He comes in as a joiner, but the record names him as creator with nobody else seated. So he
  // gets the screen with the code, not the question whether to join, and dismissing the room
  // deletes it.
  it('gives a creator who enters his own code that code, and lets him dismiss the room', () => {
    const table = new TestTable(KIND);
    manager.joinRoom('123456');
    table.push(GameOp.GAME, table.record({ ...waiting, crb: ME, pp: [{ id: ME }] }));
    expect([...table.screens.keys()]).toEqual(['CChessGame', 'CChessCreateRoomSuccess']);
    manager.dealCreate();
    expect(table.sentOps()).toEqual(['GAME', 'DEL']);
  });

  // With `creatorAnswers` off, agreeJoin must send nothing for a creator; NEW, from making the
  // room, remains the only request.
  it("shows a creator the rules too once two are seated, but waits for the joiner's word", async () => {
    const table = new TestTable(KIND);
    manager.startCreate({ t: KIND });
    await table.answer(GameOp.NEW, table.record({ ...waiting, crb: ME, pp: [{ id: ME }] }));
    table.push(GameOp.GAME, table.record({ ...waiting, crb: ME }));
    expect([...table.screens.keys()]).toEqual(['CChessGame', 'UICCConfimJoin']);
    manager.agreeJoin();
    expect(table.sentOps()).toEqual(['NEW']);
  });

  it('shows the joiner the rules and starts on his word, leaving a cancelled search out of it', () => {
    const table = new TestTable(KIND);
    manager.startFast();
    manager.joinRoom('123456');
    // This reply names no group and must still reach the game that asked for it. The 10 minutes
    // are 600 s put into words, and the first three moves are those of each side: firstMoves gives
    // 6 for both together.
    table.push(GameOp.GAME, table.record({ ...waiting, friendId: ME }), { group_id: undefined });
    expect(table.screens.get('UICCConfimJoin')?.data).toMatchObject({
      isInvite: true,
      rules: ['对手(业3)邀请你对战', '局时:10分钟', '步时:1分钟(前三步30秒)', '步时、局时超时判负'],
    });
    manager.agreeJoin();
    expect(table.sentOps()).toEqual(['GAME', 'START']);
    table.push(GameOp.START, table.record({ gt: GameGt.FRIEND }));
    expect([DRoom.rule?.game?.isSelfTurn(), manager.getFastGame().gameId]).toEqual([true, undefined]);
  });

  // After a plain failure the room still exists, so its screens stay and the player can try again.
  // Once the room is gone there is nothing to go back to, and everything closes. The server's text
  // is shown either way.
  it.each([
    [GameRespCode.FAIL, ['CChessGame', 'UICCConfimJoin']],
    [GameRespCode.GAME_GONE, []],
  ])('tells of a start refused with %i, which leaves %j open', (code, screens) => {
    const table = new TestTable(KIND);
    manager.joinRoom('123456');
    table.push(GameOp.GAME, table.record(waiting));
    manager.agreeJoin();
    table.push(GameOp.START, undefined, { code, msg: '无法开始' });
    expect([table.toasts, [...table.screens.keys()]]).toEqual([['无法开始'], screens]);
  });

  // The START message was missed, so the record fetched after the login is the first to show a
  // running game. The question whether to join closes and leaves the game screen alone.
  it('finds that the game has started while the socket was down', () => {
    const table = new TestTable(KIND);
    watch(table, waiting);
    table.sent();
    CSocket.event(SOCKET_EVENT.LOGIN_SUCCESS);
    expect(table.sentOps()).toEqual(['GAME']);
    table.push(GameOp.GAME, table.record({ gt: GameGt.FRIEND }));
    expect([table.screens.size, DRoom.rule?.game?.isPlay]).toEqual([1, true]);
  });

  // He returns through a watch, yet a waiting record with him seated and the rival as creator
  // makes him a joiner again, room code included. Refusing sends LEAVE and not DEL, as the room is
  // not his.
  it('lets a joiner who comes back refuse the room', () => {
    const table = new TestTable(KIND);
    watch(table, waiting);
    expect([DRoom.roomType, manager.joinRoomCode()]).toEqual([RoomType.JOIN, '123456']);
    manager.rejectJoin();
    expect([table.sentOps(), table.screens.size]).toEqual([['LEAVE'], 0]);
  });

  // The two screens are the game and the question whether to join. They must survive a refusal
  // meant for another game, and both close when it concerns this room.
  it('closes a joined room when a snapshot says that it is gone, but not for another game', () => {
    const table = new TestTable(KIND);
    manager.joinRoom('123456');
    table.push(GameOp.GAME, table.record(waiting));
    table.push(GameOp.SNAPSHOT, undefined, { code: GameRespCode.GAME_GONE, group_id: 'g2' });
    expect(table.screens.size).toBe(2);
    table.push(GameOp.SNAPSHOT, undefined, { code: GameRespCode.GAME_GONE });
    expect(table.screens.size).toBe(0);
  });

  // The refusal carries no record, so the switch to watching has to work without one: the room
  // type changes and the game's id is known before any record has come.
  it('watches a room that has started without the joiner', () => {
    const table = new TestTable(KIND);
    manager.joinRoom('123456');
    table.push(GameOp.GAME, undefined, { code: GameRespCode.WATCH_ONLY });
    expect([DRoom.roomType, manager.getWatchGame(GAME_ID)?.gameId]).toEqual([RoomType.OBSERVAL, GAME_ID]);
  });
});

describe('watching', () => {
  // The second record must not repeat the toast. A watcher's poll asks for GAME where a player's
  // asks for SNAPSHOT, his end carries no colour, and the next game of the same two players leaves
  // him where he is.
  it('says so once, follows the moves, polls the record, ends without a colour and stays for no rematch', () => {
    const table = new TestTable(KIND);
    const game = watch(table, { pp: strangers });
    const ended = vi.fn();
    game?.events.on('ended', table, ended);
    table.push(GameOp.GAME, table.record({ pp: strangers }));
    table.push(GameOp.MOVE, move(1), { from_id: 'a' });
    vi.advanceTimersByTime(5000);
    expect([game?.seats.top.player?.id, game?.currentStep, game?.isSelfTurn()]).toEqual(['a', 1, false]);
    expect([table.toasts, table.sentOps()]).toEqual([['对局已开始，进入观战'], ['GAME']]);
    table.push(GameOp.GAME_END, LOST);
    expect(ended).toHaveBeenCalledWith(LOST, undefined);
    table.push(GameOp.START, table.record({ id: 'g2', pp: strangers }), { group_id: 'g2' });
    expect(game?.gameId).toBe(GAME_ID);
  });

  // Three watches follow each other, and the record of the last one seats the user, so that its
  // controller becomes his own ranked game. A single SNAPSHOT after five seconds proves that
  // neither replaced watch still polls, as each would add a GAME.
  it('leaves no orphan polling when a watch is replaced or the own game takes over', () => {
    const table = new TestTable(KIND);
    manager.startWatch('g2');
    table.push(GameOp.GAME, table.record({ id: 'g2', pp: strangers }), { group_id: 'g2' });
    watch(table, { pp: strangers });
    const game = watch(table, { gt: GameGt.RANK });
    expect([DRoom.roomType, manager.getFastGame()]).toEqual([RoomType.RANK, game]);
    vi.advanceTimersByTime(5000);
    expect(table.sentOps()).toEqual(['SNAPSHOT']);
  });

  // The spy must be set before the record arrives, which is what prompts the request. The rule
  // comes as JSON text inside the answer, so a `gainsGold` of 50 shows that its `bot` value was
  // read.
  it("restores the queue's rule for a player who comes back into his game", async () => {
    const table = new TestTable(KIND);
    vi.spyOn(LHttpAPI, 'getJoinRuleId').mockResolvedValue(succeed({ ruleId: 7, rule: { rule: '{"bot":50}' } }));
    watch(table, {}, true);
    await vi.advanceTimersByTimeAsync(0);
    expect(DRoom.joinRule).toMatchObject({ id: 7, gameMinute: 600, gainsGold: 50 });
  });

  // A late move must not change a finished game, while the number of watchers is still taken
  // because the adapter has `countsLateWatchers` on.
  it('hears only the watch count of a finished game, and tells the server on leaving', () => {
    const table = new TestTable(KIND);
    const game = watch(table, { s: GameState.Ended });
    table.push(GameOp.MOVE, move(1));
    table.push(GameOp.VIEW_COUNT, { vc: 3 });
    expect([game?.currentStep, game?.viewCount, game?.isPlay]).toEqual([0, 3, false]);
    game?.leaveRoom();
    expect([table.sentOps(), table.screens.size]).toEqual([['LEAVE'], 0]);
  });
});

describe('the router', () => {
  it('ends the games of one kind when another starts, but not while maintenance is coming', async () => {
    const { table, game } = play();
    CGameMgr.curGameType = KIND;
    // The warning holds for one call only: the first startFast must leave the running game alone,
    // and the second goes through. After that the old game no longer hears its moves, so its step
    // stays 0.
    vi.spyOn(CNoticMgr, 'checkPreTip').mockResolvedValueOnce(true);
    await CGameMgr.startFast(GameKind.go);
    expect(manager.getFastGame()).toBe(game);
    await CGameMgr.startFast(GameKind.go);
    table.push(GameOp.MOVE, move(1));
    expect([game.currentStep, CGameMgr.curGameType]).toEqual([0, GameKind.go]);
  });
});
