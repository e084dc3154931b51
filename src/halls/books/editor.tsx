/*
 * An abstract editing screen puts pieces on a board, while each game supplies the rules and
 * pictures as an EditedPosition. A tap on the board comes through position.onTap to edit, which
 * places the chosen piece or, in DELETE mode, removes one, and marks the work unsaved. Opening
 * another book or going back passes through askToSave, which holds the next step until the player
 * has decided about unsaved work. A position is saved in two ways: rename writes it from the title
 * bar, and askName opens the UIChessBoardSave dialog.
 */
import { ArrowUpDown, BookOpen, Eraser, LayoutGrid, Pencil, Save, Trash2 } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import type { Point } from '#engine/stage.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type BookKind, EDITORS, type EditedBook, type SaveOrder } from './book.ts';
import css from './books.module.css';
import { saveBook, TitleField } from './save.tsx';
import { Tray } from './tray.tsx';

/**
 * Only DELETE is ever tested for. With BOARD or UNKNOW a tap does something only if a piece is
 * chosen.
 */
export enum EAIChessBoard {
  UNKNOW = 0,
  BOARD = 1,
  DELETE = 2,
}

/** One game's part of the editor: the position and its pictures. Pieces go by the keys of the trays. */
export interface EditedPosition {
  readonly kind: BookKind;
  /** As they lie while the board is not turned. */
  readonly trays: Record<'top' | 'bottom', readonly string[]>;
  /** The chosen piece stays chosen when the start position is put up. */
  readonly keepsChoiceAtStart: boolean;
  /**
   * How many of each kind may still be placed. A key that is missing counts as 0.
   */
  readonly counts: ReadonlyMap<string, number>;
  readonly isEmpty: boolean;
  /** The start position, not edited since it was put up. */
  readonly isStart: boolean;
  readonly chessBook: string;
  /** Observable; it outlasts every change of the position. */
  flipped: boolean;
  /**
   * Set by the screen at every load, and called with the point that was tapped.
   */
  onTap: ((point: Point) => void) | undefined;
  load(chessBook: string): void;
  setStart(): void;
  clear(): void;
  /**
   * The screen calls this only while counts has at least one left for the key.
   */
  put(point: Point, key: string): void;
  /** False for an empty point. */
  remove(point: Point): boolean;
  drawPiece(key: string): ComponentChildren;
  drawBoard(): ComponentChildren;
}

/** The position editor. Any piece may stand anywhere; only the number of each kind is limited. */
export abstract class UIChessHitBoard extends Screen<EditedBook | undefined> {
  protected abstract readonly position: EditedPosition;
  /**
   * Mode and piece change together, through choose.
   */
  @observable private mode = EAIChessBoard.UNKNOW;
  @observable private piece: string | undefined;
  @observable private title = '';
  /** The name being typed. */
  @observable private draft: string | undefined;
  /** Outlasts a showing, because the save dialog shows the editor anew. */
  private isSave = false;

  /**
   * An empty board is never work, whatever isSave says.
   */
  override get hasWork(): boolean {
    return !this.position.isEmpty && !this.isSave;
  }

  override onLoadCompleted(book: EditedBook | undefined) {
    const { position } = this;
    position.onTap = (point) => this.edit(point);
    // A change of position does not turn the board back, so a turn left from the last showing is
    // undone here.
    position.flipped = false;
    position.clear();
    this.choose(EAIChessBoard.BOARD);
    this.title = book?.title ?? '';
    this.draft = undefined;
    // So far he has only looked at it.
    if (book) this.isSave = true;
    // A book without a record leaves the board cleared and gets a notice; opening without a book
    // is normal and gets none.
    if (book?.chessBook) position.load(book.chessBook);
    else if (book) uicenter.createWaitBox('棋谱有误，请检查');
  }

  override onBackPress() {
    this.askToSave(() => this.close());
  }

  /** Before `goOn` takes an unsaved position away. It is told what he has saved, if anything. */
  askToSave(goOn: (saved?: EditedBook) => void) {
    // With nothing to save, goOn runs at once and without a book. Otherwise the left button goes
    // on without saving, and the right one passes goOn to the save dialog as backCall. If
    // checkSavable refuses the position, goOn is not called and the player stays here.
    if (!this.hasWork) return goOn();
    uicenter.createSelectorBox2({
      content: '检测到未保存棋谱，是否保存？',
      refuseText: '取消',
      leftCallBack: () => goOn(),
      rightCallBack: () => this.askName({ backCall: goOn }),
    });
  }

  /**
   * Read afresh at each use, so it holds the board as it is now. The title is the last accepted
   * one, not the draft, and a null id stands for a new book.
   */
  private get book(): EditedBook {
    const { kind, chessBook } = this.position;
    return { type: kind, id: this.data?.id ?? null, title: this.title, chessBook };
  }

  /**
   * Leaving out the piece drops the chosen one. That is how picking the eraser frees edit to reach
   * its remove branch.
   */
  private choose(mode: EAIChessBoard, piece?: string) {
    this.mode = mode;
    this.piece = piece;
  }

