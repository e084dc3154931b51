/*
 * Keeps friend rooms from their creation until the game begins or the room is closed. A room is a
 * waiting table in `Games` with one seat, the creator's, and its code, friend and refusal are kept
 * in `game.room`. A visitor enters by code or invitation and takes the second seat through
 * `agree`, which leads to `start`. Logins repeat invitations and refusals that may have been
 * missed, and a creator who stays away for five minutes loses the room. Whatever waits on a timer
 * looks at the room again when it fires, since it may have begun or gone by then.
 */
import { randomInt } from 'node:crypto';
import { GameRespCode } from '#protocol/codes.ts';
import {
  DRAWN_COLOR,
  type FightInvite,
  type GameRecord,
  GameState,
  otherColor,
  ServerColor,
  type TimeRule,
} from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { type Context, Service } from '../context.ts';
import type { Params } from '../params.ts';
import type { Player } from '../players/player.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { Presence } from '../socket/presence.ts';
import { drawColor } from './chance.ts';
import { priceOf, type Seat, type Terms } from './game.ts';
import { Games } from './games.ts';
import { House } from './house.ts';
import { InvitationLimit } from './invitation-limit.ts';
import { checkMinimum, joinRuleOf, termsOf } from './join-rules.ts';
import type { GamePlugin } from './plugin.ts';
import { pluginOf } from './plugins.ts';
import { playerRecord, watchersOf } from './records.ts';
import type { Table } from './table.ts';

const LONGEST_TIME_S = 86_400;
const MOST_PERIODS = 100;
const BEGUN = '对局已开始，进入观战';
const GONE = '对方已离开';
/** How long a room waits for its creator. */
const CREATOR_AWAITED = 5 * 60_000;

function readTimeRule(params: Params): TimeRule {
  // Clients write "no limit" as 0 or as -1.
  const limit = (name: string, max = LONGEST_TIME_S) => Math.max(0, params.optionalInt(name, { min: -1, max }) ?? 0);
  // The number of periods comes under either name, and `||` passes over a 0: `cdc` -1 with `tms` 3
  // becomes 0 and then 3.
  const cdc = limit('cdc', MOST_PERIODS) || limit('tms', MOST_PERIODS);
  return { tm: limit('tm'), st: limit('st'), pst: limit('pst'), at: limit('at'), byo: limit('byo'), cdc };
}

/** With coins at stake the creator chooses only the time, or he could set up a game that he cannot lose. */
function wageredTerms(plugin: GamePlugin, params: Params, creator: Player): Pick<Terms, 'setup' | 'ruleId' | 'wager'> {
  // The rule comes from the client by number, so it is checked to be one for friend rooms. `tm`
  // must be among the times the plug-in offers, and a plug-in without such a list offers none.
  const rule = joinRuleOf(plugin, params.int('ruleId'));
  if (rule.gt !== GameGt.FRIEND) refuse('对局规则不存在');
  const tm = params.oneOf('tm', plugin.wageredRoomTimes ?? []);
  checkMinimum(creator, rule);
  const { setup, ruleId, wager } = termsOf(plugin, rule, GameGt.FRIEND);
  return { setup: { ...setup, tm }, ruleId, wager };
}

/** Friend rooms until their game starts. A visitor takes the seat only by agreeing, so one who walks off blocks nobody. */
export class Rooms extends Service {
  private readonly games = this.ctx.service(Games);
  private readonly players = this.ctx.service(Players);
  private readonly invitations = this.ctx.service(InvitationLimit);
  private readonly presence = this.ctx.service(Presence);

  constructor(ctx: Context) {
    super(ctx);
    const hub = ctx.service(Hub);
    // An invitation and its refusal are pushed once, and the server may have been down since.
    hub.onLogin((playerId) => {
      // This looks at the player as the invited friend, the next listener at the same player as
      // the creator. `isInvited` leaves out rooms that he has refused or that have begun.
      for (const room of this.games.all()) if (isInvited(room, playerId)) this.invite(room);
    });
    hub.onLogin((playerId) => {
      const table = this.games.waitingRoomOf(playerId);
      if (table?.game.room?.isRefused) this.endRefused(table);
      else if (table) this.callFriend(table);
    });
    hub.onDisconnect((playerId) => this.awaitCreator(this.games.waitingRoomOf(playerId)));
    // Rooms that were there before this service started get their wait here, as no disconnect will
    // be reported for a creator who has not connected since. Tables without a room are passed
    // over.
    for (const table of this.games.all()) this.awaitCreator(table);
  }

  private awaitCreator(table: Table | undefined): void {
    const { creator } = table?.game.room ?? {};
    if (!table || !creator) return;
    // By the time this runs the room may have begun, been deleted or given way to another, so it
    // is closed only if it is still the one he waits in.
    const end = () => this.games.waitingRoomOf(creator) === table && this.close(table, GONE, GameRespCode.GAME_GONE);
    this.presence.afterAbsence(creator, CREATOR_AWAITED, end);
  }

