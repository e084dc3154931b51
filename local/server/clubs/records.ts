/*
 * Turns clubs, desks and players into the plain records that are sent to clients. Player details
 * are looked up afresh for each record, and a desk's two sitters are spread over paired left and
 * right fields. There are two views of a desk: the public one hides the game id of a locked desk,
 * and the open one adds it again.
 */
import { type ClubSeat, type DClubInfo, type DClubTableInfo, TableStatus } from '#protocol/replies/clubs.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import { levelOf } from '../players/levels.ts';
import { Players } from '../players/players.ts';
import { Audience } from './audience.ts';
import type { Club } from './clubs.ts';
import type { Desk } from './desks.ts';

export function personRecord(ctx: Context, { kind }: Club, playerId: string) {
  const player = ctx.service(Players).get(playerId);
  // The rank depends on the club's game, so one player can have different ranks in two clubs.
  return { playerId, uid: player.uid, nickName: player.nickName, avatar: player.avatar, rank: levelOf(player, kind) };
}

export function clubRecord(ctx: Context, { id, title, ownerId, members, open }: Club): DClubInfo {
  const { nickName } = ctx.service(Players).get(ownerId);
  return { roomId: id, title, nickName, members: members.length, audit: Number(open) };
}

function statusOf({ playing, sitters }: Desk): TableStatus {
  // Playing is asked first, because a desk with a running game has sitters as well.
  if (playing) return TableStatus.playing;
  return sitters.length > 0 ? TableStatus.seated : TableStatus.free;
}

/** As anybody may see it: without the password, and without the id by which a locked desk's game could be watched. */
export function deskRecord(ctx: Context, club: Club, desk: Desk): DClubTableInfo {
  const seat = (side: ClubSeat) => {
    const sitter = desk.sitters.find((each) => each.side === side);
    if (!sitter) return undefined;
    const { playerId, since } = sitter;
    // A ready player who is away shows as not ready, though his stored flag stays set. It counts
    // again when he returns.
    const ready = sitter.ready && !ctx.service(Audience).isAway(playerId);
    return { ...personRecord(ctx, club, playerId), since, ready: Number(ready) };
  };
  const [left, right] = [seat('LEFT'), seat('RIGHT')];
  // A desk without a rule adds no rule fields. The days left are rounded up: 36 hours give
  // ceil(1.5) = 2, a past expiry gives 0, and a desk without expiry leaves the field undefined.
  return {
    ...desk.rule,
    roomId: club.id,
    roomName: club.title,
    tableId: desk.id,
    tableSerial: desk.serial,
    status: statusOf(desk),
    gameId: desk.password ? undefined : desk.gameId,
    playerIdLeft: left?.playerId,
    playerIdRight: right?.playerId,
    nickNameLeft: left?.nickName,
    nickNameRight: right?.nickName,
    avatarLeft: left?.avatar,
    avatarRight: right?.avatar,
    rankLeft: left?.rank,
    rankRight: right?.rank,
    leftSeatTime: left?.since,
    rightSeatTime: right?.since,
    playerLeftStatus: left?.ready,
    playerRightStatus: right?.ready,
    watchs: ctx.service(Audience).watchers(desk).length,
    description: desk.description,
    hasPassword: !!desk.password,
    provider: desk.provider,
    leftDuration: desk.expiresAt && Math.max(0, Math.ceil((desk.expiresAt - ctx.clock.now()) / DAY)),
  };
}

/** For those who have been let in. */
export function openDeskRecord(ctx: Context, club: Club, desk: Desk): DClubTableInfo {
  // The game id comes after the spread, so it replaces the hidden one.
  return { ...deskRecord(ctx, club, desk), gameId: desk.gameId };
}
