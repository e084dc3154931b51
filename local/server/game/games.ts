import { randomBytes } from 'node:crypto';
import { GameRespCode } from '#protocol/codes.ts';
import { GameState, otherColor, type ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { type Context, Hook, Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import {
  type Game,
  type Outcome,
  outcomeOf,
  priceOf,
  type Result,
  type Seat,
  seatOf,
  type Terms,
  wagerCause,
} from './game.ts';
import { pluginOf } from './plugins.ts';
import { watchersOf } from './records.ts';
import { GameStore } from './store.ts';
import { Table } from './table.ts';

export type Sitter = Pick<Seat, 'playerId' | 'color' | 'awaited'>;

export interface GameEnded {
  game: Game;
  result: Result;
  players: (Seat & { outcome: Outcome })[];
}

export interface Origin {
  /** The game before, in a rematch or a two-game match. */
  previous?: Game;
  room?: Game['room'];
  createdAt?: number;
}

/** The tables of all kinds, and who is at which. */
export class Games extends Service {
  readonly started = new Hook<[table: Table]>();
  /** An awaited player asks for his game; a listener lets him in by `welcome`, or refuses him. */
  readonly arriving = new Hook<[playerId: string, game: Game]>();
  /** A player has come to his game, as a rule with its start, and gives up whatever else he was waiting for. */
  readonly came = new Hook<[playerId: string, game: Game]>();
  /** Somebody without a seat would see a game; a listener refuses him if he may not. */
  readonly watching = new Hook<[playerId: string, table: Table]>();
  /** After the result is stored, settled and sent. */
  readonly ended = new Hook<[event: GameEnded]>();

  private readonly hub = this.ctx.service(Hub);
  private readonly players = this.ctx.service(Players);
  private readonly store = this.ctx.service(GameStore);
  /** Every unfinished game, and the finished ones that somebody is still looking at. */
  private readonly tables = new Map<string, Table>();

  constructor(ctx: Context) {
    super(ctx);
    for (const game of this.store.unfinished()) this.gather(this.load(game));
    ctx.onClose(() => {
      if (!this.db.hasFailed) for (const table of this.all()) table.sleep();
    });
  }

  all(): Table[] {
    return [...this.tables.values()];
  }

  get(id: string): Table {
    return this.tables.get(id) ?? this.load(this.store.find(id) ?? refuse('对局不存在', GameRespCode.GAME_GONE));
  }

  /** The table that a request names, with the asker at it. */
  tableOf({ groupId, playerId }: SocketRequest): Table {
    const table = this.get(groupId);
    this.enter(table, playerId);
    return table;
  }

  /** Refuses a request that does not come from one of the game's players. */
  seated(request: SocketRequest): { table: Table; seat: Seat } {
    const seat = this.get(request.groupId).seatOf(request.playerId) ?? refuse('您不在该对局中');
    return { table: this.tableOf(request), seat };
  }

  /** The game that a player is in, a match between its two games included. */
  playing(playerId: string): Table | undefined {
    const isHis = ({ game }: Table) => game.seats.some((seat) => seat.playerId === playerId && !seat.awaited);
    return this.all().find((table) => table.isUnderWay && isHis(table));
  }

  waitingRoomOf(playerId: string): Table | undefined {
    return this.all().find((table) => table.game.status === GameState.Waiting && table.seatOf(playerId));
  }

  /** Refuses a player who cannot begin a game under these terms now. */
  checkFree(playerId: string, terms: Terms): void {
    if (this.players.isBanned(playerId, 'noPlay')) refuse('您已被禁止对弈', GameRespCode.SYSTEM_TIP);
    if (this.playing(playerId)) refuse('您有尚未结束的对局');
    const { goldCoin, house } = this.players.get(playerId);
    if (!house && goldCoin < priceOf(terms)) {
      refuse('金币不足', pluginOf(terms.kind).tooDearCode ?? GameRespCode.TOO_FEW_COINS);
    }
  }

  /** A player takes the two sides in turn. */
  nextColor(playerId: string, { kind }: Terms): ServerColor {
    const [last] = this.store.list({ kind, playerIds: [playerId], limit: 1 });
    const seat = last && seatOf(last, playerId);
    return seat ? otherColor(seat.color) : pluginOf(kind).firstColor;
  }

  /** A table that waits for `begin`. */
  open(terms: Terms, sitters: readonly Sitter[], { previous, room, createdAt }: Origin = {}): Table {
    const players = sitters.map(({ playerId }) => this.players.get(playerId));
    const table = this.load({
      id: randomBytes(8).toString('hex'),
      terms,
      status: GameState.Waiting,
      createdAt: this.store.freeTime(createdAt ?? this.clock.now()),
      seats: sitters.map((sitter) => this.seatFor(terms, sitter)),
      room,
      step: 0,
      elapsed: 0,
      state: pluginOf(terms.kind).initialState(terms, previous, players),
    });
    this.store.save(table.game);
    this.gather(table);
    return table;
  }

  /** Seats the last comers and takes the wagers. The table sleeps until it is woken or entered. */
  begin(table: Table, comers: readonly Sitter[] = []): Table {
    const { game } = table;
    const seats = [...game.seats, ...comers.map((sitter) => this.seatFor(game.terms, sitter))];
    const people = seats.filter((seat) => !seat.house);
    const { wager } = game.terms;
    return this.db.transaction(() => {
      for (const { playerId } of wager ? people : []) {
        const take = (amount = 0, type: DMallSignType) =>
          this.players.debit(playerId, 'goldCoin', amount, wagerCause(game.terms, type), GameRespCode.TOO_FEW_COINS);
        take(wager?.ticket, DMallSignType.TABLE_FEE);
        take(wager?.stake, DMallSignType.GAME_COIN);
      }
      table.change(() => Object.assign(game, { seats, status: GameState.Playing }));
      const present = people.filter(({ awaited }) => !awaited);
      for (const { playerId } of present) this.moveOn(playerId);
      this.gather(table);
      // A competition that did not know of its game would not count it.
      this.started.fire(table);
      for (const { playerId } of present) this.came.fire(playerId, game);
      return table;
    });
  }

  /** Lets an awaited player in. */
  welcome(table: Table, playerId: string): void {
    const seat = table.seatOf(playerId);
    if (!seat?.awaited) return;
    this.moveOn(playerId);
    table.change(() => {
      seat.awaited = undefined;
    });
    // In the pages that have been waiting the clocks ran on.
    for (const other of table.game.seats) table.unsettled.add(other.playerId);
    this.came.fire(playerId, table.game);
  }

  /** Starts a game at once, and sends it to its players under `op`. */
  start(terms: Terms, sitters: readonly Sitter[], op: GameOp, origin?: Origin): Table {
    const table = this.db.transaction(() => this.begin(this.open(terms, sitters, origin)));
    table.wake();
    table.announce(op);
    return table;
  }

  /** The same players in the same order, as a rule on the other sides. */
  startNext(previous: Game, op: GameOp, terms = previous.terms): Table {
    const stay = pluginOf(terms.kind).keepsSides?.(terms);
    const sitters = previous.seats.map(({ playerId, color, awaited }) => ({
      playerId,
      color: stay ? color : otherColor(color),
      awaited,
    }));
    return this.start(terms, sitters, op, { previous, room: previous.room });
  }

  /** Deletes a room that never started. */
  dismiss(table: Table): void {
    table.broadcast(GameOp.DEL);
    this.store.remove(table.id);
    this.forget(table);
  }

  /** A player who seeks another game gives up his waiting room, and gets up from finished games. */
  moveOn(playerId: string): void {
    const room = this.waitingRoomOf(playerId);
    if (room) this.dismiss(room);
    for (const table of this.all()) if (!table.isPlaying) this.leave(table, playerId);
  }

  /** Refuses a player who may not see this game. */
  checkViewer(table: Table, playerId: string): void {
    if (table.seatOf(playerId)) return;
    table.rules.checkWatcher?.(playerId);
    this.watching.fire(playerId, table);
  }

  enter(table: Table, playerId: string): void {
    this.checkViewer(table, playerId);
    if (table.isUnderWay && table.seatOf(playerId)?.awaited) this.arriving.fire(playerId, table.game);
    const isNew = !this.hub.groups.has(table.id, playerId);
    this.hub.groups.join(table.id, playerId);
    table.wake();
    if (isNew && !table.seatOf(playerId)) this.countWatchers(table);
  }

  /** The players of an unfinished game stay: only its end lets them go. */
  leave(table: Table, playerId: string): void {
    const { groups } = this.hub;
    const { status, seats, nextGameAt } = table.game;
    const isOver = status === GameState.Ended && !nextGameAt;
    const seat = table.seatOf(playerId);
    if (groups.has(table.id, playerId) && (isOver || !seat)) {
      groups.leave(table.id, playerId);
      if (seat) table.offers.lapse();
      else this.countWatchers(table);
    }
    if (groups.members(table.id).length > 0) return;
    if (isOver) this.forget(table);
    else if (seats.every(({ house }) => house)) table.sleep();
  }

  private countWatchers(table: Table): void {
    table.broadcast(GameOp.VIEW_COUNT, { vc: watchersOf(this.ctx, table.game).length });
  }

  private seatFor({ setup }: Terms, { playerId, color, awaited }: Sitter): Seat {
    const { house } = this.players.get(playerId);
    const clock = { timeLeft: (setup.tm ?? 0) * 1000, periods: setup.cdc ?? 0 };
    return { playerId, color, house, ...clock, drawOffers: 0, awaited };
  }

  private gather(table: Table): void {
    for (const seat of table.game.seats)
      if (!seat.house && !seat.awaited) this.hub.groups.join(table.id, seat.playerId);
  }

  private load(game: Game): Table {
    const table = new Table(this.ctx, pluginOf(game.terms.kind), game);
    table.ended.add((result) => {
      const players = game.seats.map((seat) => ({ ...seat, outcome: outcomeOf(result, seat) }));
      this.ended.fire({ game, result, players });
    });
    this.tables.set(game.id, table);
    return table;
  }

  private forget(table: Table): void {
    table.offers.drop();
    this.hub.groups.disband(table.id);
    this.tables.delete(table.id);
  }
}
