/*
 * Keeps the rooms in which players take seats at desks and get ready to play each other. A player
 * enters a room, sits down and sets himself ready; once both sitters of a desk are ready and still
 * pass the check, a game is started through Games. The desk learns its game id from the started
 * event and loses it on the ended event, and that id is what locks a seat. House players fill in
 * for missing rivals after a wait, and a player who disconnects keeps his seat for a limited time.
 */
import { otherColor } from '#protocol/game.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { UnfinishedGame } from '#protocol/replies/online-game.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Service } from '../context.ts';
import type { Game, Terms } from '../game/game.ts';
import { Games } from '../game/games.ts';
import { House } from '../game/house.ts';
import { joinRuleOf, termsOf } from '../game/join-rules.ts';
import { pluginOf } from '../game/plugins.ts';
import { Unfinished } from '../game/unfinished.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { Refusal, refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import { isFull, type RoomDesk, SeatRoom, type Sitter } from './room.ts';

/** How long a seat is kept for a player who is no longer in its room. */
export const SEAT_KEPT_MS = 60_000;
/**
 * Four house players enter but only two desks are hosted, so the third and fourth stand in the
 * room without a seat.
 */
const HOUSE_GUESTS = 4;
/** The desks at which house players wait when a room opens. */
const HOSTED_DESKS = [3, 6];

const kind = GameKind.sudoku;
const strengthOf = ({ ratings }: Player) => ratings[kind].position;

/** The rooms of seat tables. They live in memory: only the games that begin in them are stored. */
export class Seats extends Service {
  private readonly games = this.ctx.service(Games);
  private readonly players = this.ctx.service(Players);
  private readonly house = this.ctx.service(House);
  /**
   * Keyed by rule id and filled on demand by room().
   */
  private readonly rooms = new Map<number, SeatRoom>();
  /**
   * One pending release per player, whichever room it is for; a new one cancels the one before.
   */
  private readonly keptSeats = new Map<string, Cancel>();
  /**
   * Keyed by the desk object itself, as desk ids repeat from room to room.
   */
  private readonly houseCalls = new Map<RoomDesk, Cancel>();

  constructor(ctx: Context) {
    super(ctx);
    const hub = ctx.service(Hub);
    hub.onDisconnect((playerId) => this.stepOut(playerId));
    // A client that still shows the room joins it again after its login.
    hub.onLogin((playerId) => this.stepOut(playerId));
    this.games.started.add(({ game }) => this.onStarted(game));
    this.games.came.add((playerId, { id }) => this.onCame(playerId, id));
    this.games.ended.add(({ game }) => this.onEnded(game));
    ctx.service(Unfinished).addSource((playerId) => this.unfinished(playerId));
  }

  room(ruleId: number): SeatRoom {
    // A refused rule throws inside open() before anything is stored, so no half-made room stays in
    // the map.
    return this.rooms.get(ruleId) ?? this.open(ruleId);
  }

  /** A player is in one room at a time. */
  enter(playerId: string, room: SeatRoom): void {
    // The other rooms are left first. A seat with a running game survives this, so a player can be
    // present in one room and still hold his seat in another.
    for (const other of this.rooms.values()) if (other !== room) this.leave(playerId, other);
    room.enter(playerId);
  }

  /** The seat of a running game stays his. */
  leave(playerId: string, room: SeatRoom): void {
    // standUp refuses while a game runs, so without this test leaving the room would fail instead
    // of keeping the seat.
    if (!room.deskOf(playerId)?.gameId) this.standUp(playerId, room);
    room.exit(playerId);
  }

  /** Refuses a player who could not play in this room now. */
  check(playerId: string, room: SeatRoom): void {
    const player = this.players.get(playerId);
    // House players skip the entry conditions and the check for other games; all that matters is
    // that no game runs at their desk in this room.
    if (player.house) {
      if (room.deskOf(playerId)?.gameId) refuse('对方正在对局中');
      return;
    }
    const objection = room.objectionTo(player);
    if (objection) refuse(objection);
    this.games.checkFree(playerId, this.termsIn(room));
  }

  sit(playerId: string, room: SeatRoom, desk: RoomDesk): void {
    if (room.deskOf(playerId) === desk) return;
    if (isFull(desk)) refuse('该桌已坐满');
    // The check comes before standing up, so a refused player keeps the seat he had.
    this.check(playerId, room);
    // This refuses in its turn when a game runs at the old desk, and nothing has changed by then.
    this.standUp(playerId, room);
    room.seat(playerId, desk);
    room.tellDesk(desk, GameOp.JOIN_TABLE, room.deskRecord(desk), playerId);
    this.startIfReady(room, desk);
  }

