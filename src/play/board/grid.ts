import type { Point } from '#engine/stage.ts';

export const samePoint = (a: Point | undefined, b: Point) => a?.x === b.x && a.y === b.y;

export const xyKey = (x: number, y: number) => JSON.stringify({ x, y });

/**
 * Evenly spaced points in a board's own drawing units; x counts columns from the left, y rows from the top.
 * On a chequered board the points are the centres of the squares.
 */
export class Grid {
  readonly width: number;
  readonly height: number;
  /** Column by column. */
  readonly points: readonly Point[];

  /** The margins run from the board's edge to its outermost points. */
  constructor(
    readonly columns: number,
    readonly rows: number,
    readonly cell: number,
    readonly marginX: number,
    readonly marginY = marginX,
  ) {
    this.width = (columns - 1) * cell + 2 * marginX;
    this.height = (rows - 1) * cell + 2 * marginY;
    this.points = Array.from({ length: columns * rows }, (_, i) => ({ x: Math.floor(i / rows), y: i % rows }));
  }

  contains({ x, y }: Point): boolean {
    return x >= 0 && x < this.columns && y >= 0 && y < this.rows;
  }

  coordToLocal({ x, y }: Point): Point {
    return { x: this.marginX + x * this.cell, y: this.marginY + y * this.cell };
  }

  /** The nearest point; past the right or bottom edge it lies off the grid. */
  localToCoord({ x, y }: Point): Point {
    const index = (offset: number) => Math.round(Math.max(0, offset) / this.cell);
    return { x: index(x - this.marginX), y: index(y - this.marginY) };
  }

  /** The nearest point on the grid, unless it is farther than `range` on either axis. */
  nearest(local: Point, range = Number.POSITIVE_INFINITY): Point | undefined {
    const { x, y } = this.localToCoord(local);
    const point = { x: Math.min(x, this.columns - 1), y: Math.min(y, this.rows - 1) };
    const centre = this.coordToLocal(point);
    return Math.abs(centre.x - local.x) <= range && Math.abs(centre.y - local.y) <= range ? point : undefined;
  }

  /** The same point seen from the other side of the table. */
  turned({ x, y }: Point): Point {
    return { x: this.columns - 1 - x, y: this.rows - 1 - y };
  }

  /** SVG path data of straight lines between points. */
  path(...lines: (readonly [from: Point, to: Point])[]): string {
    return lines
      .map((line) => line.map((point) => this.coordToLocal(point)))
      .map((ends) => `M${ends.map(({ x, y }) => `${x} ${y}`).join('L')}`)
      .join('');
  }

  row(y: number): [Point, Point] {
    return [
      { x: 0, y },
      { x: this.columns - 1, y },
    ];
  }

  column(x: number, from = 0, to = this.rows - 1): [Point, Point] {
    return [
      { x, y: from },
      { x, y: to },
    ];
  }
}
