import { batch, computed } from '@preact/signals';
import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { StoneColor, type StonePoint } from '#rules/stones/model.ts';
import { Grid, samePoint } from '../board/grid.ts';
import type { BoardTouches } from '../board/surface.tsx';
import type { GameLine } from '../model/line.ts';
import type { Stone, StonePosition } from './position.ts';

const SIDE = 750;
/** Between the outermost stones and the edge; the coordinates stand here. */
export const BORDER = 30;

/** Answers whether the move was taken. Telling the player why not is the owner's matter. */
export type PlayCall = (x: number, y: number, color: StoneColor) => boolean | Promise<boolean>;

/** A board on which a stone is aimed with a tap, nudged, and played on confirmation. It knows no rules. */
export abstract class StoneTable implements BoardTouches {
  @observable position: StonePosition;
  @observable canPlay = false;
  @observable playColor = StoneColor.EMPTY;
  /** The cursor. A screen's `ConfirmPad` shows until it is confirmed. */
  @observable selectPos: StonePoint | undefined = undefined;
  /** The cursor has been confirmed. A refused one stays, without the pad, until the next touch. */
  @observable choiced = false;
  /** A confirmed stone, shown until the next position. */
  @observable pending: Stone | undefined = undefined;
  /** Off, a tap plays at once. */
  needConfirm = true;
  playCall: PlayCall | undefined;
  private tapTaker: ((x: number, y: number) => void) | undefined;
  private pressed = false;
  private readonly size = computed(() => this.position.size);
  private readonly layout = computed(() => {
    const size = this.size.value;
    const cell = (SIDE - 2 * BORDER) / size;
    return new Grid(size, size, cell, BORDER + cell / 2);
  });

  constructor(size: number) {
    this.position = { size, stones: [] };
  }

  abstract showLine(line: GameLine): void;

  get grid(): Grid {
    return this.layout.value;
  }

  get lineCnt(): number {
    return this.size.value;
  }

  stoneAt(point: StonePoint): Stone | undefined {
    return this.position.stones.find((stone) => samePoint(stone, point));
  }

  getPiecesNumFromColor(): { black: number; white: number } {
    const { stones } = this.position;
    const black = stones.filter(({ color }) => color === StoneColor.BLACK).length;
    return { black, white: stones.length - black };
  }

  startPlay(color: StoneColor): void {
    batch(() => {
      this.playColor = color;
      this.canPlay = true;
    });
  }

  awaitPlay(): void {
    batch(() => {
      this.playColor = StoneColor.EMPTY;
      this.canPlay = false;
      this.hideChoice();
    });
  }

  /** Every tap goes straight to `taker`, whoever's turn it is, until the returned function gives the taps back. */
  takeTaps(taker: (x: number, y: number) => void): () => void {
    this.hideChoice();
    this.tapTaker = taker;
    return () => {
      if (this.tapTaker === taker) this.tapTaker = undefined;
    };
  }

  moveChoicePos(dx: number, dy: number): void {
    const to = this.selectPos && { x: this.selectPos.x + dx, y: this.selectPos.y + dy };
    if (to && this.grid.contains(to)) this.selectPos = to;
  }

  hideChoice(): void {
    batch(() => {
      this.selectPos = undefined;
      this.choiced = false;
    });
  }

  /** For a move that the server refused. */
  hideOnePiece(): void {
    this.pending = undefined;
  }

  confirmChoicePos(): void {
    const { canPlay, selectPos, playColor } = this;
    if (!canPlay || !selectPos) return;
    this.choiced = true;
    void this.play({ ...selectPos, color: playColor });
  }

  onTouchDown(local: Point): void {
    this.pressed = true;
    this.onTouchMove(local);
  }

  /** The cursor follows a finger that is down, so a point hidden under it can still be aimed at. */
  onTouchMove(local: Point): void {
    const point = this.pointAt(local);
    if (this.pressed && !this.tapTaker && point) this.choose(point);
  }

  onTouchOut(_local: Point, pressed: boolean): void {
    this.pressed = false;
    if (pressed) this.hideChoice();
  }

  onTouch(local: Point): void {
    this.pressed = false;
    const point = this.pointAt(local);
    if (!point) {
      this.hideChoice();
    } else if (this.tapTaker) {
      this.tapTaker(point.x, point.y);
    } else {
      this.choose(point);
      if (!this.needConfirm) this.confirmChoicePos();
    }
  }

  protected show(position: StonePosition): void {
    batch(() => {
      if (position.size !== this.lineCnt) this.hideChoice();
      this.position = position;
      this.pending = undefined;
    });
  }

  /** What confirming does. Without an owner the stone simply stays. */
  protected async play(stone: Stone): Promise<void> {
    this.hideChoice();
    if (!this.playCall) {
      const others = this.position.stones.filter((other) => !samePoint(other, stone));
      return this.show({ ...this.position, stones: [...others, stone] });
    }
    this.pending = stone;
    const taken = await this.playCall(stone.x, stone.y, stone.color);
    if (!taken && this.pending === stone) this.hideOnePiece();
  }

  private pointAt(local: Point): StonePoint | undefined {
    return this.grid.nearest(local, this.grid.marginX);
  }

  private choose(point: StonePoint): void {
    if (!this.canPlay) return;
    this.choiced = false;
    if (samePoint(this.selectPos, point)) return;
    this.hideOnePiece();
    this.selectPos = point;
  }
}
