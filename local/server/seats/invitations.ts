import { GameOp } from '#protocol/operations.ts';
import type { TableInvite, TableInviteAnswer } from '#protocol/tables.ts';
import { Service } from '../context.ts';
import { InvitationLimit } from '../game/invitation-limit.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { isFull, type SeatRoom } from './room.ts';
import { SEAT_KEPT_MS, Seats } from './seats.ts';

interface Invitation {
  hostId: string;
  room: SeatRoom;
  at: number;
}

/** Invitations between the players of a room. */
export class Invitations extends Service {
  private readonly seats = this.ctx.service(Seats);
  private readonly players = this.ctx.service(Players);
  private readonly limit = this.ctx.service(InvitationLimit);
  /** By guest. His prompt shows only the latest invitation, so only that one can be answered. */
  private readonly latest = new Map<string, Invitation>();

  send(hostId: string, room: SeatRoom, guestId: string): void {
    if (hostId === guestId) refuse('不能邀请自己');
    if (!room.has(guestId)) refuse('对方已离开房间');
    if (room.deskOf(guestId)?.gameId) refuse('对方正在对局中');
    const guest = this.players.get(guestId);
    if (guest.accessCombat !== 0) refuse('对方不接受对弈邀请');
    this.seats.check(hostId, room);
    this.limit.count(hostId, guestId);
    this.latest.set(guestId, { hostId, room, at: this.clock.now() });
    if (guest.house) this.answer(guestId, room, hostId, true);
    else this.tell(guestId, room);
  }

  /** It is pushed once, so a guest who soon comes back to the room is told again of one that he has not answered. */
  tell(guestId: string, room: SeatRoom): void {
    const open = this.openTo(guestId, room);
    if (!open || this.clock.now() > open.at + SEAT_KEPT_MS) return;
    const { hostId } = open;
    if ([hostId, guestId].some((id) => room.deskOf(id)?.gameId)) return;
    const invitation: TableInvite = { ...this.nameOf(hostId), deskId: room.deskOf(hostId)?.id };
    room.tell([guestId], GameOp.ROOM_INVITE, invitation, hostId);
  }

  /** The host must still be in the room for which it was meant. */
  private openTo(guestId: string, room: SeatRoom): Invitation | undefined {
    const invitation = this.latest.get(guestId);
    return invitation?.room === room && room.has(invitation.hostId) ? invitation : undefined;
  }

  answer(guestId: string, room: SeatRoom, hostId: string, agreed: boolean): void {
    const isOpen = this.openTo(guestId, room)?.hostId === hostId;
    this.latest.delete(guestId);
    if (agreed && (!isOpen || room.deskOf(hostId)?.gameId)) refuse('邀请已失效');
    if (!isOpen) return;
    if (agreed) {
      this.seatTogether(hostId, guestId, room);
      this.limit.accepted(hostId, guestId);
    }
    const answer: TableInviteAnswer = { ...this.nameOf(guestId), code: Number(agreed) };
    room.tell([hostId], GameOp.ROOM_INVITE_CNF, answer, guestId);
  }

  /** At the host's desk if it has room, else at an empty one. */
  private seatTogether(hostId: string, guestId: string, room: SeatRoom): void {
    const own = room.deskOf(hostId);
    if (own && own === room.deskOf(guestId)) return;
    this.seats.check(guestId, room);
    const desk = own && !isFull(own) ? own : room.emptyDesk();
    for (const playerId of [hostId, guestId]) this.seats.sit(playerId, room, desk);
  }

  private nameOf(playerId: string) {
    return { playerId, nickName: this.players.get(playerId).nickName };
  }
}
