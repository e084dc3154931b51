/*
 * Shows the player's likes and, under two or three tabs, the own posts, the own replies and the
 * replies received. `showIndex` holds the kind of record, and it decides what is requested, how a
 * row is drawn and which id a tap opens. It must therefore change together with the rows, which
 * `selectReq` sees to. Opening the screen sets the tabs first and then selects the first of them,
 * while the likes load on their own.
 */
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { type DBBSPageItem, type DBBSReply, EBBSMyself, MAY_POST, POST_DELETED } from '#protocol/replies/forum.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { UISelectHeader } from '#ui/widgets/selectors.tsx';
import css from './forum.module.css';
import { Author, preview, ReplyCount, Time, WHITE } from './parts.tsx';
import { DBBSLikeStats, DBBSReplyList, forumList } from './requests.ts';

/**
 * Keyed by kind and not by place, since the same kind moves to another place when the first tab is
 * missing.
 */
const TABS = {
  [EBBSMyself.SEND]: { label: '我的发帖', empty: '还没有发过帖子' },
  [EBBSMyself.POST]: { label: '我的回帖', empty: '还没有回过帖子' },
  [EBBSMyself.MSG]: { label: '回复我的', empty: '还没有收到回复' },
};

interface RowProps<Row> {
  of: Row;
  onTap: () => unknown;
}

function BBSMyselfSendItem({ of: post, onTap }: RowProps<DBBSPageItem>) {
  return (
    <Tap name="BBSMyselfSendItem" class={css.card} onTap={onTap}>
      <span class={css.title}>{post.title}</span>
      <div class={css.foot}>
        <Time of={post.sendTime} />
        <ReplyCount of={post} />
      </div>
    </Tap>
  );
}

function BBSMyselfPostItem({ of: reply, onTap }: RowProps<DBBSReply>) {
  return (
    <Tap name="BBSMyselfPostItem" class={css.card} onTap={onTap}>
      <UIRichTextItem text={preview(reply.content)} fontSize={28} fontColor={WHITE} />
      <span class={css.quote}>{preview(reply.title)}</span>
      <div class={css.foot}>
        <Time of={reply.createTime} />
        <span class={css.count}>{`${reply.fabulous ?? 0}赞`}</span>
      </div>
    </Tap>
  );
}

/**
 * The words put before the reply count towards the limit of `preview`, so a little less of the
 * reply itself is shown than in the player's own list.
 */
function BBSMyselfMsgItem({ of: reply, onTap }: RowProps<DBBSReply>) {
  return (
    <Tap name="BBSMyselfMsgItem" class={css.card} onTap={onTap}>
      <Author of={reply} time={reply.createTime} />
      <UIRichTextItem text={preview(`回复了你:${reply.content}`)} fontSize={28} fontColor={WHITE} />
      <span class={css.quote}>{preview(reply.title)}</span>
    </Tap>
  );
}

export class UIBBSMyself extends Screen {
  /**
   * The kinds in the order shown. A place in this array is not the value of a kind.
   */
  @observable private tabs: readonly EBBSMyself[] = [];
  /**
   * A kind, not a place in `tabs`.
   */
  @observable private showIndex = EBBSMyself.SEND;
  @observable private likes = 0;
  private readonly rows = forumList(this, {
    load: (page, size) => DBBSReplyList.getBBSReplyList(this.showIndex, page, size),
    whenEmpty: 'clear',
  });

  override bgmType() {
    return BgmType.sudoku;
  }

  /**
   * The likes go back to 0 so that a failed request cannot leave an older number on show. They are
   * not waited for, so the list starts loading at once. `tabs` has to be set before
   * `selectReq(0)`, which looks its place up there: without the right to post, place 0 is `POST`.
   */
  override onLoadCompleted() {
    const { SEND, POST, MSG } = EBBSMyself;
    this.likes = 0;
    void this.loadLikes();
    this.tabs = DUser.bbsPrivilege === MAY_POST ? [SEND, POST, MSG] : [POST, MSG];
    this.selectReq(0);
  }

  /**
   * Leads to the hall, whichever screen opened this one.
   */
  override onBackPress() {
    this.close();
    uicenter.show('BBSHall', UILayer.sceneTop);
  }

  private async loadLikes() {
    const answer = await this.own(telling(DBBSLikeStats.getBBSLikeStats(DUser.playerId)));
    // A failure keeps the 0 set at opening; an answer without a number counts as 0 too.
    if (answer.ok) this.likes = answer.data ?? 0;
  }

  /**
   * A place outside `tabs` keeps the present kind but still reloads. The kind is set before the
   * reload because `load` reads it.
   */
  private selectReq(place: number) {
    this.showIndex = this.tabs[place] ?? this.showIndex;
    this.rows.reload();
  }

  /**
   * A deleted post is only told of, and this screen stays open. A record without a state is opened
   * like any other.
   */
  private openPost(id: number, forumState: number | undefined) {
    if (forumState === POST_DELETED) return uicenter.createWaitBox('原贴已删除');
    uicenter.show('BBSPost', UILayer.sceneTop, { data: { id, scene: 'myself' } });
    this.close();
  }

  /** The tab says what a record is: a server may send a post with a reply's fields too. */
  private isReply(_row: DBBSPageItem | DBBSReply): _row is DBBSReply {
    // Right only while the rows belong to the tab on show, as the row itself is not looked at.
    return this.showIndex !== EBBSMyself.SEND;
  }

  /**
   * A post opens by its own `id`, a reply by its `forumId`: its `id` is that of the reply, and
   * would open the wrong post.
   */
  private renderRow(row: DBBSPageItem | DBBSReply) {
    if (!this.isReply(row)) return <BBSMyselfSendItem of={row} onTap={() => this.openPost(row.id, row.forumState)} />;
    const Item = this.showIndex === EBBSMyself.MSG ? BBSMyselfMsgItem : BBSMyselfPostItem;
    return <Item of={row} onTap={() => this.openPost(row.forumId, row.forumState)} />;
  }

  /**
   * The header turns the kind back into a place: with `[POST, MSG]`, `MSG` is place 1. The
   * narrower choice of two tabs has a style of its own. Before the first load `tabs` is empty, and
   * no place is selected.
   */
  render() {
    const header = (
      <div class={css.me}>
        <div class={css.author}>
          <Avatar name="view_head" src={DUser.avatar} nickName={DUser.nickName} size={112} />
          <div class={css.who}>
            <span class={css.myName} data-name="label_name">
              {DUser.nickName}
            </span>
            <span class={css.likes}>
              <b data-name="label_good_num">{this.likes}</b>
              <span data-name="label_good_end">次获赞</span>
            </span>
          </div>
        </div>
        <UISelectHeader
          name="box_select"
          class={this.tabs.length < 3 ? css.twoTabs : undefined}
          items={this.tabs.map((tab) => TABS[tab].label)}
          selectIdx={this.tabs.indexOf(this.showIndex)}
          onSelectItem={(place) => this.selectReq(place)}
        />
      </div>
    );
    const empty = <span data-name="box_empty">{TABS[this.showIndex].empty}</span>;
    return (
      <Page title="我的论坛" tone="teal" bare onBack={() => this.onBackPress()} header={header}>
        <PagedList name="panel_scroll" list={this.rows} empty={empty}>
          {(row) => this.renderRow(row)}
        </PagedList>
      </Page>
    );
  }
}
