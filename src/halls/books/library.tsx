/*
 * The screen lists a player's saved books of one game, to be opened, copied or deleted. Copying
 * and deleting both run through change, which fires REFRESH_MY_BOARD_RECORD after success; the
 * screen listens for that event and reloads its list. Opening a book first gives an editor that is
 * already up the chance to save its work.
 */
import { Copy, SquarePen, Trash2 } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import type { ChessBook } from '#protocol/replies/books.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { PageReply } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type BookKind, EDITORS, type EditedBook, openEditor } from './book.ts';
import css from './books.module.css';
import { UIChessHitBoard } from './editor.tsx';
import { bookList, timeOf } from './lists.ts';
import { DChessBoardCopy, DChessBoardDelete } from './requests.ts';

/** The player's own books of one game. */
export class UIChessBoardRecord extends Screen<BookKind> {
  private readonly list = bookList(this, () => this.data);

  override onLoadCompleted() {
    this.listen(Dispatcher, UI_EVENT.REFRESH_MY_BOARD_RECORD, () => this.list.reload());
    this.list.reload();
  }

  private look({ id, title, chessBook }: ChessBook) {
    // Runs at once or after the question about unsaved work. If the player has just saved the very
    // book he is opening, say id 7 with a new title, the saved version is opened, not the row's.
    // With another id, or nothing saved, the row is used.
    const open = (saved?: EditedBook) => {
      // The list has this book as it was before.
      openEditor(saved?.id === id ? saved : { type: this.data, id, title, chessBook });
      this.close();
    };
    // Each game has its own editor screen. If it is not up, there is no work to ask about.
    const editor = uicenter.getUI(EDITORS[this.data].screen);
    if (editor instanceof UIChessHitBoard) editor.askToSave(open);
    else open();
  }

  private askDelete({ id }: ChessBook) {
    uicenter.createSelectorBox2({
      content: '棋谱删除后不可复原，确认删除吗？',
      refuseText: '取消',
      // Only agreeing has a callback, so refusing changes nothing.
      rightCallBack: () => this.change(DChessBoardDelete.reqChessBoardDelete(id), '删除成功'),
    });
  }

  /**
   * Takes a request that is already under way and shows either the given text or the reply's own
   * message.
   */
  private async change(request: Promise<PageReply<unknown>>, done: string) {
    const reply = await this.busy(request);
    uicenter.createWaitBox(reply.ok ? done : reply.msg);
    // Sent only after success, since a failed request gives no reason to reload.
    if (reply.ok) Dispatcher.event(UI_EVENT.REFRESH_MY_BOARD_RECORD);
  }

  render() {
    const action = { class: css.rowAction, size: 36, captioned: true };
    return (
      <Page title="我的棋谱" backName="btn_pass" bare>
        <PagedList list={this.list} keyOf={(book) => book.id} empty="还没有棋谱，摆好局面后保存即可">
          {(book) => (
            <Row name="item_book" card title={book.title} detail={timeOf(book)}>
              <div class={css.rowActions}>
                <IconButton {...action} name="btn_look" icon={SquarePen} label="查看" onTap={() => this.look(book)} />
                <IconButton
                  {...action}
                  name="btn_copy"
                  icon={Copy}
                  label="复制"
                  onTap={() => this.change(DChessBoardCopy.reqChessBoardCopy(book.id), '复制成功')}
                />
                <IconButton {...action} name="btn_del" icon={Trash2} label="删除" onTap={() => this.askDelete(book)} />
              </div>
            </Row>
          )}
        </PagedList>
      </Page>
    );
  }
}
