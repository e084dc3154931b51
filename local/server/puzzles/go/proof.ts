// Life and death of an enclosed group, by exhaustive search. A set of points is a number: four rows of eight bits,
// the board's edge first. The eighth column is never used, so that a shift cannot wrap into the next row.

export const STRIDE = 8;
const BUDGET = 60_000;

export type Side = 'attacker' | 'defender';
export const opponentOf = (side: Side): Side => (side === 'attacker' ? 'defender' : 'attacker');
export type Stones = Readonly<Record<Side, number>>;

export const bit = (x: number, y: number): number => 1 << (y * STRIDE + x);
const spread = (set: number): number => set | (set << 1) | (set >>> 1) | (set << STRIDE) | (set >>> STRIDE);

export function pointsOf(set: number): number[] {
  const points: number[] = [];
  for (let rest = set; rest; rest &= rest - 1) points.push(rest & -rest);
  return points;
}

function flood(seed: number, within: number): number {
  let [found, before] = [seed & within, 0];
  while (found !== before) [found, before] = [spread(found) & within, found];
  return found;
}

export function partsOf(set: number): number[] {
  const parts: number[] = [];
  for (let rest = set; rest; ) {
    const part = flood(rest & -rest, rest);
    parts.push(part);
    rest &= ~part;
  }
  return parts;
}

export class Enclosure {
  private readonly known = { attacker: new Map<string, boolean>(), defender: new Map<string, boolean>() };
  private nodes = 0;

  constructor(
    private readonly area: number,
    /** The points next to the attacker's wall, which cannot be captured. */
    private readonly rim: number,
    /** A stone of the group that is fought over. */
    private readonly anchor: number,
  ) {}

  /** From then on the search proves nothing more. */
  get isExhausted(): boolean {
    return this.nodes > BUDGET;
  }

  empty({ attacker, defender }: Stones): number {
    return this.area & ~attacker & ~defender;
  }

  liberties(stones: Stones, side: Side, chain: number): number {
    const isSafe = side === 'attacker' && chain & this.rim;
    return isSafe ? Number.POSITIVE_INFINITY : pointsOf(spread(chain) & this.empty(stones)).length;
  }

  /** Nothing for a suicide. */
  play(stones: Stones, side: Side, point: number): { stones: Stones; isKo: boolean } | undefined {
    const other = opponentOf(side);
    const next = { ...stones };
    next[side] |= point;
    const taken = next[other] & ~this.breathing(next, other);
    next[other] &= ~taken;
    if (!(this.breathing(next, side) & point)) return undefined;
    const isSwap = taken !== 0 && !(taken & (taken - 1)) && (spread(point) & next[side]) === point;
    return { stones: next, isKo: isSwap && this.liberties(next, side, point) === 1 };
  }

  /**
   * Whether `side` captures the group, or gives it two eyes, whatever the other does. It may take no ko and repeat no
   * position, while the other may do both and pass: so a yes owes nothing to ko, and seki is a no for both.
   */
  forces(side: Side, stones: Stones, mover: Side): boolean {
    if (!(stones.defender & this.anchor)) return side === 'attacker';
    const key = `${stones.attacker} ${stones.defender} ${mover}`;
    const known = this.known[side].get(key);
    if (known !== undefined) return known;
    if (this.hasTwoEyes(stones)) return side === 'defender';
    if (++this.nodes > BUDGET) return false;
    this.known[side].set(key, false);
    const next = opponentOf(mover);
    const moves = pointsOf(this.empty(stones)).flatMap((point) => this.play(stones, mover, point) ?? []);
    const wins =
      mover === side
        ? moves.some((move) => !move.isKo && this.forces(side, move.stones, next))
        : this.forces(side, stones, next) && moves.every((move) => this.forces(side, move.stones, next));
    this.known[side].set(key, wins);
    return wins;
  }

  /** The move that wins, where every other, and playing elsewhere, loses outright. */
  onlyMove(stones: Stones, side: Side): { point: number; stones: Stones } | undefined {
    const other = opponentOf(side);
    if (!this.forces(other, stones, other)) return undefined;
    let only: { point: number; stones: Stones } | undefined;
    for (const point of pointsOf(this.empty(stones))) {
      const move = this.play(stones, side, point);
      if (!move || this.forces(other, move.stones, other)) continue;
      if (only || move.isKo || !this.forces(side, move.stones, other)) return undefined;
      only = { point, stones: move.stones };
    }
    return only;
  }

  private breathing(stones: Stones, side: Side): number {
    return flood(spread(this.empty(stones)) | (side === 'attacker' ? this.rim : 0), stones[side]);
  }

  /** Whether the group would stand even if its owner never answered again. */
  private hasTwoEyes(stones: Stones): boolean {
    const empty = this.empty(stones);
    let eyes = partsOf(this.area & ~stones.defender).filter((region) => !(region & this.rim));
    let chains = partsOf(stones.defender);
    while (eyes.length > 1) {
      const alive = chains.filter((chain) => eyes.filter((eye) => !(eye & empty & ~spread(chain))).length > 1);
      const standing = alive.reduce((all, chain) => all | chain, 0);
      if (alive.length === chains.length) return (standing & this.anchor) !== 0;
      chains = alive;
      eyes = eyes.filter((eye) => !(spread(eye) & stones.defender & ~standing));
    }
    return false;
  }
}
