import { wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import {
  type ClockFields,
  ClockType,
  type GameRecord,
  type PlayerRecord,
  type RankKey,
  type ServerColor,
} from '#protocol/game.ts';
import { GameKind, isPlayableKind, type PlayableKind, RoomType } from '#protocol/kinds.ts';
import { playerIdOf } from './game.ts';
import { DRoom } from './room.ts';

/** A clock value that is not shown. */
const NO_TIME = -1;

const RANK_KEYS: Record<PlayableKind, RankKey> = {
  [GameKind.go]: 'r',
  [GameKind.chess]: 'cr',
  [GameKind.cchess]: 'ccr',
  [GameKind.checkers]: 'ckr',
  [GameKind.gobang]: 'gb',
  [GameKind.sudoku]: 'sdk',
};

const shown = (seconds: number | null | undefined) => (seconds ? Math.floor(seconds) : NO_TIME);
const hasByoyomi = (kind: GameKind | undefined) => kind === GameKind.go || kind === GameKind.gobang;

/** How many moves at the start of a game run on its first-moves step time. */
function firstMoves(kind: GameKind | undefined): number {
  if (DRoom.roomType === RoomType.MATCH || kind === GameKind.go) return 2;
  return kind === GameKind.gobang && DRoom.roomType === RoomType.RANK ? 9 : 6;
}

/** A player of a game. The server sends his time with every move; in between it is counted down here. */
export class DGamePlayer {
  readonly id: string;
  readonly nn: string;
  readonly a: string;
  readonly ab: string;
  readonly n: string;
  readonly uid: string;
  @observable c: ServerColor | undefined;
  @observable private ranks: Record<RankKey, string | undefined>;

  @observable tp: ClockType | undefined;
  t: number;
  tms: number;
  stl: number | undefined;

  /** What the panel shows, in whole seconds. */
  @observable gameTime = NO_TIME;
  @observable stepTime = NO_TIME;
  /** Byo-yomi: the periods left, and what is left of the current one. */
  @observable secondsCnt = NO_TIME;
  @observable seconds = NO_TIME;
  /** When the last tick was, in seconds. None while the count stands. */
  private timeS: number | undefined;

  /** `record` keeps the keys that only one game reads. */
  constructor(readonly record: PlayerRecord = {}) {
    this.id = playerIdOf(record) ?? '';
    this.nn = record.nickName ?? record.nn ?? '';
    this.a = record.avatar ?? record.a ?? '';
    this.ab = record.ab ?? '';
    this.n = record.n ?? '';
    this.uid = record.uid ?? '';
    this.c = record.color ?? record.c;
    this.ranks = {
      r: record.rank ?? record.r,
      cr: record.chessRank ?? record.cr,
      ccr: record.cnChessRank ?? record.ccr,
      ckr: record.checkersRank ?? record.ckr,
      gb: record.gobangRank ?? record.gb,
      sdk: record.sudokuPositionRank ?? record.sdk,
    };
    this.tp = record.tp;
    this.t = record.t ?? NO_TIME;
    this.tms = record.tms ?? 0;
    this.stl = record.stl;
  }

  getRank(kind: GameKind): string {
    return (isPlayableKind(kind) && this.ranks[RANK_KEYS[kind]]) || '';
  }

  setRank(kind: GameKind, rank: string): void {
    if (isPlayableKind(kind)) this.ranks = { ...this.ranks, [RANK_KEYS[kind]]: rank };
  }

  /** Starts from the server's figures in a whole game record. */
  initTime(game: GameRecord): void {
    this.stepTime = shown(this.stl);
    this.seconds = shown(game.byo);
    this.takeServerTime(game.t);
  }

  asyncTimeAfterMove(move: ClockFields, kind: GameKind): void {
    this.t = move.t ?? NO_TIME;
    this.tp = move.tp;
    this.tms = move.tms ?? 0;
    this.takeServerTime(kind);
  }

  /** One tick of the player to move; `game.stp` must be the current step. False when he has no clock. */
  startCutDown(game: GameRecord): boolean {
    if (this.tp === ClockType.None) return false;
    const now = Math.round(wallTime() / 1000);
    const elapsed = now - (this.timeS ?? now);
    this.timeS = now;

    // A step time that the server has not given cannot run out.
    const stepFloor = this.stepTime === NO_TIME || this.getStepTime(game, game.stp) === NO_TIME ? NO_TIME : 0;
    this.gameTime = Math.max(this.gameTime - elapsed, NO_TIME);
    this.stepTime = Math.max(stepFloor, Math.min(this.gameTime, this.stepTime - elapsed));

    if (!hasByoyomi(game.t) || this.tms === 0) this.setByoyomi(NO_TIME, NO_TIME);
    else if (this.tms > 0 && this.gameTime > 0) this.setByoyomi(this.tms, shown(game.byo));
    else if (this.tms > 0) this.secondAfterInterval(game.byo ?? 0, elapsed);
    return true;
  }

  /** Ends the player's turn and shows what he will have for his next one. */
  stopCutDown(game: GameRecord): void {
    this.timeS = undefined;
    this.stepTime = this.getStepTime(game, game.stp === undefined ? undefined : game.stp + 2);
    if (this.gameTime > 0 && game.t !== GameKind.go) this.gameTime += Math.floor(game.at ?? 0);
    if (this.secondsCnt > 0) this.seconds = shown(game.byo);
  }

  /** The time until the next tick is not counted. */
  pauseTime(): void {
    this.timeS = undefined;
  }

  /** The limit of the move that follows `step` moves. */
  getStepTime(game: GameRecord, step: number | undefined): number {
    return shown(game.pst && step !== undefined && step < firstMoves(game.t) ? game.pst : game.st);
  }

  secondAfterInterval(period: number, elapsed: number): void {
    const left = this.secondsCnt > 0 ? (this.secondsCnt - 1) * period + this.seconds - elapsed : 0;
    if (left <= 0) this.setByoyomi(0, 0);
    else if (this.seconds > elapsed) this.seconds -= elapsed;
    else this.setByoyomi(Math.ceil(left / period), left % period || period);
  }

  setNoTime(): void {
    this.gameTime = NO_TIME;
    this.stepTime = NO_TIME;
    this.setByoyomi(NO_TIME, NO_TIME);
  }

  private takeServerTime(kind: GameKind | undefined): void {
    this.timeS = undefined;
    this.gameTime = shown(this.t);
    if (this.tp === ClockType.None) {
      this.setNoTime();
    } else if (!hasByoyomi(kind)) {
      this.setByoyomi(NO_TIME, NO_TIME);
    } else if (this.tp === ClockType.CountDown) {
      this.gameTime = NO_TIME;
      this.setByoyomi(shown(this.tms), Math.floor(this.t));
    } else {
      this.secondsCnt = shown(this.tms);
    }
  }

  private setByoyomi(periods: number, seconds: number): void {
    this.secondsCnt = periods;
    this.seconds = seconds;
  }
}
