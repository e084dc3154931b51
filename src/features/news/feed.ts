import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { methodsOf } from '#net/http/methods.ts';
import { newsEndpoints } from '#protocol/endpoints/news.ts';
import { type NewsEntry, RECOMMENDED_NEWS } from '#protocol/replies/news.ts';
import type { PullEnd } from '#ui/widgets/pull-panel.tsx';

const api = methodsOf(newsEndpoints);

export const DNewslist = { reqNewsWithOlder: api.reqNewsWithOlder, reqBanner: api.reqNewsBanner };

const PAGE_SIZE = 10;
const PULL_PAUSE = 3000;

/** What has been loaded of one kind of news. */
class Column {
  @observable entries: readonly NewsEntry[] = [];
  @observable status: 'loading' | 'loaded' | 'failed' = 'loading';
  @observable isEnd = false;

  get cursor(): number {
    return this.entries.at(-1)?.orderNumber ?? 0;
  }
}

/** The news of one showing, each kind in a list of its own. */
export class NewsFeed {
  @observable newsType = RECOMMENDED_NEWS;
  private readonly columns = new Map<number, Column>();
  private refreshLocked = false;

  constructor(private readonly owner: Owner) {}

  get shown(): Column {
    const column = this.columns.get(this.newsType) ?? new Column();
    this.columns.set(this.newsType, column);
    return column;
  }

  choose(newsType: number): void {
    this.newsType = newsType;
    void this.reqNews('newest');
  }

  /** One drag reports many times, so pulls are taken only now and then. */
  pull(end: PullEnd): void {
    if (this.refreshLocked) return;
    this.refreshLocked = true;
    this.owner.after(PULL_PAUSE, () => (this.refreshLocked = false));
    void this.reqNews(end);
  }

  async reqNews(end: PullEnd): Promise<void> {
    const column = this.shown;
    const cursor = end === 'older' ? column.cursor : 0;
    column.status = 'loading';
    const reply = await this.owner.own(DNewslist.reqNewsWithOlder(cursor, PAGE_SIZE, this.newsType));
    column.status = reply.ok ? 'loaded' : 'failed';
    const page = reply.ok && reply.data?.list;
    // Older entries no longer fit a list that was renewed meanwhile.
    if (!page || (cursor && cursor !== column.cursor)) return;
    column.entries = cursor ? [...column.entries, ...page] : page;
    column.isEnd = page.length < PAGE_SIZE;
  }
}