  standUp(playerId: string, room: SeatRoom): void {
    const desk = room.deskOf(playerId);
    if (!desk) return;
    if (desk.gameId) refuse('对局进行中，不能离开座位');
    room.unseat(playerId);
    // Read after unseat, so this is whoever stays behind at the desk.
    const [other] = desk.sitters;
    // A house player who was called to this desk goes too; at a hosted desk he stays and waits for
    // the next guest.
    if (other?.house && !HOSTED_DESKS.includes(desk.id)) room.unseat(other.playerId);
    // Cancels a wait begun for the one who left, or begins one for a ready player who is now
    // alone.
    this.callHouse(room, desk);
  }

  /** Beside a rival he has already, else opposite somebody who waits (a person before a house player), else alone. */
  bestDesk(playerId: string, room: SeatRoom): RoomDesk {
    const own = room.deskOf(playerId);
    if (own && isFull(own)) return own;
    // Somebody at the desk must be present in the room, so a seat merely kept for an absent player
    // attracts nobody.
    const open = room.desks.filter(
      (desk) => desk !== own && !isFull(desk) && desk.sitters.some((sitter) => room.has(sitter.playerId)),
    );
    const waiting = open.filter(({ sitters }) => !sitters[0]?.house);
    // A ready person comes first, then a person who is not ready, then a house player, then the
    // player's own desk, and last an empty one.
    return waiting.find(({ sitters }) => sitters[0]?.ready) ?? waiting[0] ?? open[0] ?? own ?? room.emptyDesk();
  }

  setReady(playerId: string, room: SeatRoom, ready: boolean): void {
    const desk = room.deskOf(playerId);
    const sitter = desk?.sitters.find((each) => each.playerId === playerId);
    if (!desk || !sitter) refuse('请先入座');
    if (desk.gameId) refuse('对局已开始');
    // Only getting ready is checked. Taking readiness back must work for a player who no longer
    // meets the conditions, as stepOut relies on it.
    if (ready) this.check(playerId, room);
    room.setReady(desk, sitter, ready);
    this.startIfReady(room, desk);
  }

  private open(ruleId: number): SeatRoom {
    const rule = joinRuleOf(pluginOf(kind), ruleId);
    // Seat rooms exist for these two values of gt only.
    if (rule.gt !== GameGt.FAST && rule.gt !== GameGt.GOLD) refuse('该场次不存在');
    const room = new SeatRoom(this.ctx, rule);
    this.rooms.set(ruleId, room);
    const guests = this.house.joins ? this.players.house().filter((player) => !room.objectionTo(player)) : [];
    // The weakest who may enter are of the room's own strength.
    guests.sort((a, b) => strengthOf(a) - strengthOf(b));
    for (const [index, { playerId }] of guests.slice(0, HOUSE_GUESTS).entries()) {
      // Guest 0 gets desk 3 and guest 1 desk 6; for later guests this is undefined.
      const deskId = HOSTED_DESKS[index];
      room.enter(playerId);
      // Seated directly rather than through sit(), so no check runs and no game can begin while
      // the room is being opened.
      if (deskId) room.seat(playerId, room.desk(deskId));
    }
    return room;
  }

  private termsIn(room: SeatRoom): Terms {
    return termsOf(pluginOf(kind), room.rule, room.gt);
  }

  private startIfReady(room: SeatRoom, desk: RoomDesk): void {
    // Done before the early returns, so each change of seat or readiness also renews or cancels
    // the wait for a house player.
    this.callHouse(room, desk);
    const [first, second] = desk.sitters;
    if (!first?.ready || !second?.ready) return;
    // Stops at the first sitter who fails; he is set to not ready, and the other keeps his state.
    if (!desk.sitters.every((sitter) => this.isStillFit(room, desk, sitter))) return;
    // onStarted compares this desk id with the players' seats to find the desk again.
    const terms = { ...this.termsIn(room), extra: { deskId: desk.id } };
    const color = this.games.nextColor(first.playerId, terms);
    const sitters = [
      { playerId: first.playerId, color },
      { playerId: second.playerId, color: otherColor(color) },
    ];
    // The desk is not marked here: its game id is set when the started event reaches onStarted.
    this.games.start(terms, sitters, GameOp.GAME_START);
  }

