/*
 * Runs an ordinary go game at a table: moves, passes, the record, house moves and the way into
 * counting. The saved truth is the list of move texts in the state; the board in `go` is rebuilt
 * from it by replay, and `move` must keep the two in step. A count begins either with two passes
 * in a row or with a request that the other side accepts, and `Counting` then takes over. While a
 * count is open no side has the turn.
 */
import { GameRespCode } from '#protocol/codes.ts';
import type { CountingResult, GameRecord, ServerColor } from '#protocol/game.ts';
import { GameGt } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import { chooseGoMove } from '#rules/go/engine/opponent.ts';
import { countArea, estimate } from '#rules/go/engine/score.ts';
import { GoGame } from '#rules/go/game.ts';
import { encodeGoMove } from '#rules/go/gtp.ts';
import { DEFAULT_SIZE, readGoMove } from '#rules/go/replay.ts';
import { isPass, playsToSgf } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import { HOUSE_ENV } from '../chance.ts';
import type { Seat } from '../game.ts';
import type { HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { Counting, scoreBody } from './counting.ts';
import { EVEN_KOMI, sideOf, stoneOf } from './setup.ts';
import type { GoState } from './state.ts';

const COMPUTER_NAME = '枰澜围棋棋童';
export const LEVEL_BASE = 10;
const HOUSE_LEVEL = 5;
const COMPUTER_PACE = 700;
/** The count after the third double pass stands, or a loser could refuse for ever. */
const MOST_DOUBLE_PASSES = 3;
/** Each stops the asker's clock. Two passes still bring a count after the last. */
const MOST_COUNT_REQUESTS = 5;
/** A house player lets an open game be counted only when this share of the board is somebody's. */
const DECIDED_SHARE = 0.85;

export class GoRules implements Rules {
  private readonly go: GoGame;
  private readonly counting: Counting;
  private readonly state: GoState;

  /**
   * Replays the saved texts, so a new instance on the same state reaches the same position. A text
   * that cannot be read is dropped without an error.
   */
  constructor(private readonly table: Table<GoState>) {
    const { state, terms } = table.game;
    const { bs = DEFAULT_SIZE, ha = 0 } = terms.setup;
    const plays = state.moves.flatMap((cmd) => readGoMove(cmd, bs) ?? []);
    this.state = state;
    this.go = new GoGame(bs, ha, plays);
    this.counting = new Counting(table);
  }

  /**
   * Undefined during a count, which also makes `askToCount` refuse a second request meanwhile.
   */
  turn(): ServerColor | undefined {
    return this.counting.open ? undefined : sideOf(this.go.toMove);
  }

  move(cmd: string, seat: Seat): Played {
    const { go, state } = this;
    const play = readGoMove(cmd, go.size);
    // An unreadable command has no colour, so it fails the first test and `allows` is not asked.
    // Nothing has changed yet when a move is refused.
    if (play?.color !== stoneOf(seat.color) || !go.allows(play)) refuse('无效落子', GameRespCode.ILLEGAL_MOVE);
    // The point is written afresh instead of keeping the client's own text, so the state and the
    // echo hold one form.
    const text = encodeGoMove(play.color, play.pt, go.size);
    go.play(play);
    state.moves.push(text);
    state.passes = isPass(play) ? state.passes + 1 : 0;
    // A relayed game goes on after two passes, since its count is not opened from here. Elsewhere
    // the count waits in `afterwards`, apart from the echo of the pass itself.
    const isOver = state.passes === 2 && !this.table.game.terms.relayed;
    return { echo: { cmd: text }, afterwards: isOver ? () => this.onDoublePass(seat) : undefined };
  }

  /** Handicap stones are not written: clients lay them from `ha`. */
  record(): GameRecord {
    const { go, table } = this;
    const root = propertiesToSgf({ SZ: go.size, HA: go.handicap, KM: this.komi, RU: 'Chinese' });
    const pp = table.game.seats.map(({ house }) => (house && this.isComputerGame ? { nn: COMPUTER_NAME } : {}));
    // As in older records, a pass is the point just off the largest board.
    const plays = playsToSgf(go.plays).replaceAll('[]', '[tt]');
    return { b: `${SGF_HEADER}${root}${plays})`, pp };
  }

  /**
   * Spectators have no seat and are turned away first. Whatever is neither a request nor the reply
   * to one is taken as an answer to the open count.
   */
  handle({ op, params }: SocketRequest, seat: Seat | undefined): void {
    if (!seat) refuse('您不在该对局中');
    if (!this.table.isPlaying) refuse('对局不在进行中');
    if (op === GameOp.COUNTING) this.askToCount(seat);
    else if (op === GameOp.CNF_COUNTING) this.agreeToCount(seat, params.flag('a'));
    else this.counting.answer(seat, params.flag('a'));
  }

  remind(seat: Seat): void {
    this.counting.remind(seat);
  }

  alarm() {
    return this.counting.alarm();
  }

  /**
   * During a count `turn()` is undefined and matches no seat, so `counting` alone decides.
   */
  awaits(seat: Seat): boolean {
    return this.counting.awaits(seat) || this.turn() === seat.color;
  }

  pace(): number | undefined {
    return this.isComputerGame ? COMPUTER_PACE : undefined;
  }

  /**
   * With a count open the house accepts it, through a function instead of a move text. Otherwise
   * the engine chooses a move; without a level in the setup it plays at 15 - 10 = 5.
   */
  think(seat: Seat): HouseAction {
    if (this.counting.open) return () => this.counting.answer(seat, true);
    const { board, plays, size, toMove: color } = this.go;
    const { lv = LEVEL_BASE + HOUSE_LEVEL } = this.table.game.terms.setup;
    const question = { board, color, komi: this.komi, level: lv - LEVEL_BASE, last: plays.at(-1)?.pt };
    return encodeGoMove(color, chooseGoMove(question, HOUSE_ENV), size);
  }

  private get komi(): number {
    return this.table.game.terms.setup.km ?? EVEN_KOMI;
  }

  private get isComputerGame(): boolean {
    return this.table.game.terms.gt === GameGt.SERVER_AI;
  }

  private count(): CountingResult {
    const { board, toMove } = this.go;
    return scoreBody(board, countArea(board, toMove), this.komi);
  }

  /**
   * On a 19 by 19 board 361 * 0.85 is 306.85, so at least 307 points must belong to one side or
   * the other.
   */
  private isDecided(): boolean {
    const { black, white, owners } = estimate(this.go.board, this.go.toMove);
    return black + white >= owners.length * DECIDED_SHARE;
  }

  /**
   * Only the side to move may ask. The request is written down after the offer is made, so an
   * offer that throws does not use one up.
   */
  private askToCount(seat: Seat): void {
    const { table, state } = this;
    const askers = state.countAskers ?? [];
    if (this.turn() !== seat.color) refuse('待对方落子后发起');
    // Counted for each colour apart: both sides have five, and a sixth is refused.
    if (askers.filter((color) => color === seat.color).length >= MOST_COUNT_REQUESTS) refuse('本局申请数子次数已用完');
    table.offers.make(seat, {
      ask: GameOp.COUNTING,
      answer: GameOp.CNF_COUNTING,
      // An unrated game is counted whenever a person asks the house; only a rated one must be
      // decided first.
      houseAgrees: () => !table.game.terms.rated || this.isDecided(),
      // The area is counted on acceptance, from the board as it stands then.
      accepted: (by) => {
        table.tellPlayers(GameOp.CNF_COUNTING, { id: seat.playerId, a: true }, by);
        this.counting.propose(this.count(), seat);
      },
    });
    state.countAskers = [...askers, seat.color];
  }

  private agreeToCount(seat: Seat, agreed: boolean): void {
    // Whoever has missed the answer agrees again.
    if (!this.counting.open) this.table.offers.answer(seat, GameOp.CNF_COUNTING, agreed);
  }

  /**
   * Passes start again from 0, so after a count that falls through it takes two new ones to get
   * here. The first and second time the count is proposed to the players; the third time it is
   * final.
   */
  private onDoublePass(seat: Seat): void {
    const { state, counting } = this;
    state.passes = 0;
    this.table.tellPlayers(GameOp.FORCE_COUNTING);
    if (++state.doublePasses < MOST_DOUBLE_PASSES) counting.propose(this.count(), seat);
    else counting.finish(this.count());
  }
}
