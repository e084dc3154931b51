import { type Board, type Step, scoreFor } from './board.ts';
import { Candidates, stepScore } from './candidates.ts';
import { config } from './config.ts';
import { equal, greatOrEqualThan, littleOrEqualThan } from './fuzzy.ts';
import { R, reverse } from './grid.ts';
import { FIVE, FOUR } from './patterns.ts';

const MAX = 10 * FIVE;
const MIN = -MAX;

/** The moves from the root, last first, so that lines share their beginnings. */
interface Line {
  readonly last: Step;
  readonly before: Line | undefined;
}

interface Result {
  readonly score: number;
  /** How far from the root the score was found. */
  readonly step: number;
  readonly line: Line;
  readonly cut: boolean;
}

interface RootMove {
  readonly move: Step;
  result: Result | undefined;
}

export interface Choice {
  readonly index: number;
  readonly score: number;
  readonly step: number;
  readonly steps: readonly Step[];
  /** The smallest candidate score along `steps`. */
  readonly min: number;
}

/** Iterative deepening with fuzzy alpha-beta. One instance makes one choice. */
export class Search {
  private readonly candidates: Candidates;
  private readonly cache = new Map<number, { readonly deep: number; readonly result: Result }>();
  private readonly stonesAtRoot: number;

  constructor(
    private readonly board: Board,
    private readonly now: () => number,
  ) {
    this.candidates = new Candidates(board);
    this.stonesAtRoot = board.allSteps.length;
  }

  /** None when every point near the stones is taken or forbidden. */
  negamax(role = R.com, depth: number = config.searchDeep): Choice | undefined {
    const { board, candidates } = this;
    let moves = board.withoutFouls(candidates.gen(role), role);
    if (moves.length === 0) moves = board.withoutFouls(candidates.foulgen(role), role);
    const roots = moves.map((move): RootMove => ({ move, result: undefined }));
    const deadline = this.now() + 1000 * config.timeLimit;
    for (let deep = 2; deep <= Math.max(depth, 2); deep += 2) {
      if (greatOrEqualThan(this.rootPass(roots, deep, deadline), FIVE)) break;
    }
    return choose(roots);
  }

  private rootPass(roots: readonly RootMove[], deep: number, deadline: number): number {
    let alpha = MIN;
    for (const root of roots) {
      this.board.put(root.move);
      const reply = this.node(deep - 1, MIN, -alpha, 1, { last: root.move, before: undefined }, 0);
      this.board.remove();
      root.result = { ...reply, score: -reply.score };
      alpha = Math.max(alpha, root.result.score);
      if (this.now() > deadline) break;
    }
    return alpha;
  }

  private node(deep: number, floor: number, beta: number, step: number, line: Line, spread: number): Result {
    const { board } = this;
    const known = this.cache.get(board.zobrist.code);
    if (known) {
      const { result } = known;
      if (known.deep >= deep) return { score: result.score, step: step + result.step, line, cut: false };
      if (reaches(result.score, FOUR)) return result;
    }

    const role = reverse(line.last.role);
    const leaf = { score: board.evaluate(role), step, line, cut: false };
    if (deep <= 0 || reaches(leaf.score, FIVE)) return leaf;
    const onlyThrees = step > (board.grid.count > 10 ? 1 : 3);
    const starFrom = step > 1 ? this.stonesAtRoot : undefined;
    const moves = board.withoutFouls(this.candidates.gen(role, onlyThrees, starFrom), role);
    if (moves.length === 0) return leaf;

    let alpha = floor;
    let best: Result = { score: MIN, step, line, cut: false };
    for (const move of moves) {
      const extension = Number(spread < config.spreadLimit && scoreFor(move, line.last.role) >= FIVE);
      board.put(move);
      const childLine = { last: move, before: line };
      const child = this.node(deep - 1 + 2 * extension, -beta, -alpha, step + 1, childLine, spread + extension);
      board.remove();
      const score = -child.score;
      // A fuzzy cut proves no bound, so it is reported as the worst that the parent could choose.
      if (greatOrEqualThan(score, beta)) return { score: MAX - 1, step: child.step, line: child.line, cut: true };
      if (score > best.score) best = { score, step: child.step, line: child.line, cut: child.cut };
      alpha = Math.max(alpha, best.score);
    }
    if (!best.cut) this.cache.set(board.zobrist.code, { deep, result: best });
    return best;
  }
}

function reaches(score: number, level: number): boolean {
  return greatOrEqualThan(score, level) || littleOrEqualThan(score, -level);
}

/** Of near-equal scores the faster win and the slower loss come first. */
function precedes(a: Result, b: Result): boolean {
  if (!equal(a.score, b.score) || a.step === b.step) return a.score > b.score;
  return a.score >= 0 ? a.step < b.step : a.step > b.step;
}

/** One pass, since `precedes` is no ordering that a sort could rely on. Moves that time left unsearched are skipped. */
function choose(roots: readonly RootMove[]): Choice | undefined {
  let best: RootMove | undefined;
  for (const root of roots) {
    if (root.result && (!best?.result || precedes(root.result, best.result))) best = root;
  }
  if (!best?.result) return undefined;
  const steps: Step[] = [];
  for (let line: Line | undefined = best.result.line; line; line = line.before) steps.unshift(line.last);
  const { score, step } = best.result;
  return { index: best.move.index, score, step, steps, min: Math.min(...steps.map(stepScore)) };
}
