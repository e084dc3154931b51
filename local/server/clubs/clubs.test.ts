/*
 * Plays through club life against a test server, with clients that send socket operations and API
 * requests and check what comes back. Most tests begin with newClub and then call its helpers in
 * order: sitFirst puts the owner at table 1, and play seats the member opposite and runs the
 * countdown. Waiting is done by moving the server's clock with advance. Refusals are told apart by
 * their message text, so a changed wording breaks these tests.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GameRespCode } from '#protocol/codes.ts';
import { GameState } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp, svrToLocalOp } from '#protocol/operations.ts';
import {
  ClubOp,
  type DClubExamine,
  type DClubGameRecord,
  type DClubHistory,
  type DClubInfo,
  type DClubTableInfo,
  type DClubTableList,
  TableStatus,
} from '#protocol/replies/clubs.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { DAY } from '../calendar.ts';
import type { ServerOptions } from '../context.ts';
import { Players } from '../players/players.ts';
import { SEAT_KEPT_MS } from '../seats/seats.ts';
import type { PlayerCaller } from '../testing/caller.ts';
import { GameClient } from '../testing/games.ts';
import { testServer } from '../testing/server.ts';
import { Desks } from './desks.ts';
import { HOUSE_APPROVAL_MS } from './house-members.ts';
import { COUNTDOWN_MS } from './seating.ts';

const RULE = { gameTime: 600, stepTime: 60, awardTime: 3, showType: 1 };
const PASSWORD = '135790';

/** A player's own open club with one other member, and a stranger. All three have come in. */
async function newClub(type = GameKind.cchess, options?: ServerOptions) {
  const server = await testServer(options);
  await server.control('game/house', { joins: false });
  const enter = () => GameClient.enter(server, type);
  const [owner, member, stranger] = [await enter(), await enter(), await enter()];
  const { roomId } = await owner.api.post<{ roomId: number }>('api/chessroom/create', { type });
  // A club is founded closed to newcomers. Setting audit to 1 opens it, so the join below makes
  // the member one at once and leaves no request.
  await owner.api.post('api/chessroom/audit/set', { roomId, audit: 1 });
  await member.api.post('api/chessroom/join', { type, roomId });
  for (const { socket } of [owner, member, stranger])
    await socket.ask(GameOp.CLUB_COME, { kind: type, groupId: `${roomId}` });

  // Asked by the stranger, so the tests see the table as someone outside the club does.
  const table = () => stranger.api.get<DClubTableInfo>('api/chessroom/search/table', { roomId, tableSerial: 1 });
  const place = { roomId, tableId: (await table()).tableId };
  // The owner sits down first, which makes him the one who may choose a book and the one whose
  // colour is worked out first.
  const sitFirst = async (password?: string) => {
    await owner.send(GameOp.CLUB_CREATE_RULE, { ...place, ...RULE });
    await owner.send(GameOp.CLUB_SEAT, { ...place, direction: 'LEFT', password });
  };
  // Needs sitFirst before it. Both players must be ready and the countdown must run out before the
  // start message comes; the owner's copy of it is returned.
  const play = async (password?: string) => {
    await member.send(GameOp.CLUB_SEAT, { ...place, direction: 'RIGHT', password });
    for (const player of [owner, member]) await player.send(GameOp.CLUB_START_DESK, place);
    server.advance(COUNTDOWN_MS);
    await member.take(GameOp.CLUB_GAME_START);
    return owner.take(GameOp.CLUB_GAME_START);
  };
  return { server, type, owner, member, stranger, roomId, place, table, sitFirst, play };
}

/**
 * The given fields are spread last, so a caller can replace the page or the size.
 */
const listOf = async <Row>(api: PlayerCaller, path: string, fields: Record<string, string | number>) =>
  (await api.get<{ list: Row[] }>(`api/chessroom/${path}`, { page: 1, size: 20, ...fields })).list;

