/*
 * A form collects books, the side to move first and a knowledge point, and uploads them as
 * puzzles; a small dialog beside it takes the name of a new point. The books come from the picker
 * as an event on stageBus, while the point names come from the server and from the dialog's
 * okCall. Both end up in observable fields that commit checks before it sends anything. The form
 * closes only after a successful upload.
 */
import { FolderOpen, Plus } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { ChessBook } from '#protocol/replies/books.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { DropDown, RadioGroup } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { BookKind } from './book.ts';
import css from './books.module.css';
import { DChessIssuePot, DChessUploadBoard } from './requests.ts';

/**
 * Both labels stand for ServerColor.White; Black has the same label in either game.
 */
const FIRST_SIDE = { [GameKind.cchess]: '红棋先行', [GameKind.chess]: '白棋先行' };

/**
 * Makes a copy, so the books in selectData keep their text and a second try starts from the same
 * state. A text ending in 4K4 w becomes 4K4 b; one that has no " w" stays as it is.
 */
const withBlackToMove = (book: ChessBook): ChessBook => ({ ...book, chessBook: book.chessBook.replace(' w', ' b') });

/** A certified player offers books of his library as daily puzzles. */
export class UIChessIssue extends Screen<{ type: BookKind }> {
  /**
   * Whole books, not ids, because commit sends their texts and the form shows the first title.
   */
  @observable private selectData: readonly ChessBook[] = [];
  @observable private potAll: readonly string[] = [];
  /** By position: a name may be there twice. */
  @observable private potIndex = 0;
  @observable private firstMover = ServerColor.White;

  override onLoadCompleted(): void {
    this.selectData = [];
    this.firstMover = ServerColor.White;
    // Empties the names of the last showing before the request starts, since loadPoints keeps
    // whatever it finds in potAll.
    this.fillPoints([]);
    // The event carries the complete choice, so it replaces the old one instead of adding to it.
    this.listen(stageBus, UI_EVENT.REFRESH_CHESS_BOARD_DATA, ({ nSelectData }) => (this.selectData = nSelectData));
    void this.loadPoints();
  }

  private async loadPoints(): Promise<void> {
    const reply = await this.own(DChessIssuePot.getChessIssuePot(this.data.type));
    // Names the player added while the request was under way are kept behind those of the server:
    // a and b arriving after he added c give a, b, c. A failed reply leaves the list as it is.
    if (reply.ok && reply.data) this.fillPoints([...reply.data.map(({ name }) => name), ...this.potAll]);
  }

  /**
   * The index goes back to 0 with every new list, so it cannot point past the end. For an empty
   * list it finds nothing, and commit refuses.
   */
  private fillPoints(names: readonly string[]): void {
    this.potAll = names;
    this.potIndex = 0;
  }

  private addPoint(): void {
    // Reads potAll when the name is confirmed, not when the dialog opens, so names that arrived in
    // between are not lost.
    const okCall = (name: string) => this.fillPoints([...this.potAll, name]);
    uicenter.show('UIChessIssuePot', UILayer.dialog, { data: { okCall } });
  }

  /**
   * The ids go along so that the picker opens with the present choice marked.
   */
  private pickBooks(): void {
    const data = { type: this.data.type, selectIdAll: this.selectData.map(({ id }) => id) };
    uicenter.show('UIChessMyBoard', UILayer.sceneTop, { data });
  }

  /**
   * Agreeing does not close the form by itself: commit does so after success, and the player stays
   * here if a point or book is missing.
   */
  private askBeforeLeaving(): void {
    uicenter.createSelectorBox2({
      content: '你有未提交的出题，是否提交？',
      refuseText: '取消',
      leftCallBack: () => this.close(),
      rightCallBack: () => this.commit(),
    });
  }