  /**
   * Opens a room with the creator in its only seat. With a `ruleId` the terms come from that rule
   * and may carry a wager. Without one the creator sets the time himself, and the plug-in's own
   * setup is laid over it.
   */
  create({ playerId, kind, params, reply }: SocketRequest): void {
    const plugin = pluginOf(kind);
    const terms: Terms = {
      kind: plugin.kind,
      gt: GameGt.FRIEND,
      title: '好友对战',
      rated: false,
      ...(params.has('ruleId')
        ? wageredTerms(plugin, params, this.players.get(playerId))
        : { setup: { ...readTimeRule(params), ...plugin.readSetup?.(params) } }),
    };
    const friendId = params.optionalText('friendId');
    if (friendId === playerId) refuse('不能邀请自己');
    if (friendId && this.players.get(friendId).accessCombat !== 0) refuse('对方不接受对弈邀请');
    const color = this.wantedColor(playerId, params, terms);
    // The checks stand before `moveOn`, so a refused request does not get that far, and an
    // invitation is counted only when the game is otherwise allowed.
    this.games.checkFree(playerId, terms);
    if (friendId) this.invitations.count(playerId, friendId);
    this.games.moveOn(playerId);
    const room = { code: this.freeCode(), creator: playerId, friendId };
    const table = this.games.open(terms, [{ playerId, color }], { room });
    // The creator gets his room before the friend is called, so he knows its id when an answer
    // comes.
    reply(table.record(playerId), { groupId: table.id });
    this.invite(table);
  }

  /**
   * A code of another kind of game is treated like an unknown one. A stranger to a running game is
   * not entered but told its id and that he may watch, while a player with a seat gets back in. A
   * waiting room opens only while its creator is there.
   */
  joinByCode({ playerId, kind, params, reply }: SocketRequest): void {
    const table = this.byCode(params.text('ri'));
    if (table?.game.terms.kind !== kind) refuse('房间不存在或已解散', GameRespCode.GAME_GONE);
    if (table.isPlaying && !table.seatOf(playerId)) {
      reply(undefined, { code: GameRespCode.WATCH_ONLY, msg: BEGUN, groupId: table.id });
    } else {
      if (!table.isPlaying) this.checkCreator(table);
      this.games.enter(table, playerId);
      reply(this.recordFor(table, playerId));
    }
  }

  /** A visitor of a waiting room sees himself in its second seat. */
  recordFor(table: Table, playerId: string): GameRecord {
    const record = table.record(playerId);
    if (table.game.status !== GameState.Waiting || table.seatOf(playerId)) return record;
    // The visitor is added to a copy for his own eyes, with the colour he would get and the
    // creator's clock fields, as he has no seat yet. The table itself stays as it was.
    const creator = creatorOf(table);
    const visitor = playerRecord(this.ctx, { playerId, color: otherColor(creator.color) });
    return { ...record, pp: [...(record.pp ?? []), { ...visitor, ...table.clock.fields(creator) }] };
  }

  /**
   * Of two visitors who agree, the first gets the seat, and the second finds the game begun and is
   * told that he may watch. The creator cannot agree to his own room.
   */
  agree({ groupId, playerId }: SocketRequest): void {
    const table = this.games.get(groupId);
    if (table.seatOf(playerId)) refuse(table.isPlaying ? '对局已开始' : '请等待对手加入');
    if (table.game.status !== GameState.Waiting) refuse(BEGUN, GameRespCode.WATCH_ONLY);
    this.checkCreator(table);
    this.games.checkFree(playerId, table.game.terms);
    this.start(table, playerId);
  }

  /** He would lose a game that begins without him. */
  private checkCreator(table: Table): void {
    if (!this.presence.isThere(creatorOf(table).playerId)) refuse(GONE, GameRespCode.GAME_GONE);
  }

  delete(request: SocketRequest): void {
    this.games.dismiss(this.ownRoom(request));
  }

  inviteAgain(request: SocketRequest): void {
    this.callFriend(this.ownRoom(request));
  }

  /**
   * Counts the invitation before sending it, for calls that come from the creator's side. `create`
   * has already counted its own and so uses `invite` directly, as does the friend's login, which
   * should not use up the creator's allowance.
   */
  private callFriend(table: Table): void {
    const { friendId, creator = '' } = table.game.room ?? {};
    if (friendId) this.invitations.count(creator, friendId);
    this.invite(table);
  }

  /** The room may be gone by the time an invitation is turned down. */
  refuseInvite({ groupId, playerId }: SocketRequest): void {
    const table = this.games.all().find((room) => room.id === groupId && isInvited(room, playerId));
    if (!table) return;
    this.games.leave(table, playerId);
    // The mark outlives the push below. If the creator misses it, his next login finds the mark,
    // tells him again and dismisses the room.
    table.change(() => Object.assign(table.game.room ?? {}, { isRefused: true }));
    this.tellRefusal(table);
  }

  private tellRefusal({ id, game }: Table): void {
    const { creator = '', friendId } = game.room ?? {};
    const message = { op: GameOp.REFUSE_INVITE, kind: game.terms.kind, groupId: id, fromId: friendId };
    this.ctx.service(Hub).push(creator, message);
  }

