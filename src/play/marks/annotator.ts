import { canvasArrows } from '#core/util/arrow.ts';
import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import type { Grid } from '../board/grid.ts';
import type { SelectHandler } from '../board/piece-board.ts';
import type { BoardTouches } from '../board/surface.tsx';
import { type Arrow, type MarkProp, MarkType } from './model.ts';
import { teachMark } from './teach-mark.ts';

export enum TouchType {
  MOVE = 0,
  LIVE_MOVE = 1,
  MARK = 2,
}

interface AnnotatedBoard {
  readonly grid: Grid;
  readonly canTouch: boolean;
  readonly onSelectCallBack: SelectHandler<Point> | undefined;
  onTouch(local: Point): void;
  unSelectPiece(): void;
}

/** What differs between the games. */
interface MarkWays {
  /** How the game names the point at a place of the board, and back. */
  fromShown(shown: Point): Point;
  toShown(point: Point): Point;
  /** How far from a point a tap still means it, on either axis. */
  readonly range: number;
  /** Only a board that takes moves is marked. */
  readonly needsCanTouch: boolean;
}

/** For an arrow, x and y are its end in drawing units; else a point. */
export interface Mark extends Partial<Arrow> {
  readonly x: number;
  readonly y: number;
  readonly type: MarkType;
  readonly markName?: string | null;
}

const NOT_DRAWN = [MarkType.MOVE, MarkType.ERASER, MarkType.ERROR_PIECE, MarkType.CHESS_DELETE];

export const arrowCorners = ({ fromX, fromY, x, y }: Arrow) => canvasArrows(fromX, fromY, x, y);

const floored = ({ x, y }: Point) => ({ x: Math.floor(x), y: Math.floor(y) });

/** Stands between a board and its touches, and turns them into marks and arrows when asked to. */
export class Annotator implements BoardTouches {
  touchType = TouchType.MOVE;
  isArrow = false;
  /** Stays until it is recorded with `showMark` or dropped. */
  @observable selectArrow: Arrow | undefined;
  @observable arrowList: readonly Arrow[] = [];
  private drawing = false;

  constructor(
    private readonly board: AnnotatedBoard,
    readonly ways: MarkWays,
  ) {}

  onTouchDown(local: Point): void {
    if (!this.isArrow) return;
    const { x, y } = floored(local);
    this.selectArrow = { fromX: x, fromY: y, x, y };
    this.drawing = true;
  }

  onTouchMove({ x, y }: Point): void {
    if (this.drawing && this.selectArrow) this.selectArrow = { ...this.selectArrow, x, y };
  }

  onTouchOut(local: Point): void {
    this.finishArrow(local);
  }

  onTouch(local: Point): void {
    this.finishArrow(local);
    const { board, ways } = this;
    const marking = this.touchType === TouchType.MARK;
    if (this.touchType === TouchType.MOVE) board.onTouch(local);
    else if ((board.canTouch || !ways.needsCanTouch) && !(marking && this.isArrow)) {
      board.unSelectPiece();
      const point = board.grid.nearest(local, ways.range);
      if (point) this.report(ways.fromShown(point), marking ? local : null);
    }
  }

  showMark({ x, y, type, markName, fromX = x, fromY = y }: Mark): void {
    if (type === MarkType.ARROW) {
      this.clearSelectArrow();
      this.arrowList = [...this.arrowList, { fromX, fromY, x, y }];
    } else if (!NOT_DRAWN.includes(type)) {
      const named = type === MarkType.NUMBER || type === MarkType.LETTER;
      teachMark.place({ x, y, type, markName: named ? (markName ?? '') : null });
    }
  }

  /** Tags first, then arrows. */
  getMarkList(step: number): MarkProp[] {
    return [
      ...[...teachMark.teachTagPool].map(([cmd, { markName, type }]) => ({ markName, type, cmd })),
      ...this.arrowList.map((arrow) => ({ markName: null, type: MarkType.ARROW, cmd: JSON.stringify(arrow) })),
    ].map((mark, index) => ({ ...mark, step, count: index + 1 }));
  }

  clearMarks(): void {
    teachMark.clearMarks();
    this.arrowList = [];
  }

  clearSelectArrow(): void {
    this.selectArrow = undefined;
  }

  /** The description of the first arrow whose bounding box holds the position. */
  checkArrowTouch(x: number, y: number): string | null {
    const hit = this.arrowList.find((arrow) =>
      [x, y].every((value, axis) => {
        const along = arrowCorners(arrow).filter((_, index) => index % 2 === axis);
        return value >= Math.min(...along) && value <= Math.max(...along);
      }),
    );
    return hit ? JSON.stringify(hit) : null;
  }

  private finishArrow(local: Point): void {
    const end = floored(local);
    this.onTouchMove(end);
    const arrow = this.drawing && this.selectArrow;
    this.drawing = false;
    if (arrow) this.report(end, { x: arrow.fromX, y: arrow.fromY });
  }

  /** A point, in mark mode with the tap's exact position; or a finished arrow's end and start. */
  private report(point: Point, position: Point | null): void {
    this.board.onSelectCallBack?.(point, false, false, position);
  }
}
