/*
 * Holds what everybody but the player does in a round, as named acts that look up the state at the
 * server and then mostly let a rival send a message. An act first checks that there is something
 * to act on and gives false if not, which keeps its name out of the round's trail. The lookups at
 * the top serve several acts, and some also serve the rules that judge the round. The comers and
 * quitters are tables of their own because the round also uses them separately, to start a game
 * and to end something while the player agrees to it.
 */
import { DRoom } from '#play/model/room.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameGt, GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { Clubs, Role, roleIn } from '#server/clubs/clubs.ts';
import { Desks } from '#server/clubs/desks.ts';
import { Editions } from '#server/competitions/editions.ts';
import { planOf } from '#server/competitions/plans.ts';
import { Tournaments } from '#server/competitions/tournaments.ts';
import { Games } from '#server/game/games.ts';
import type { Table } from '#server/game/table.ts';
import { Unfinished } from '#server/game/unfinished.ts';
import type { Rival } from '../rival.ts';
import type { World } from '../world.ts';

const ROOM_TERMS = { tm: 600, st: 60, pst: 120, c: 0 };

/**
 * Meant as the last argument of say, which spreads it over the rival's own kind, so the table's
 * kind wins.
 */
const about = ({ id, game }: Table) => ({ groupId: id, kind: game.terms.kind });

/** The player's waiting room. */
const roomOf = (world: World) => world.service(Games).waitingRoomOf(world.me.playerId);

/** The last game of the player with this rival. */
const tableWith = (world: World, { id }: Rival) =>
  world
    .service(Games)
    .all()
    .findLast((table) => table.seatOf(world.me.playerId) && table.seatOf(id));

/** The sudoku desk at which the player sits. */
export function deskOf(world: World): { ruleId: number; deskId: number } | undefined {
  // The desk is stored as JSON text. Without an unfinished entry or a desk in it the result is
  // falsy, and callers test for that before they use it.
  const { deskInfo } = world.service(Unfinished).of(world.me.playerId) ?? {};
  return deskInfo && JSON.parse(deskInfo);
}

/** The competition whose round awaits somebody. */
export function roundAwaiting(world: World, playerId: string) {
  // Asked for one player, so the same competition may await the rival and not the player.
  const isAwaited = ({ code }: { code: string }) =>
    world.service(Tournaments).status(code, playerId).s === DMatchState.START;
  return world.service(Editions).running().find(isAwaited);
}

/** Says something about the club table at which somebody sits. */
function sayAtTable(world: World, rival: Rival, playerId: string, direction: string, ...ops: GameOp[]): boolean {
  // The seat is looked up for playerId, but the rival speaks. With the player's id he addresses
  // the table where the player sits, with his own id the one where he sits himself.
  const desk = world.service(Desks).seatOf(playerId);
  if (!desk) return false;
  const body = { roomId: desk.clubId, tableId: desk.id, direction };
  for (const op of ops) rival.say(op, body, { kind: desk.kind, groupId: String(desk.clubId) });
  return true;
}

/** The side that is to move does, if it is not the player's own. */
export async function moveForRival(world: World): Promise<boolean> {
  const { game: table, me } = world;
  if (!table?.isPlaying) return false;
  const { rules, game } = table;
  // Rules that have awaits decide by it whether a seat is to act; for the others it is the seat
  // whose color has the turn. The player's own seat is never taken, so on his turn there may be
  // none, and the answer is false.
  const seat = game.seats.find(
    (each) => each.playerId !== me.playerId && (rules.awaits?.(each) ?? rules.turn() === each.color),
  );
  if (!seat) return false;
  // Nobody moves in a round to which he has not come.
  if (seat.awaited) world.service(Games).enter(table, seat.playerId);
  const action = await table.rules.think(seat);
  // He may have moved or gone himself meanwhile.
  if (!table.isPlaying) return false;
  // A string is a move in notation. Anything else that think gives is a change to the table, such
  // as a choice in an opening.
  if (typeof action === 'string') table.play(seat, action);
  else table.change(action);
  return true;
}

type Act = (world: World, rival: Rival) => unknown;

/** Those for whom the player waits. An act answers false if there is nothing to do it with. */
export const COMERS: Readonly<Record<string, Act>> = {
  'a rival searches': (_, rival) =>
    !!DRoom.joinRule &&
    rival.say(GameOp.QUICK_JOIN, {
      r: DRoom.joinRule.id,
      gt: DRoom.nextType === RoomType.RANK ? GameGt.RANK : GameGt.FAST,
    }),

  'a friend comes to his room'(world, rival) {
    const room = roomOf(world);
    // The room's own kind goes along, since it need not be the one the rival was made for.
    return !!room && rival.say(GameOp.GAME, { ri: room.game.room?.code }, { kind: room.game.terms.kind });
  },

  'a friend agrees to his room'(world, rival) {
    const room = roomOf(world);
    return !!room && rival.say(GameOp.START, undefined, about(room));
  },

  'a member sits down opposite'(world, rival) {
    // Just one may be sitting there: with nobody the first is undefined, and with two no side is
    // free. If he sits on the LEFT, the rival takes the RIGHT.
    const [sitter, ...others] = world.service(Desks).seatOf(world.me.playerId)?.sitters ?? [];
    if (!sitter || others.length > 0) return false;
    const direction = sitter.side === 'LEFT' ? 'RIGHT' : 'LEFT';
    // Sent in this order: he takes the seat, joins the desk and only then starts.
    const ops = [GameOp.CLUB_SEAT, GameOp.CLUB_JOIN_DESK, GameOp.CLUB_START_DESK];
    return sayAtTable(world, rival, world.me.playerId, direction, ...ops);
  },

  'somebody joins his desk'(world, rival) {
    const desk = deskOf(world);
    if (!desk) return false;
    // One body serves all three messages, so isReady goes along with the first two as well.
    for (const op of [GameOp.JOIN_ROOM, GameOp.JOIN_TABLE, GameOp.PLAYER_READY])
      rival.say(op, { ...desk, isReady: 1 }, { kind: GameKind.sudoku });
    return true;
  },
};

