import { otherColor, ServerColor } from '#protocol/game.ts';
import { GameOp } from '#protocol/operations.ts';
import { decodeCandidates, encodeCandidates, encodeGobangMove } from '#rules/gobang/gtp.ts';
import {
  FoulVerdict,
  GOBANG_SIZE,
  GobangColor,
  type GobangPoint,
  GobangRule,
  type GobangStone,
  pointEqual,
} from '#rules/gobang/model.ts';
import {
  ACTOR,
  candidateRefusal,
  distanceFromCentre,
  MOST_CANDIDATES,
  type Stage,
  stageOf,
  USUAL_CANDIDATES,
} from '#rules/gobang/opening.ts';
import { type Ending, endingOf, isOccupied, NO_EARLY_PASS, OCCUPIED, readGobangMove } from '#rules/gobang/play.ts';
import { isPass, playsToSgf } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { refuse } from '../../reply.ts';
import type { SocketRequest } from '../../socket/message.ts';
import type { Seat, Verdict } from '../game.ts';
import type { HouseAction, Played, Rules } from '../plugin.ts';
import type { Table } from '../table.ts';
import { bestPoint, candidatePoints, framedPoint, pickedPoint } from './house.ts';

const HOUSE_SWAPS = 1 / 3;
/** A house player takes a draw once the game has gone on this long. */
const DRAWN_OUT = 60;

const SIDES = {
  [GobangColor.BLACK]: ServerColor.Black,
  [GobangColor.WHITE]: ServerColor.White,
  [GobangColor.EMPTY]: undefined,
};
const REASONS: Record<Ending['reason'], string> = {
  five: '五子连珠',
  fullBoard: '棋盘已满',
  [FoulVerdict.cl]: '黑方长连禁手',
  [FoulVerdict.four_f]: '黑方四四禁手',
  [FoulVerdict.three_t]: '黑方三三禁手',
};

export interface State {
  plays: GobangStone[];
  /** How many fifth-move candidates black has declared, and their text once they are placed. */
  count?: number;
  candidates?: string;
  swapped: boolean;
}

export class GobangRules implements Rules {
  private readonly state: State;
  private readonly rule: GobangRule;
  /** A competition may fix the number of candidates. */
  private readonly fixedCount: number | undefined;

  constructor(private readonly table: Table<State>) {
    const { state, terms } = table.game;
    this.state = state;
    this.rule = terms.setup.gr ? GobangRule.competition : GobangRule.public;
    this.fixedCount = terms.extra?.dot;
  }

  private get stage(): Stage {
    return this.rule === GobangRule.competition ? stageOf(this.state.plays.length, this.state) : 'play';
  }

  private get nextStone(): GobangColor {
    return this.state.plays.length % 2 ? GobangColor.WHITE : GobangColor.BLACK;
  }

  turn(): ServerColor | undefined {
    return SIDES[ACTOR[this.stage] ?? this.nextStone];
  }

  move(cmd: string, seat: Seat): Played {
    const stone = readGobangMove(cmd);
    if (stone?.color !== this.nextStone) refuse('落子失败');
    if (isOccupied(this.state.plays, stone)) refuse(OCCUPIED);
    this.checkOpening(stone);
    const verdict = this.verdictOf(stone);
    this.state.plays.push(stone);
    return { verdict, keepsTurn: this.turn() === seat.color };
  }

  record() {
    const { plays, count, candidates = '-', swapped } = this.state;
    const opening = this.rule === GobangRule.competition && { BH: count, HT: candidates, CH: swapped };
    const root = propertiesToSgf({ SZ: GOBANG_SIZE, RL: this.rule, ...opening });
    return { b: `${SGF_HEADER}${root}${playsToSgf(plays)})`, gr: this.rule, bs: GOBANG_SIZE };
  }

  handle({ op, params }: SocketRequest, seat: Seat | undefined): void {
    if (!seat || !this.table.isPlaying || seat.color !== this.turn()) refuse('还没轮到您走棋');
    if (op === GameOp.HIT_COUNT) this.declare(seat, params.int('hitCount', { min: 1, max: MOST_CANDIDATES }));
    else if (op === GameOp.HIT_POINT) this.offer(seat, decodeCandidates(params.text('dotPosition')));
    else this.swap(seat);
  }

  think(seat: Seat): HouseAction {
    const { plays, count = USUAL_CANDIDATES, candidates, swapped } = this.state;
    const { stage, nextStone: color } = this;
    if (stage === 'framed') return encodeGobangMove(color, framedPoint(plays, color));
    if (stage === 'count') return () => this.declare(seat, this.fixedCount ?? USUAL_CANDIDATES);
    if (stage === 'fourth' && !swapped && Math.random() < HOUSE_SWAPS) return () => this.swap(seat);
    if (stage === 'candidates') return () => this.offer(seat, candidatePoints(plays, count));
    if (stage === 'pick') return encodeGobangMove(color, pickedPoint(decodeCandidates(candidates)));
    return encodeGobangMove(color, bestPoint(plays, color, this.rule));
  }

  acceptsDraw(): boolean {
    return this.state.plays.length >= DRAWN_OUT;
  }

  private checkOpening(stone: GobangStone): void {
    const { stage, state } = this;
    if (stage === 'count') refuse('请先申明第五手打点数目');
    if (stage === 'candidates') refuse(`请打${state.count}子`);
    if (stage !== 'play' && isPass(stone)) refuse(NO_EARLY_PASS);
    if (stage === 'framed' && distanceFromCentre(stone.pt) > state.plays.length) refuse('请在方框内落子');
    if (stage === 'pick' && !decodeCandidates(state.candidates).some((pt) => pointEqual(pt, stone.pt))) {
      refuse('请选中黑方打点的子');
    }
  }

  private verdictOf(stone: GobangStone): Verdict | undefined {
    const { plays } = this.state;
    const last = plays.at(-1);
    if (last && isPass(last) && isPass(stone)) return { cause: 'rules', reason: '双方连续停一手' };
    const ending = endingOf(plays, stone, this.rule);
    return ending && { winner: SIDES[ending.winner], cause: 'rules', reason: REASONS[ending.reason] };
  }

  private declare(seat: Seat, hitCount: number): void {
    if (this.stage !== 'count') refuse('现在不能申明打点数目');
    if (this.fixedCount && hitCount !== this.fixedCount) refuse(`该赛事指定为五打${this.fixedCount}手`);
    this.state.count = hitCount;
    this.handOver(seat, GameOp.HIT_COUNT, { hitCount });
  }

  private swap(seat: Seat): void {
    if (this.stage !== 'fourth' || this.state.swapped) refuse('现在不能交换');
    this.state.swapped = true;
    this.handOver(seat, GameOp.GOBANG_CHANGE);
    for (const each of this.table.game.seats) each.color = otherColor(each.color);
  }

  private offer(seat: Seat, points: readonly GobangPoint[]): void {
    const { state } = this;
    if (this.stage !== 'candidates') refuse('现在不能打点');
    if (points.length !== state.count) refuse(`请打${state.count}子`);
    for (const [index, point] of points.entries()) {
      const refusal = candidateRefusal(state.plays, points.slice(0, index), point);
      if (refusal) refuse(refusal);
    }
    state.candidates = encodeCandidates(points);
    this.handOver(seat, GameOp.HIT_POINT, { dotPosition: state.candidates });
  }

  /** Ends a turn without a move. */
  private handOver(seat: Seat, op: GameOp, body?: object): void {
    const { table } = this;
    table.clock.endTurn({ moved: true });
    table.offers.lapse();
    table.broadcast(op, { ...body, ...table.clock.fields(seat) }, seat);
  }
}
