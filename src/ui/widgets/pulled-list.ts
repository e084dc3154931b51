import { appTime } from '#core/time/timer.ts';
import type { Owner } from '#engine/owner.ts';
import { AdaptionList, type ListSource } from './adaption-list.ts';
import type { PullEnd } from './pull-panel.tsx';

export interface PulledSource<Row, Data> extends ListSource<Row, Data> {
  /** One drag reports many times, so after a pull others are ignored for so many milliseconds. */
  pauseMs: number;
  /** Only pulls at the same end are ignored, and a next page that brings rows ends the pause. */
  eager?: boolean;
}

/**
 * A list in a `PullPanel`: a pull at its top renews it, and one at its end asks on from the rows it has, even if the last
 * seemed to have come.
 */
export class PulledList<Row, Data = unknown> extends AdaptionList<Row, Data> {
  private pulled: PullEnd | undefined;
  private pausedUntil = 0;

  constructor(
    owner: Owner,
    private readonly terms: PulledSource<Row, Data>,
  ) {
    super(owner, terms);
  }

  pull(end: PullEnd): void {
    if (this.loading || this.isPaused(end)) return;
    this.pulled = end;
    this.pausedUntil = appTime() + this.terms.pauseMs;
    if (end === 'newest') this.renew();
    else this.askAgain();
  }

  private isPaused(end: PullEnd): boolean {
    if (appTime() >= this.pausedUntil) return false;
    const hasGrown = end === 'older' && this.next === 'more' && !this.failure;
    return !this.terms.eager || (this.pulled === end && !hasGrown);
  }
}
