/*
 * Lets a club's name, notice and tables be edited. The notice goes out over the socket and its
 * answer is awaited by request id, while table changes go through DClubApi. UIClubSet lists the
 * tables and opens UIClubSetChange for the one tapped; after a successful change that dialog
 * raises CLUB_REFRESH_SET, on which the list loads again. Both dialogs edit their own copies of
 * the values and close only once the server has accepted them.
 */
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { GameOp } from '#protocol/operations.ts';
import { type DClubTableInfo, MAX_CLUB_TITLE, TABLE_PASSWORD_LENGTH } from '#protocol/replies/clubs.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type ClubContext, DClubApi } from './api.ts';
import { ClubScreen, FormDialog } from './club-screen.tsx';
import css from './clubs.module.css';
import { tellRefusal } from './messages.ts';
import { tableList } from './table-list.ts';

const NAME_PROMPT = '请输入棋社名称';
const PASSWORD_PROMPT = '请输入6位数字密码';

export class UIClubNotice extends ClubScreen<ClubContext> {
  @observable private title = '';
  @observable private notice = '';

  override onLoadCompleted(): void {
    this.title = '';
    this.notice = '';
    // Not awaited, so the form can be used while the present texts are still on their way.
    void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.own(DClubApi.reqChessRoomInfo(this.data.roomId));
    if (!reply.ok) return;
    // What he has typed meanwhile stays.
    this.title ||= reply.data.title;
    // A field that is still empty takes the server's text, and one with something typed in it
    // keeps that. A missing notice becomes an empty string.
    this.notice ||= reply.data.notice ?? '';
  }

  /** The text stays until the server has taken it. */
  private async onAgreeClick(): Promise<void> {
    // Taken before the wait, so the request carries the values as they were at the tap.
    const { title, notice } = this;
    const { roomId, gameType } = this.data;
    // Only the name is required; an empty notice is sent as it is.
    if (!title) return uicenter.createWaitBox(NAME_PROMPT);
    const requestId = CSocket.reqClubChangeNotice(roomId, title, notice, gameType, String(roomId));
    // Waits for the answer that belongs to this request id, so that another change of a notice is
    // not mistaken for this one.
    const answer = await this.own(answerTo(GameOp.CLUB_CHANGE_NOTICE, requestId));
    // Three outcomes: success closes the dialog, a refusal is told with the server's answer, and
    // no answer at all is reported as a failed connection. The last two leave the dialog open with
    // its text.
    if (answer?.code === GameRespCode.SUCCESS) this.close();
    else if (answer) tellRefusal(answer);
    else uicenter.createWaitBox('网络连接失败，请稍后再试');
  }

  render() {
    return (
      <FormDialog
        title="编辑棋社"
        onCancel={() => this.close()}
        onConfirm={() => this.oneAtATime(() => this.onAgreeClick())}
      >
        <Text bold>棋社名称：</Text>
        <Field
          name="input_title"
          boxed
          label="棋社名称"
          placeholder={NAME_PROMPT}
          maxLength={MAX_CLUB_TITLE}
          value={this.title}
          onInput={(text) => (this.title = text)}
        />
        <Text bold>棋社公告：</Text>
        <Field
          name="input_notice"
          rows={5}
          label="棋社公告"
          placeholder="请输入公告"
          value={this.notice}
          onInput={(text) => (this.notice = text)}
        />
      </FormDialog>
    );
  }
}

/**
 * Hands the whole table to the dialog, which copies the description and password into its own
 * fields. Typing there therefore does not alter the row in this list.
 */
function ClubSetItem({ table }: { table: DClubTableInfo }) {
  return (
    <Tap
      name={`set_${table.tableSerial}`}
      class={css.setCell}
      onTap={() => uicenter.show('UIClubSetChange', UILayer.sceneTop, { data: table })}
    >
      <b>{table.tableSerial}号桌</b>
      <span>修改</span>
    </Tap>
  );
}

/** Its data is the club's number. */
export class UIClubSet extends ClubScreen<Id> {
  /**
   * The club's number is passed as a function because the list is created with the screen, before
   * its data is there. It is read at each load.
   */
  private readonly tables = tableList(this, () => this.data);

  override onLoadCompleted(): void {
    // Raised by UIClubSetChange after a saved change, so the list does not go on handing out the
    // old description and password.
    this.listen(Dispatcher, CLUB_EVENT.CLUB_REFRESH_SET, () => this.tables.reload());
    this.tables.reload();
  }

  render() {
    return (
      <Page title="设置" bare>
        <PagedList list={this.tables} columns={4} empty="暂无棋桌～">
          {(table) => <ClubSetItem table={table} />}
        </PagedList>
      </Page>
    );
  }
}

export class UIClubSetChange extends ClubScreen<DClubTableInfo> {
  @observable private description = '';
  @observable private password = '';

  /**
   * Missing values become empty strings, which the fields and the length check below can work
   * with.
   */
  override onLoadCompleted({ description, password }: DClubTableInfo): void {
    this.description = description ?? '';
    this.password = password ?? '';
  }

  private async onAgreeClick(): Promise<void> {
    const { password, description, data } = this;
    // An empty password is allowed and leaves the table without a lock. Any other must have
    // exactly the required length; the field itself admits digits but sets no limit on their
    // number.
    if (password && password.length !== TABLE_PASSWORD_LENGTH) return uicenter.createWaitBox(PASSWORD_PROMPT);
    // When the request fails the dialog stays open with what was typed, and the list is not
    // reloaded.
    if (!(await this.own(DClubApi.reqEditTable(data.tableSerial, data.roomId, password, description))).ok) return;
    Dispatcher.event(CLUB_EVENT.CLUB_REFRESH_SET);
    this.close();
    uicenter.createWaitBox('修改成功');
  }

  render() {
    return (
      <FormDialog
        title="棋桌设置"
        onCancel={() => this.close()}
        onConfirm={() => this.oneAtATime(() => this.onAgreeClick())}
      >
        <Text bold>{this.data.tableSerial}号桌描述：</Text>
        <Field
          name="input_description"
          boxed
          label="棋桌描述"
          placeholder="请输入棋桌描述"
          value={this.description}
          onInput={(text) => (this.description = text)}
        />
        <Text bold>输入密码：</Text>
        <Field
          name="input_password"
          boxed
          label="棋桌密码"
          placeholder={PASSWORD_PROMPT}
          inputMode="numeric"
          autoComplete="off"
          allow={/\d/}
          value={this.password}
          onInput={(text) => (this.password = text)}
        />
        <Text size="s" tone="soft">
          密码为空时桌子使用不需要密码，如需加锁，请设置6位数密码
        </Text>
      </FormDialog>
    );
  }
}
