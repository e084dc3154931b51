import { type ClockFields, ClockType, type ServerColor } from '#protocol/game.ts';
import type { Game, Seat } from './game.ts';

const SECOND = 1000;

const wholeSeconds = (ms: number) => Math.max(0, Math.ceil(ms / SECOND));

/** The players' clocks: game time, then byo-yomi, with a limit on each step. All of their state is in the game. */
export class GameClock {
  constructor(
    private readonly game: Game,
    private readonly firstMoves: number,
    /** The game's elapsed time. */
    private readonly now: () => number,
  ) {}

  get isTimed(): boolean {
    return this.hasBank || !!this.game.terms.setup.st;
  }

  /** Keeps the running turn if it is that side's already. */
  giveTurn(color: ServerColor | undefined): void {
    const { game } = this;
    if (game.turn?.color === color) return;
    this.endTurn();
    if (color === undefined) return;
    game.turn = { color, startedAt: this.now(), heldUntil: 0 };
    this.hold(0);
  }

  /** Charges the running turn to its player; one that ends with a move earns the increment. */
  endTurn({ moved = false } = {}): void {
    const seat = this.mover;
    if (!seat) return;
    const { timeLeft, periods } = this.standing(seat);
    const increment = moved && timeLeft > 0 ? (this.game.terms.setup.at ?? 0) * SECOND : 0;
    Object.assign(seat, { timeLeft: timeLeft + increment, periods });
    this.game.turn = undefined;
  }

  /** Stops the running turn for a while from now; 0 lets it run on, unless the referee is awaited. */
  hold(ms: number): void {
    const { turn, refereeAt = 0 } = this.game;
    if (!turn) return;
    const until = Math.max(this.now() + ms, refereeAt);
    turn.startedAt = until - this.used;
    turn.heldUntil = until;
  }

  /** How long the referee is still awaited. */
  get refereeWait(): number {
    return Math.max(0, (this.game.refereeAt ?? 0) - this.now());
  }

  awaitReferee(ms: number): void {
    this.game.refereeAt = this.now() + ms;
    this.hold(0);
  }

  get isHeld(): boolean {
    return (this.game.turn?.heldUntil ?? 0) > this.now();
  }

  /** The elapsed time at which the side to move loses. */
  deadline(): number | undefined {
    const { mover, game } = this;
    if (!mover || !game.turn) return undefined;
    const bank = this.hasBank ? mover.timeLeft + mover.periods * this.period : Number.POSITIVE_INFINITY;
    const allowed = Math.min(bank, this.stepLimit(game.step) || Number.POSITIVE_INFINITY);
    return Number.isFinite(allowed) ? game.turn.startedAt + allowed : undefined;
  }

  /** A player's clock as it stands. */
  fields(seat: Seat): ClockFields {
    if (!this.isTimed) return { tp: ClockType.None };
    const { timeLeft, periods, periodLeft } = this.standing(seat);
    return timeLeft <= 0 && periods > 0
      ? { tp: ClockType.CountDown, t: wholeSeconds(periodLeft), tms: periods }
      : { tp: ClockType.GameTime, t: wholeSeconds(timeLeft), tms: periods };
  }

  /** Seconds for the player's running or next move; 0 without a limit. */
  stepLeft(seat: Seat): number {
    const { step, turn } = this.game;
    if (seat === this.mover) return wholeSeconds(this.stepLimit(step) - this.used);
    return wholeSeconds(this.stepLimit(turn ? step + 1 : step));
  }

  private get mover(): Seat | undefined {
    return this.game.seats.find((seat) => seat.color === this.game.turn?.color);
  }

  private get period(): number {
    return (this.game.terms.setup.byo ?? 0) * SECOND;
  }

  private get hasBank(): boolean {
    const { tm, cdc, byo } = this.game.terms.setup;
    return !!tm || !!(cdc && byo);
  }

  private get used(): number {
    const { turn } = this.game;
    return turn ? Math.max(this.now(), turn.heldUntil) - turn.startedAt : 0;
  }

  private stepLimit(step: number): number {
    const { pst, st = 0 } = this.game.terms.setup;
    return (pst && step < this.firstMoves ? pst : st) * SECOND;
  }

  private standing(seat: Seat): { timeLeft: number; periods: number; periodLeft: number } {
    const { period } = this;
    const used = seat === this.mover ? this.used : 0;
    const overtime = period ? Math.max(0, used - seat.timeLeft) : 0;
    return {
      timeLeft: Math.max(0, seat.timeLeft - used),
      periods: period ? Math.max(0, seat.periods - Math.floor(overtime / period)) : 0,
      periodLeft: period ? period - (overtime % period) : 0,
    };
  }
}
