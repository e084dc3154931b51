/*
 * Lists the records of the player's feathers page by page, under the number held now. Loading the
 * screen starts two separate requests, one for the list and one for the player, because the total
 * is read from DUser and not from the list's replies. The list's callbacks fetch a page, pick out
 * its rows and set `bottom`, which decides what is drawn below the last row.
 */
import { Feather } from 'lucide-preact';
import { dateTimeText } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import type { PlumeRecord } from '#protocol/replies/sudoku-daily.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { DMallSignType } from '#protocol/spending.ts';
import { Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, pageAfter } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './daily.module.css';
import { DSudokuPlume, PAGE_SIZE } from './requests.ts';

function UISudokuPlumeItem({ count, createTime, type, productName }: PlumeRecord) {
  // Feathers from the daily puzzles get a fixed title; a record of another type is titled with its
  // product name.
  const title = type === DMallSignType.SUDOKU_DAILY_QUESTION ? '数独每日五题解题获得' : productName;
  return (
    <Row card name="item_plume" title={title} detail={dateTimeText(createTime)}>
      <Text name="label_count" class={css.gain} size="xl" bold clip>
        {count}
      </Text>
    </Row>
  );
}

/** The player's feathers, and where they came from. */
export class UISudokuPlume extends Screen {
  /** The end line comes only with an empty page below others. */
  @observable private bottom = ELoadType.LOADED;
  private readonly list = new AdaptionList<PlumeRecord, ReplyOf<'getMyPlumeRecord'>>(this, {
    // The page number that the list offers is ignored, and the page is worked out from what is
    // already held. That sum and the request have to use the same page size, or rows would be
    // skipped or fetched twice.
    load: (_, held) => DSudokuPlume.getMyPlumeRecord(pageAfter(held, PAGE_SIZE), PAGE_SIZE),
    // A reply without data or without a list counts as an empty page. The first page leaves LOADED
    // even when empty, since PagedList has its own text for a list with no rows.
    onPage: (data, isFirst) => (this.bottom = isFirst || data?.list?.length ? ELoadType.LOADED : ELoadType.END),
    rows: (data) => data?.list,
    readsNothing: true,
    // A pull asks on also after a short or an empty page.
    next: ({ rows }) => (rows.length < PAGE_SIZE ? 'rest' : 'more'),
  });

  override onLoadCompleted(): void {
    this.list.reload();
    reloadPlayer();
  }

  render() {
    const total = (
      <div class={css.total}>
        <Feather size={88} strokeWidth={1.4} aria-hidden />
        <span>
          现有羽毛
          <b data-name="label_plume">{DUser.feather}</b>
        </span>
      </div>
    );
    return (
      <Page title="我的羽毛" backName="btn_cancel" header={total} bare>
        <PagedList list={this.list} empty="还没有羽毛，去解一道每日题吧" end={this.bottom}>
          {(row) => <UISudokuPlumeItem {...row} />}
        </PagedList>
      </Page>
    );
  }
}
