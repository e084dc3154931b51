/*
 * Lets a player choose a saved record for a club table. Opening first asks the server which record
 * the table has now, and only then loads the list, so that the right row is marked from the start.
 * A tap on a row changes the choice on the screen alone; confirming sends it, and the screen
 * closes once the server has accepted it.
 */
import { Circle, CircleCheck } from 'lucide-preact';
import { dateTimeText } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { ClubKind, DClubBookInfo, DClubTableInfo } from '#protocol/replies/clubs.ts';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Pending } from '#ui/kit/status.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DClubApi, PAGE_SIZE } from '../api.ts';
import { CancelAndConfirm, ClubScreen } from '../club-screen.tsx';
import css from '../clubs.module.css';

export interface BookChoice {
  gameType: ClubKind;
  info: DClubTableInfo;
}

interface ClubChessBookItemProps {
  book: DClubBookInfo;
  isChosen: boolean;
  onTap: () => unknown;
}

function ClubChessBookItem({ book, isChosen, onTap }: ClubChessBookItemProps) {
  // Capitalised because JSX takes a lower-case name for an HTML element.
  const Mark = isChosen ? CircleCheck : Circle;
  return (
    <Row
      card
      name="row_book"
      arrow={false}
      leading={<Mark class={isChosen ? css.approve : css.unmarked} size={44} aria-label={isChosen ? '已选' : '未选'} />}
      title={book.title}
      detail={dateTimeText(book.updateTime || book.createTime)}
      onTap={onTap}
    />
  );
}

/** The first-seated player picks one of his saved records for the table's game to begin from. */
export class UIClubChessBook extends ClubScreen<BookChoice> {
  /** Empty for none, and unknown until the server has named the table's present choice. */
  @observable private chosen: string | undefined = undefined;
  /**
   * Makes the waiting view offer another try, which calls load() again.
   */
  @observable private hasFailed = false;
  private readonly books = new AdaptionList(this, {
    load: (page) => DClubApi.reqChessBookList(this.data.gameType, page, PAGE_SIZE),
    rows: (data) => data.list,
  });

  override onLoadCompleted(): void {
    this.chosen = undefined;
    // Also hides the buttons, which are shown only while the list has rows.
    this.books.clearList();
    void this.load();
  }

  private async load(): Promise<void> {
    this.hasFailed = false;
    const reply = await this.own(DClubApi.reqCheckedBook(this.data.info.tableId));
    if (!reply.ok) {
      this.hasFailed = true;
      return;
    }
    // No choice becomes '', which differs from undefined: the list is shown, but no row is marked.
    this.chosen = String(reply.data?.bookId ?? '');
    // Comes after the choice is known, because body() shows the waiting view until then.
    this.books.reload();
  }

  private async onSureClick(): Promise<void> {
    // With nothing chosen the tap does nothing. A failed request leaves the screen open and the
    // choice marked.
    if (!this.chosen || !(await this.own(DClubApi.reqChooseBook(this.data.info.tableId, this.chosen))).ok) return;
    uicenter.createWaitBox('选择成功');
    this.close();
  }

  private body() {
    if (this.chosen === undefined) return <Pending failure={this.hasFailed} onRetry={() => this.load()} />;
    return (
      <PagedList list={this.books} empty="暂无棋谱～">
        {(book) => {
          // Ids are compared as strings, since chosen holds one: a bookId of 12 matches '12'.
          const bookId = String(book.bookId);
          return (
            <ClubChessBookItem book={book} isChosen={bookId === this.chosen} onTap={() => (this.chosen = bookId)} />
          );
        }}
      </PagedList>
    );
  }

  render() {
    const buttons = (
      <CancelAndConfirm onCancel={() => this.close()} onConfirm={() => this.oneAtATime(() => this.onSureClick())} />
    );
    // With no records there is nothing to confirm, so the footer is left out.
    return (
      <Page title="我的棋谱" bare footer={this.books.bindDatas.length > 0 && buttons}>
        {this.body()}
      </Page>
    );
  }
}