  /** The creator's app deletes the room when it hears of the refusal, but after a restart it does not show the room. */
  private endRefused(table: Table): void {
    this.tellRefusal(table);
    this.games.dismiss(table);
  }

  private start(table: Table, playerId: string): void {
    // The creator may have spent coins since he opened the room, so his purse is looked at once
    // more. The visitor's part is checked in `agree`.
    if (this.players.get(creatorOf(table).playerId).goldCoin < priceOf(table.game.terms)) {
      this.close(table, '房主金币不足，房间已解散', GameRespCode.ROOM_CLOSED, playerId);
      return;
    }
    this.games.begin(table, [{ playerId, color: otherColor(creatorOf(table).color) }]);
    this.invitations.accepted(creatorOf(table).playerId, playerId);
    table.wake();
    table.announce(GameOp.START);
    // Onlookers are told one by one, with a record drawn up for no player in particular.
    for (const watcher of watchersOf(this.ctx, table.game)) table.tell(watcher, GameOp.START, table.record());
  }

  /** Otherwise everybody would go on waiting for a game that cannot begin. */
  private close(table: Table, msg: string, code: GameRespCode, ...comers: string[]): void {
    const hub = this.ctx.service(Hub);
    const message = { op: GameOp.START, kind: table.game.terms.kind, groupId: table.id };
    // The members must be read and told before `dismiss` ends the room. `comers` adds somebody who
    // agreed and may not be in the group.
    hub.push([...hub.groups.members(table.id), ...comers], { ...message, code, msg });
    this.games.dismiss(table);
  }

  private invite(table: Table): void {
    const { room, terms } = table.game;
    // While the creator is away nobody is called, since agreeing would be refused anyway. His
    // login makes up for it through `callFriend`.
    if (!room?.friendId || !this.presence.isThere(room.creator)) return;
    const { friendId, creator, code } = room;
    const invitation: FightInvite = { name: this.players.get(creator).nickName, type: terms.kind, roomId: code };
    table.tell(friendId, GameOp.FIGHT_INVITE, invitation, creatorOf(table));
    this.awaitHouse(table);
  }

  /** A house friend agrees to every invitation. */
  private awaitHouse(table: Table): void {
    const { friendId, creator = '' } = table.game.room ?? {};
    if (!friendId || !this.players.get(friendId).house) return;
    // Asked after the wait, not before. The house friend goes straight to `start` without the
    // checks of `agree`, so the creator's presence and the state of the room are tested here.
    const isWaiting = () => this.presence.isThere(creator) && this.games.waitingRoomOf(creator) === table;
    this.ctx.service(House).afterWait(() => isWaiting() && this.start(table, friendId));
  }

  /**
   * Only the creator has a seat in a waiting room, so having a seat there is proof of ownership.
   */
  private ownRoom(request: SocketRequest): Table {
    const { table } = this.games.seated(request);
    return table.game.status === GameState.Waiting ? table : refuse('对局已开始');
  }

  /**
   * Without `c` the colour follows from `nextColor`. `DRAWN_COLOR` asks for a draw by lot, which
   * is made now, so the colour is settled before anybody joins.
   */
  private wantedColor(playerId: string, params: Params, terms: Terms): ServerColor {
    if (!params.has('c')) return this.games.nextColor(playerId, terms);
    const wanted = params.oneOf('c', [ServerColor.Black, ServerColor.White, DRAWN_COLOR]);
    if (wanted !== DRAWN_COLOR) return wanted;
    return drawColor();
  }

  private byCode(code: string): Table | undefined {
    // Running games are still found, so that players can return by code and others learn where to
    // watch. Ended ones are not, which frees their codes.
    return this.games.all().find(({ game }) => game.room?.code === code && game.status !== GameState.Ended);
  }

  private freeCode(): string {
    // Six digits from 100000 to 999999, as the upper bound is left out. A code in use is drawn
    // again.
    const code = String(randomInt(100_000, 1_000_000));
    return this.byCode(code) ? this.freeCode() : code;
  }
}

/** His invitation waits for an answer. */
function isInvited({ game }: Table, playerId: string): boolean {
  return game.status === GameState.Waiting && game.room?.friendId === playerId && !game.room.isRefused;
}

function creatorOf(table: Table): Seat {
  // A table without a room looks for the empty id, finds no seat and is refused as a room that is
  // gone.
  return table.seatOf(table.game.room?.creator ?? '') ?? refuse('房间不存在或已解散', GameRespCode.GAME_GONE);
}

export function serveRooms(ctx: Context): void {
  const hub = ctx.service(Hub);
  const rooms = ctx.service(Rooms);
  hub.handle(GameOp.NEW, (request) => rooms.create(request));
  hub.handle(GameOp.START, (request) => rooms.agree(request));
  hub.handle(GameOp.DEL, (request) => rooms.delete(request));
  hub.handle(GameOp.FIGHT_INVITE, (request) => rooms.inviteAgain(request));
  hub.handle(GameOp.REFUSE_INVITE, (request) => rooms.refuseInvite(request));
}
