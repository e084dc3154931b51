import { DRoom } from '#play/model/room.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Desks } from '#server/clubs/desks.ts';
import { Games } from '#server/game/games.ts';
import type { Table } from '#server/game/table.ts';
import type { Rival } from '../rival.ts';
import type { World } from '../world.ts';

const ROOM_TERMS = { tm: 600, st: 60, pst: 120, c: 0 };

const about = ({ id, game }: Table) => ({ groupId: id, kind: game.terms.kind });

/** The player's waiting room. */
const roomOf = (world: World) => world.service(Games).waitingRoomOf(world.me.playerId);

/** The last game of the player with this rival. */
const tableWith = (world: World, { id }: Rival) =>
  world
    .service(Games)
    .all()
    .findLast((table) => table.seatOf(world.me.playerId) && table.seatOf(id));

/** The side that is to move does, if it is not the player's own. */
export async function moveForRival({ game: table, me }: World): Promise<boolean> {
  if (!table?.isPlaying) return false;
  const { rules, game } = table;
  const seat = game.seats.find(
    (each) => each.playerId !== me.playerId && (rules.awaits?.(each) ?? rules.turn() === each.color),
  );
  if (!seat) return false;
  const action = await rules.think(seat);
  if (typeof action === 'string') table.play(seat, action);
  else table.change(action);
  return true;
}

/** What the others do. An act answers false if there is nothing to do it with. */
export const PEOPLE: Readonly<Record<string, (world: World, rival: Rival) => unknown>> = {
  'a rival searches': (_, rival) => rival.say(GameOp.QUICK_JOIN, { r: DRoom.joinRule?.id, gt: GameGt.FAST }),

  'a friend invites him': ({ me }, rival) => rival.say(GameOp.NEW, { ...ROOM_TERMS, friendId: me.playerId }),

  'a friend comes to his room'(world, rival) {
    const room = roomOf(world);
    return !!room && rival.say(GameOp.GAME, { ri: room.game.room?.code }, { kind: room.game.terms.kind });
  },

  'a friend agrees to his room'(world, rival) {
    const room = roomOf(world);
    return !!room && rival.say(GameOp.START, undefined, about(room));
  },

  'the rival offers a draw'(world, rival) {
    const table = tableWith(world, rival);
    return !!table?.isPlaying && rival.say(GameOp.DRAW, undefined, about(table));
  },

  'the rival resigns'(world, rival) {
    const table = tableWith(world, rival);
    return !!table?.isPlaying && rival.say(GameOp.RESIGN, undefined, about(table));
  },

  'the rival asks for a rematch'(world, rival) {
    const table = tableWith(world, rival);
    return !!table && !table.isPlaying && rival.say(GameOp.AGAIN, undefined, about(table));
  },

  'the rival answers'(world, rival) {
    const table = tableWith(world, rival);
    const op = table?.isPlaying ? GameOp.CNF_DRAW : GameOp.CNF_AGAIN;
    return !!table?.offers.isOpen && rival.say(op, { a: true }, about(table));
  },

  'the rival leaves the finished game'(world, rival) {
    const table = tableWith(world, rival);
    return !!table && !table.isPlaying && rival.say(GameOp.LEAVE, undefined, about(table));
  },

  'a member sits down opposite'(world, rival) {
    const desk = world.service(Desks).seatOf(world.me.playerId);
    const [sitter, ...others] = desk?.sitters ?? [];
    if (!desk || !sitter || others.length > 0) return false;
    const body = { roomId: desk.clubId, tableId: desk.id, direction: sitter.side === 'LEFT' ? 'RIGHT' : 'LEFT' };
    for (const op of [GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK]) {
      rival.say(op, body, { kind: desk.kind, groupId: String(desk.clubId) });
    }
    return true;
  },

  'a move is made': moveForRival,
};