  private async commit(): Promise<void> {
    const { selectData, firstMover } = this;
    // Undefined as long as there are no names, which the next check turns into a notice.
    const point = this.potAll[this.potIndex];
    if (!point) return uicenter.createWaitBox('请选择知识点');
    if (selectData.length === 0) return uicenter.createWaitBox('请选择上传棋谱');
    // The side to move is part of each book's text, so it has to be changed there as well as sent
    // as firstMover.
    const books = firstMover === ServerColor.Black ? selectData.map(withBlackToMove) : selectData;
    await this.oneAtATime(async () => {
      const request = DChessUploadBoard.reqChessUploadBoard(books, point, firstMover, this.data.type);
      // A failed upload leaves the form open with its choices, ready to be sent again.
      if (!(await this.busy(request)).ok) return;
      uicenter.createWaitBox('上传成功');
      this.close();
    });
  }

  /**
   * The options of the drop-down use the position in potAll as their value, which keeps equal
   * names apart. In the group of sides, choosing the present side again falls back to White: Black
   * after Black gives White.
   */
  render() {
    const { type } = this.data;
    const { selectData } = this;
    const showRecord = () => uicenter.show('UIChessIssueRecord', UILayer.sceneTop, { data: type });
    const sides = [
      { value: ServerColor.White, name: 'box_color', label: <span data-name="label_color">{FIRST_SIDE[type]}</span> },
      { value: ServerColor.Black, name: 'box_color_black', label: '黑棋先行' },
    ];
    return (
      <Page
        title="我要出题"
        onBack={() => this.askBeforeLeaving()}
        actions={
          <Button name="btn_issue_record" variant="link" small onTap={showRecord}>
            出题记录
          </Button>
        }
        footer={
          <Button name="btn_commit" onTap={() => this.commit()}>
            提交
          </Button>
        }
      >
        <Card title="棋谱">
          <Line gap={20}>
            <Column grow gap={8} align="start" class={css.wide}>
              <Text name="input_board_name" class={css.bookName} tone={selectData[0] ? undefined : 'soft'} clip>
                {selectData[0]?.title ?? '从我的棋谱中选择'}
              </Text>
              {selectData.length > 0 && <Tag name="label_select_num">{`已选择${selectData.length}个棋谱`}</Tag>}
            </Column>
            <Button name="btn_select_board" variant="secondary" small icon={FolderOpen} onTap={() => this.pickBooks()}>
              选择
            </Button>
          </Line>
        </Card>
        <Card title="先行方">
          <RadioGroup
            label="先行方"
            options={sides}
            value={this.firstMover}
            onChange={(side) => (this.firstMover = side === this.firstMover ? ServerColor.White : side)}
          />
        </Card>
        <Card title="知识点">
          <Line gap={20}>
            <DropDown
              name="cbox_points"
              label="知识点"
              class={css.wide}
              options={this.potAll.map((name, value) => ({ label: <Text clip>{name}</Text>, value }))}
              value={this.potIndex}
              onChange={(index) => (this.potIndex = index)}
            />
            <Button name="btn_create_points" variant="secondary" small icon={Plus} onTap={() => this.addPoint()}>
              新建
            </Button>
          </Line>
        </Card>
        <Text size="s" tone="soft" center>
          提交的题目需经审核，结果可在出题记录中查看
        </Text>
      </Page>
    );
  }
}

export interface KnowledgePointData {
  /**
   * Never gets an empty name, because the dialog refuses one.
   */
  okCall: (name: string) => unknown;
}

export class UIChessIssuePot extends Screen<KnowledgePointData> {
  @observable private text = '';

  /**
   * Clears what was typed at an earlier showing.
   */
  override onLoadCompleted(): void {
    this.text = '';
  }

  private commit(): void {
    // The name is handed over as part of closing; without a name the dialog stays open.
    if (this.text) this.closeAfter(() => this.data.okCall(this.text));
    else uicenter.createWaitBox('请输入知识点名称');
  }

  render() {
    const commit = (
      <Button name="btn_commit" onTap={() => this.commit()}>
        确定
      </Button>
    );
    return (
      <Dialog title="新建知识点" closeName="btn_pass" onClose={() => this.close()} actions={commit}>
        <Field
          name="input_pot"
          label="知识点名称"
          placeholder="知识点名称"
          boxed
          value={this.text}
          onInput={(text) => (this.text = text)}
          onEnter={() => this.commit()}
        />
      </Dialog>
    );
  }
}
