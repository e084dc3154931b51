/*
 * Shows one forum post with its replies beneath it, and lets the player like or report a reply,
 * change the order or go on to the reply editor. Opening the screen starts two independent
 * requests, one for the post and one for the replies, so either may arrive first or fail alone.
 * render() draws from three observable fields and from the list made by forumList(), which asks
 * for pages through the load callback given to it. Going back and opening the editor both show the
 * next screen first and then close this one.
 */
import { MessageSquare, ThumbsUp } from 'lucide-preact';
import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { offerReport } from '#play/chat/report.ts';
import { readPhotoList } from '#protocol/forum-photos.ts';
import { type DBBSPageItem, type DBBSReply, FORUM_REPORT, LikeType, ReplyOrder } from '#protocol/replies/forum.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Outside } from '#ui/kit/outside.tsx';
import { Page } from '#ui/kit/page.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { UIRichTextItem } from '#ui/rich/chat-text.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PictureColumn } from '#ui/widgets/long-content.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './forum.module.css';
import { Author, Heading, OrderBox, PALE, WHITE } from './parts.tsx';
import { DBBSPostDetail, forumList } from './requests.ts';

export interface PostData {
  id: number;
  /** Where the way back leads. */
  scene: 'hall' | 'myself';
}

function PostBlock({ post }: { post: DBBSPageItem }) {
  const photos = readPhotoList(post.url);
  return (
    <article class={css.post} data-name="box_post_text">
      <Author of={post} time={post.sendTime} />
      <h2 class={css.postTitle}>{post.title}</h2>
      <UIRichTextItem text={post.content} fontColor={PALE} />
      {photos.length > 0 && <PictureColumn name="box_photos" class={css.photos} pictures={photos} />}
    </article>
  );
}

interface PostItemProps {
  reply: DBBSReply;
  onTap: () => unknown;
  onLike: () => unknown;
  /** Floats over the row. */
  children?: ComponentChildren;
}

function PostItem({ reply, onTap, onLike, children }: PostItemProps) {
  // Only the number 1 counts as liked; a missing value or 0 does not. onGoodClick() makes the same
  // test, so the filled thumb and the request that a tap sends agree.
  const liked = reply.liked === 1;
  // A replyNum that is not 0 wins over fabulous. With replyNum 4, a like answered with 5 sets
  // fabulous to 5 and must also clear replyNum, or the row would go on showing 4.
  const likes = reply.replyNum || reply.fabulous || 0;
  return (
    <div class={css.reply} data-name="PostItem">
      <Tap name="box_reply" class={css.card} onTap={onTap}>
        <Author of={reply} time={reply.createTime} />
        <div class={css.said}>
          <UIRichTextItem text={reply.content} fontColor={WHITE} />
        </div>
      </Tap>
      <Tap name="btn_good" class={css.like} label={`赞 ${likes}`} selected={liked} onTap={onLike}>
        <ThumbsUp size={32} fill={liked ? 'currentColor' : 'none'} aria-hidden />
        <span class={css.oneLine}>{likes}</span>
      </Tap>
      {children}
    </div>
  );
}

export class UIBBSPost extends Screen<PostData> {
  /**
   * Undefined until the post has arrived, and after a failed request; the header then leaves out
   * the post and shows just the heading above the replies.
   */
  @observable private postInfo: DBBSPageItem | undefined;
  /** True for the most liked reply first, false for the order of time. */
  @observable private tabTag = false;
  /** The reply that has the report bubble. */
  @observable private selectMsgId: number | undefined;
  /**
   * load reads the post's id and tabTag anew on each call, so tabTag has to be set before the list
   * is told to ask again.
   */
  private readonly replies = forumList(this, {
    load: (page, size) =>
      DBBSPostDetail.getBBSReplyPageList(
        this.data.id,
        this.tabTag ? ReplyOrder.popularity : ReplyOrder.time,
        page,
        size,
      ),
    whenEmpty: 'keep',
  });

  override bgmType() {
    return BgmType.sudoku;
  }

