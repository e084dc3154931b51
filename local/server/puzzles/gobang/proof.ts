import { FoulJudge } from '#rules/gobang/engine/foul.ts';
import { along, Grid, getIndex, indexGetX, indexGetY, POINTS, R, reverse } from '#rules/gobang/engine/grid.ts';
import {
  FoulVerdict,
  GOBANG_TERMS,
  GobangColor,
  type GobangPoint,
  type GobangRule,
  type GobangStone,
} from '#rules/gobang/model.ts';
import { seededRandom } from '#rules/opponent.ts';

const BLACK = R.com;
const ALL_POINTS = Array.from({ length: POINTS }, (_, point) => point);
/** Every five points in a row. */
const WINDOWS = ALL_POINTS.flatMap((point) =>
  [0, 1, 2, 3].map((direction) => [0, 1, 2, 3, 4].map((offset) => along(point, direction, offset))),
).filter((window) => !window.includes(-1));
const WINDOWS_AT = ALL_POINTS.map((point) => [...WINDOWS.keys()].filter((at) => WINDOWS[at]?.includes(point)));

const random = seededRandom(1);
/** Small enough that a board's sum, with a length added, stays exact. */
const KEYS = Array.from(
  { length: 3 * POINTS },
  () => (Math.floor(random() * 2 ** 20) * 2 ** 21 + Math.floor(random() * 2 ** 21)) * 8,
);

const roleOf = (color: GobangColor) => (color === GobangColor.BLACK ? BLACK : reverse(BLACK));
/** A window's stones are one number, so that it equals `count * weight` only when the other side has none there. */
const weightOf = (role: R) => (role === BLACK ? 1 : 8);
const pointOf = (index: number): GobangPoint => ({ x: indexGetX(index), y: indexGetY(index) });

/**
 * Searches for wins by threats: the attacker, who is to move, plays fours and threes, and the defender tries every
 * point of the board. Lengths count the attacker's moves with the one that makes five, up to seven.
 */
export class ThreatSearch {
  private readonly grid = new Grid();
  private readonly fouls = new FoulJudge(this.grid, BLACK);
  private readonly windows = new Uint8Array(WINDOWS.length);
  private readonly known = new Map<number, boolean>();
  private readonly attacker: R;
  private readonly defender: R;
  private key = 0;

  /** After `budget` stones have been tried, nothing more is proved. */
  constructor(
    stones: readonly GobangStone[],
    color: GobangColor,
    private readonly rule: GobangRule,
    private budget = Number.POSITIVE_INFINITY,
  ) {
    this.attacker = roleOf(color);
    this.defender = reverse(this.attacker);
    for (const stone of stones) this.change(getIndex(stone.pt.x, stone.pt.y), roleOf(stone.color), 1);
  }

  get isExhausted(): boolean {
    return this.budget < 0;
  }

  get facesFour(): boolean {
    return this.fives(this.defender).length > 0;
  }

  winsWithin(length: number): boolean {
    if (length < 1 || this.isExhausted) return false;
    const known = this.known.get(this.key + length);
    if (known !== undefined) return known;
    const wins =
      this.winsByFours(length) || (length > 2 && this.attacks(2).some((point) => this.forces(point, length)));
    this.known.set(this.key + length, wins);
    return wins;
  }

  /** Every first move that wins within the length. */
  keys(length: number): GobangPoint[] {
    const fives = this.fives(this.attacker);
    return (fives.length > 0 ? fives : this.attacks(2).filter((point) => this.forces(point, length))).map(pointOf);
  }

  /** The line of a win that takes exactly this length, against the longest defence. */
  line(length: number): GobangPoint[] | undefined {
    const [key] = this.keys(length);
    if (!key || length === 1) return key && [key];
    return this.after(getIndex(key.x, key.y), this.attacker, () => {
      const defence = this.defences().find((point) =>
        this.after(point, this.defender, () => !this.winsWithin(length - 2)),
      );
      if (defence === undefined) return undefined;
      const rest = this.after(defence, this.defender, () => this.line(length - 1));
      return rest && [key, pointOf(defence), ...rest];
    });
  }

  private forces(point: number, length: number): boolean {
    return this.after(point, this.attacker, () => this.isLost(length - 1));
  }

  private isLost(length: number): boolean {
    if (length < 1) return false;
    const holds = (point: number) => this.after(point, this.defender, () => !this.winsWithin(length));
    const [block, second] = this.fives(this.attacker);
    if (block !== undefined) return this.isUnstoppable(block, second) || !holds(block);
    return this.winsByFours(length) && !this.defences().some(holds);
  }

  private winsByFours(length: number): boolean {
    if (this.fives(this.attacker).length > 0) return true;
    if (length < 2) return false;
    return this.attacks(3).some((point) =>
      this.after(point, this.attacker, () => {
        const [block, second] = this.fives(this.attacker);
        if (block === undefined) return false;
        if (this.isUnstoppable(block, second)) return true;
        return length > 2 && this.after(block, this.defender, () => this.winsByFours(length - 1));
      }),
    );
  }

  private isUnstoppable(five: number, second: number | undefined): boolean {
    return second !== undefined || !this.isAllowed(five, this.defender);
  }

  /** The points in line with at least so many own stones, or the one that stops a five. None leaves the defender a five. */
  private attacks(stones: number): number[] {
    const { attacker } = this;
    const blocks = this.fives(this.defender);
    if (blocks.length > 1) return [];
    const points =
      blocks.length > 0 ? blocks : [...this.gaps(attacker, 3), ...(stones < 3 ? this.gaps(attacker, 2) : [])];
    return [...new Set(points)].filter((point) => this.isAllowed(point, attacker));
  }

  /** Every move that the defender may make, the likely ones first. */
  private defences(): number[] {
    const { attacker, defender } = this;
    const likely = [this.gaps(attacker, 4), this.gaps(attacker, 3), this.gaps(defender, 3), this.gaps(attacker, 2)];
    return [...new Set([...likely.flat(), ...ALL_POINTS])].filter(
      (point) => this.grid.at(point) === R.empty && this.isAllowed(point, defender),
    );
  }

  private fives(role: R): number[] {
    const points = this.gaps(role, 4);
    return points.length > 0 ? points.filter((point) => this.isAllowed(point, role)) : points;
  }

  /** The empty points of the windows that hold this many of the role's stones and no others. */
  private gaps(role: R, stones: number): number[] {
    const wanted = stones * weightOf(role);
    const points: number[] = [];
    for (let at = this.windows.indexOf(wanted); at >= 0; at = this.windows.indexOf(wanted, at + 1)) {
      for (const point of WINDOWS[at] ?? []) {
        if (this.grid.at(point) === R.empty && !points.includes(point)) points.push(point);
      }
    }
    return points;
  }

  private isAllowed(point: number, role: R): boolean {
    return role !== BLACK || !GOBANG_TERMS[this.rule].fouls || this.fouls.isFoul(point) === FoulVerdict.success;
  }

  private after<T>(point: number, role: R, look: () => T): T {
    this.budget--;
    this.change(point, role, 1);
    const seen = look();
    this.change(point, role, -1);
    return seen;
  }

  private change(point: number, role: R, sign: 1 | -1): void {
    if (sign > 0) this.grid.place(point, role);
    else this.grid.lift(point);
    this.key += sign * (KEYS[role * POINTS + point] ?? 0);
    for (const at of WINDOWS_AT[point] ?? []) this.windows[at] = (this.windows[at] ?? 0) + sign * weightOf(role);
  }
}
