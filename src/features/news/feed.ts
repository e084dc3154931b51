/*
 * Builds the pulled list for one kind of news on top of the news endpoints. Paging goes by the
 * last entry held and not by page number.
 */
import type { Owner } from '#engine/owner.ts';
import { methodsOf } from '#net/http/methods.ts';
import { newsEndpoints } from '#protocol/endpoints/news.ts';
import type { NewsEntry } from '#protocol/replies/news.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { untilShort } from '#ui/widgets/adaption-list.ts';
import { PulledList } from '#ui/widgets/pulled-list.ts';

const api = methodsOf(newsEndpoints);

export const DNewslist = { reqNewsWithOlder: api.reqNewsWithOlder, reqBanner: api.reqNewsBanner };

const PAGE_SIZE = 10;

/** The news of one kind. */
export const newsFeed = (owner: Owner, newsType: number) =>
  new PulledList<NewsEntry, ReplyOf<'reqNewsWithOlder'>>(owner, {
    // The cursor is the orderNumber of the last row: holding 9 and 8, it sends 8; holding nothing,
    // it sends 0.
    load: (_, held) => DNewslist.reqNewsWithOlder(held.at(-1)?.orderNumber ?? 0, PAGE_SIZE, newsType),
    // A reply without a list leaves the held rows standing.
    rows: (data) => data?.list ?? 'keep',
    readsNothing: true,
    next: untilShort(PAGE_SIZE),
    pauseMs: 3000,
    silent: true,
  });