  /**
   * The old post and bubble are cleared before the requests go out, so nothing of an earlier post
   * stands above the new replies while they load.
   */
  override onLoadCompleted({ id }: PostData) {
    this.postInfo = this.selectMsgId = undefined;
    this.tabTag = false;
    void this.loadPost(id);
    this.replies.reload();
  }

  override onBackPress() {
    uicenter.show(this.data.scene === 'myself' ? 'BBSMyself' : 'BBSHall', UILayer.sceneTop);
    this.close();
  }

  private async loadPost(id: number) {
    const answer = await this.own(telling(DBBSPostDetail.getBBSPostDetail(id)));
    if (answer.ok) this.postInfo = answer.data;
  }

  private onTabClick() {
    // Read before renew() and put back after it, so that a wish set by renew() does not survive.
    const { scrollWish } = this.replies;
    this.tabTag = !this.tabTag;
    this.selectMsgId = undefined;
    this.replies.renew();
    // The top of this panel is the post, not the first reply: the reader keeps his place.
    this.replies.scrollWish = scrollWish;
  }

  private onGoodClick({ id, playerId, liked }: DBBSReply) {
    return this.oneAtATime(async () => {
      const type = liked === 1 ? LikeType.takeBack : LikeType.like;
      const answer = await this.own(telling(LHttpAPI.getBBSLike(id, playerId, type)));
      if (!answer.ok) return;
      // The server's answer is the new count, while the flag is turned from its value at the time
      // of the tap.
      const change = { liked: liked === 1 ? 0 : 1, fabulous: answer.data, replyNum: undefined };
      // Maps the rows present when the answer arrives, not those at the tap, so pages loaded in
      // between are kept. If the reply is no longer among them, nothing changes.
      this.replies.refreshDatas(this.replies.bindDatas.map((row) => (row.id === id ? { ...row, ...change } : row)));
    }, id);
  }

  /**
   * The post's id travels as forumId; the editor turns it back into id when it reopens this
   * screen, and passes scene through so that the way back stays the same.
   */
  private openEditor() {
    const { id: forumId, scene } = this.data;
    uicenter.show('BBSPostReply', UILayer.sceneTop, { data: { forumId, scene } });
    this.close();
  }

  private toggleBubble(id?: number) {
    // An open bubble is closed by any call, whatever the id. With the bubble at reply 7, a tap on
    // reply 9 closes it, and a second tap on 9 opens it there. The backdrop passes no id, so it
    // can close but not open.
    this.selectMsgId = this.selectMsgId === undefined ? id : undefined;
  }

  /**
   * The bubble needs both tests: with none selected, a reply without an id would otherwise equal
   * the undefined selectMsgId and show one.
   */
  private renderReply(reply: DBBSReply) {
    const report = () => offerReport(this, UILayer.sceneTop, FORUM_REPORT, reply.id ? String(reply.id) : undefined);
    return (
      <PostItem reply={reply} onTap={() => this.toggleBubble(reply.id)} onLike={() => this.onGoodClick(reply)}>
        {this.selectMsgId !== undefined && this.selectMsgId === reply.id && (
          <Tap name="box_report" class={css.bubble} onTap={report}>
            举报
          </Tap>
        )}
      </PostItem>
    );
  }

  render() {
    const order = <OrderBox label={this.tabTag ? '按热门' : '按时间'} onTap={() => this.onTabClick()} />;
    const replyBox = (
      <Tap name="box_bottom_post" class={css.replyBox} onTap={() => this.openEditor()}>
        <MessageSquare size={32} aria-hidden />
        说说你的想法…
      </Tap>
    );
    const header = (
      <>
        {this.postInfo && <PostBlock post={this.postInfo} />}
        <Heading>全部回帖</Heading>
      </>
    );
    const empty = <span data-name="label_default">还没有人回帖，来说第一句吧</span>;
    return (
      <Page title="帖子详情" tone="teal" bare onBack={() => this.onBackPress()} actions={order} footer={replyBox}>
        <PagedList name="panel_scroll" list={this.replies} header={header} empty={empty}>
          {(reply) => this.renderReply(reply)}
        </PagedList>
        {this.selectMsgId !== undefined && (
          <Outside name="box_bg" class={css.backdrop} onTap={() => this.toggleBubble()} />
        )}
      </Page>
    );
  }
}
