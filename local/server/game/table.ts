import { GameRespCode } from '#protocol/codes.ts';
import type { DGameResp } from '#protocol/envelope.ts';
import {
  type GameRecord,
  GameState,
  type JudgeWait,
  type OnlineEntry,
  otherColor,
  type ServerColor,
} from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Hook } from '../context.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import type { Message } from '../socket/message.ts';
import { Presence } from '../socket/presence.ts';
import { type Game, type Result, type Seat, seatOf, type Verdict } from './game.ts';
import { GameClock } from './game-clock.ts';
import { HouseSeats } from './house-seats.ts';
import { Offers } from './offers.ts';
import type { GamePlugin, Rules } from './plugin.ts';
import { gameRow, intervalOf } from './records.ts';
import { settle } from './results.ts';
import { GameStore } from './store.ts';

const FIRST_MOVES = 6;
const FIRST_MOVES_IN_COMPETITION = 2;

/** One game in memory. It is asleep, with no time passing and nobody thinking, until all who are awaited turn up. */
export class Table<State = unknown> {
  readonly rules: Rules;
  readonly clock: GameClock;
  readonly offers = new Offers(this);
  readonly ended = new Hook<[result: Result]>();
  /** Every message sent to the whole table, for games that are replayed from them. */
  readonly broadcasted = new Hook<[message: DGameResp]>();
  /** Players who hold every move, but whose clocks ran on while those of the game still stood. */
  readonly unsettled = new Set<string>();

  private readonly hub: Hub;
  private readonly house = new HouseSeats(this);
  /** The clock's `awake` at which `elapsed` would have been 0; unset while asleep. */
  private origin: number | undefined;
  private cancelTimer: Cancel | undefined;

  constructor(
    readonly ctx: Context,
    readonly plugin: GamePlugin<State>,
    readonly game: Game<State>,
  ) {
    const { terms } = game;
    const firstMoves = terms.gt === GameGt.MATCH ? FIRST_MOVES_IN_COMPETITION : plugin.firstMoves?.(terms);
    this.hub = ctx.service(Hub);
    this.clock = new GameClock(game, firstMoves ?? FIRST_MOVES, () => this.elapsed);
    this.rules = plugin.rules(this);
  }

  get id(): string {
    return this.game.id;
  }

  get isPlaying(): boolean {
    return this.game.status === GameState.Playing;
  }

  /** Also between the two games of a match. */
  get isUnderWay(): boolean {
    return this.isPlaying || this.game.nextGameAt !== undefined;
  }

  get isRunning(): boolean {
    return this.origin !== undefined;
  }

  get awaitsPlayers(): boolean {
    return this.game.seats.some(({ awaited }) => awaited);
  }

  /** Milliseconds of play so far. */
  get elapsed(): number {
    return this.origin === undefined ? this.game.elapsed : this.ctx.clock.awake() - this.origin;
  }

  seatOf(playerId: string): Seat | undefined {
    return seatOf(this.game, playerId);
  }

  seatOfColor(color: ServerColor | undefined): Seat | undefined {
    return this.game.seats.find((seat) => seat.color === color);
  }

  rivalOf(seat: Seat): Seat {
    return this.seatOfColor(otherColor(seat.color)) ?? refuse('对手尚未入座');
  }

  wake(): void {
    if (this.isRunning || !this.isPlaying || this.awaitsPlayers || this.game.terms.relayed) return;
    this.change(() => {
      this.origin = this.ctx.clock.awake() - this.game.elapsed;
    });
  }

  sleep(): void {
    if (this.isRunning) this.change(() => this.stopTime());
  }

  /** Every change goes through here: it is stored with all that follows from it, and clocks, alarms and house players follow. */
  change(work: () => void): void {
    this.ctx.db.transaction(() => {
      work();
      if (this.isPlaying) this.clock.giveTurn(this.rules.turn());
      this.game.elapsed = this.elapsed;
      this.ctx.service(GameStore).save(this.game);
    });
    this.armTimer();
    this.house.review();
  }

  holdClock(ms: number): void {
    if (this.isPlaying) this.change(() => this.clock.hold(ms));
  }

  /**
   * A move, a refusal and a new connection let the pages' clocks run on, so each is followed by this. The wait locks the
   * pages of some games: whoever has been asked something answers first.
   */
  tellOfReferee(tell = (body: JudgeWait) => this.broadcast(GameOp.JUDGE, body)): void {
    const time = this.clock.refereeWait;
    if (time > 0 && this.game.turn && !this.offers.isOpen) tell({ time });
  }

