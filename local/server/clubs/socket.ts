/*
 * Connects the clubs' socket operations to the services that carry them out, and keeps no state of
 * its own. Most handlers first turn the ids of a request into a club, or a club and its desk, then
 * hand over to the services and at last answer the player or tell the others. The code after a
 * refusal relies on refuse never returning: it stands where a club, a desk or a title is expected.
 */
import { GameOp } from '#protocol/operations.ts';
import { CLUB_TIMES, MAX_CLUB_TITLE, TABLE_OFFERS, type TableRule } from '#protocol/replies/clubs.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { visible } from '../players/names.ts';
import { refuse } from '../reply.ts';
import { Hub, type RequestHandler } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Audience } from './audience.ts';
import { CLUB_KINDS, Clubs, checkOwner, Role, roleIn } from './clubs.ts';
import { Desks } from './desks.ts';
import { openDeskRecord } from './records.ts';
import { Seating } from './seating.ts';
import { clubByNumber } from './seed.ts';

const LONGEST_NOTICE = 200;

/**
 * The award time is read only if showType is 1. With 0 the parameter is not looked at, so a
 * request may leave it out, and the rule carries 0.
 */
function readRule(params: Params): TableRule {
  const showType = params.oneOf('showType', [0, 1]);
  return {
    gameTime: params.oneOf('gameTime', CLUB_TIMES.gameTime),
    stepTime: params.oneOf('stepTime', CLUB_TIMES.stepTime),
    awardTime: showType ? params.oneOf('awardTime', CLUB_TIMES.awardTime) : 0,
    showType,
  };
}

export function serveClubSocket(ctx: Context): void {
  const clubs = ctx.service(Clubs);
  const desks = ctx.service(Desks);
  const seating = ctx.service(Seating);
  const audience = ctx.service(Audience);
  const handle = (op: GameOp, handler: RequestHandler) => ctx.service(Hub).handle(op, handler, CLUB_KINDS);

  // The default for id is worked out only when the caller passes none, so CLUB_COME, which takes
  // the group id instead, needs no roomId. A club of another kind is refused as if it did not
  // exist.
  const clubOf = ({ kind, params }: SocketRequest, id = params.int('roomId')) => {
    const club = clubByNumber(ctx, id);
    return club.kind === kind ? club : refuse('棋社不存在');
  };
  const placeOf = (request: SocketRequest) => {
    const club = clubOf(request);
    const desk = desks.get(request.params.int('tableId'));
    // Both ids come from the player, so a desk that exists is not enough: it must belong to the
    // club named beside it, or the seating would work with a pair that does not match.
    return desk.clubId === club.id ? { club, desk } : refuse('棋桌不存在');
  };

  handle(GameOp.CLUB_COME, (request) => {
    const club = clubOf(request, Number(request.groupId));
    const roomRole = roleIn(club, request.playerId);
    if (roomRole !== Role.stranger) clubs.touch(club);
    audience.comeIn(request.playerId, club.id);
    request.reply({ roomRole });
  });

  handle(GameOp.CLUB_CREATE_RULE, (request) => {
    const { club, desk } = placeOf(request);
    seating.propose(club, desk, request.playerId, readRule(request.params));
    request.reply();
  });

  handle(GameOp.CLUB_SEAT, (request) => {
    const { club, desk } = placeOf(request);
    const { playerId, params } = request;
    seating.sit(club, desk, playerId, params.oneOf('direction', ['LEFT', 'RIGHT']), params.optionalText('password'));
  });

  handle(GameOp.CLUB_JOIN_DESK, (request) => {
    const { club, desk } = placeOf(request);
    seating.arrive(desk, request.playerId);
    request.reply(openDeskRecord(ctx, club, desk));
  });

  handle(GameOp.CLUB_START_DESK, (request) => {
    const { club, desk } = placeOf(request);
    seating.getReady(club, desk, request.playerId);
  });

  // His screen closes only on the echo, so he gets one even if the desk is gone.
  handle(GameOp.CLUB_LEAVE_DESK, ({ playerId, params, reply }) => {
    const desk = desks.find(params.int('tableId'));
    // A desk that is gone gets an empty echo, and a leave that returns false gets one with the
    // count of free tables. After a leave that returns true, nothing is sent from here.
    if (!desk || !seating.leave(desk, playerId)) reply(desk && { freeTable: desks.freeCount(desk.clubId) });
  });

  // It only passes the wish on: the ready flags start the next game.
  handle(GameOp.CLUB_AGAIN, (request) => {
    const desk = desks.seatOf(request.playerId) ?? refuse('请先入座');
    if (desk.playing) refuse('对局尚未结束');
    audience.tellDesk(desk, request.answer());
  });

  handle(GameOp.CLUB_BUY_DESK, (request) => {
    const { playerId, params } = request;
    const club = clubOf(request);
    desks.buy(
      club,
      playerId,
      params.oneOf('quatity', TABLE_OFFERS.counts),
      params.oneOf('duration', TABLE_OFFERS.days),
    );
    audience.tellClub(club.id, request.answer(), [playerId]);
  });

  handle(GameOp.CLUB_CHANGE_NOTICE, (request) => {
    const { playerId, params } = request;
    const club = checkOwner(clubOf(request), playerId);
    const title = visible(params.text('title', MAX_CLUB_TITLE)) || refuse('请输入棋社名称');
    // A missing notice counts as an empty one and is passed on as such, not left out.
    const notice = params.optionalText('notice') ?? '';
    if (notice.length > LONGEST_NOTICE) refuse(`公告不能超过${LONGEST_NOTICE}字`);
    clubs.touch(club, { title, notice });
    audience.tellClub(club.id, request.answer({ title, notice }), [playerId]);
  });
}
