/*
 * Applies the rules of Go to a grid of signs, 1 for black and -1 for white, addressed as column
 * and row from the top left. A move is played on a copy that carries the capture counts and the ko
 * along, so the board it was asked of stays as it was; clear and setCaptures change their board in
 * place. Captures, suicide and ko all rest on walking a chain and looking for an empty neighbour.
 * A ko lasts for one reply, as the next stone played replaces it.
 */
import { emptySignMap, StoneBoard, type Vertex } from '../stones/board.ts';
import { colorToSign, signToColor } from '../stones/model.ts';
import type { GoBoardPoints, GoColor } from './model.ts';

const COLUMNS = 'ABCDEFGHJKLMNOPQRSTUVWXYZ';
const NO_VERTEX: Vertex = [-1, -1];

/** The side that may not play at the vertex with its next move. */
export interface KoInfo {
  readonly sign: number;
  readonly vertex: Vertex;
}

/**
 * Sign 0 matches neither side, so no stone is refused by it.
 */
const NO_KO: KoInfo = { sign: 0, vertex: NO_VERTEX };

/**
 * Without these options makeMove carries out the suicide, the overwrite or the retake instead of
 * refusing it.
 */
export interface MoveOptions {
  readonly preventSuicide?: boolean;
  readonly preventOverwrite?: boolean;
  readonly preventKo?: boolean;
}

export type MoveAnalysis = Record<'pass' | 'overwrite' | 'capturing' | 'suicide' | 'ko', boolean>;

export class FGoBoard extends StoneBoard {
  private ko = NO_KO;

  static fromDimensions(width: number, height = width): FGoBoard {
    return new FGoBoard(emptySignMap(width, height));
  }

  /** Reads one colour digit a point, row by row. */
  static stringToBoard(text: string, size: number): GoBoardPoints {
    return {
      points: [...text].map((digit, i) => ({ pt: { x: i % size, y: Math.floor(i / size) }, color: Number(digit) })),
    };
  }

  get koInfo(): KoInfo {
    return this.ko;
  }

  clone(): FGoBoard {
    const copy = new FGoBoard(this.copyRows());
    // Sharing is enough here: this class replaces both as a whole and does not edit them.
    copy.taken = this.taken;
    copy.ko = this.ko;
    return copy;
  }

  /** The same position after a pass, which lifts a ko. */
  withoutKo(): FGoBoard {
    const copy = this.clone();
    copy.ko = NO_KO;
    return copy;
  }

  clear(): this {
    for (const row of this.signMap) row.fill(0);
    return this;
  }

  setCaptures(sign: number, value: number | ((old: number) => number)): this {
    const old = this.getCaptures(sign);
    if (old === undefined) return this;
    this.taken = { ...this.taken, [sign === 1 ? 'black' : 'white']: typeof value === 'number' ? value : value(old) };
    return this;
  }

  move(x: number, y: number, color: GoColor): FGoBoard {
    return this.makeMove(colorToSign(color), [x, y]);
  }

  /** The position after the move. Throws when an option forbids it. */
  makeMove(anySign: number, vertex: Vertex, options: MoveOptions = {}): FGoBoard {
    const next = this.clone();
    const sign = Math.sign(anySign);
    // A pass or a vertex off the board returns the copy with its ko still set; withoutKo is the
    // way to lift it.
    if (sign === 0 || !this.has(vertex)) return next;
    if (options.preventOverwrite && this.get(vertex) !== 0) throw new Error('Overwrite prevented');
    if (options.preventKo && this.isKo(sign, vertex)) throw new Error('Ko prevented');

    // The stone goes down before captures are looked for, since it takes the last liberty of the
    // chains around it.
    next.set(vertex, sign);
    const neighbors = this.getNeighbors(vertex);
    // Chains are taken one neighbour at a time, so a chain that touches the stone twice is already
    // gone at the second look and counts once.
    const removed = neighbors.flatMap((at) => (next.isDead(at, -sign) ? next.takeChain(at, sign) : []));
    const [first] = removed;
    const alone = neighbors.every((at) => next.get(at) !== sign);
    // A ko needs one stone taken by a lone stone whose single liberty is the point just emptied.
    // With the rows .XO. and XO.O and .XO., black at 2,1 takes 1,1, and white may not retake at
    // 1,1 with the next move.
    const isKo = first && removed.length === 1 && alone && next.getLiberties(vertex).length === 1;
    next.ko = isKo ? { sign: -sign, vertex: first } : NO_KO;

    // Tested after the captures, which may have opened a liberty. The throw leaves this board
    // untouched, as the work is on the copy.
    if (!first && !next.hasLiberties(vertex)) {
      if (options.preventSuicide) throw new Error('Suicide prevented');
      next.takeChain(vertex, -sign);
    }
    return next;
  }

