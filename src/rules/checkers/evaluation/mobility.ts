import { AHEAD2, FL, FR, type SideView, VIEW_CELLS, VIEW_SIZE } from './view.ts';

/** How freely one side's men can step. */
export class Mobility {
  /** Steps that lose no man for nothing. */
  safe = 0;
  /** Steps that offer an exchange. */
  active = 0;
  /** Men without a safe step, and the squares shut in behind them. */
  blocked = 0;
  private readonly marks = new Uint8Array(VIEW_SIZE);

  constructor(private readonly view: SideView) {}

  measure(): void {
    const { view, marks } = this;
    this.safe = 0;
    this.active = 0;
    this.blocked = 0;
    for (let i = 0; i < VIEW_CELLS.length; i++) {
      const s = VIEW_CELLS[i] ?? 0;
      let stuck = false;
      if (view.own(s)) {
        const steps = Number(this.isSafe(s, FL, FR)) + Number(this.isSafe(s, FR, FL));
        this.safe += steps;
        stuck = steps === 0 && (this.isContested(s + FL) || this.isContested(s + FR));
      }
      const mark = Number(stuck || (marks[s + FL] === 1 && marks[s + FR] === 1));
      marks[s] = mark;
      this.blocked += mark;
    }
  }

  private isContested(cell: number): boolean {
    return this.view.empty(cell) || this.view.enemy(cell);
  }

  /** Judges the step to `s + near`, and counts it as active when it starts a sound exchange. */
  private isSafe(s: number, near: number, far: number): boolean {
    const { view } = this;
    if (!view.empty(s + near)) return false;
    const beside = s + near - far;
    const ahead = s + AHEAD2;

    const fromFront = view.enemy(s + 2 * near);
    if (fromFront && !this.canRetake(s, -near, far)) return false;
    const fromAhead = view.enemy(ahead) && view.empty(beside);
    if (fromAhead && !this.canRetake(beside, -far, near)) return false;
    const fromBeside = view.enemy(beside) && view.empty(ahead);
    if (fromBeside && (!view.own(s + far) || view.empty(s + far - near) || !view.empty(ahead + near))) return false;

    if (fromFront || fromAhead || fromBeside) this.active++;
    // Leaving `s` may let the man on the other flank be taken.
    return !(view.own(s + far) && view.enemy(s + 2 * far) && view.empty(s + 2 * near));
  }

  /** Whether a taker that lands on `cell` along `onward` must stop there and can be taken back. */
  private canRetake(cell: number, onward: number, across: number): boolean {
    const { view } = this;
    if (this.canJump(cell, onward) || this.canJump(cell, across) || this.canJump(cell, -across)) return false;
    return (
      view.own(cell + onward) ||
      (view.own(cell + across) && view.empty(cell - across)) ||
      (view.own(cell - across) && view.empty(cell + across))
    );
  }

  private canJump(cell: number, step: number): boolean {
    return this.view.own(cell + step) && this.view.empty(cell + 2 * step);
  }
}