test('a game and its desk end together, and players whom an older version has left at their desk can get up', async () => {
  // The data lies in a real directory so that it outlasts the server's restarts.
  const dataDir = mkdtempSync(join(tmpdir(), 'clubs-'));
  onTestFinished(() => rmSync(dataDir, { recursive: true }));
  const { server, member, place, sitFirst, play } = await newClub(GameKind.cchess, { dataDir });
  await sitFirst();
  await play();
  // Keeps the desk as it was during the game, to be written back further down.
  const playing = server.service(Desks).get(Number(place.tableId));
  // The trigger makes updates of the desks' table fail, so the resignation breaks off at the
  // desk's write. As a temporary trigger it belongs to its database connection and is not stored
  // with the data.
  server.ctx.db.schema(`CREATE TEMP TRIGGER cut BEFORE UPDATE ON club_desks BEGIN SELECT RAISE(ABORT, 'cut'); END`);
  await member.send(GameOp.RESIGN);
  // The failure must be reported as a fault, and splice also empties the list. The game found
  // still running after the restart shows that its end was undone along with the desk's change.
  expect(server.ctx.faults.splice(0)).toEqual([expect.stringContaining('cut')]);
  await server.restart();
  const back = await member.reconnect(server);
  expect(await back.watch(member.gameId)).toMatchObject({ s: GameState.Playing });

  await back.send(GameOp.RESIGN);
  // This time the game has ended, but the old copy makes the desk claim that it is still playing.
  // After a restart the member must be able to leave all the same, with the owner alone remaining
  // at LEFT.
  server.service(Desks).save(playing);
  await server.restart();
  await (await member.reconnect(server)).send(GameOp.CLUB_LEAVE_DESK, place);
  expect(server.service(Desks).get(playing.id)).toMatchObject({ playing: false, sitters: [{ side: 'LEFT' }] });
});

test("an owner's and a member's operations are refused to anybody else", async () => {
  const { server, type, owner, member, stranger, roomId, place, sitFirst } = await newClub();
  // With review switched on again, the next applicant stays a pending request, whose id the
  // refused audit below can name.
  await owner.api.post('api/chessroom/audit/set', { roomId, audit: 0 });
  await server.login().post('api/chessroom/join', { type, roomId });
  const [request] = await listOf<DClubExamine>(owner.api, 'audit/list', { roomId });
  // One set of fields serves the different requests and names a real request, table and member, so
  // that the refusals come from who is asking and not from a missing value.
  const fields = {
    ...place,
    id: request?.id,
    status: 1,
    audit: 1,
    tableSerial: 1,
    playerId: member.playerId,
    bookId: 1,
  };
  const refusal = async ({ api }: GameClient, verb: 'GET' | 'POST', path: string) =>
    (await api.send(verb, `api/chessroom/${path}`, fields)).msg;

  for (const player of [member, stranger]) {
    for (const path of ['audit', 'audit/set', 'del/member', 'edit/room_table'])
      expect(await refusal(player, 'POST', path)).toBe('暂无权限');
    expect(await refusal(player, 'GET', 'audit/list')).toBe('暂无权限');
    expect((await player.ask(GameOp.CLUB_CHANGE_NOTICE, { roomId, title: '改名' })).msg).toBe('暂无权限');
  }
  // The title consists of a direction mark and a filler character, neither of which shows
  // anything, so it counts as no title even for the owner.
  expect((await owner.ask(GameOp.CLUB_CHANGE_NOTICE, { roomId, title: '\u202e\u3164' })).msg).toBe('请输入棋社名称');
  const outside = '不是本棋社成员无法使用';
  expect(await refusal(stranger, 'GET', 'game/record')).toBe(outside);
  expect(await refusal(stranger, 'POST', 'exit/or/dissolution')).toBe(outside);
  for (const op of [GameOp.CLUB_CREATE_RULE, GameOp.CLUB_SEAT]) {
    expect((await stranger.ask(op, { ...place, ...RULE, direction: 'LEFT' })).msg).toBe(outside);
  }
  await sitFirst();
  // The member belongs to the club but has not sat down, so he gets past the membership check and
  // is stopped by the lack of a seat.
  for (const op of [GameOp.CLUB_START_DESK, GameOp.CLUB_AGAIN])
    expect((await member.ask(op, place)).msg).toBe('请先入座');
  // The owner has the first seat by now, so the choice of a book is his.
  expect(await refusal(member, 'POST', 'choose/book')).toBe('先入座的玩家才能选择棋谱');
});