  /** A player may have spent his coins since he got ready. */
  private isStillFit(room: SeatRoom, desk: RoomDesk, sitter: Sitter): boolean {
    const { playerId } = sitter;
    try {
      this.check(playerId, room);
      return true;
    } catch (error) {
      // Only a refusal means that the player is unfit; other errors must not pass for one.
      if (!(error instanceof Refusal)) throw error;
      const { code, message: msg } = error;
      room.setReady(desk, sitter, false);
      // The refusal may concern the player who did not make the current request, so it is pushed
      // to him instead of being thrown.
      this.ctx.service(Hub).push(playerId, { op: GameOp.PLAYER_READY, kind, code, msg, toId: [playerId] });
      return false;
    }
  }

  /** A house player sits down opposite a player who has been ready and alone for a while. */
  private callHouse(room: SeatRoom, desk: RoomDesk): void {
    // The entry is not removed when its wait has run out, so a cancel may also be called on a wait
    // that is over.
    this.houseCalls.get(desk)?.();
    const [lone] = desk.sitters;
    if (!lone?.ready || lone.house || isFull(desk)) return;
    const join = () => {
      // Looked up when the wait ends, since house players may have sat down elsewhere in the room
      // meanwhile.
      const free = this.players.house().filter(({ playerId }) => !room.deskOf(playerId));
      const own = strengthOf(this.players.get(lone.playerId));
      // The nearest strength wins: for a player at 40, a house player at 35 (5 away) goes before
      // one at 48 (8 away).
      const [rival] = free.sort((a, b) => Math.abs(strengthOf(a) - own) - Math.abs(strengthOf(b) - own));
      if (rival) this.sit(rival.playerId, room, desk);
    };
    this.houseCalls.set(desk, this.house.afterWait(join));
  }

  private stepOut(playerId: string): void {
    for (const room of this.rooms.values()) {
      room.exit(playerId);
      const desk = room.deskOf(playerId);
      // The seat of a running game needs no release timer yet; onEnded sets one if the player is
      // still away.
      if (!desk || desk.gameId) continue;
      // Besides clearing readiness this cancels a pending house call, so no rival sits down
      // opposite an absent player.
      this.setReady(playerId, room, false);
      this.keepSeat(playerId, room);
    }
  }

  private keepSeat(playerId: string, room: SeatRoom): void {
    this.keptSeats.get(playerId)?.();
    // Presence is tested when the time is up, so coming back needs no cancelling. If a game has
    // begun by then, leave() keeps the seat.
    const release = () => room.has(playerId) || this.leave(playerId, room);
    this.keptSeats.set(playerId, this.clock.after(SEAT_KEPT_MS, release));
  }

  private onStarted({ id, terms, seats }: Game): void {
    for (const room of this.rooms.values()) {
      const desks = seats.map(({ playerId }) => room.deskOf(playerId));
      const [desk] = desks;
      // A game without a desk id, whose players have no seat here, also matches, as undefined
      // equals undefined; the test of desk below rules it out.
      const isHere = terms.ruleId === room.rule.id && desks.every((each) => each?.id === terms.extra?.deskId);
      if (desk && isHere) room.setGame(desk, id);
    }
  }

  private onCame(playerId: string, gameId: string): void {
    // Coming to a game gives up seats that do not belong to it. For a game begun at a desk,
    // onStarted must have set the id before this runs, or the player would lose that very seat.
    for (const room of this.rooms.values()) if (room.deskOf(playerId)?.gameId !== gameId) this.standUp(playerId, room);
  }

  private onEnded({ id }: Game): void {
    for (const room of this.rooms.values()) {
      const desk = room.desks.find(({ gameId }) => gameId === id);
      if (!desk) continue;
      // Without an id this clears the game and unlocks the seats; the sitters stay where they are.
      room.setGame(desk);
      for (const { playerId, house } of desk.sitters) if (!house && !room.has(playerId)) this.keepSeat(playerId, room);
    }
  }

  private unfinished(playerId: string): UnfinishedGame | undefined {
    const room = [...this.rooms.values()].find((each) => each.deskOf(playerId));
    const desk = room?.deskOf(playerId);
    if (!room || !desk) return undefined;
    const { gt, title } = this.termsIn(room);
    // A seat counts even before its game has begun; gameId is undefined then.
    return { type: kind, gt, title, gameId: desk.gameId, deskInfo: JSON.stringify(room.deskRecord(desk)) };
  }
}
