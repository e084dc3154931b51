import { batch } from '@preact/signals';
import { createRef } from 'preact';
import { appTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { uicenter } from '../uicenter.ts';

/** Any HTTP reply fits whose failure has not been told: the list does that. */
export type PageReply<Data> = { ok: true; data: Data } | { ok: false; msg: string; told?: never };

/**
 * What a pull or a scroll near the end asks for after a page: `more` the next one. `rest` the next one, but only by a pull.
 * `again` the same one, and only by a pull, as more may have come: its new rows then take the place of the old. `end` nothing.
 */
export type Next = 'more' | 'rest' | 'again' | 'end';

export interface LoadedPage<Row, Data> {
  data: Data;
  rows: readonly Row[];
  /** How many rows the list has now, and how many of them are new. */
  total: number;
  added: number;
}

type Answer = (page: LoadedPage<unknown, unknown>) => Next;

/** For a list that comes whole. */
export const whole: Answer = () => 'end';

export const untilEmpty: Answer = ({ rows, total }) => {
  if (rows.length > 0) return 'more';
  return total > 0 ? 'end' : 'rest';
};

export const untilShort =
  (size: number): Answer =>
  ({ rows }) =>
    rows.length < size ? 'end' : 'more';

/** A short page need not be the last, but only an empty one ends the list. */
export const restingWhenShort =
  (size: number): Answer =>
  (page) =>
    page.rows.length > 0 && page.rows.length < size ? 'rest' : untilEmpty(page);

/** A short page need not be the last, and after an empty one more may have come. */
export const neverEnding =
  (size: number): Answer =>
  ({ rows }) => {
    if (rows.length === 0) return 'again';
    return rows.length < size ? 'rest' : 'more';
  };

/** For a list that grows while it is looked at. */
export const againWhenShort =
  (size: number): Answer =>
  ({ rows }) =>
    rows.length < size ? 'again' : 'more';

/** The page to ask for where an empty or short answer does not count as one. */
export const pageAfter = (held: readonly unknown[], size: number): number => Math.ceil(held.length / size) + 1;

export interface ListSource<Row, Data> {
  /** Asks for a page, counted from 1, that is to follow these rows. */
  load: (page: number, held: readonly Row[]) => Promise<PageReply<Data>>;
  /** What else the screen takes from a reply. Only one that the list takes gets here, so a late one cannot bring another tab's. */
  onPage?: (data: Data, isFirst: boolean) => unknown;
  /** Picks the page's rows out of the reply. With `keep` the rows that a renewal would replace stay. */
  rows: (data: Data, isFirst: boolean) => readonly Row[] | 'keep' | null | undefined;
  /** Both of these read a reply without a result, too. Elsewhere it is an empty page: a server may write that as null. */
  readsNothing?: true;
  /** `untilEmpty` if left out. */
  next?: (page: LoadedPage<Row, Data>) => Next;
  /** Puts all rows so far in order, for pages that may overlap. */
  arrange?: (rows: readonly Row[]) => readonly Row[];
  /** The player's scrolling and pulling asks once in so many milliseconds at most. */
  gateMs?: number;
  /** A failure shows in the list alone, without a toast. */
  silent?: true;
}

const READ_AGAIN_MS = 5000;

/** The rows of a list that comes in pages. `PagedList` draws it and asks for more as the player nears the end. */
export class AdaptionList<Row, Data = unknown> {
  @observable bindDatas: readonly Row[] = [];
  @observable loading = false;
  @observable next: Next = 'more';
  /** Why the last load failed. */
  @observable failure: string | undefined;
  @observable pagesLoaded = 0;
  /** A wish to scroll; a new record each time, so that the same place can be asked for twice. */
  @observable scrollWish = { top: 0 };
  /** Its children are the rows. */
  readonly box = createRef<HTMLDivElement>();
  /** The running load. An answer that finds another here is stale. */
  private ticket: object | undefined;
  private nextPage = 1;
  /** Where the rows begin that the coming page replaces, if it does not follow them all. */
  private repeatsFrom: number | undefined;
  /** Where the rows of each page begin. */
  private starts: readonly number[] = [0];
  private opensAt = 0;
  /** The latest `refresh`, until the list starts again. */
  private refreshed: AdaptionList<Row, Data> | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly source: ListSource<Row, Data>,
  ) {}

  /** Starts again from the first page: when the screen opens, and when a tab or a search word changes. */
  reload(): void {
    batch(() => {
      this.clearList();
      this.refreshLoading();
    });
  }

  /** Like `reload`, but the rows stay until new ones have come. */
  renew(): void {
    batch(() => {
      this.startOver();
      this.repeatsFrom = 0;
      this.refreshLoading();
    });
  }

  /**
   * Reads the pages again that the player sees until they have come, and says nothing of it: he keeps his place. Those
   * after them come again as he scrolls on.
   */
  async refresh(): Promise<void> {
    if (this.pagesLoaded === 0 && !this.failure) return;
    const held = this.bindDatas;
    const [first, end] = this.seen;
    const before = this.starts.findLastIndex((start) => start <= first);
    const fresh = new AdaptionList(this.owner, { ...this.source, silent: true });
    this.refreshed = fresh;
    fresh.bindDatas = held;
    fresh.starts = this.starts.slice(0, before);
    fresh.pagesLoaded = before;
    fresh.nextPage = before + 1;
    fresh.repeatsFrom = this.starts[before];
    const isSeen = (page: number) => (this.starts[page - 1] ?? Number.POSITIVE_INFINITY) <= end;
    do await fresh.loadNextPage();
    while (this.refreshed === fresh && fresh.next === 'more' && !fresh.failure && isSeen(fresh.nextPage));
    if (fresh.failure !== undefined) await this.owner.delay(READ_AGAIN_MS);
    // What has been asked for or changed meanwhile is newer.
    if (this.refreshed !== fresh) return;
    if (fresh.failure !== undefined) return this.refresh();
    if (held.some((row, index) => row !== this.bindDatas[index])) return;
    batch(() => {
      this.loadOver();
      const { bindDatas, next, failure, pagesLoaded, nextPage, repeatsFrom, starts } = fresh;
      Object.assign(this, { bindDatas, next, failure, pagesLoaded, nextPage, repeatsFrom, starts });
    });
  }

  /** The first row on the stage, and the one after the last. */
  private get seen(): [first: number, end: number] {
    const rows = [...(this.box.current?.children ?? [])];
    const isSeen = (row: Element) => {
      const { top, bottom } = row.getBoundingClientRect();
      return bottom >= 0 && top <= window.innerHeight;
    };
    return [Math.max(0, rows.findIndex(isSeen)), rows.findLastIndex(isSeen) + 1];
  }

  /** Asks for a further page even if the last seemed to have come, or a renewal has failed. */
  askAgain(): void {
    if (this.loading) return;
    this.next = 'more';
    this.repeatsFrom = undefined;
    this.refreshLoading();
  }

  /** Loads the next page, unless one is under way or the last has come. */
  refreshLoading(): void {
    if (this.loading || this.next === 'end') return;
    const byPlayer = this.pagesLoaded > 0 && !this.failure;
    if (byPlayer && appTime() < this.opensAt) return;
    this.opensAt = byPlayer ? appTime() + (this.source.gateMs ?? 0) : 0;
    void this.loadNextPage();
  }

  /** Empties the list and gives up a running load. */
  clearList(): void {
    batch(() => {
      this.startOver();
      this.bindDatas = [];
    });
  }

  /** Shows exactly these rows, after the screen changed or removed one. */
  refreshDatas(rows: readonly Row[]): void {
    this.bindDatas = [...rows];
  }

  remove(row: Row): void {
    this.bindDatas = this.bindDatas.filter((other) => other !== row);
  }

  replace(row: Row, changed: Row): void {
    this.bindDatas = this.bindDatas.map((other) => (other === row ? changed : other));
  }

  setPos(top = 0): void {
    this.scrollWish = { top };
  }

  private startOver(): void {
    this.loadOver();
    this.refreshed = undefined;
    this.next = 'more';
    this.failure = undefined;
    this.pagesLoaded = 0;
    this.nextPage = 1;
    this.repeatsFrom = undefined;
    this.starts = [0];
    this.setPos();
  }

  private async loadNextPage(): Promise<void> {
    const ticket = {};
    this.ticket = ticket;
    this.loading = true;
    this.failure = undefined;
    const withdraw = this.owner.onRelease(() => this.ticket === ticket && this.loadOver());
    try {
      const reply = await this.owner.own(this.source.load(this.nextPage, this.held));
      if (this.ticket !== ticket) return;
      if (reply.ok) batch(() => this.loadSuccess(reply.data));
      else this.loadFail(reply.msg);
    } catch (error) {
      if (this.ticket === ticket) this.loadFail('');
      throw error;
    } finally {
      withdraw();
    }
  }

  /** The rows that the coming page follows. */
  private get held(): readonly Row[] {
    return this.bindDatas.slice(0, this.repeatsFrom);
  }

  private loadSuccess(data: Data): void {
    const { onPage, rows, next = untilEmpty, arrange, readsNothing } = this.source;
    const isReadable = data !== undefined || readsNothing;
    if (isReadable) onPage?.(data, this.held.length === 0);
    const { held } = this;
    const found = (isReadable && rows(data, held.length === 0)) || [];
    const page = found === 'keep' ? [] : found;
    const joined = found === 'keep' ? this.bindDatas : [...held, ...page];
    this.bindDatas = arrange?.(joined) ?? joined;
    const total = this.bindDatas.length;
    this.starts = [...this.starts.slice(0, this.nextPage - 1), held.length];
    this.next = next({ data, rows: page, total, added: total - held.length });
    this.repeatsFrom = this.next === 'again' ? held.length : undefined;
    // An empty list is asked for from its start.
    if (this.next !== 'again' && (total > 0 || page.length)) this.nextPage++;
    this.pagesLoaded++;
    this.loadOver();
  }

  private loadFail(message: string): void {
    this.failure = message || '加载失败';
    this.loadOver();
    if (!this.source.silent) uicenter.createWaitBox(this.failure);
  }

  private loadOver(): void {
    this.ticket = undefined;
    this.loading = false;
  }
}
