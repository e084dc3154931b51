import type { Owner } from '#engine/owner.ts';
import type { HttpResult } from '#net/http/result.ts';
import { PulledList, type PulledSource } from '#ui/widgets/pulled-list.ts';
import type { DMatch } from '../records.ts';

interface FeedSource extends Pick<PulledSource<DMatch, DMatch[]>, 'pauseMs' | 'eager' | 'silent'> {
  request(older: number | undefined): Promise<HttpResult<DMatch[]>>;
  /** What `older` is: the number of entries held, or the `num` of the last. */
  cursor: 'count' | 'num';
  /** An empty first page leaves the entries that are held. */
  keeps?: boolean;
}

export type MatchFeed = PulledList<DMatch, DMatch[]>;

/** A list of competitions that is pulled down for its first page and up for the next. */
export function matchFeed(owner: Owner, { request, cursor, keeps, ...terms }: FeedSource): MatchFeed {
  return new PulledList(owner, {
    ...terms,
    load: (_, held) => request(cursor === 'count' ? held.length || undefined : held.at(-1)?.num),
    rows: (page) => (page?.length || !keeps ? page : 'keep'),
    readsNothing: true,
  });
}
