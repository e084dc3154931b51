import type { FGoBoard } from '../board.ts';
import type { GoPoint } from '../model.ts';

/** 1 is black, -1 white. */
export type Side = number;

const EDGE = 2;
export const NOWHERE = 0;

export const read = (cells: ArrayLike<number>, at: number) => cells[at] ?? 0;

// A point's facts lie side by side in one array, so that a copy is a single call.
const COLOR = 0;
/** The stone that stands for the chain, and the next stone in its ring. */
const HEAD = 1;
const NEXT = 2;
/** At the head: the stones, and the count, sum and sum of squares of the liberties, each counted once per contact. */
const STONES = 3;
const CONTACTS = 4;
const SUM = 5;
const SQUARES = 6;
/** Of an empty point, its place in `empties`. */
const SLOT = 7;
const FACTS = 8;

/** A board that is changed in place, for playing out thousands of moves. Points are indexes with a rim around them. */
export class Field {
  readonly stride: number;
  readonly sides: readonly number[];
  readonly corners: readonly number[];
  /** Row by row from the top. */
  readonly points: readonly number[];
  readonly empties: Int32Array;
  emptyCount = 0;
  /** Where the next move may not retake. */
  ko = NOWHERE;
  private readonly facts: Int32Array;

  constructor(readonly size: number) {
    const stride = size + 1;
    this.stride = stride;
    this.sides = [-1, 1, -stride, stride];
    this.corners = [-stride - 1, -stride + 1, stride - 1, stride + 1];
    this.points = Array.from({ length: size * size }, (_, i) => this.indexOf({ x: i % size, y: Math.floor(i / size) }));
    this.empties = new Int32Array(size * size);
    this.facts = new Int32Array(this.length * FACTS).fill(EDGE);
    for (const at of this.points) this.vacate(at);
  }

  static of(board: FGoBoard, toMove: Side): Field {
    const field = new Field(board.width);
    for (const at of field.points) {
      const { x, y } = field.pointOf(at);
      const side = board.get([x, y]);
      if (side) field.place(at, side);
    }
    const { sign, vertex } = board.koInfo;
    if (sign === toMove) field.ko = field.indexOf({ x: vertex[0], y: vertex[1] });
    return field;
  }

  /** Of an array with an entry for every index. */
  get length(): number {
    return (this.size + 2) * this.stride + 1;
  }

  indexOf({ x, y }: GoPoint): number {
    return (y + 1) * this.stride + x + 1;
  }

  pointOf(at: number): GoPoint {
    return { x: (at % this.stride) - 1, y: Math.floor(at / this.stride) - 1 };
  }

  copyFrom(other: Field): this {
    this.facts.set(other.facts);
    this.empties.set(other.empties);
    this.emptyCount = other.emptyCount;
    this.ko = other.ko;
    return this;
  }

  clone(): Field {
    return new Field(this.size).copyFrom(this);
  }

  colorAt(at: number): number {
    return this.get(at, COLOR);
  }

  isStone(at: number): boolean {
    return Math.abs(this.colorAt(at)) === 1;
  }

  isOnBoard(at: number): boolean {
    return this.colorAt(at) !== EDGE;
  }

  headOf(stone: number): number {
    return this.get(stone, HEAD);
  }

  chainSize(stone: number): number {
    return this.get(this.headOf(stone), STONES);
  }

  chain(stone: number): number[] {
    const stones = [stone];
    for (let at = this.get(stone, NEXT); at !== stone; at = this.get(at, NEXT)) stones.push(at);
    return stones;
  }

  liberties(stone: number): number[] {
    const around = this.chain(stone).flatMap((at) => this.sides.map((step) => at + step));
    return [...new Set(around.filter((at) => this.colorAt(at) === 0))];
  }

  /** The only liberty of a chain in atari: the sums agree like this only when every contact is the same point. */
  lastLiberty(stone: number): number {
    const head = this.headOf(stone);
    const contacts = this.get(head, CONTACTS);
    const sum = this.get(head, SUM);
    return contacts > 0 && contacts * this.get(head, SQUARES) === sum * sum ? sum / contacts : NOWHERE;
  }

  isLegal(at: number, side: Side): boolean {
    if (this.colorAt(at) !== 0 || at === this.ko) return false;
    for (const step of this.sides) {
      const color = this.colorAt(at + step);
      if (color === 0) return true;
      if (color !== EDGE && (this.lastLiberty(at + step) === at) !== (color === side)) return true;
    }
    return false;
  }

