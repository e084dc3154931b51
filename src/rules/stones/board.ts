import { type BoardPoints, colorToSign, StoneColor, signToColor } from './model.ts';

export type Vertex = readonly [x: number, y: number];

/** Rows from the top; 1 is a black stone, -1 a white one. */
export type SignMap = number[][];

export function emptySignMap(width: number, height = width): SignMap {
  return Array.from({ length: height }, () => new Array<number>(width).fill(0));
}

/** A position as a value: playing gives a new board. What a stone does is the game's own matter. */
export abstract class StoneBoard {
  readonly width: number;
  readonly height: number;
  protected taken = { black: 0, white: 0 };

  constructor(readonly signMap: SignMap = []) {
    this.height = signMap.length;
    this.width = signMap[0]?.length ?? 0;
    if (signMap.some((row) => row.length !== this.width)) throw new Error('signMap is not well-formed');
  }

  abstract clone(): StoneBoard;
  abstract makeMove(sign: number, vertex: Vertex): StoneBoard;
  abstract move(x: number, y: number, color: StoneColor): StoneBoard;

  /** How many stones each side has taken. */
  get captures(): { readonly black: number; readonly white: number } {
    return this.taken;
  }

  colorCapture(color: StoneColor): number {
    return this.getCaptures(colorToSign(color)) ?? 0;
  }

  otherCapture(color: StoneColor): number {
    return this.getCaptures(-colorToSign(color)) ?? 0;
  }

  getCaptures(sign: number): number | undefined {
    if (sign === 1) return this.taken.black;
    return sign === -1 ? this.taken.white : undefined;
  }

  get([x, y]: Vertex): number | undefined {
    return this.signMap[y]?.[x];
  }

  has(vertex: Vertex): boolean {
    return this.get(vertex) !== undefined;
  }

  /** Changes this board in place: only for a copy that nobody else holds. */
  set(vertex: Vertex, sign: number): this {
    const row = this.signMap[vertex[1]];
    if (row && this.has(vertex)) row[vertex[0]] = sign;
    return this;
  }

  /** Refuses occupied points and suicides. A ko is left to the referee. */
  canMove(x: number, y: number, color: StoneColor): boolean {
    if (color === StoneColor.EMPTY || this.get([x, y]) !== 0) return false;
    return this.move(x, y, color).otherCapture(color) === this.otherCapture(color);
  }

  isSameBoard(other: StoneBoard): boolean {
    return this.signMap.every((row, y) => row.every((sign, x) => other.signMap[y]?.[x] === sign));
  }

  getBoard(): BoardPoints {
    return {
      points: this.signMap.flatMap((row, y) => row.map((sign, x) => ({ pt: { x, y }, color: signToColor(sign) }))),
    };
  }

  protected copyRows(): SignMap {
    return this.signMap.map((row) => row.slice());
  }
}
