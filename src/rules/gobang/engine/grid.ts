import { GOBANG_SIZE, type GobangPoint } from '../model.ts';

/** The engine knows roles, not colours. */
export enum R {
  empty = 0,
  com = 1,
  hum = 2,
}

export const reverse = (role: R): R => (role === R.com ? R.hum : R.com);

export const POINTS = GOBANG_SIZE * GOBANG_SIZE;
/** What a point off the board holds. */
export const BORDER = -6;
const WIN = 5;

/** The four lines: along y, along x, the diagonal and the anti-diagonal. */
const DX = Int8Array.of(0, 1, 1, 1);
const DY = Int8Array.of(1, 0, 1, -1);

/** -1 off the board. */
export function getIndex(x: number, y: number): number {
  return x >= 0 && x < GOBANG_SIZE && y >= 0 && y < GOBANG_SIZE ? GOBANG_SIZE * x + y : -1;
}

export const indexGetX = (index: number): number => (index / GOBANG_SIZE) | 0;
export const indexGetY = (index: number): number => index % GOBANG_SIZE;

const REACH = 7;
const LINE = 16;
const ALONG = Int16Array.from({ length: POINTS * 4 * LINE }, (_, i) => {
  const offset = (i % LINE) - REACH;
  const direction = Math.floor(i / LINE) % 4;
  const index = Math.floor(i / (4 * LINE));
  return getIndex(indexGetX(index) + offset * (DX[direction] ?? 0), indexGetY(index) + offset * (DY[direction] ?? 0));
});

/** The point up to seven steps along a line; -1 off the board. */
export function along(index: number, direction: number, offset: number): number {
  return ALONG[(index * 4 + direction) * LINE + REACH + offset] ?? -1;
}

/** The roles on the board, by index. */
export class Grid {
  readonly cells = new Int8Array(POINTS);
  /** Stones placed. The foul test's trial stones, written straight into `cells`, do not count. */
  count = 0;

  at(index: number): number {
    return index < 0 ? BORDER : (this.cells[index] ?? BORDER);
  }

  place(index: number, role: R): void {
    this.cells[index] = role;
    this.count++;
  }

  lift(index: number): void {
    this.cells[index] = R.empty;
    this.count--;
  }

  /** The number, 1 to 4, of the first line through the point with five or more of the role; else 0. */
  isFive(index: number, role: R): number {
    for (let direction = 0; direction < 4; direction++) {
      if (1 + this.run(index, direction, 1, role) + this.run(index, direction, -1, role) >= WIN) return direction + 1;
    }
    return 0;
  }

  getResult(): GobangPoint[] | undefined {
    for (const [index, role] of this.cells.entries()) {
      const line = role === R.empty ? 0 : this.isFive(index, role);
      if (line === 0) continue;
      const five = Array.from({ length: WIN }, (_, offset) => along(index, line - 1, offset));
      return five.map((at) => ({ x: indexGetX(at), y: indexGetY(at) }));
    }
    return undefined;
  }

  toString(): string {
    const line = (x: number) => this.cells.subarray(x * GOBANG_SIZE, (x + 1) * GOBANG_SIZE).join(',');
    return Array.from({ length: GOBANG_SIZE }, (_, x) => line(x)).join('\n');
  }

  private run(index: number, direction: number, sense: number, role: R): number {
    let length = 0;
    while (length < WIN && this.at(along(index, direction, sense * (length + 1))) === role) length++;
    return length;
  }
}
