/*
 * Connects the gobang referee to a table. Stones arrive through the move path, while the opening's
 * other steps, declaring a count, offering candidates and swapping colours, arrive as socket
 * requests or from a house player. Both sources end in the same private methods, which change the
 * state first and then hand the turn over. The state object is the table's own and is shared with
 * the progress, so either sees the other's changes at once.
 */
import { otherColor, type ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { decodeCandidates } from '#rules/gobang/gtp.ts';
import { type GobangPoint, gobangRuleOf } from '#rules/gobang/model.ts';
import { MOST_CANDIDATES, USUAL_CANDIDATES } from '#rules/gobang/opening.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import type { Seat } from '../game.ts';
import type { HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { candidatePoints } from './house.ts';
import { GobangProgress, type State } from './progress.ts';

/**
 * Drawn when a house player thinks at the fourth stone; in the other two cases of three it places
 * a stone.
 */
const HOUSE_SWAPS = 1 / 3;
/** A house player takes a draw once the game has gone on this long. */
const DRAWN_OUT = 60;

export class GobangRules implements Rules {
  private readonly state: State;
  private readonly progress: GobangProgress;
  /** A competition may fix the number of candidates. */
  private readonly fixedCount: number | undefined;

  constructor(private readonly table: Table<State>) {
    const { state, terms } = table.game;
    this.state = state;
    this.progress = new GobangProgress(state, gobangRuleOf(terms.setup.gr));
    this.fixedCount = terms.extra?.dot;
  }

  turn(): ServerColor | undefined {
    return this.progress.turn();
  }

  move(cmd: string, seat: Seat): Played {
    const verdict = this.progress.play(cmd);
    // The turn is read after the play is stored, because the opening may ask the same seat to act
    // again.
    return { verdict, keepsTurn: this.turn() === seat.color };
  }

  record() {
    return this.progress.record();
  }

  /**
   * An op other than the two named is taken as a swap, so a further op needs a branch of its own.
   */
  handle({ op, params }: SocketRequest, seat: Seat | undefined): void {
    if (!seat || !this.table.isPlaying || seat.color !== this.turn()) refuse('还没轮到您走棋');
    if (op === GameOp.HIT_COUNT) this.declare(seat, params.int('hitCount', { min: 1, max: MOST_CANDIDATES }));
    else if (op === GameOp.HIT_POINT) this.offer(seat, decodeCandidates(params.text('dotPosition')));
    else this.swap(seat);
  }

  /**
   * Text is a stone to play, and a function is a change for the table to run later. The count and
   * candidates stages must be dealt with here, since houseMove only gives stones.
   */
  think(seat: Seat): HouseAction {
    const { plays, count = USUAL_CANDIDATES, swapped } = this.state;
    const { stage } = this.progress;
    if (stage === 'count') return () => this.declare(seat, this.fixedCount ?? USUAL_CANDIDATES);
    if (stage === 'fourth' && !swapped && Math.random() < HOUSE_SWAPS) return () => this.swap(seat);
    if (stage === 'candidates') return () => this.offer(seat, candidatePoints(plays, count));
    return this.progress.houseMove();
  }

  acceptsDraw(): boolean {
    return this.state.plays.length >= DRAWN_OUT;
  }

  private declare(seat: Seat, hitCount: number): void {
    // A refusal stops here, before the clock or the other player hears of anything.
    this.progress.declare(hitCount, this.fixedCount);
    this.handOver(seat, GameOp.HIT_COUNT, { hitCount });
  }

  private swap(seat: Seat): void {
    if (this.progress.stage !== 'fourth' || this.state.swapped) refuse('现在不能交换');
    this.state.swapped = true;
    this.handOver(seat, GameOp.GOBANG_CHANGE);
    // The stones keep their colours and the seats trade theirs. As turn() names a colour and not a
    // player, this is what passes the move to the rival.
    for (const each of this.table.game.seats) each.color = otherColor(each.color);
  }

  private offer(seat: Seat, points: readonly GobangPoint[]): void {
    this.handOver(seat, GameOp.HIT_POINT, { dotPosition: this.progress.offer(points) });
  }

  /** Ends a turn without a move. */
  private handOver(seat: Seat, op: GameOp, body?: object): void {
    const { table } = this;
    // The turn ends first, so that the clock fields in the broadcast are those after the change.
    table.clock.endTurn({ moved: true });
    table.offers.lapse();
    table.broadcast(op, { ...body, ...table.clock.fields(seat) }, seat);
  }
}
