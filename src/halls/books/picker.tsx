/*
 * The screen lets a player mark books of his library and hands them to the form for submitting
 * puzzles. A tap on a row dispatches REFRESH_CHESS_BOARD with the row's number, and toggle turns
 * that into a book id in selectIdAll. On confirming, the marked books travel back whole in a
 * REFRESH_CHESS_BOARD_DATA event; cancelling sends nothing, so the form keeps its earlier choice.
 */
import { Circle, CircleCheck } from 'lucide-preact';
import { Dispatcher, stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { type ChessBook, MAX_SUBMITTED_BOOKS } from '#protocol/replies/books.ts';
import { Button } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import type { BookKind } from './book.ts';
import css from './books.module.css';
import { bookList, timeOf } from './lists.ts';

/**
 * Gives the event its payload type, for the sender here and the listener in the form.
 */
declare module '#core/events.ts' {
  interface StageEvents {
    [UI_EVENT.REFRESH_CHESS_BOARD_DATA]: [choice: { nSelectData: readonly ChessBook[] }];
  }
}

export interface PickerData {
  type: BookKind;
  /**
   * The ids already chosen, which start out marked.
   */
  selectIdAll: readonly number[];
}

/** Chooses the books to submit. */
export class UIChessMyBoard extends Screen<PickerData> {
  /**
   * Always replaced by a new array, never changed in place, as the first one belongs to the
   * caller.
   */
  @observable private selectIdAll: readonly number[] = [];
  private readonly list = bookList(this, () => this.data.type);

  /** A book whose page has not been loaded does not count. */
  private get chosen(): ChessBook[] {
    // Filtering the loaded rows gives the books in the order of the list, not of the taps.
    return this.list.bindDatas.filter(({ id }) => this.selectIdAll.includes(id));
  }

  override onLoadCompleted({ selectIdAll }: PickerData): void {
    this.selectIdAll = selectIdAll;
    this.listen(Dispatcher, UI_EVENT.REFRESH_CHESS_BOARD, this.toggle);
    this.list.reload();
  }

  private toggle(row: number): void {
    const book = this.list.bindDatas[row];
    // A number without a loaded row is ignored.
    if (!book) return;
    // Unmarking is tested first, so it still works at the limit. A further book is added only
    // while fewer than MAX_SUBMITTED_BOOKS are chosen; at the limit a notice appears and the marks
    // stay.
    if (this.selectIdAll.includes(book.id)) this.selectIdAll = this.selectIdAll.filter((id) => id !== book.id);
    else if (this.chosen.length < MAX_SUBMITTED_BOOKS) this.selectIdAll = [...this.selectIdAll, book.id];
    else uicenter.createWaitBox(`每次上传棋谱最多${MAX_SUBMITTED_BOOKS}个`);
  }

  private commit(): void {
    const nSelectData = this.chosen;
    // An empty choice is refused here, so the event always carries at least one book.
    if (nSelectData.length === 0) uicenter.createWaitBox('请选择上传棋谱');
    else this.closeAfter(() => stageBus.event(UI_EVENT.REFRESH_CHESS_BOARD_DATA, { nSelectData }));
  }

  render() {
    const footer = (
      <>
        <Button name="btn_pass" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_commit" onTap={() => this.commit()}>
          确定
        </Button>
      </>
    );
    return (
      <Page title="选择棋谱" backName="btn_close" footer={footer} bare>
        <PagedList list={this.list} empty="还没有棋谱，请先摆好局面并保存">
          {(book, row) => (
            <Row
              name="item_book"
              card
              arrow={false}
              title={book.title}
              detail={timeOf(book)}
              onTap={() => Dispatcher.dispatch(UI_EVENT.REFRESH_CHESS_BOARD, row)}
            >
              {this.selectIdAll.includes(book.id) ? (
                <CircleCheck class={css.chosen} size={52} role="img" aria-label="已选择" />
              ) : (
                <Circle class={css.unchosen} size={52} aria-hidden />
              )}
            </Row>
          )}
        </PagedList>
      </Page>
    );
  }
}
