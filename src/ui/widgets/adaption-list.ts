import { batch } from '@preact/signals';
import { appTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';

/** Any HTTP reply fits. */
export type PageReply<Data> = { ok: true; data: Data } | { ok: false; msg: string };

export interface ListSource<Row, Data> {
  /** Asks for a page, counted from 1. */
  load: (page: number) => Promise<PageReply<Data>>;
  /** Picks the page's rows out of the reply. */
  rows: (data: Data) => readonly Row[] | null | undefined;
  /** A shorter page is the last. Without it the list goes on until a page comes empty below others. */
  pageSize?: number;
  /** For replies that say so themselves; `() => true` for a list that comes whole. */
  isEnd?: (data: Data, rowCount: number) => boolean;
  /** A page after which nothing more is loaded by itself, although the player can still pull for more. */
  rests?: (page: readonly Row[], added: number) => boolean;
  /**
   * A page that may still fill up. The list rests after it, and a pull asks for it again, as more may have come. Its new
   * rows then take the place of the old.
   */
  isPartial?: (data: Data) => boolean;
  /** The player's scrolling and pulling asks once in so many milliseconds at most. */
  gateMs?: number;
  /** Every answer is the whole list. A pull asks again, and the new rows take the place of the old. */
  replaces?: boolean;
  maxRows?: number;
  /** Puts all rows so far in order, for pages that may overlap. */
  arrange?: (rows: readonly Row[]) => readonly Row[];
}

/** As `rests`: an empty page ends the list below other rows, but while there are none a pull asks again. */
export const whileEmpty = (page: readonly unknown[]): boolean => page.length === 0;

/** The rows of a list that comes in pages. `PagedList` draws it and asks for more as the player nears the end. */
export class AdaptionList<Row, Data = unknown> {
  @observable bindDatas: readonly Row[] = [];
  @observable loading = false;
  @observable isEnd = false;
  @observable isResting = false;
  /** Why the last load failed. */
  @observable failure: string | undefined;
  @observable pagesLoaded = 0;
  /** A wish to scroll; a new record each time, so that the same place can be asked for twice. */
  @observable scrollWish = { top: 0 };
  /** The running load. An answer that finds another here is stale. */
  private ticket: object | undefined;
  private holdsOldRows = false;
  private nextPage = 1;
  /** Where the rows of a partial page begin. */
  private partialFrom: number | undefined;
  private opensAt = 0;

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
    const rows = this.bindDatas;
    batch(() => {
      this.reload();
      this.bindDatas = rows;
      this.holdsOldRows = true;
    });
  }

  /** Asks for a further page even if the last seemed to have come. */
  askAgain(): void {
    this.isEnd = false;
    this.refreshLoading();
  }

  /** Loads the next page, unless one is under way or the last has come. */
  refreshLoading(): void {
    if (this.loading || this.isEnd) return;
    const byPlayer = this.pagesLoaded > 0 && !this.failure;
    if (byPlayer && appTime() < this.opensAt) return;
    this.opensAt = byPlayer ? appTime() + (this.source.gateMs ?? 0) : 0;
    void this.loadNextPage();
  }

  /** Empties the list and gives up a running load. */
  clearList(): void {
    batch(() => {
      this.loadOver();
      this.bindDatas = [];
      this.isEnd = this.isResting = this.holdsOldRows = false;
      this.failure = undefined;
      this.pagesLoaded = 0;
      this.nextPage = 1;
      this.partialFrom = undefined;
      this.setPos();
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

  private async loadNextPage(): Promise<void> {
    const ticket = {};
    this.ticket = ticket;
    this.loading = true;
    this.failure = undefined;
    const withdraw = this.owner.onRelease(() => this.ticket === ticket && this.loadOver());
    try {
      const reply = await this.owner.own(this.source.load(this.nextPage));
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

  private loadSuccess(data: Data): void {
    const { rows, pageSize, isEnd, rests, replaces, arrange, maxRows = Number.POSITIVE_INFINITY } = this.source;
    const page = rows(data) ?? [];
    const held = this.holdsOldRows || replaces ? [] : this.bindDatas.slice(0, this.partialFrom);
    const isPartial = this.source.isPartial?.(data) ?? false;
    this.partialFrom = isPartial ? held.length : undefined;
    if (!isPartial) this.nextPage++;
    this.holdsOldRows = false;
    const joined = [...held, ...page];
    this.bindDatas = (arrange?.(joined) ?? joined).slice(0, maxRows);
    this.pagesLoaded++;
    const count = this.bindDatas.length;
    const isPullable = count === 0 && (pageSize === undefined || rests !== undefined);
    const isShort = page.length < (pageSize ?? 1) && !isPullable && !isPartial;
    this.isEnd = isShort || count >= maxRows || Boolean(isEnd?.(data, count));
    this.isResting = isPullable || isPartial || Boolean(replaces || rests?.(page, count - held.length));
    this.loadOver();
  }

  private loadFail(message: string): void {
    this.failure = message || '加载失败';
    this.loadOver();
  }

  private loadOver(): void {
    this.ticket = undefined;
    this.loading = false;
  }
}
