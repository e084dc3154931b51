/*
 * Picks the empty points near the stones that a search should try, and returns them most urgent
 * first as steps for the side to move. A call rates the points for both sides, files each in one
 * list by its strongest pattern, then reads the lists until a five or a four settles the matter.
 * The lists, their sizes and the mover are shared state that `sortPoints` must refill before any
 * list is read. The returned array is new, so a search can go deeper with the same instance while
 * still walking an earlier result.
 */
import { type Board, type Step, scoreFor } from './board.ts';
import { config } from './config.ts';
import { getIndex, indexGetX, indexGetY, POINTS, R, reverse } from './grid.ts';
import { BLOCKED_FOUR, FIVE, FOUR, THREE, TWO } from './patterns.ts';

export const CENTRE = getIndex(7, 7);

// A rank from FOURS to TWOS has two lists: the computer's and, after it, the player's.
const FIVES = 0;
const FOURS = 1;
const BLOCKED_FOURS = 3;
const DOUBLE_THREES = 5;
const THREES = 7;
const TWOS = 9;
const NEIGHBORS = 11;
/**
 * Entry i belongs to rank FOURS + 2 * i and the values must fall, or a weaker pattern would claim
 * a point first.
 */
const THRESHOLDS = Int32Array.of(FOUR, BLOCKED_FOUR, 2 * THREE, THREE, TWO);

const listOf = (rank: number, role: R) => rank + role - R.com;
export const stepScore = (step: Step): number => Math.max(step.scoreCom, step.scoreHum);

/** Chooses and orders the points worth searching. The order is the opponent's playing style. */
export class Candidates {
  /**
   * One block of POINTS cells per list, so no list can run into the next. A byte per point limits
   * the board to 256 points.
   */
  private readonly lists = new Uint8Array((NEIGHBORS + 1) * POINTS);
  private readonly sizes = new Uint8Array(NEIGHBORS + 1);
  private role = R.com;

  constructor(private readonly board: Board) {}

  /** With `starFrom`, the place in `allSteps` where the searched line begins, only points near its threats are kept. */
  gen(role: R, onlyThrees = false, starFrom?: number): Step[] {
    if (this.board.grid.count === 0) return [this.board.stepAt(CENTRE, role)];
    this.sortPoints(role, onlyThrees, starFrom);
    const ownFours = listOf(FOURS, role);
    const otherFours = listOf(FOURS, reverse(role));
    if (this.has(FIVES)) return this.append([], FIVES);
    if (this.has(ownFours)) return this.append([], ownFours);
    if (!this.has(otherFours)) return this.slowerMoves(onlyThrees);
    const blocks = this.append([], otherFours);
    return this.has(listOf(BLOCKED_FOURS, role)) ? this.appendBoth(blocks, BLOCKED_FOURS) : blocks;
  }

  /** A wider choice, for when every point of `gen` is a foul. */
  foulgen(role: R): Step[] {
    // `gen` returns the fives alone when there are any, so by now they have proved to be fouls and
    // are not read again.
    this.sortPoints(role, false);
    const fours = this.appendBoth([], FOURS);
    return fours.length > 0 ? this.appendBoth(fours, BLOCKED_FOURS) : this.slowerMoves(false);
  }

  private slowerMoves(onlyThrees: boolean): Step[] {
    const steps = this.appendBoth([], DOUBLE_THREES);
    // Taken before the same array grows; otherwise blocked fours or threes would also shut out the
    // twos.
    const urgent = steps.length > 0;
    this.appendBoth(steps, BLOCKED_FOURS);
    this.appendBoth(steps, THREES);
    if (urgent || onlyThrees) return steps;
    // Reversing puts later points first. The stable sort keeps that among equal scores, with the
    // mover's own twos ahead.
    const ownTwos = this.append([], listOf(TWOS, this.role)).reverse();
    const otherTwos = this.append([], listOf(TWOS, reverse(this.role))).reverse();
    const twos = ownTwos.concat(otherTwos).sort((a, b) => stepScore(b) - stepScore(a));
    return steps.concat(twos.length > 0 ? twos : this.append([], NEIGHBORS)).slice(0, config.countLimit);
  }

  private sortPoints(role: R, onlyThrees: boolean, starFrom?: number): void {
    const { board, sizes } = this;
    const star = starFrom !== undefined;
    const attack = star ? this.anchor(role, starFrom) : 0;
    const defence = star ? this.anchor(reverse(role), starFrom) : 0;
    const latest = board.allSteps.at(-1)?.index ?? 0;
    this.role = role;
    sizes.fill(0);
    for (let index = 0; index < POINTS; index++) {
      if (!board.hasNeighbor(index) || board.grid.cells[index] !== R.empty) continue;
      const com = board.score(index, R.com);
      const hum = board.score(index, R.hum);
      const best = Math.max(com, hum);
      if (onlyThrees && best < THREE) continue;
      // A four for either side stays wherever it is, and a blocked four stays if it lines up with
      // the latest stone. A point scoring 1030 must line up with an anchor.
      if (star && best < FOUR && !(best >= BLOCKED_FOUR && inLine(index, latest))) {
        if (!inLine(index, attack) && !inLine(index, defence)) continue;
      }
      const list = listFor(com, hum);
      const size = sizes[list] ?? 0;
      this.lists[list * POINTS + size] = index;
      sizes[list] = size + 1;
    }
  }

  /** The role's latest threat in the searched line, or else its first move there. */
  private anchor(role: R, from: number): number {
    const steps = this.board.allSteps;
    let anchor = 0;
    // Walking back, each move of the role replaces the anchor until one scores at least a three.
    // Without a threat, the earliest is left.
    for (let i = steps.length - 1; i >= from; i--) {
      const step = steps[i];
      if (step?.role !== role) continue;
      anchor = step.index;
      if (scoreFor(step, role) >= THREE) break;
    }
    return anchor;
  }

  private has(list: number): boolean {
    return this.sizes[list] !== 0;
  }

  private append(steps: Step[], list: number): Step[] {
    const end = list * POINTS + (this.sizes[list] ?? 0);
    for (let i = list * POINTS; i < end; i++) steps.push(this.board.stepAt(this.lists[i] ?? 0, this.role));
    return steps;
  }

  /** The mover's list of a rank, then the opponent's. */
  private appendBoth(steps: Step[], rank: number): Step[] {
    return this.append(this.append(steps, listOf(rank, this.role)), listOf(rank, reverse(this.role)));
  }
}

function listFor(com: number, hum: number): number {
  if (com >= FIVE || hum >= FIVE) return FIVES;
  for (let i = 0; i < THRESHOLDS.length; i++) {
    const threshold = THRESHOLDS[i] ?? 0;
    // The computer is tested first at each threshold, whoever is to move: 1030 for both sides
    // lands in its THREES.
    if (com >= threshold) return listOf(FOURS + 2 * i, R.com);
    if (hum >= threshold) return listOf(FOURS + 2 * i, R.hum);
  }
  return NEIGHBORS;
}

function inLine(a: number, b: number): boolean {
  const dx = Math.abs(indexGetX(a) - indexGetX(b));
  const dy = Math.abs(indexGetY(a) - indexGetY(b));
  return dx <= 4 && dy <= 4 && (dx === 0 || dy === 0 || dx === dy);
}