  /** Closed in by one side, with too few enemies on the diagonals to make it false. */
  isEye(at: number, side: Side): boolean {
    for (const step of this.sides) {
      const color = this.colorAt(at + step);
      if (color !== side && color !== EDGE) return false;
    }
    let enemies = 0;
    let onEdge = 0;
    for (const step of this.corners) {
      const color = this.colorAt(at + step);
      if (color === -side) enemies++;
      if (color === EDGE) onEdge = 1;
    }
    return enemies + onEdge < 2;
  }

  /** How many stones the move would leave in atari without taking any; 0 for a safe move. */
  selfAtari(at: number, side: Side): number {
    let liberty = NOWHERE;
    for (const step of this.sides) {
      const color = this.colorAt(at + step);
      if (color === -side && this.lastLiberty(at + step) === at) return 0;
      if (color !== 0) continue;
      if (liberty) return 0;
      liberty = at + step;
    }
    let stones = 1;
    for (const step of this.sides) {
      const first = at + step;
      if (this.colorAt(first) !== side) continue;
      let stone = first;
      do {
        for (const out of this.sides) {
          const other = stone + out;
          if (other === at || other === liberty || this.colorAt(other) !== 0) continue;
          if (liberty) return 0;
          liberty = other;
        }
        stone = this.get(stone, NEXT);
      } while (stone !== first);
      stones = Math.max(stones, this.chainSize(first) + 1);
    }
    return stones;
  }

  /** The move must be legal. */
  play(at: number, side: Side): void {
    this.place(at, side);
    let taken = 0;
    let takenAt = NOWHERE;
    for (const step of this.sides) {
      const other = at + step;
      if (this.colorAt(other) !== -side || this.get(this.headOf(other), CONTACTS) > 0) continue;
      taken += this.chainSize(other);
      takenAt = other;
      this.take(other);
    }
    this.ko = taken === 1 && this.chainSize(at) === 1 && this.lastLiberty(at) ? takenAt : NOWHERE;
  }

  private get(at: number, fact: number): number {
    return this.facts[at * FACTS + fact] ?? 0;
  }

  private set(at: number, fact: number, value: number): void {
    this.facts[at * FACTS + fact] = value;
  }

  private add(at: number, fact: number, change: number): void {
    this.set(at, fact, this.get(at, fact) + change);
  }

  private touch(stone: number, liberty: number, change: number): void {
    const head = this.headOf(stone);
    this.add(head, CONTACTS, change);
    this.add(head, SUM, change * liberty);
    this.add(head, SQUARES, change * liberty * liberty);
  }

  private place(at: number, side: Side): void {
    const slot = this.get(at, SLOT);
    const moved = read(this.empties, --this.emptyCount);
    this.empties[slot] = moved;
    this.set(moved, SLOT, slot);
    this.set(at, COLOR, side);
    this.set(at, HEAD, at);
    this.set(at, NEXT, at);
    this.set(at, STONES, 1);
    for (let fact = CONTACTS; fact <= SQUARES; fact++) this.set(at, fact, 0);
    for (const step of this.sides) {
      const color = this.colorAt(at + step);
      if (color === 0) this.touch(at, at + step, 1);
      else if (color !== EDGE) this.touch(at + step, at, -1);
    }
    for (const step of this.sides) if (this.colorAt(at + step) === side) this.join(at, at + step);
  }

  private join(one: number, other: number): void {
    const isLarger = this.chainSize(one) > this.chainSize(other);
    const kept = this.headOf(isLarger ? one : other);
    const joined = this.headOf(isLarger ? other : one);
    if (kept === joined) return;
    for (let fact = STONES; fact <= SQUARES; fact++) this.add(kept, fact, this.get(joined, fact));
    for (let at = joined; this.headOf(at) !== kept; at = this.get(at, NEXT)) this.set(at, HEAD, kept);
    const after = this.get(kept, NEXT);
    this.set(kept, NEXT, this.get(joined, NEXT));
    this.set(joined, NEXT, after);
  }

  private take(stone: number): void {
    const taker = -this.colorAt(stone);
    for (let at = stone; this.colorAt(at) !== 0; at = this.get(at, NEXT)) {
      this.vacate(at);
      for (const step of this.sides) if (this.colorAt(at + step) === taker) this.touch(at + step, at, 1);
    }
  }

  private vacate(at: number): void {
    this.set(at, COLOR, 0);
    this.set(at, SLOT, this.emptyCount);
    this.empties[this.emptyCount++] = at;
  }
}