/** What calls him may be over while he is still reading the question. */
export const QUITTERS: Readonly<Record<string, Act>> = {
  'the host takes his room back'(world, rival) {
    // This room is the rival's own, unlike the one that roomOf finds for the player.
    const room = world.service(Games).waitingRoomOf(rival.id);
    return !!room && rival.say(GameOp.DEL, undefined, about(room));
  },

  'the rival loses his line': (_, rival) => rival.socket.socket.close(),

  'his round goes by'(world) {
    // Without a round dueAt is 0, which is never later than now, so the act gives false. With a
    // round due in 8 s and the question on screen, 8000 ms are passed and the round is due while
    // he still looks at it.
    const { dueAt = 0 } = roundAwaiting(world, world.me.playerId) ?? {};
    const isAsked = world.text('UISystemMessage').includes('赛事即将开始');
    return isAsked && dueAt > Date.now() && world.pass(dueAt - Date.now());
  },
};

/**
 * Has a name of its own because the round also calls it directly, when the player holds a place
 * that he could lose.
 */
export const invite: Act = ({ me }, rival) => rival.say(GameOp.NEW, { ...ROOM_TERMS, friendId: me.playerId });

/** What else the others do. */
export const PEOPLE: Readonly<Record<string, Act>> = {
  ...COMERS,
  ...QUITTERS,

  'a friend invites him': invite,

  'the rival gives up his search': (_, rival) => rival.say(GameOp.CANCEL),

  'the rival goes to his round'(world, rival) {
    // Looks for a round that awaits the rival, not the player. Without one the key is undefined
    // and the act gives false.
    const { code, key } = roundAwaiting(world, rival.id) ?? {};
    return !!key && rival.say(GameOp.JOIN_MATCH_ARRANGE, undefined, { kind: planOf(key).kind, groupId: code });
  },

  'the rival offers a draw'(world, rival) {
    const table = tableWith(world, rival);
    return !!table?.isPlaying && rival.say(GameOp.DRAW, undefined, about(table));
  },

  'the rival wants to count'(world, rival) {
    const table = tableWith(world, rival);
    const isGo = table?.isPlaying && table.game.terms.kind === GameKind.go;
    return !!isGo && rival.say(GameOp.COUNTING, undefined, about(table));
  },

  'the rival resigns'(world, rival) {
    // Any running game of the rival will do here, whoever sits opposite.
    const table = world.service(Games).playing(rival.id);
    return !!table && rival.say(GameOp.RESIGN, undefined, about(table));
  },

  'the rival asks for a rematch'(world, rival) {
    // Only their latest game counts: while a new one is running, no rematch is asked for an older
    // one that has ended.
    const table = tableWith(world, rival);
    return !!table && !table.isPlaying && rival.say(GameOp.AGAIN, undefined, about(table));
  },

  'the rival agrees': (world, rival) => answerOffer(world, rival, true),
  'the rival refuses': (world, rival) => answerOffer(world, rival, false),

  'the rival chats'(world, rival) {
    const table = tableWith(world, rival);
    return !!table && rival.say(GameOp.MSG, { ct: '你好', c: 1, t: 0, r: 'chat' }, about(table));
  },

  'the rival leaves the finished game'(world, rival) {
    const table = tableWith(world, rival);
    return !!table && !table.isPlaying && rival.say(GameOp.LEAVE, undefined, about(table));
  },

  'the member is ready again': (world, rival) => sayAtTable(world, rival, rival.id, '', GameOp.CLUB_START_DESK),
  'the member leaves the table': (world, rival) => sayAtTable(world, rival, rival.id, '', GameOp.CLUB_LEAVE_DESK),

  'he is put out of his club'(world) {
    const { playerId } = world.me;
    const clubs = world.service(Clubs);
    // Without a seat at a club table the search goes by 0, and the act gives false if no club is
    // found.
    const club = clubs.find(world.service(Desks).seatOf(playerId)?.clubId ?? 0);
    // He keeps the seat of a running game.
    return !!club && roleIn(club, playerId) === Role.member && clubs.expel(club, club.ownerId, playerId);
  },

  'somebody leaves his desk'(world, rival) {
    const desk = deskOf(world);
    return !!desk && rival.say(GameOp.LEAVE_TABLE, desk, { kind: GameKind.sudoku });
  },

  'somebody asks for his friendship': ({ me }, rival) =>
    rival.api.send('GET', 'api/friends/add', { friend_id: me.playerId }),

  'a friend writes': ({ me }, rival) =>
    rival.api.send('GET', 'api/friends/sendmsg', { friendsId: me.playerId, content: '在吗' }),

  'a move is made': moveForRival,
};

function answerOffer(world: World, rival: Rival, agrees: boolean): boolean {
  const table = tableWith(world, rival);
  if (!table?.offers.isOpen) return false;
  // The open offer itself is not asked for its kind. It is taken for a count if the latest
  // COUNTING message that the rival has heard bears this table's id.
  const isCount = rival.heard(GameOp.COUNTING)?.group_id === table.id;
  // On a finished table an open offer can only be a rematch, so that is settled first. While the
  // game is on, it is a count or else a draw.
  const op = (!table.isPlaying && GameOp.CNF_AGAIN) || (isCount ? GameOp.CNF_COUNTING : GameOp.CNF_DRAW);
  rival.say(op, { a: agrees }, about(table));
  return true;
}
