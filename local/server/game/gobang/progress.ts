/*
 * Referees a game of gobang, from the opening's special steps to the verdict. The list of plays
 * drives everything: its length gives the colour of the next stone and, under a rule with an
 * opening, the stage. The stage then decides who acts and which of declaring, offering or playing
 * is allowed. Each action runs its checks before it writes to the state, so a refused one leaves
 * the game as it was.
 */
import { ServerColor } from '#protocol/game.ts';
import { decodeCandidates, encodeCandidates, encodeGobangMove } from '#rules/gobang/gtp.ts';
import {
  FoulVerdict,
  GOBANG_SIZE,
  GOBANG_TERMS,
  GobangColor,
  type GobangPoint,
  type GobangRule,
  type GobangStone,
  pointEqual,
} from '#rules/gobang/model.ts';
import { ACTOR, candidateRefusal, distanceFromCentre, type Stage, stageOf } from '#rules/gobang/opening.ts';
import { type Ending, endingOf, isOccupied, NO_EARLY_PASS, OCCUPIED, readGobangMove } from '#rules/gobang/play.ts';
import { isPass, playsToSgf } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { refuse } from '../../reply.ts';
import type { Verdict } from '../game.ts';
import { bestPoint, framedPoint, pickedPoint } from './house.ts';

/**
 * An ending won by EMPTY has no winning side, so its verdict carries an undefined winner.
 */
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
  /**
   * Passes are kept here too, so they count towards the parity that gives the next colour.
   */
  plays: GobangStone[];
  /** How many fifth-move candidates black has declared, and their text once they are placed. */
  count?: number;
  candidates?: string;
  swapped: boolean;
}

/** The course of one game, apart from who plays it. It changes its state in place, and refuses what the rules forbid. */
export class GobangProgress {
  constructor(
    private readonly state: State,
    private readonly rule: GobangRule,
  ) {}

  /**
   * Worked out afresh on each read, so it changes as soon as a play, a count or the candidates are
   * stored.
   */
  get stage(): Stage {
    return GOBANG_TERMS[this.rule].opening ? stageOf(this.state.plays.length, this.state) : 'play';
  }

  private get nextStone(): GobangColor {
    return this.state.plays.length % 2 ? GobangColor.WHITE : GobangColor.BLACK;
  }

  /**
   * Some stages name their own actor, who need not be the colour of the next stone; the others
   * fall back on that colour.
   */
  turn(): ServerColor | undefined {
    return SIDES[ACTOR[this.stage] ?? this.nextStone];
  }

  play(cmd: string): Verdict | undefined {
    const stone = readGobangMove(cmd);
    // An unreadable command gives no colour, so it is refused here as well.
    if (stone?.color !== this.nextStone) refuse('落子失败');
    if (isOccupied(this.state.plays, stone)) refuse(OCCUPIED);
    this.checkOpening(stone);
    // Judged before the push, since the verdict compares the new stone with the plays before it.
    const verdict = this.verdictOf(stone);
    this.state.plays.push(stone);
    return verdict;
  }

  /** A competition may fix the number. */
  declare(count: number, fixedCount?: number): void {
    if (this.stage !== 'count') refuse('现在不能申明打点数目');
    if (fixedCount && count !== fixedCount) refuse(`该赛事指定为五打${fixedCount}手`);
    this.state.count = count;
  }

  /** Gives the candidates' text. */
  offer(points: readonly GobangPoint[]): string {
    const { state } = this;
    if (this.stage !== 'candidates') refuse('现在不能打点');
    if (points.length !== state.count) refuse(`请打${state.count}子`);
    // Each point is checked against the stones and the points ahead of it, so the third is
    // compared with the first two and a repeat can be caught.
    for (const [index, point] of points.entries()) {
      const refusal = candidateRefusal(state.plays, points.slice(0, index), point);
      if (refusal) refuse(refusal);
    }
    state.candidates = encodeCandidates(points);
    return state.candidates;
  }

  /** The stone that a house player would put next. */
  houseMove(): string {
    const { plays, candidates } = this.state;
    const { stage, nextStone: color } = this;
    if (stage === 'framed') return encodeGobangMove(color, framedPoint(plays, color));
    if (stage === 'pick') return encodeGobangMove(color, pickedPoint(decodeCandidates(candidates)));
    return encodeGobangMove(color, bestPoint(plays, color, this.rule));
  }

  record() {
    const { plays, count, candidates = '-', swapped } = this.state;
    // A rule without an opening adds none of these properties to the root.
    const opening = GOBANG_TERMS[this.rule].opening && { BH: count, HT: candidates, CH: swapped };
    const root = propertiesToSgf({ SZ: GOBANG_SIZE, RL: this.rule, ...opening });
    return { b: `${SGF_HEADER}${root}${playsToSgf(plays)})`, gr: this.rule, bs: GOBANG_SIZE };
  }

  private checkOpening(stone: GobangStone): void {
    const { stage, state } = this;
    if (stage === 'count') refuse('请先申明第五手打点数目');
    if (stage === 'candidates') refuse(`请打${state.count}子`);
    // This comes before the checks that read the stone's point, so those never see a pass.
    if (stage !== 'play' && isPass(stone)) refuse(NO_EARLY_PASS);
    // The frame grows with the game: after two plays a distance of 2 is allowed and 3 is refused.
    if (stage === 'framed' && distanceFromCentre(stone.pt) > state.plays.length) refuse('请在方框内落子');
    if (stage === 'pick' && !decodeCandidates(state.candidates).some((pt) => pointEqual(pt, stone.pt))) {
      refuse('请选中黑方打点的子');
    }
  }

  private verdictOf(stone: GobangStone): Verdict | undefined {
    const { plays } = this.state;
    const last = plays.at(-1);
    // Two passes running end the game with no winner, before the board is examined.
    if (last && isPass(last) && isPass(stone)) return { cause: 'rules', reason: '双方连续停一手' };
    const ending = endingOf(plays, stone, this.rule);
    return ending && { winner: SIDES[ending.winner], cause: 'rules', reason: REASONS[ending.reason] };
  }
}
