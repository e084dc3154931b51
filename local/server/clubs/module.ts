/*
 * Answers the HTTP routes for clubs, their members and their desks, and ties the club services
 * together at the start. A handler reads its parameters, finds the club by its number, checks the
 * caller's rights where needed and leaves the change to a service; the record functions shape many
 * of the replies. House clubs are seeded lazily, so a lookup by number may create them first. The
 * module also passes founded clubs and deleted players on to the services that must react.
 */
import { ClubOp, ClubRange, NO_REVIEW, TABLE_PASSWORD_LENGTH } from '#protocol/replies/clubs.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Call, Routes } from '../router.ts';
import { ClubGames } from './club-games.ts';
import { CLUB_KINDS, Clubs, checkMember, checkOwner, FOUNDING_FEE, Role, roleIn, titleAfter } from './clubs.ts';
import { clubNumberOf, Desks, sitterOf, TABLE_FEE } from './desks.ts';
import { serveHouseMembers } from './house-members.ts';
import { clubRecord, deskRecord, openDeskRecord, personRecord } from './records.ts';
import { Seating } from './seating.ts';
import { clubByNumber, seedClubs } from './seed.ts';
import { serveClubSocket } from './socket.ts';

const FIRST_DESKS = 4;
const HOT_CLUBS = 20;
const LONGEST_DESCRIPTION = 30;

const kindOf = (params: Params) => params.oneOf('type', CLUB_KINDS);
const clubOf = (ctx: Context, params: Params) => clubByNumber(ctx, params.int('roomId'));
/**
 * Owner-only routes take their club from here, so the ownership check runs before anything is read
 * or changed.
 */
const ownClubOf = (ctx: Context, { params, player }: Call) => checkOwner(clubOf(ctx, params), player.playerId);

function serveClubs(routes: Routes, ctx: Context): void {
  const clubs = ctx.service(Clubs);
  // Seeds before it hands back the kind, so a list or a founding finds the house clubs already in
  // place.
  const seededKind = (params: Params) => {
    seedClubs(ctx, kindOf(params));
    return kindOf(params);
  };

  routes.get('api/chessroom/list', ({ params }) => {
    const largest = clubs.ofKind(seededKind(params)).sort((a, b) => b.members.length - a.members.length);
    return { list: params.page(largest, { defaultSize: HOT_CLUBS }).map((club) => clubRecord(ctx, club)) };
  });
  routes.get('api/chessroom/my/room', ({ params, player: { playerId } }) => {
    const least =
      params.oneOf('range', [ClubRange.joined, ClubRange.owned]) === ClubRange.owned ? Role.owner : Role.member;
    // A lower role number stands closer to the club: asking for joined clubs therefore includes
    // those he owns, while asking for owned ones leaves the others out.
    const own = clubs.ofKind(kindOf(params)).filter((club) => roleIn(club, playerId) <= least);
    // An owner asks for all his clubs at once, with a size beyond what other lists allow.
    const size = params.int('size', { min: 1 });
    // Pages count from 1: page 2 with size 50 starts at index 50.
    const first = (params.int('page', { min: 1 }) - 1) * size;
    return { list: own.slice(first, first + size).map((club) => clubRecord(ctx, club)) };
  });
  routes.get('api/chessroom/get/role', ({ params, player: { playerId } }) => {
    // The smallest number is his highest role over all clubs of this game. Role.stranger is among
    // the values so that a game without clubs still gives a role, where a bare Math.min would give
    // Infinity.
    const all = clubs.ofKind(kindOf(params));
    return {
      role: Math.min(Role.stranger, ...all.map((club) => roleIn(club, playerId))),
      roomIds: all.filter(({ ownerId }) => ownerId === playerId).map(({ id }) => id),
    };
  });
  routes.get('api/chessroom/get/user/role', ({ params, player }) => ({
    role: roleIn(clubOf(ctx, params), player.playerId),
  }));
  routes.get('api/chessroom/chess_room/info', ({ params }) => {
    const { id, title, notice } = clubOf(ctx, params);
    return { roomId: id, title, notice };
  });

  routes.get('api/chessroom/get/create/fee', () => ({ fee: FOUNDING_FEE }));
  routes.post('api/chessroom/create', ({ params, player }) => {
    const title = titleAfter(player.nickName);
    const { id, kind } = clubs.found(player.playerId, seededKind(params), title);
    return { roomId: id, type: kind };
  });
  routes.post('api/chessroom/join', ({ params, player }) => {
    const club = clubOf(ctx, params);
    // Club numbers of both games come through the same lookup, so one from the other game is
    // answered as if it did not exist.
    if (club.kind !== kindOf(params)) refuse('棋社不存在');
    return { audit: Number(clubs.join(club, player.playerId)) };
  });
  routes.post('api/chessroom/exit/or/dissolution', ({ params, player }) =>
    clubs.exit(clubOf(ctx, params), player.playerId),
  );
  routes.get('api/chessroom/room/record', ({ params, player }) => ({
    list: params.page(clubs.historyOf(player.playerId, kindOf(params))),
  }));
}