test('a locked table shows its password to the owner alone, and its game to those who know it', async () => {
  const { type, owner, member, stranger, roomId, place, table, sitFirst, play } = await newClub();
  const tables = ({ api }: GameClient) => api.get<DClubTableList>('api/chessroom/table/list', { roomId, count: 20 });
  const check = ({ api }: GameClient, password: string) =>
    api.send('POST', 'api/chessroom/check/password', { ...place, password });
  await owner.api.post('api/chessroom/edit/room_table', { roomId, tableSerial: 1, password: PASSWORD });
  expect((await tables(owner)).tableVOList?.[0]?.password).toBe(PASSWORD);
  expect((await member.ask(GameOp.CLUB_CREATE_RULE, { ...place, ...RULE })).msg).toBe('请先输入棋桌密码');
  // Being the owner does not unlock the table. The rule request in sitFirst carries no password,
  // so he must have shown it beforehand.
  await check(owner, PASSWORD);
  await sitFirst(PASSWORD);
  // The member has not shown the password yet, and null counts as a wrong one.
  expect((await member.ask(GameOp.CLUB_SEAT, { ...place, direction: 'RIGHT', password: null })).msg).toBe('密码错误');
  const { id } = await play(PASSWORD);

  expect((await check(stranger, '111111')).msg).toBe('密码错误');
  expect((await stranger.ask(GameOp.CLUB_JOIN_DESK, place)).msg).toBe('请先输入棋桌密码');
  const live = await stranger.api.get('api/game/nickName', { type, nickName: owner.api.player.nickName });
  // Gathers what the stranger has been sent, by request and by socket, into one string, so that a
  // leak in an unexpected field is found too.
  const seen = JSON.stringify([await tables(stranger), await table(), live, stranger.socket.inbox]);
  expect(seen + JSON.stringify([await tables(member), member.socket.inbox])).not.toContain(PASSWORD);
  // The game's id is looked for in the stranger's data alone, since the member plays that game and
  // must know it.
  expect(seen).not.toContain(id);
  await check(stranger, PASSWORD);
  expect((await stranger.ask(GameOp.CLUB_JOIN_DESK, place)).json).toMatchObject({ gameId: id, hasPassword: true });
});

test.each(['at the table', 'from a list of games'])(
  'a password sends away who has come to watch %s without it',
  async (way) => {
    const { owner, member, stranger, roomId, place, sitFirst, play } = await newClub();
    await sitFirst();
    const { id } = await play();
    // In the other case he comes by the game's id and never joins the desk, so the lock has to
    // find him through the game.
    if (way === 'at the table') await stranger.ask(GameOp.CLUB_JOIN_DESK, place);
    await stranger.watch(`${id}`);
    await owner.api.post('api/chessroom/edit/room_table', { roomId, tableSerial: 1, password: PASSWORD });
    await stranger.socket.next(GameOp.CLUB_LEAVE_DESK, ({ from_id }) => from_id === stranger.playerId);
    // Both send the same move, so the test need not know whose turn it is. What matters is that a
    // move is made after the watcher was sent away.
    for (const player of [owner, member]) await player.send(GameOp.MOVE, { cmd: 'H2-E2' });
    for (const op of [GameOp.GAME, GameOp.SNAPSHOT])
      expect(await stranger.ask(op)).toMatchObject({ code: GameRespCode.GAME_GONE, json: {} });
    expect((await stranger.api.send('GET', 'api/im/game', { gameId: `${id}` })).msg).toBe('请先输入棋桌密码');
    // Inbox messages carry the server's operation numbers, which must be translated before they
    // are compared with GameOp.
    expect(stranger.socket.inbox.map(({ op }) => svrToLocalOp(op).op)).not.toContain(GameOp.MOVE);
    // Showing the new password lets him back into the same game.
    await stranger.api.post('api/chessroom/check/password', { ...place, password: PASSWORD });
    expect((await stranger.watch(`${id}`)).id).toBe(id);
  },
);

