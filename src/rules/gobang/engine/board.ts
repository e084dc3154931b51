import type { Random } from '../../opponent.ts';
import { FoulVerdict, GOBANG_SIZE, GOBANG_TERMS, type GobangRule } from '../model.ts';
import { FoulJudge } from './foul.ts';
import { along, Grid, getIndex, indexGetX, indexGetY, POINTS, R } from './grid.ts';
import { BLOCKED_FOUR, FOUR, lineScore, THREE } from './patterns.ts';
import { Zobrist } from './zobrist.ts';

/** A stone, with what its point was worth to each side when it was chosen. */
export interface Step {
  readonly index: number;
  readonly role: R;
  readonly scoreCom: number;
  readonly scoreHum: number;
}

export const scoreFor = (step: Step, role: R): number => (role === R.com ? step.scoreCom : step.scoreHum);

const slot = (index: number, role: R) => (role - 1) * POINTS + index;

/** The searcher's board: pattern scores, neighbour counts and the position key follow every stone. */
export class Board {
  readonly grid = new Grid();
  readonly allSteps: Step[] = [];
  readonly zobrist: Zobrist;
  private stepsTail: Step[] = [];
  /** The stones of the grid that the board began with. They cannot be taken back. */
  private readonly setUp: Step[] = [];
  private readonly judge: FoulJudge;
  private readonly scores = new Int32Array(2 * POINTS);
  /** Each score's share of each of the four lines. */
  private readonly scoreCache = new Int32Array(8 * POINTS);
  private readonly withinOne = new Int8Array(POINTS);
  private readonly withinTwo = new Int8Array(POINTS);

  /** `ready` holds the roles to begin with, by x and then by y. */
  constructor(
    private readonly black: R,
    private readonly rule: GobangRule,
    random: Random,
    ready: readonly (readonly R[])[] = [],
  ) {
    this.zobrist = new Zobrist(random);
    this.judge = new FoulJudge(this.grid, black);
    for (const [x, line] of ready.entries())
      for (const [y, role] of line.entries()) this.setUpStone(getIndex(x, y), role);
    this.initScore();
  }

  score(index: number, role: R): number {
    return this.scores[slot(index, role)] ?? 0;
  }

  stepAt(index: number, role: R): Step {
    return { index, role, scoreCom: this.score(index, R.com), scoreHum: this.score(index, R.hum) };
  }

  put(step: Step): void {
    this.grid.place(step.index, step.role);
    this.allSteps.push(step);
    if (this.stepsTail.length > 0) this.stepsTail = [];
    this.follow(step, 1);
  }

  /** Takes back the last stone. */
  remove(): Step | undefined {
    const step = this.allSteps.pop();
    if (!step) return undefined;
    this.grid.lift(step.index);
    this.follow(step, -1);
    return step;
  }

  /** Takes back a move of each side. */
  backward(): void {
    if (this.allSteps.length < 2) return;
    for (const step of [this.remove(), this.remove()]) if (step) this.stepsTail.push(step);
  }

  forward(): void {
    const tail = this.stepsTail;
    for (const step of tail.splice(-2).reverse()) this.put(step);
    this.stepsTail = tail;
  }

  /** Whether an empty point is close enough to the stones to be worth trying. */
  hasNeighbor(index: number): boolean {
    return this.allSteps.length < 6 ? (this.withinOne[index] ?? 0) >= 1 : (this.withinTwo[index] ?? 0) >= 2;
  }

  /** The steps that the rule allows the role. */
  withoutFouls(steps: Step[], role: R): Step[] {
    if (role !== this.black || !GOBANG_TERMS[this.rule].fouls) return steps;
    return steps.filter(({ index }) => this.judge.isFoul(index) === FoulVerdict.success);
  }

  evaluate(role: R): number {
    return this.worthOf(this.setUp, role) + this.worthOf(this.allSteps, role);
  }

  private worthOf(stones: readonly Step[], role: R): number {
    let value = 0;
    for (const step of stones) {
      const worth = stoneWorth(this.score(step.index, step.role));
      value += step.role === role ? worth : -worth;
    }
    return value;
  }

  private setUpStone(index: number, role: R): void {
    if (index < 0 || role === R.empty) return;
    this.grid.place(index, role);
    this.setUp.push(this.stepAt(index, role));
    this.countNeighbors(this.withinOne, index, 1, 1);
    this.countNeighbors(this.withinTwo, index, 2, 1);
  }

  /** Scores each stone for its owner, and for both sides the empty points with two stones close by. */
  private initScore(): void {
    for (const [index, held] of this.grid.cells.entries()) {
      if (held === R.empty && (this.withinTwo[index] ?? 0) < 2) continue;
      for (let direction = 0; direction < 4; direction++) this.rescore(index, direction);
    }
  }

  private follow({ index, role }: Step, change: number): void {
    this.zobrist.go(index, role);
    this.countNeighbors(this.withinOne, index, 1, change);
    this.countNeighbors(this.withinTwo, index, 2, change);
    for (let direction = 0; direction < 4; direction++) {
      for (let offset = -4; offset <= 4; offset++) {
        const at = along(index, direction, offset);
        if (at >= 0) this.rescore(at, direction);
      }
    }
  }

  private rescore(index: number, direction: number): void {
    const held = this.grid.at(index);
    this.scores[slot(index, R.com)] = held === R.hum ? 0 : this.evaluatePoint(index, R.com, direction);
    this.scores[slot(index, R.hum)] = held === R.com ? 0 : this.evaluatePoint(index, R.hum, direction);
  }

  /** Rescans one line and sums it with what is remembered of the other three. */
  private evaluatePoint(index: number, role: R, direction: number): number {
    const cache = this.scoreCache;
    const at = 4 * slot(index, role);
    cache[at + direction] = lineScore(this.grid, index, direction, role);
    return (cache[at] ?? 0) + (cache[at + 1] ?? 0) + (cache[at + 2] ?? 0) + (cache[at + 3] ?? 0);
  }

  private countNeighbors(counts: Int8Array, index: number, distance: number, change: number): void {
    const lastX = Math.min(indexGetX(index) + distance, GOBANG_SIZE - 1);
    const lastY = Math.min(indexGetY(index) + distance, GOBANG_SIZE - 1);
    for (let x = Math.max(indexGetX(index) - distance, 0); x <= lastX; x++) {
      for (let y = Math.max(indexGetY(index) - distance, 0); y <= lastY; y++) {
        counts[x * GOBANG_SIZE + y] = (counts[x * GOBANG_SIZE + y] ?? 0) + change;
      }
    }
  }
}

/** A blocked four alone is only a threat, but with a three or another four it wins. */
function stoneWorth(score: number): number {
  if (score < BLOCKED_FOUR || score >= FOUR) return score;
  if (score < BLOCKED_FOUR + THREE) return THREE;
  return score < 2 * BLOCKED_FOUR ? FOUR : 2 * FOUR;
}