function serveMembers(routes: Routes, ctx: Context): void {
  const clubs = ctx.service(Clubs);

  routes.get('api/chessroom/room/members', ({ params }) => {
    // The page is cut before the player records are looked up, while the member count in the reply
    // covers the whole club.
    const club = clubOf(ctx, params);
    const list = params.page(club.members).map((playerId) => ({
      ...personRecord(ctx, club, playerId),
      position: playerId === club.ownerId ? '社长' : '社员',
    }));
    return { members: club.members.length, roomMemberVOS: { list } };
  });
  routes.post('api/chessroom/del/member', ({ params, player }) =>
    clubs.expel(clubOf(ctx, params), player.playerId, params.text('playerId')),
  );
  routes.get('api/chessroom/audit/list', (call) => {
    const club = ownClubOf(ctx, call);
    const requests = call.params.page(clubs.requestsTo(club));
    // The id in a row is that of the request, not of the player; the audit route below expects it
    // back.
    return { list: requests.map(({ id, playerId }) => ({ ...personRecord(ctx, club, playerId), id })) };
  });
  routes.post('api/chessroom/audit/set', (call) => {
    clubs.touch(ownClubOf(ctx, call), { open: call.params.oneOf('audit', [0, NO_REVIEW]) === NO_REVIEW });
  });
  routes.post('api/chessroom/audit', ({ params, player }) => {
    const request = clubs.findRequest(params.int('id')) ?? refuse('该申请已处理');
    clubs.decide(player.playerId, request, params.oneOf('status', [ClubOp.approved, ClubOp.refused]));
  });
}

function serveDesks(routes: Routes, ctx: Context): void {
  const desks = ctx.service(Desks);
  const games = ctx.service(ClubGames);
  const deskOf = (params: Params) => {
    const id = params.int('tableId');
    // Called for its side effect: a desk number may arrive before anybody has looked at a club,
    // and its desks exist only once the clubs are seeded.
    clubByNumber(ctx, clubNumberOf(id));
    return desks.get(id);
  };
  const numbered = (clubId: number, params: Params) => {
    const wanted = params.int('tableSerial');
    return desks.of(clubId).find(({ serial }) => serial === wanted);
  };

  routes.get('api/chessroom/table/list', ({ params, player }) => {
    const club = clubOf(ctx, params);
    // The order is the last serial the caller already has, not a page number: order 12 with count
    // 6 gives the next six desks whose serial is above 12.
    const after = params.optionalInt('order') ?? 0;
    const page = desks
      .of(club.id)
      .filter(({ serial }) => serial > after)
      .slice(0, params.int('count', { min: 1 }));
    // The common record only says whether a password exists; the owner gets the password itself
    // added to it.
    const tableVOList = page.map((desk) => ({
      ...deskRecord(ctx, club, desk),
      password: club.ownerId === player.playerId ? desk.password : undefined,
    }));
    return { freeTable: desks.freeCount(club.id), tableVOList };
  });
  routes.get('api/chessroom/search/table', ({ params, player }) => {
    const club = clubOf(ctx, params);
    const desk = numbered(club.id, params);
    if (!desk) return null;
    // Somebody without a seat gets the public record, which hides the game of a locked desk. A
    // sitter gets the open one.
    if (!sitterOf(desk, player.playerId)) return deskRecord(ctx, club, desk);
    // After a login his screen looks at his own desk in this way.
    ctx.service(Seating).comeBack(desk, player.playerId);
    return openDeskRecord(ctx, club, desk);
  });
  routes.get('api/chessroom/get/table/fee', () => ({ fee: TABLE_FEE }));
  routes.post('api/chessroom/edit/room_table', (call) => {
    const desk = numbered(ownClubOf(ctx, call).id, call.params) ?? refuse('棋桌不存在');
    // An edit replaces both fields: one that is left out counts as empty, which clears the
    // description or takes the lock off.
    const password = call.params.optionalText('password') ?? '';
    const description = call.params.optionalText('description') ?? '';
    if (password && password.length !== TABLE_PASSWORD_LENGTH) refuse('请输入6位数字密码');
    if (description.length > LONGEST_DESCRIPTION) refuse(`描述不能超过${LONGEST_DESCRIPTION}字`);
    desks.save({ ...desk, description });
    // The desk is read again because lock saves a copy of whatever it is given, and the old object
    // would bring the old description back. An unchanged password skips lock, so editing the
    // description sends no watcher away.
    if (password !== desk.password) ctx.service(Seating).lock(desks.get(desk.id), password, call.player.playerId);
  });
  routes.post('api/chessroom/check/password', ({ params, player }) =>
    desks.unlock(deskOf(params), player.playerId, params.optionalText('password')),
  );

  routes.post('api/chessroom/choose/book', ({ params, player }) =>
    games.chooseBook(deskOf(params), player.playerId, params.int('bookId')),
  );
  routes.get('api/chessroom/checked/book', ({ params, player }) => {
    const desk = deskOf(params);
    // The chosen book is shown to the two sitters and to nobody else.
    return { bookId: sitterOf(desk, player.playerId) && desk.book?.id };
  });
  // Reading the club's games needs membership; checkMember hands the club back, so its id can be
  // used at once.
  routes.get('api/chessroom/game/record', ({ params, player }) => ({
    list: params.page(games.of(checkMember(clubOf(ctx, params), player.playerId).id)),
  }));
}

export default function clubModule(routes: Routes, ctx: Context): void {
  const clubs = ctx.service(Clubs);
  clubs.founded.add((club) => ctx.service(Desks).add(club, FIRST_DESKS));
  // Clubs, desks and game records each hold something of a player, so a deletion has to reach all
  // three.
  ctx.service(Players).deleted.add((playerId) => {
    clubs.forget(playerId);
    ctx.service(Desks).rename(playerId);
    ctx.service(ClubGames).rename(playerId);
  });
  for (const serve of [serveClubs, serveMembers, serveDesks]) serve(routes, ctx);
  serveClubSocket(ctx);
  serveHouseMembers(ctx);
}