test('a watcher whose line is down as the table is locked does not see its next game', async () => {
  const { server, owner, stranger, roomId, place, sitFirst, play } = await newClub();
  await sitFirst();
  await stranger.ask(GameOp.CLUB_JOIN_DESK, place);
  // The line is cut before the table is locked, so no message about the lock can reach him at that
  // moment.
  await server.control('socket/drop', { playerId: stranger.playerId });
  await owner.api.post('api/chessroom/edit/room_table', { roomId, tableSerial: 1, password: PASSWORD });
  const back = await stranger.reconnect(server);
  await play(PASSWORD);
  // The absence of a message proves something only once whatever was on its way has arrived.
  await back.socket.settle();
  expect(back.socket.inbox.map(({ op }) => svrToLocalOp(op).op)).not.toContain(GameOp.CLUB_GAME_START);
});

test('a game runs through a draw offer, its watcher follows the next one, and the last to leave frees the table', async () => {
  const { server, owner, member, stranger, place, table, sitFirst, play } = await newClub();
  await sitFirst();
  await play();
  await stranger.ask(GameOp.CLUB_JOIN_DESK, place);
  // The draw is offered 55 seconds into the turn, and 7 more make 62, which is past the step time
  // of 60. Red loses on time, so an offer does not give the player to move a fresh turn.
  server.advance(55_000);
  await owner.send(GameOp.DRAW);
  server.advance(7000);
  expect((await member.next(GameOp.GAME_END)).json.tgs).toBe('红方超时');
  expect(await table()).toMatchObject({ status: TableStatus.seated, playerLeftStatus: 0, watchs: 1 });
  // The end of the game leaves both in their seats but not ready. A club game is repeated by
  // getting ready at the desk, so the general request for another game is refused.
  expect((await owner.ask(GameOp.AGAIN)).msg).toBe('请回到棋桌准备');

  for (const player of [owner, member]) await player.send(GameOp.CLUB_START_DESK, place);
  server.advance(COUNTDOWN_MS);
  await member.take(GameOp.CLUB_GAME_START);
  // The member opens this time because the sides have changed since the first game.
  await member.send(GameOp.MOVE, { cmd: 'H2-E2' });
  // The watcher asked for nothing in between, yet he receives the new game and then its moves.
  expect((await stranger.take(GameOp.CLUB_GAME_START)).id).toBe(member.gameId);
  expect((await stranger.next(GameOp.MOVE)).json.cmd).toBe('H2-E2');

  // Leaving the desk during a game resigns it. The member has Red here, hence the result 0-1.
  await member.send(GameOp.CLUB_LEAVE_DESK, place);
  expect((await owner.next(GameOp.RESIGN)).json.rs).toBe('0-1');
  // The owner is still seated after the game, so he is told the way back to his desk.
  expect(await owner.api.get('api/game/getGaming')).toMatchObject({
    gt: GameGt.CLUB,
    roomId: place.roomId,
    tableSerial: 1,
  });
  await server.control('socket/drop', { playerId: owner.playerId });
  // He is back in the lobby, but not at his table.
  await owner.reconnect(server);
  // Reconnecting alone does not keep his seat. Once the time is up the desk is free, and the rule
  // he had set is gone with him.
  server.advance(SEAT_KEPT_MS);
  expect(await table()).toEqual(expect.not.objectContaining({ gameTime: 600 }));
  expect((await table()).status).toBe(TableStatus.free);
});