  analyzeMove(sign: number, vertex: Vertex): MoveAnalysis {
    const pass = sign === 0 || !this.has(vertex);
    // The stone is set but nothing is removed, so a capturing move can look like a suicide here
    // and has to be excluded from that answer.
    const tried = this.clone().set(vertex, sign);
    const capturing = !pass && this.getNeighbors(vertex).some((at) => tried.isDead(at, -sign));
    return {
      pass,
      overwrite: !pass && this.get(vertex) !== 0,
      capturing,
      suicide: !pass && !capturing && !tried.hasLiberties(vertex),
      ko: this.isKo(sign, vertex),
    };
  }

  /** Left, right, up, down. */
  getNeighbors(vertex: Vertex): Vertex[] {
    if (!this.has(vertex)) return [];
    const [x, y] = vertex;
    const neighbors: Vertex[] = [];
    if (x > 0) neighbors.push([x - 1, y]);
    if (x < this.width - 1) neighbors.push([x + 1, y]);
    if (y > 0) neighbors.push([x, y - 1]);
    if (y < this.height - 1) neighbors.push([x, y + 1]);
    return neighbors;
  }

  /** Depth first. Vertices of `start` lead the result and are not walked again. */
  getConnectedComponent(
    vertex: Vertex,
    test: (vertex: Vertex) => boolean,
    start: readonly Vertex[] = [vertex],
  ): Vertex[] {
    if (!this.has(vertex)) return [];
    const found = [...start];
    // Arrays compare by identity, so visited vertices are kept as numbers.
    const seen = new Set(found.map((at) => this.keyOf(at)));
    const visit = (from: Vertex) => {
      for (const at of this.getNeighbors(from)) {
        if (seen.has(this.keyOf(at)) || !test(at)) continue;
        seen.add(this.keyOf(at));
        found.push(at);
        visit(at);
      }
    };
    visit(vertex);
    return found;
  }

  /**
   * On an empty vertex this gives the connected empty area, as its sign is 0.
   */
  getChain(vertex: Vertex): Vertex[] {
    const sign = this.get(vertex);
    return this.getConnectedComponent(vertex, (at) => this.get(at) === sign);
  }

  /** The stones of this colour that no stone of the other cuts off from the vertex. */
  getRelatedChains(vertex: Vertex): Vertex[] {
    const sign = this.get(vertex);
    if (!sign) return [];
    // Walks through empty points as well as own stones, so chains linked by open ground come out
    // together.
    return this.getConnectedComponent(vertex, (at) => this.get(at) !== -sign).filter((at) => this.get(at) === sign);
  }

  getLiberties(vertex: Vertex): Vertex[] {
    if (!this.get(vertex)) return [];
    const empty = this.getChain(vertex).flatMap((stone) => this.getNeighbors(stone).filter((at) => this.get(at) === 0));
    // Keyed by number, so a liberty shared by several stones is listed once.
    return [...new Map(empty.map((at) => [this.keyOf(at), at])).values()];
  }

  hasLiberties(vertex: Vertex): boolean {
    const sign = this.get(vertex);
    if (!sign) return false;
    const seen = new Set<number>();
    // Stops at the first liberty found, unlike getLiberties, which gathers the whole chain first.
    const breathes = (stone: Vertex): boolean => {
      const neighbors = this.getNeighbors(stone);
      if (neighbors.some((at) => this.get(at) === 0)) return true;
      seen.add(this.keyOf(stone));
      return neighbors.some((at) => this.get(at) === sign && !seen.has(this.keyOf(at)) && breathes(at));
    };
    return breathes(vertex);
  }

