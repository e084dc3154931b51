import { observable } from '#engine/observable.ts';
import { continues, type GameLine, lineUpTo } from '../model/line.ts';

/** A game is one line; one relayed from an electronic board is several, each with a start position of its own. */
export type Segments = readonly [GameLine, ...GameLine[]];

/** A cursor over a game that may still be growing. On the last move it follows the game; stepped back, it stays. */
export class Review {
  @observable reviewEnable = false;
  @observable private held: { step: number; first: GameLine } | undefined = undefined;

  constructor(private readonly segments: () => Segments) {}

  get maxStep(): number {
    return this.segments().reduce((sum, { moves }) => sum + moves.length, 0);
  }

  get curStep(): number {
    const { held, maxStep } = this;
    return held && continues(this.segments()[0], held.first) ? Math.min(held.step, maxStep) : maxStep;
  }

  /** The moves up to the cursor, for a board to draw. Its `text` is still that of the whole record. */
  get line(): GameLine {
    const { line, step } = this.place;
    return lineUpTo(line, step);
  }

  /** The whole segment in which the cursor stands, and how many of its moves are shown. */
  get place(): { line: GameLine; step: number } {
    const segments = this.segments();
    let count = this.curStep;
    for (const line of segments) {
      if (count <= line.moves.length) return { line, step: count };
      count -= line.moves.length;
    }
    return { line: segments[0], step: 0 };
  }

  startReview(): void {
    this.held = undefined;
    this.reviewEnable = true;
  }

  clear(): void {
    this.held = undefined;
    this.reviewEnable = false;
  }

  /** Why the cursor cannot go to that step. */
  checkStep(step: number): string | undefined {
    if (step > this.maxStep) return '已经是最后一手了';
    return step < 0 ? '没有上一手了' : undefined;
  }

  /** Goes back to the step that it showed of `earlier`, even the last, now that another record has taken its place. */
  keepStepOf(earlier: GameLine): void {
    this.transStep(this.held?.step ?? earlier.moves.length);
  }

  transStep(step: number): void {
    this.held = step < this.maxStep ? { step: Math.max(0, step), first: this.segments()[0] } : undefined;
  }
}
