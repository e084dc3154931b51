/*
 * Finds one table of a club by its number, and asks for the password of a locked table. The search
 * keeps its text and result in observable fields: a search fills them from the server's reply, and
 * the page then shows either the table's row or a message. The password dialog checks nothing
 * itself but hands the text to the function it was opened with, which seating.ts supplies.
 */
import { Search, X } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import type { DClubTableInfo } from '#protocol/replies/clubs.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Line } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { type ClubContext, DClubApi } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { ClubFindeItem } from './table-row.tsx';

const NUMBER_PROMPT = '请输入桌号';

export class UIClubFinde extends ClubScreen<ClubContext> {
  @observable private text = '';
  /**
   * Set by the first search with a number in it, and makes the clearing button appear.
   */
  @observable private hasSearched = false;
  /**
   * Tells a search that found nothing from one not yet made, as table is undefined in both cases.
   */
  @observable private isMissing = false;
  @observable private table: DClubTableInfo | undefined = undefined;

  override onLoadCompleted(): void {
    this.isMissing = false;
    this.onCleanClick();
  }

  private onCleanClick(): void {
    this.text = '';
    this.hasSearched = false;
    this.table = undefined;
  }

  private async onFindClick(): Promise<void> {
    // Without this check an empty field would be parsed to NaN and sent as a table number.
    if (!this.text) return uicenter.createWaitBox(NUMBER_PROMPT);
    this.hasSearched = true;
    // The field lets through digits only, and leading zeros are dropped: 0012 searches for table
    // 12.
    const reply = await this.busy(DClubApi.reqFind(Number.parseInt(this.text, 10), this.data.roomId));
    // A failed request says nothing about the table, so the last result stays as it was.
    if (!reply.ok) return;
    // A successful reply may carry no table, and one without a tableId counts as not found.
    this.table = reply.data?.tableId ? reply.data : undefined;
    this.isMissing = !this.table;
  }

  render() {
    // Shared by the magnifier, the Enter key and the search button.
    const find = () => this.onFindClick();
    return (
      <Page title="搜索桌子">
        <Line>
          <IconButton name="btn_magnifier" icon={Search} label="查找" onTap={find} />
          <Field
            name="input_serial"
            search
            class={css.wide}
            boxed
            label="桌号"
            placeholder={NUMBER_PROMPT}
            inputMode="numeric"
            allow={/\d/}
            maxLength={6}
            value={this.text}
            onInput={(text) => (this.text = text)}
            onEnter={find}
            suffix={
              this.hasSearched && (
                <IconButton name="btn_clean" icon={X} size={32} label="清除" onTap={() => this.onCleanClick()} />
              )
            }
          />
          <Button name="btn_search" variant="teal" small onTap={find}>
            搜索
          </Button>
        </Line>
        {this.table ? (
          <ClubFindeItem owner={this} kind={this.data.gameType} table={this.table} />
        ) : (
          <Empty>{this.isMissing ? '暂无该桌子～' : NUMBER_PROMPT}</Empty>
        )}
      </Page>
    );
  }
}

/** Its data takes the typed text, and closes the dialog once the server has accepted it. */
export class UIClubPassword extends ClubScreen<(typed: string) => unknown> {
  @observable private text = '';

  override onLoadCompleted(): void {
    this.text = '';
  }

  /**
   * Neither closes the dialog nor empties the field, so after a wrong password the player can
   * correct what he typed.
   */
  private onSureClick(): void {
    if (this.text) this.data(this.text);
    else uicenter.createWaitBox('请输入密码');
  }

  render() {
    const confirm = () => this.onSureClick();
    return (
      <Dialog
        title="棋桌密码"
        onClose={() => this.close()}
        actions={
          <Button name="btn_agree" onTap={confirm}>
            确认
          </Button>
        }
      >
        <Field
          name="input_password"
          captioned
          label="密码："
          placeholder="请输入密码"
          autoComplete="off"
          value={this.text}
          onInput={(text) => (this.text = text)}
          onEnter={confirm}
        />
      </Dialog>
    );
  }
}