  isValid(): boolean {
    return this.vertices().every((at) => this.get(at) === 0 || this.hasLiberties(at));
  }

  isSquare(): boolean {
    return this.width === this.height;
  }

  isEmpty(): boolean {
    return this.signMap.every((row) => row.every((sign) => sign === 0));
  }

  getDistance([ax, ay]: Vertex, [bx, by]: Vertex): number {
    return Math.abs(ax - bx) + Math.abs(ay - by);
  }

  /** The vertices that differ, column by column; none for a board of another size. */
  diff(other: FGoBoard): Vertex[] | undefined {
    if (other.width !== this.width || other.height !== this.height) return undefined;
    return this.vertices().filter((at) => this.get(at) !== other.get(at));
  }

  boardToString(): string {
    return this.signMap.flat().map(signToColor).join('');
  }

  stringifyVertex(vertex: Vertex): string {
    // Rows count from the top but are written from the bottom: on 19 lines, 3,15 is D4.
    return this.has(vertex) ? `${COLUMNS.charAt(vertex[0])}${this.height - vertex[1]}` : '';
  }

  parseVertex(text: string): Vertex {
    const vertex: Vertex = [COLUMNS.indexOf(text.charAt(0).toUpperCase()), this.height - Number(text.slice(1))];
    return text.length >= 2 && this.has(vertex) ? vertex : NO_VERTEX;
  }

  getHandicapPlacement(count: number, { swapLastCorners = false } = {}): Vertex[] {
    if (Math.min(this.width, this.height) <= 6 || count < 2) return [];
    const across = starLines(this.width);
    const down = starLines(this.height);
    const stones: Vertex[] = [
      [across.near, down.far],
      [across.far, down.near],
    ];
    stones.push([across.far, down.far]);
    // This corner goes fourth by default; swapLastCorners puts it third.
    stones.splice(swapLastCorners ? 2 : 3, 0, [across.near, down.near]);
    if (down.hasMiddle) stones.push([across.near, down.middle], [across.far, down.middle]);
    if (across.hasMiddle) stones.push([across.middle, down.near], [across.middle, down.far]);
    if (across.hasMiddle && down.hasMiddle) {
      // An odd count ends in the centre, which keeps the placement symmetric.
      stones.splice(count === 5 || count === 7 ? count - 1 : stones.length, 0, [across.middle, down.middle]);
    }
    return stones.slice(0, count);
  }

  private isKo(sign: number, [x, y]: Vertex): boolean {
    return this.ko.sign === sign && this.ko.vertex[0] === x && this.ko.vertex[1] === y;
  }

  private isDead(vertex: Vertex, sign: number): boolean {
    return this.get(vertex) === sign && !this.hasLiberties(vertex);
  }

  private takeChain(vertex: Vertex, taker: number): Vertex[] {
    // Gathered in full before the first stone is cleared, because the walk follows the sign on the
    // board.
    const chain = this.getChain(vertex);
    for (const stone of chain) this.set(stone, 0);
    this.setCaptures(taker, (old) => old + chain.length);
    return chain;
  }

  private keyOf([x, y]: Vertex): number {
    return y * this.width + x;
  }

  private vertices(): Vertex[] {
    const { width, height } = this;
    // With height 3, an i of 4 gives column 1, row 1: the row runs fastest.
    return Array.from({ length: width * height }, (_, i) => [Math.floor(i / height), i % height]);
  }
}

/**
 * Side 19 gives 3, 15 and middle 9; side 9 gives 2, 6 and 4. An even side has a fractional middle,
 * so hasMiddle has to be checked before it is used.
 */
function starLines(side: number) {
  const near = side >= 13 ? 3 : 2;
  return { near, far: side - near - 1, middle: (side - 1) / 2, hasMiddle: side % 2 === 1 && side !== 7 };
}
