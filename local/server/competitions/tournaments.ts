/*
 * Moves an edition through its phases: the first admission turns open into waiting, a timer then
 * begins the round, and the end of a round leads to waiting again or to ended. Each phase has one
 * timer per edition, set from the stored `dueAt`, so timers can be rebuilt after a restart. A
 * player's state is worked out afresh from the edition, entries and pairings whenever it is asked
 * for; the same answer feeds replies, pushes, the guards on games and the test for a finished
 * round.
 */
import { DMatchState, EVENT_PLATFORM, PayAccountType } from '#protocol/competitions.ts';
import { GameOp } from '#protocol/operations.ts';
import type { StatusRow } from '#protocol/replies/competitions.ts';
import type { Cancel } from '../clock.ts';
import { type Context, Service } from '../context.ts';
import { CompetitionGames } from '../game/competition-games.ts';
import { Entrants, STILL_SECRET } from '../game/sudoku/entrants.ts';
import { SpeedRounds } from '../game/sudoku/rounds.ts';
import { Payments } from '../payments/payments.ts';
import { refuse } from '../reply.ts';
import { Hub } from '../socket/hub.ts';
import { Presence } from '../socket/presence.ts';
import { type Edition, Editions } from './editions.ts';
import { Entries } from './entries.ts';
import { fillField, playPast } from './house-field.ts';
import { Pairings } from './pairings.ts';
import { BETWEEN_ROUNDS, FIRST_ROUND_AFTER, FORMATS, QUEUE_GAMES } from './plan.ts';
import { planOf } from './plans.ts';
import { Rounds } from './rounds.ts';

const STATE_TEXTS: Partial<Record<DMatchState, string>> = {
  [DMatchState.SIGN]: '立即报名',
  [DMatchState.FORM_WAIT]: '填表报名',
  [DMatchState.INFO_WAIT]: '补充资料',
  [DMatchState.AUTH_WAIT]: '实名认证',
  [DMatchState.AUTH_ATHLETE_WAIT]: '运动员认证',
  [DMatchState.PAY_WAIT]: '支付报名费',
  [DMatchState.FULL]: '名额已满',
  [DMatchState.SIGN_ENDED]: '报名已截止',
  [DMatchState.UNSTART]: '等待开赛',
  [DMatchState.START]: '开始对局',
  [DMatchState.AGAINSTING]: '对局中',
  [DMatchState.UNENTER]: '等待本轮结束',
  [DMatchState.ENDED]: '已结束',
};

/**
 * In milliseconds, like the other spans handed to the clock.
 */
const VERDICT_CHECK = 5000;

/** Takes each edition from its first entrant through its rounds to its end, and says where a player stands in it. */
export class Tournaments extends Service {
  private readonly editions = this.ctx.service(Editions);
  private readonly entries = this.ctx.service(Entries);
  private readonly pairings = this.ctx.service(Pairings);
  private readonly rounds = this.ctx.service(Rounds);
  /**
   * Holds by edition code the function that cancels its pending timer.
   */
  private readonly timers = new Map<string, Cancel>();
  /**
   * Keys of player and edition with a check already scheduled, so that repeated status requests do
   * not pile up timers.
   */
  private readonly awaitingVerdict = new Set<string>();

  constructor(ctx: Context) {
    super(ctx);
    this.resume();
    this.clock.onLeap(() => this.resume());
    // Only the first admission sets `dueAt`. Later ones just announce, so they do not put off the
    // start.
    this.entries.admitted.add(({ code }) => {
      const edition = this.editions.get(code);
      if (edition.phase === 'open')
        this.move({ ...edition, phase: 'waiting', dueAt: this.clock.now() + FIRST_ROUND_AFTER });
      else this.announce(edition);
    });
    this.rounds.changed.add((code) => this.review(code));
    this.guardGames();
  }

  /** The edition with all that has happened in it. */
  withResults(code: string): Edition {
    const edition = this.editions.get(code);
    if (planOf(edition.key).daysAgo) playPast(this.ctx, edition);
    return edition;
  }

