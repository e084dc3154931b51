/*
 * Two paged lists, of saved books and of submissions, are built here on one shared loader. The
 * game is passed as a function and read at each page load, because the screens create their lists
 * before their data is set.
 */
import { dateTimeText } from '#core/time/time.ts';
import type { Owner } from '#engine/owner.ts';
import { AdaptionList, type PageReply, restingWhenShort } from '#ui/widgets/adaption-list.ts';
import type { BookKind } from './book.ts';
import { DChessIssueRecord, DChessMyBoard } from './requests.ts';

/**
 * Used for the requests and for restingWhenShort, which must agree on what a full page is.
 */
const PAGE_SIZE = 20;

function listOf<Row>(owner: Owner, load: (page: number) => Promise<PageReply<{ list: Row[] }>>) {
  return new AdaptionList(owner, { load, rows: (data) => data.list, next: restingWhenShort(PAGE_SIZE) });
}

export const bookList = (owner: Owner, type: () => BookKind) =>
  listOf(owner, (page) => DChessMyBoard.getChessMyBoard(type(), page, PAGE_SIZE));

export const submissionList = (owner: Owner, type: () => BookKind) =>
  listOf(owner, (page) => DChessIssueRecord.gethessIssueRecord(page, PAGE_SIZE, type()));

export const timeOf = ({ createTime }: { createTime: number }) => dateTimeText(createTime);