  /** Judges a move, and shows it to everybody or refuses it. */
  play(seat: Seat, cmd: string): void {
    const { game, rules, clock } = this;
    if (!this.isPlaying) refuse('对局不在进行中', GameRespCode.OUT_OF_STEP);
    if (rules.turn() !== seat.color) refuse('还没轮到您走棋', GameRespCode.OUT_OF_STEP);
    this.change(() => {
      const { echo, verdict, afterwards, keepsTurn } = rules.move(cmd, seat);
      if (!keepsTurn) clock.endTurn({ moved: true });
      game.step++;
      this.offers.lapse();
      if (game.terms.relayed) this.broadcast(GameOp.LIVE, this.record());
      else this.broadcast(GameOp.MOVE, { cmd, s: game.step, ...clock.fields(seat), ...echo }, seat);
      afterwards?.();
      if (verdict) this.finish(verdict);
    });
    this.tellOfReferee();
  }

  /** Ends the game, settles it and tells everybody under `op`. */
  finish(verdict: Verdict, op = GameOp.GAME_END, by?: Seat): void {
    const { game, ctx } = this;
    if (!this.isPlaying) refuse('对局不在进行中');
    this.offers.drop();
    const final = this.rules.conclude?.(verdict) ?? verdict;
    const end = { ...this.rules.ending?.(final), ...final.end };
    ctx.db.transaction(() => {
      const { result, rankChanges } = settle(ctx, this.plugin, game, { ...final, end });
      const { cdt } = result.end;
      this.change(() => {
        this.clock.endTurn();
        this.stopTime();
        game.status = GameState.Ended;
        game.result = result;
        game.nextGameAt = cdt ? ctx.clock.now() + cdt * 1000 : undefined;
      });
      // Clients stop listening once they have the end.
      for (const [playerId, change] of rankChanges) this.tell(playerId, GameOp.LEVEL_UP, change);
      const body = op === GameOp.CNF_DRAW ? { ...result.end, a: true } : result.end;
      this.broadcast(game.terms.relayed ? GameOp.LIVE_GAME_END : op, body, by);
      this.ended.fire(result);
    });
  }

  /** The whole game, as this player or watcher may see it. */
  record(viewerId = ''): GameRecord {
    const { game, clock } = this;
    const row = gameRow(this.ctx, game);
    const own = this.rules.record(this.seatOf(viewerId));
    const pp = game.seats.map((seat, index) => ({
      ...row.pp?.[index],
      ...clock.fields(seat),
      stl: clock.stepLeft(seat),
      draw: seat.drawOffers,
      ...own.pp?.[index],
    }));
    const chessBooks = game.terms.relayed ? [{ book: own.b ?? '', step: game.step }] : undefined;
    return { chessBooks, ...row, ...own, pp, ...(this.seatOf(viewerId) && intervalOf(this.ctx, game)) };
  }

  /** To players and watchers. */
  broadcast(op: GameOp, body?: unknown, from?: Seat): void {
    this.broadcasted.fire(this.hub.pushGroup(this.id, this.message(op, body, from)));
  }

  tellPlayers(op: GameOp, body?: unknown, from?: Seat): void {
    for (const { playerId } of this.game.seats) this.tell(playerId, op, body, from);
  }

  tell(playerId: string, op: GameOp, body?: unknown, from?: Seat): void {
    this.hub.push(playerId, this.message(op, body, from));
  }

  /** Sends each player who is there his record of the game, as the answer to his own request. */
  announce(op: GameOp): void {
    const present = this.game.seats.filter(({ awaited }) => !awaited);
    for (const seat of present) {
      this.tell(seat.playerId, op, this.record(seat.playerId), seat);
      this.tellAbsent(seat.playerId);
    }
  }

  get onlineEntries(): OnlineEntry[] {
    const presence = this.ctx.service(Presence);
    return this.game.seats.map(({ playerId }) => ({ p: playerId, o: presence.isAwake(playerId) ? 0 : 1 }));
  }

  /** Whoever comes to a game takes everybody for present until he hears otherwise. */
  tellAbsent(playerId: string): void {
    const entries = this.onlineEntries;
    if (entries.some(({ o }) => o)) this.tell(playerId, GameOp.ONLINE_TIP, entries);
  }

  private message(op: GameOp, body: unknown, from: Seat | undefined): Message {
    return { op, kind: this.game.terms.kind, groupId: this.id, fromId: from?.playerId, body };
  }

  private stopTime(): void {
    this.game.elapsed = this.elapsed;
    this.origin = undefined;
  }

  private armTimer(): void {
    this.cancelTimer?.();
    if (!this.isRunning) return;
    const { turn } = this.game;
    const alarm = this.rules.alarm?.();
    const deadline = this.clock.deadline();
    const at = (elapsed: number, task: () => void) => {
      this.cancelTimer = this.ctx.clock.after(Math.max(0, elapsed - this.elapsed), task);
    };
    if (alarm && (deadline === undefined || alarm.at <= deadline)) at(alarm.at, () => this.change(() => alarm.ring()));
    else if (turn && deadline !== undefined) {
      at(deadline, () => this.finish({ winner: otherColor(turn.color), cause: 'time' }));
    }
  }
}