  /** Looking admits a player whose verification has passed meanwhile. */
  status(code: string, playerId: string): StatusRow {
    const before = this.editions.get(code);
    const missing = before.phase === 'ended' ? DMatchState.ENDED : this.entries.review(before, playerId);
    // Read again because the review may have admitted this player, and the `admitted` listener
    // then moves an open edition to waiting with a new `dueAt`.
    const edition = this.editions.get(code);
    const s = missing ?? this.stateInField(edition, playerId);
    // Before a round this is the number of the coming one, during a round that of the current one:
    // with one round played, waiting gives 1 + 1 = 2, and playing round 2 gives 2 + 0.
    const rotation = edition.rounds.length + Number(edition.phase === 'open' || edition.phase === 'waiting');
    const status = { s, t: STATE_TEXTS[s] ?? '', rotation };
    if (s === DMatchState.AUTH_WAIT || s === DMatchState.AUTH_ATHLETE_WAIT) this.awaitVerdict(code, playerId);
    if (s === DMatchState.PAY_WAIT) return { ...status, ...this.feeStatus(edition, playerId) };
    if (s !== DMatchState.UNSTART) return status;
    // Whole seconds, rounded up: 1200 ms left is sent as 2, so the countdown does not run out
    // before the round begins.
    return { ...status, t: `第${rotation}轮开赛`, st: Math.ceil((edition.dueAt - this.clock.now()) / 1000) };
  }

  /** The app does not ask again by itself, and its button leads nowhere once the player is verified. */
  private awaitVerdict(code: string, playerId: string): void {
    const key = `${code}:${playerId}`;
    if (this.awaitingVerdict.has(key)) return;
    this.awaitingVerdict.add(key);
    // The key goes first, because `status` calls `awaitVerdict` again if the player is still
    // unverified. That repeats the check until the state changes or the player is no longer there.
    this.clock.after(VERDICT_CHECK, () => {
      this.awaitingVerdict.delete(key);
      if (this.ctx.service(Presence).isThere(playerId)) this.status(code, playerId);
    });
  }

  private feeStatus({ code, key, phase, dueAt }: Edition, playerId: string): Partial<StatusRow> {
    const payments = this.ctx.service(Payments);
    const order = payments.get(playerId, this.entries.find(code, playerId)?.orderNo ?? '');
    const platform = { platformType: EVENT_PLATFORM.platformType, payAccountType: PayAccountType.both };
    // While the edition is open no start is set, so the order's own time limit counts alone;
    // afterwards whichever ends sooner does.
    const untilRound = phase === 'waiting' ? dueAt - this.clock.now() : Number.POSITIVE_INFINITY;
    const st = Math.ceil(Math.min(payments.timeLeft(order), untilRound) / 1000);
    return { orderNo: order.orderNo, st, ...(planOf(key).host === 'eventPlatform' && platform) };
  }

  private stateInField(edition: Edition, playerId: string): DMatchState {
    const { code, key, phase, rounds, dueAt } = edition;
    if (phase !== 'playing') return DMatchState.UNSTART;
    const { format } = planOf(key);
    const tables = this.pairings.ofPlayer(code, rounds.length, playerId);
    // An absence is noted as points of 0 each, and that array is truthy, so it counts as decided.
    const undecided = tables.find(({ points }) => !points);
    if (undecided) {
      // In a swiss round the opponent may have had the game seated already, so a game id alone
      // does not show that this player has come.
      const isAtIt = undecided.gameIds.length > 0 && (format !== 'swiss' || undecided.arrived.includes(playerId));
      return isAtIt ? DMatchState.AGAINSTING : DMatchState.START;
    }
    const mayQueue = format === 'queue' && tables.length < QUEUE_GAMES && this.clock.now() < dueAt;
    return mayQueue ? DMatchState.START : DMatchState.UNENTER;
  }

  /** Rounds that a test control has opened have no edition, and admit anybody. */
  private guardGames(): void {
    const games = this.ctx.service(CompetitionGames);
    const speed = this.ctx.service(SpeedRounds);
    // A code without an edition passes. Otherwise START is required, which keeps out those who are
    // playing, finished or not entered.
    const admit = (playerId: string, { code }: { code: string }) => {
      if (this.editions.find(code) && this.status(code, playerId).s !== DMatchState.START) refuse('本轮没有您的对局');
    };
    games.queueing.add(admit);
    speed.entering.add(admit);
    speed.entering.add((playerId, { code }) => {
      const edition = this.editions.find(code);
      if (edition && planOf(edition.key).levels && !speed.levelOf(code, playerId)) refuse('请先选择难度');
    });
    this.ctx.service(Entrants).watching.add((playerId, { extra }) => {
      const edition = this.editions.find(extra?.rc);
      // Only the current round is closed to watchers who have yet to play it; earlier rounds stay
      // open to them.
      const isPresent = edition?.rounds.length === extra?.rotation;
      if (edition && isPresent && this.status(edition.code, playerId).s === DMatchState.START) refuse(STILL_SECRET);
    });
    games.arriving.add((playerId, code) => {
      const edition = this.editions.find(code);
      if (edition?.phase === 'playing' && planOf(edition.key).format === 'swiss') this.rounds.arrive(edition, playerId);
    });
  }

