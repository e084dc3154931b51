/*
 * Connects the socket operations of the sudoku rooms to the seats and the invitations. Each
 * request names its room by ruleId; the room is looked up first, then the handler changes or reads
 * it. What the handler returns goes back to the sender alone, and a refusal becomes a reply with
 * its code and message.
 */
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../context.ts';
import { Refusal, refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Invitations } from './invitations.ts';
import type { SeatRoom } from './room.ts';
import { Seats } from './seats.ts';

/** What it returns is the body of the reply; without one the pushes are the answer. */
type Handler = (room: SeatRoom, request: SocketRequest) => unknown;

export default function seatModule(routes: Routes, ctx: Context): void {
  const seats = ctx.service(Seats);
  const invitations = ctx.service(Invitations);

  // A client reads a reply, a refusal too, only when it is named as the receiver.
  const handle = (op: GameOp, handler: Handler) =>
    ctx.service(Hub).handle(op, (request) => {
      const toId = [request.playerId];
      try {
        // Handlers must be synchronous: the catch below would miss the rejection of a promise, and
        // the promise itself would be sent as the body.
        const body = handler(seats.room(request.params.int('ruleId')), request);
        if (body) request.reply(body, { toId });
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        request.reply(undefined, { toId, code: error.code, msg: error.message });
      }
    });

  // Adds the demand that the sender is a member of the room. Operations registered with plain
  // handle also run for one who is not, such as a sitter who has lost his connection.
  const handleInside = (op: GameOp, handler: Handler) =>
    handle(op, (room, request) => (room.has(request.playerId) ? handler(room, request) : refuse('请先进入房间')));

  const sitAt = (room: SeatRoom, playerId: string, deskId: number) => {
    const desk = room.desk(deskId);
    seats.sit(playerId, room, desk);
    return room.deskRecord(desk);
  };

  handle(GameOp.JOIN_ROOM, (room, { playerId }) => {
    seats.enter(playerId, room);
    room.tell([playerId], GameOp.ROOM_ONLIE, room.playerRecords());
    invitations.tell(playerId, room);
    return room.record();
  });
  handle(GameOp.LEAVE_ROOM, (room, { playerId }) => {
    seats.leave(playerId, room);
    // An empty object still counts as a body, so the client gets a reply; returning nothing would
    // send none.
    return {};
  });
  handle(GameOp.LEAVE_TABLE, (room, { playerId }) => {
    // His seat may have been given up for him; the reply makes his client forget it too.
    if (!room.deskOf(playerId)) return {};
    return seats.standUp(playerId, room);
  });
  handle(GameOp.PLAYER_READY, (room, { playerId, params }) => seats.setReady(playerId, room, params.flag('isReady')));
  handle(GameOp.DESK_INFO, (room, { playerId }) => room.deskRecord(room.deskOf(playerId) ?? refuse('请先入座')));

  handleInside(GameOp.ROOM_ONLIE, (room) => room.playerRecords());
  handleInside(GameOp.JOIN_TABLE, (room, { playerId, params }) => sitAt(room, playerId, params.int('deskId')));
  handleInside(GameOp.CHANGE_TABLE, (room, { playerId, params }) => sitAt(room, playerId, params.int('replaceDeskId')));
  handleInside(GameOp.TABLE_FAST_START, (room, { playerId }) =>
    sitAt(room, playerId, seats.bestDesk(playerId, room).id),
  );
  handleInside(GameOp.ROOM_INVITE, (room, { playerId, params }) =>
    invitations.send(playerId, room, params.text('playerId')),
  );
  // An acceptance from outside the room is turned into a no instead of being refused, so the
  // invitation is still used up and a waiting host hears of it.
  handle(GameOp.ROOM_INVITE_CNF, (room, { playerId, params }) =>
    invitations.answer(playerId, room, params.text('playerId'), params.flag('code') && room.has(playerId)),
  );

  routes.get('api/sudoku/find_number', ({ params }) => {
    return { number: seats.room(params.int('ruleId')).desk(params.int('deskId')).rounds };
  });
}
