/*
 * Finds games by a player's nickname. A tap on the button or the enter key copies the trimmed text
 * and the chosen kind into a query, then reloads the inherited list, whose loader asks the server
 * page by page from that query. Typing or choosing another kind therefore leaves the listed games
 * alone until the next search.
 */
import { Search } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { Button } from '#ui/kit/button.tsx';
import { Field } from '#ui/kit/field.tsx';
import { Line } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { uicenter } from '#ui/uicenter.ts';
import css from './live.module.css';
import { LiveList, PAGE_SIZE } from './live-list.tsx';

const ASK_FOR_NAME = '请输入用户昵称';

export class UILiveFind extends LiveList {
  protected readonly isPaged = true;
  @observable private typed = '';
  /** Later pages go on with the search that is listed, whatever has been typed or chosen since. */
  private query = { nickName: '', kind: this.kind };

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    this.typed = '';
  }

  private search(): void {
    const nickName = this.typed.trim();
    if (nickName) {
      // Set before the reload, because load reads the query and not the field. A name of spaces
      // alone trims to nothing and keeps the list as it is.
      this.query = { nickName, kind: this.kind };
      this.list.reload();
    } else {
      uicenter.createWaitBox(ASK_FOR_NAME);
    }
  }

  /**
   * The held rows are not needed, since this request goes by page number.
   */
  protected async load(_held: readonly GameRow[], page: number) {
    const { nickName, kind } = this.query;
    const reply = await this.own(LHttpAPI.reqGameListByNickName(page, PAGE_SIZE, nickName, kind));
    // Shown for each page that arrives, also for one without games.
    if (reply.ok) uicenter.createWaitBox('查询完毕');
    return reply;
  }

  render() {
    const header = (
      <>
        <Line class={css.top} gap={20}>
          <Field
            name="input_find"
            search
            class={css.field}
            label="用户昵称"
            placeholder={ASK_FOR_NAME}
            icon={Search}
            boxed
            value={this.typed}
            onInput={(text) => (this.typed = text)}
            onEnter={() => this.search()}
          />
          <Button name="btn_find" small onTap={() => this.search()}>
            搜索
          </Button>
        </Line>
        {this.renderKinds(PLAYABLE_KINDS)}
      </>
    );
    return (
      <Page title="查找对局" header={header} bare>
        {this.renderList(this.list.pagesLoaded ? '没有找到相关对局' : '输入昵称，查找棋友的对局')}
      </Page>
    );
  }
}