test('a ready player who closes his app is not ready any more, and loses his seat whatever he asks without it', async () => {
  const { server, owner, member, roomId, place, table, sitFirst } = await newClub();
  await sitFirst();
  await member.send(GameOp.CLUB_SEAT, { ...place, direction: 'RIGHT' });
  await member.send(GameOp.CLUB_START_DESK, place);
  await owner.socket.next(GameOp.CLUB_START_DESK);
  // Earlier desk messages are thrown away, so that the one awaited below must come from the lost
  // connection.
  owner.socket.inbox.length = 0;
  await server.control('socket/drop', { playerId: member.playerId });
  expect((await owner.next(GameOp.CLUB_JOIN_DESK)).json.playerRightStatus).toBe(0);
  // The owner alone is ready now, so the countdown's time passes without a game.
  await owner.send(GameOp.CLUB_START_DESK, place);
  server.advance(COUNTDOWN_MS);
  expect((await table()).status).toBe(TableStatus.seated);
  // A plain API request is no substitute for the socket and does not prolong the seat.
  await member.api.get('api/chessroom/search/table', { roomId, tableSerial: 1 });
  server.advance(SEAT_KEPT_MS);
  expect((await table()).playerIdRight).toBeUndefined();
});

test('no game starts when a seat empties in the countdown', async () => {
  const { server, owner, member, place, table, sitFirst } = await newClub();
  await sitFirst();
  await member.send(GameOp.CLUB_SEAT, { ...place, direction: 'RIGHT' });
  for (const player of [owner, member]) await player.send(GameOp.CLUB_START_DESK, place);
  // He leaves after both were ready but before the countdown is over. The owner keeps his seat,
  // and the table stays at seated.
  await member.send(GameOp.CLUB_LEAVE_DESK, place);
  server.advance(COUNTDOWN_MS);
  expect(await table()).toMatchObject({ status: TableStatus.seated, playerIdLeft: owner.playerId });
});

// Each row holds a start, the moves played from it, the position they lead to, Black's reply
// there, and starts that must be refused. A0-A1 lifts the rook one rank, which turns R3K4 into R8
// above 4K4 with Black to move. The refused Chinese chess starts have generals facing each other,
// no black general, and a mate; the chess ones have Black in check on White's turn, a pawn on the
// last rank, and bare kings.
test.each([
  [
    GameKind.cchess,
    '3k5/9/9/9/9/9/9/9/9/R3K4 w',
    ['A0-A1'],
    '3k5/9/9/9/9/9/9/9/R8/4K4 b',
    'D9-D8',
    [
      ['4k4/9/9/9/9/9/9/9/9/R3K4 w', '不合法'],
      ['9/9/9/9/9/9/9/9/9/R3K4 w', '不合法'],
      ['3k5/9/9/9/9/9/9/9/9/3RK4 b', '已经结束'],
    ],
  ],
  [
    GameKind.chess,
    '7k/8/8/8/8/8/P7/K7 w',
    ['a4'],
    '7k/8/8/8/P7/8/8/K7 b',
    'Kg7',
    [
      ['7k/8/8/8/8/8/8/K6R w', '不合法'],
      ['P6k/8/8/8/8/8/8/K7 w', '不合法'],
      ['7k/8/8/8/8/8/8/K7 w', '已经结束'],
    ],
  ],
] as const)(
  'a game of kind %i begins from the last position of a playable record',
  async (kind, fen, moves, last, reply, unplayable) => {
    const { type, owner, member, place, sitFirst, play } = await newClub(kind);
    // The book is saved by whoever is passed in, but the owner always makes the choice. A book of
    // the member's is therefore refused as if it did not exist.
    const choose = async (start: string, played: readonly string[] = [], { api } = owner) => {
      const bookId = await api.post<number>('api/player/chessBook/save', {
        type,
        title: '残局',
        chessBook: writeBook('', start, played),
      });
      return owner.api.send('POST', 'api/chessroom/choose/book', { ...place, bookId });
    };
    await sitFirst();
    for (const [start, why] of unplayable) expect((await choose(start)).msg).toContain(why);
    expect((await choose(fen, moves, member)).msg).toBe('棋谱不存在');
    await choose(fen, moves);
    // The quotation mark is left open because the record may go on after the side to move.
    expect((await play()).b).toContain(`[FEN "${last}`);
    // The owner sat first and has the side that usually opens, but the record ends with Black to
    // move, so the member makes the first move.
    await member.send(GameOp.MOVE, { cmd: reply });
    expect((await owner.next(GameOp.MOVE)).json).toMatchObject({ cmd: reply, s: 1 });
  },
);

