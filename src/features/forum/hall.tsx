/*
 * Shows the forum's posts page by page, pinned ones in the header and ordinary ones as cards, and
 * opens a post, the player's own page or the editor. `posts` holds both kinds in one list, and
 * `render` sorts them out by `top`. The order is read from `tabTag` whenever a page is requested,
 * so the flag has to change before the list loads again. Each opening goes back to the default
 * order.
 */
import { PenLine, UserRound } from 'lucide-preact';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { type DBBSPageItem, MAY_POST, PostOrder } from '#protocol/replies/forum.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './forum.module.css';
import { Author, Heading, OrderBox, PALE, preview, ReplyCount } from './parts.tsx';
import { DBBSPageList, forumList } from './requests.ts';

interface RowProps {
  post: DBBSPageItem;
  onTap: () => unknown;
}

function BBSTopItem({ post, onTap }: RowProps) {
  return (
    <Tap name="BBSTopItem" class={css.pinned} onTap={onTap}>
      <span class={css.pin}>置顶</span>
      <span class={css.oneLine}>{post.title}</span>
      <ReplyCount of={post} />
    </Tap>
  );
}

function BBSItem({ post, onTap }: RowProps) {
  return (
    <Tap name="BBSItem" class={css.card} onTap={onTap}>
      <Author of={post} time={post.sendTime}>
        <ReplyCount of={post} />
      </Author>
      <span class={css.title}>{post.title}</span>
      <UIRichTextItem text={preview(post.content)} fontSize={24} fontColor={PALE} />
    </Tap>
  );
}

export class UIBBSHall extends Screen {
  /** True for the newest post first, false for the newest reply. */
  @observable private tabTag = false;
  @observable private mayPost = false;
  /**
   * `load` looks at `tabTag` when it is called, not when the list is made, so further pages follow
   * the order chosen last.
   */
  private readonly posts = forumList(this, {
    load: (page, size) =>
      DBBSPageList.reqBBSList(this.tabTag ? PostOrder.newestPost : PostOrder.newestReply, page, size),
    whenEmpty: 'clear',
  });

  override bgmType() {
    return BgmType.checkers;
  }

  override onLoadCompleted() {
    this.tabTag = false;
    // Read at each opening, so a right that has changed since the last visit takes effect.
    this.mayPost = DUser.bbsPrivilege === MAY_POST;
    this.posts.reload();
  }

  /**
   * The flag is flipped first because `renew` asks for a page in the new order. The posts on show
   * stay if the answer brings no result.
   */
  private onTabClick() {
    this.tabTag = !this.tabTag;
    this.posts.renew();
  }

  private openPost({ id }: DBBSPageItem) {
    uicenter.show('BBSPost', UILayer.sceneTop, { data: { id, scene: 'hall' } });
    this.close();
  }

  render() {
    const held = this.posts.bindDatas;
    const bar = (
      <div class={css.bar}>
        <OrderBox label={this.tabTag ? '按最新发表' : '按最新回复'} onTap={() => this.onTabClick()} />
        <Tap name="btn_user" class={css.order} onTap={() => uicenter.show('BBSMyself', UILayer.sceneTop)}>
          <UserRound size={30} aria-hidden />
          我的论坛
        </Tap>
      </div>
    );
    const write = this.mayPost && (
      <Button name="btn_post_message" icon={PenLine} onTap={() => uicenter.show('BBSSend', UILayer.sceneTop)}>
        发帖
      </Button>
    );
    // With no posts at all the header is left out, heading included. With posts but none pinned,
    // the heading stands alone.
    const pinned = held.length > 0 && (
      <>
        {held
          .filter(({ top }) => top === 1)
          .map((post) => (
            <BBSTopItem key={post.id} post={post} onTap={() => this.openPost(post)} />
          ))}
        <Heading>全部帖子</Heading>
      </>
    );
    // Pinned posts are in the list too, but their row draws nothing here, or they would appear
    // twice. A post with any other `top` than 0 or 1 is not drawn.
    return (
      <Page title="数独论坛" tone="teal" bare header={bar} footer={write}>
        <PagedList name="panel_scroll" class={css.underBar} list={this.posts} header={pinned} empty="还没有帖子">
          {(post) => post.top === 0 && <BBSItem post={post} onTap={() => this.openPost(post)} />}
        </PagedList>
      </Page>
    );
  }
}
