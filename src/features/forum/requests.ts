import { lastOfEach } from '#core/util/distinct.ts';
import type { Owner } from '#engine/owner.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { ForumPage } from '#protocol/replies/forum.ts';
import { AdaptionList, neverEnding, type PageReply } from '#ui/widgets/adaption-list.ts';

export const PAGE_SIZE = 10;
const GATE_MS = 2000;

export const DBBSPageList = { reqBBSList: LHttpAPI.getBBSList };
export const DBBSPublish = { getBBSPublish: LHttpAPI.getBBSPublish };
export const DBBSReplyList = { getBBSReplyList: LHttpAPI.getBBSReplyList };
export const DBBSLikeStats = { getBBSLikeStats: LHttpAPI.getBBSLikeStats };
export const DBBSPostDetail = {
  getBBSPostDetail: LHttpAPI.getBBSPostDetail,
  getBBSReplyPageList: LHttpAPI.getBBSReplyPageList,
};

interface ForumSource<Row> {
  load: (page: number, size: number) => Promise<PageReply<ForumPage<Row>>>;
  /** What an empty first page does to the rows of the order just left. */
  whenEmpty: 'clear' | 'keep';
}

/** New writing pushes rows onto the next page, so those that come twice are dropped. */
export function forumList<Row extends { id: number }>(owner: Owner, { load, whenEmpty }: ForumSource<Row>) {
  return new AdaptionList<Row, ForumPage<Row>>(owner, {
    load: (page) => load(page, PAGE_SIZE),
    rows: (page) => (page && (page.list?.length || whenEmpty === 'clear') ? page.list : 'keep'),
    readsNothing: true,
    next: neverEnding(PAGE_SIZE),
    gateMs: GATE_MS,
    arrange: (rows) => lastOfEach(rows, ({ id }) => id),
  });
}