  /** Nobody could enter while the server was down or asleep, so a running round stays open for its whole time again. */
  private resume(): void {
    // A waiting edition keeps its `dueAt`; if that has passed, `awaitDue` uses a delay of 0 and
    // the round begins at once.
    for (const edition of this.editions.running()) {
      const reopened = this.clock.now() + FORMATS[planOf(edition.key).format].open;
      this.awaitDue(edition.phase === 'playing' ? this.editions.save({ ...edition, dueAt: reopened }) : edition);
    }
  }

  private move(edition: Edition): void {
    this.awaitDue(this.editions.save(edition));
    this.announce(edition);
  }

  private awaitDue({ code, phase, dueAt }: Edition): void {
    // The old timer must be cancelled before a new one is set, or both would fire, as when a round
    // ends before its entry time is over.
    this.timers.get(code)?.();
    this.timers.delete(code);
    if (phase === 'ended') return;
    const act = () => (phase === 'waiting' ? this.beginRound(code) : this.callAbsent(code));
    this.timers.set(code, this.clock.after(Math.max(0, dueAt - this.clock.now()), act));
  }

  private beginRound(code: string): void {
    const edition = this.editions.get(code);
    const { open, lasts } = FORMATS[planOf(edition.key).format];
    const startAt = this.clock.now();
    const rounds = [...edition.rounds, { startAt, endAt: startAt + lasts }];
    // The order matters: entries close and the field is filled before `rounds.open`, which pairs
    // whoever is in the field at that moment. The saved `endAt` is only planned until `endRound`
    // replaces it.
    this.db.transaction(() => {
      const unpaid = rounds.length === 1 ? this.entries.close(code) : [];
      if (rounds.length === 1) fillField(this.ctx, edition);
      this.rounds.open(edition, rounds.length, startAt);
      this.move({ ...edition, phase: 'playing', dueAt: startAt + open, rounds });
      // Comes after `move`, so the status sent is worked out from the edition as it now stands.
      for (const playerId of unpaid) this.tellStatus(edition, playerId);
    });
  }

  private callAbsent(code: string): void {
    // Forfeits can fire `changed` and end the round from within this call; the phase check in
    // `review` then stops a second ending. The explicit review is still needed when nothing was
    // forfeited, since passing `dueAt` alone turns idle queue players to UNENTER.
    this.rounds.callAbsent(this.editions.get(code));
    this.review(code);
  }

  /** A round ends as soon as no person has anything left to play in it. */
  private review(code: string): void {
    const edition = this.editions.get(code);
    if (edition.phase !== 'playing') return;
    const people = this.entries.field(code).filter(({ house }) => !house);
    // With no people in the field `every` is true, and the round ends at once.
    if (people.every(({ playerId }) => this.stateInField(edition, playerId) === DMatchState.UNENTER))
      this.endRound(edition);
    else this.announce(edition);
  }

  private endRound(edition: Edition): void {
    const now = this.clock.now();
    const round = edition.rounds.length;
    const rounds = edition.rounds.map((period, index) => (index === round - 1 ? { ...period, endAt: now } : period));
    const phase = round < FORMATS[planOf(edition.key).format].rounds ? 'waiting' : 'ended';
    // House games are played out before the edition moves on, so their points are in when the new
    // status goes out. Their results do not fire `changed`, so this does not lead back into
    // `review`.
    this.rounds.close(edition, round);
    this.move({ ...edition, phase, dueAt: now + BETWEEN_ROUNDS, rounds });
  }

  private announce(edition: Edition): void {
    for (const { playerId } of this.entries.people(edition.code)) this.tellStatus(edition, playerId);
  }

  private tellStatus({ code, key }: Edition, playerId: string): void {
    const body = { state: this.status(code, playerId).s, competitionCode: code };
    this.ctx.service(Hub).push(playerId, { op: GameOp.MATCH_STATUS, kind: planOf(key).kind, groupId: code, body });
  }
}