test('a donated table expires, and an idle club is dissolved', async () => {
  const { server, type, owner, member, roomId } = await newClub();
  const find = (api: PlayerCaller) => api.get('api/chessroom/search/table', { roomId, tableSerial: 5 });
  await member.send(GameOp.CLUB_BUY_DESK, { roomId, quatity: 3, duration: 7 });
  // Founding the club cost the owner 1000. Three tables for 7 days at 10 a day cost the member
  // 210, which takes him from 5000 to 4790.
  expect([owner, member].map(({ api }) => api.player.goldCoin)).toEqual([4000, 4790]);
  expect(await find(owner.api)).toMatchObject({ provider: member.api.player.nickName, leftDuration: 7 });
  server.advance(8 * DAY);
  expect(await find(server.loginAs(owner.playerId))).toBeNull();
  // Together with the 8 days above this makes 31, past the 30 that a club may lie idle. Asking for
  // the history is what dissolves it, and the new entry comes first in the list.
  server.advance(23 * DAY);
  const [latest] = await listOf<DClubHistory>(server.loginAs(member.playerId), 'room/record', { type });
  expect(latest).toMatchObject({ op: ClubOp.dissolved, opBy: 'system' });
});

test('the club of a deleted account goes, and its players are sent away', async () => {
  const { server, type, owner, member, sitFirst, play } = await newClub();
  await sitFirst();
  await play();
  // Fires the hook directly, in the middle of a game, in place of going through an account's
  // deletion.
  server.service(Players).deleted.fire(owner.playerId);
  // The message must carry the member's own id, because a leave message may also be about somebody
  // else.
  await member.socket.next(GameOp.CLUB_LEAVE_DESK, ({ from_id }) => from_id === member.playerId);
  expect(await member.api.get('api/game/getGaming')).toEqual({});
  expect(await listOf(member.api, 'my/room', { type, range: 0 })).toEqual([]);
});

test.each([GameKind.cchess, GameKind.chess])(
  'the seeded clubs of kind %i let a player in, and every listed game opens',
  async (type) => {
    const server = await testServer();
    const me = await GameClient.enter(server, type);
    const clubs = await listOf<DClubInfo>(me.api, 'list', { type });
    for (const { roomId } of clubs) await me.api.post('api/chessroom/join', { type, roomId });
    // Some of the clubs review their applicants, so the approval time has to pass before all six
    // count as his.
    server.advance(HOUSE_APPROVAL_MS);
    expect(await listOf(me.api, 'my/room', { type, range: 0, size: 99999 })).toHaveLength(6);

    const states = [];
    for (const { roomId } of clubs) {
      const { tableVOList = [] } = await me.api.get<DClubTableList>('api/chessroom/table/list', { roomId, count: 20 });
      const finished = await listOf<DClubGameRecord>(me.api, 'game/record', { roomId });
      // Desks come before finished games, and a desk that has had no game is skipped.
      for (const { gameId } of [...tableVOList, ...finished]) if (gameId) states.push((await me.watch(gameId)).s);
    }
    // One running game followed by three finished ones, a run that is expected twice.
    const ofClub = [GameState.Playing, GameState.Ended, GameState.Ended, GameState.Ended];
    expect(states).toEqual([...ofClub, ...ofClub]);
  },
);
