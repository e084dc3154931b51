/*
 * Keeps the state of a lined board and draws it. `ChessboardBase` holds the grid, the marked
 * points and the cross-hair, the last two as line numbers, and `Chessboard` turns them into paths
 * and circles through the grid. Touches go the other way: the surface hands them to the board,
 * which converts a local position into a point for the subclass.
 */
import type { ComponentChildren } from 'preact';
import type { BoardSkin } from '#core/skins.ts';
import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { Grid, samePoint, xyKey } from './grid.ts';
import { translate } from './piece-layer.tsx';
import { BoardSurface, type BoardTouches } from './surface.tsx';

/** The share of the board's width that its lines span. */
const PERCENTAGES = 0.85;

/** A board of crossing lines, as in go and gobang. A game derives from it and overrides the touch hooks. */
export class ChessboardBase implements BoardTouches {
  @observable grid: Grid;
  @observable stars: readonly Point[] = [];
  /** Where the cross-hair meets. */
  @observable assist: Point | undefined;

  constructor(
    lineCnt: number,
    rowCnt: number,
    private readonly width: number,
  ) {
    this.grid = this.gridOf(lineCnt, rowCnt);
  }

  /**
   * Marks and cross-hair are line numbers, which would land elsewhere on the new grid, so they are
   * dropped with the old one.
   */
  resize(lineCnt: number, rowCnt: number): void {
    this.grid = this.gridOf(lineCnt, rowCnt);
    this.clearBoard();
  }

  clearBoard(): void {
    this.hideAssist();
    this.clearStars();
  }

  drawAssistAtPos(x: number, y: number): void {
    this.assist = { x, y };
  }

  hideAssist(): void {
    this.assist = undefined;
  }

  /**
   * A point already marked is skipped: the circles are keyed by their coordinates, and keys must
   * not repeat.
   */
  drawPointAtXy(x: number, y: number): void {
    if (!this.stars.some((star) => samePoint(star, { x, y }))) this.stars = [...this.stars, { x, y }];
  }

  clearStars(): void {
    this.stars = [];
  }

  onTouch(local: Point): void {
    const point = this.grid.localToCoord(local);
    if (this.grid.contains(point)) this.onTouchClick?.(point);
  }

  protected onTouchClick?(point: Point): void;

  /**
   * With a width of 400 the lines span 340, so 11 rows lie 34 apart and a margin of 30 is left.
   * `rowCnt` alone sets the spacing and must be at least 2, as 1 would divide by zero.
   */
  private gridOf(lineCnt: number, rowCnt: number): Grid {
    const span = this.width * PERCENTAGES;
    return new Grid(rowCnt, lineCnt, span / (rowCnt - 1), (this.width - span) / 2);
  }
}

interface ChessboardProps {
  board: ChessboardBase;
  skin: BoardSkin;
  label: string;
  /** The stones. */
  children?: ComponentChildren;
}

const nameOf = ({ x, y }: Point) => `${x},${y}`;

export function Chessboard({ board, skin, label, children }: ChessboardProps) {
  const { grid, assist } = board;
  const rows = Array.from({ length: grid.rows }, (_, y) => grid.row(y));
  const columns = Array.from({ length: grid.columns }, (_, x) => grid.column(x));
  // The four outermost lines are drawn a second time at double width, which frames the board.
  const box = [grid.row(0), grid.row(grid.rows - 1), grid.column(0), grid.column(grid.columns - 1)];
  const lines = (
    <>
      <g stroke={skin.line} stroke-linecap="square">
        <path d={grid.path(...rows, ...columns)} stroke-width="1.6" />
        <path d={grid.path(...box)} stroke-width="3.2" />
      </g>
      {board.stars.map((star) => (
        <circle key={xyKey(star.x, star.y)} r="6" fill={skin.line} transform={translate(grid.coordToLocal(star))} />
      ))}
    </>
  );
  return (
    <BoardSurface grid={grid} skin={skin} label={label} touches={board} pointName={nameOf} ground={lines}>
      {assist && <path d={grid.path(grid.row(assist.y), grid.column(assist.x))} stroke="#ffffffbb" stroke-width="3" />}
      {children}
    </BoardSurface>
  );
}