  /**
   * A chosen piece goes first. If its count is 0, nothing happens, because a piece is only ever
   * chosen together with BOARD. Removing from an empty point returns false and does not mark the
   * work unsaved.
   */
  private edit(point: Point) {
    const { position, piece } = this;
    if (piece && (position.counts.get(piece) ?? 0) > 0) {
      position.put(point, piece);
      this.isSave = false;
    } else if (this.mode === EAIChessBoard.DELETE && position.remove(point)) this.isSave = false;
  }

  private setStart() {
    this.position.flipped = false;
    this.position.setStart();
    // Passing the present mode without a piece drops the piece but leaves the eraser on if it was
    // on.
    if (!this.position.keepsChoiceAtStart) this.choose(this.mode);
  }

  private clear() {
    this.position.clear();
    this.choose(EAIChessBoard.BOARD);
  }

  /**
   * After a turn neither tool nor piece is chosen, so taps do nothing until the player picks
   * again.
   */
  private flip() {
    this.position.flipped = !this.position.flipped;
    this.choose(EAIChessBoard.UNKNOW);
  }

  /**
   * Emptiness is tested first, so the player gets one notice at most.
   */
  private checkSavable(): boolean {
    const { isEmpty, isStart } = this.position;
    if (isEmpty) uicenter.createWaitBox('不能保存空棋盘');
    else if (isStart) uicenter.createWaitBox('不能保存初始棋盘');
    return !isEmpty && !isStart;
  }

  /**
   * The dialog gets the book and the callback in one object. With backCall it hands the saved book
   * there; with saveCall alone it opens the editor again.
   */
  private askName(after: Pick<SaveOrder, 'saveCall' | 'backCall'>) {
    if (!this.checkSavable()) return;
    const { group } = EDITORS[this.position.kind];
    uicenter.show('UIChessBoardSave', UILayer.sceneTop, { data: { ...this.book, ...after }, group });
  }

  /**
   * Saves the position on the board too, not just the name. The draft is cleared only after
   * success, so a failed save leaves the field open with the typed text.
   */
  private async rename() {
    const title = this.draft ?? '';
    if (!this.checkSavable() || !(await saveBook(this, { ...this.book, title }))) return;
    this.isSave = true;
    this.title = title;
    this.draft = undefined;
  }

  private showLibrary() {
    const { kind } = this.position;
    uicenter.show('UIChessBoardRecord', UILayer.sceneTop, { data: kind, group: EDITORS[kind].group });
  }

  /**
   * The test is for undefined, so a field that has been emptied while typing stays a field.
   */
  private renderName() {
    if (!this.data) return '摆棋';
    return (
      <span class={css.name} data-name="box_name">
        {this.draft === undefined ? (
          <>
            <span class={css.title} data-name="label_name">
              {this.title}
            </span>
            <IconButton name="btn_edit" icon={Pencil} size={32} label="改名" onTap={() => (this.draft = this.title)} />
          </>
        ) : (
          <TitleField value={this.draft} onInput={(text) => (this.draft = text)} onEnter={() => this.rename()} />
        )}
      </span>
    );
  }

  /**
   * The name and the pieces follow the side, not the place on the screen: on a turned board
   * box_btm is drawn above. Choosing a piece here also ends DELETE mode.
   */
  private renderTray(side: 'top' | 'bottom') {
    const { position } = this;
    return (
      <Tray
        name={side === 'top' ? 'box_top' : 'box_btm'}
        pieces={position.trays[side]}
        counts={position.counts}
        selected={this.piece}
        draw={(key) => position.drawPiece(key)}
        onSelect={(key) => this.choose(EAIChessBoard.BOARD, key)}
      />
    );
  }

  render() {
    const { flipped } = this.position;
    const tool = { class: css.tool, size: 40, captioned: true };
    // While a name is being typed, the library button gives way to one that saves the name.
    const actions =
      this.draft === undefined ? (
        <IconButton name="btn_my_board" icon={BookOpen} label="我的棋谱" onTap={() => this.showLibrary()} />
      ) : (
        <Button name="btn_name_save" variant="gold" small onTap={() => this.rename()}>
          保存
        </Button>
      );
    return (
      <Page
        tone="teal"
        bare
        bodyClass={css.editor}
        title={this.renderName()}
        onBack={() => this.onBackPress()}
        actions={actions}
      >
        {this.renderTray(flipped ? 'bottom' : 'top')}
        <div class={css.board}>{this.position.drawBoard()}</div>
        {this.renderTray(flipped ? 'top' : 'bottom')}
        <div class={css.tools}>
          <IconButton {...tool} name="btn_init" icon={LayoutGrid} label="初始" onTap={() => this.setStart()} />
          <IconButton {...tool} name="btn_clear" icon={Trash2} label="清空" onTap={() => this.clear()} />
          <IconButton
            {...tool}
            name="btn_del"
            icon={Eraser}
            label="删子"
            selected={this.mode === EAIChessBoard.DELETE}
            onTap={() => this.choose(EAIChessBoard.DELETE)}
          />
          <IconButton {...tool} name="btn_flip" icon={ArrowUpDown} label="翻转" onTap={() => this.flip()} />
          <Button name="btn_save" icon={Save} onTap={() => this.askName({ saveCall: () => (this.isSave = true) })}>
            保存
          </Button>
        </div>
      </Page>
    );
  }
}
