import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { Ease, Tween } from '#engine/tween.ts';

const SLIDE_MS = 200;

let made = 0;

/** A piece on a board. It owns its new point from the start of a slide; only its picture lags behind. */
export class UIPieceBase<Kind> {
  readonly id = ++made;
  @observable kind: Kind;
  @observable point: Point;
  /** Where it is drawn: between two points while it slides. */
  @observable drawnAt: Point;
  @observable isAnim = false;
  /** What it is about to land on stays in sight until it arrives. */
  @observable prey: UIPieceBase<Kind> | undefined;
  private slide: Tween | undefined;

  constructor(kind: Kind, point: Point) {
    this.kind = kind;
    this.point = point;
    this.drawnAt = point;
  }

  place(point: Point): void {
    this.point = point;
    this.forceOverAnim();
  }

  slideTo(point: Point, onEnd: () => void, prey?: UIPieceBase<Kind>): void {
    const from = this.drawnAt;
    this.slide?.cancel();
    this.point = point;
    this.prey = prey;
    this.isAnim = true;
    this.slide = new Tween({
      duration: SLIDE_MS,
      ease: Ease.sineInOut,
      onUpdate: (t) => {
        this.drawnAt = { x: from.x + (point.x - from.x) * t, y: from.y + (point.y - from.y) * t };
      },
      onComplete: () => {
        this.forceOverAnim();
        onEnd();
      },
    });
  }

  /** Sets the piece down on its point without reporting the slide's end. */
  forceOverAnim(): void {
    this.slide?.cancel();
    this.slide = undefined;
    this.isAnim = false;
    this.prey = undefined;
    this.drawnAt = this.point;
  }
}
