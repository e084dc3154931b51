import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { tellFailure } from '#net/http/failure.ts';
import type { HttpResult } from '#net/http/result.ts';
import type { PullEnd } from '#ui/widgets/pull-panel.tsx';
import type { DMatch } from '../records.ts';

export interface FeedSource {
  request(older: number | undefined): Promise<HttpResult<DMatch[]>>;
  /** What `older` is: the number of entries held, or the `num` of the last. */
  cursor: 'count' | 'num';
  /** After a pull, further pulls are ignored for so many milliseconds. */
  pause: number;
  /** Only pulls at the same end are ignored, and a next page that brings entries ends the pause. */
  eager?: boolean;
  /** An empty first page leaves the entries that are held. */
  keeps?: boolean;
  /** A failure shows no toast. */
  silent?: boolean;
}

/** A list of competitions that is pulled down for its first page and up for the next. */
export class MatchFeed {
  @observable entries: readonly DMatch[] = [];
  @observable state: 'loading' | 'more' | 'ended' | 'failed' = 'loading';
  /** The end that was pulled, during the pause. */
  private inRefresh: PullEnd | undefined;
  /** The running load. An answer that finds another here is stale. */
  private ticket: object | undefined;
  private wantedNext = false;

  constructor(
    private readonly owner: Owner,
    private readonly source: FeedSource,
  ) {}

  clear(): void {
    this.entries = [];
    this.state = 'loading';
    this.ticket = undefined;
    this.inRefresh = undefined;
  }

  /** For another series, group or search word. */
  restart(): void {
    this.clear();
    void this.load();
  }

  pull(end: PullEnd): void {
    const isPaused = this.source.eager ? this.inRefresh === end : this.inRefresh;
    if (isPaused || this.state === 'loading') return;
    this.inRefresh = end;
    this.owner.after(this.source.pause, this.endPause);
    void this.load(end === 'older');
  }

  retry(): Promise<void> {
    return this.load(this.wantedNext);
  }

  async load(next = false): Promise<void> {
    const { request, cursor, eager, keeps, silent } = this.source;
    const held = cursor === 'count' ? this.entries.length : this.entries.at(-1)?.num;
    const older = next ? held : undefined;
    const ticket = {};
    this.ticket = ticket;
    this.wantedNext = next;
    this.state = 'loading';
    const reply = await this.owner.own(request(older));
    if (this.ticket !== ticket) return;
    if (!reply.ok) {
      this.state = 'failed';
      return silent ? undefined : tellFailure(reply);
    }
    const page = reply.data;
    this.state = page.length > 0 ? 'more' : 'ended';
    if (page.length > 0 || !keeps) this.entries = older ? [...this.entries, ...page] : page;
    if (page.length > 0 && next && eager) this.endPause();
  }

  relabel(code: string, statusText: string): void {
    const entry = this.entries.find(({ competitionCode }) => competitionCode === code);
    if (!entry) return;
    entry.statusText = statusText;
    this.entries = [...this.entries];
  }

  private readonly endPause = () => {
    this.inRefresh = undefined;
  };
}
