/*
 * Books are saved here, both for the dialog and for the editor's title bar. Either way saveBook
 * checks the name and calls send, which wraps save with a way to look up whether the book arrived.
 * The dialog then hands the book to backCall or opens it in the editor, and closes itself.
 */
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { arrivedIf, isRefusal, settlingForm } from '#net/http/failure.ts';
import { MAX_BOOK_TITLE } from '#protocol/replies/books.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type EditedBook, openEditor, type SaveOrder } from './book.ts';
import { DChessBoardSeve, DChessMyBoard } from './requests.ts';

/**
 * The size of the first page that both checks below read.
 */
const RECENT = 20;

/** A book that he has deleted meanwhile cannot be saved over, so what is on the board becomes a new one. */
const save: typeof DChessBoardSeve.reqChessBoardSeve = async (type, title, chessBook, id) => {
  const reply = await DChessBoardSeve.reqChessBoardSeve(type, title, chessBook, id);
  // Only a refusal for an existing id is looked into; a new book has no id that could be gone.
  if (id === undefined || !isRefusal(reply)) return reply;
  const books = await DChessMyBoard.getChessMyBoard(type, 1, RECENT);
  // If the list cannot be read, the book does not count as gone and the refusal stands.
  const isGone = books.ok && !books.data.list.some((book) => book.id === id);
  return isGone ? DChessBoardSeve.reqChessBoardSeve(type, title, chessBook) : reply;
};

const send = settlingForm(save, {
  // Compares title and text and leaves the id aside, since save may have stored the book as a new
  // one.
  readAgain: async (type, title, chessBook, _id) =>
    arrivedIf(await DChessMyBoard.getChessMyBoard(type, 1, RECENT), ({ list }) =>
      list.some((book) => book.title === title && book.chessBook === chessBook),
    ),
});

/** Tells the player how it went. */
export async function saveBook(owner: Owner, { type, id, title, chessBook }: EditedBook): Promise<boolean> {
  if (!title) {
    uicenter.createWaitBox('请输入棋谱名称');
    return false;
  }
  // A null id becomes undefined here, because save tests for undefined to tell a new book.
  const { ok } = await uicenter.lockWhile(owner, send(type, title, chessBook, id ?? undefined));
  if (ok) uicenter.createWaitBox('保存成功');
  return ok;
}

/**
 * Shared by the dialog and the title bar, so both have the same limit on length.
 */
export function TitleField(props: { value: string; onInput: (text: string) => void; onEnter: () => unknown }) {
  return (
    <Field
      {...props}
      name="input_name"
      label="棋谱名称"
      placeholder="请输入棋谱名称"
      maxLength={MAX_BOOK_TITLE}
      boxed
    />
  );
}

export class UIChessBoardSave extends Screen<SaveOrder> {
  @observable private title = '';

  override onLoadCompleted({ title }: SaveOrder) {
    this.title = title;
  }

  private async save() {
    // The callbacks are taken out, so that only the book itself is passed on.
    const { saveCall, backCall, ...order } = this.data;
    const book = { ...order, title: this.title };
    if (!(await saveBook(this, book))) return;
    // Comes before the editor is shown again, so that the editor already counts its work as saved
    // by then.
    saveCall?.();
    if (backCall) backCall(book);
    else openEditor(book);
    this.close();
  }

  render() {
    const actions = (
      <>
        <Button name="btn_back" variant="secondary" onTap={() => this.close()}>
          取消
        </Button>
        <Button name="btn_save" onTap={() => this.save()}>
          保存
        </Button>
      </>
    );
    return (
      <Dialog title="保存棋谱" closeName="btn_pass" onClose={() => this.close()} actions={actions}>
        <TitleField value={this.title} onInput={(text) => (this.title = text)} onEnter={() => this.save()} />
      </Dialog>
    );
  }
}
