/*
 * Holds the forum's posts and replies and the rules for changing them, while the routes only read
 * the request and shape the rows. A refusal comes before the write in each method, so a refused
 * call changes nothing. Posts are never removed, only flagged as deleted, so that replies can
 * still find theirs.
 */
import { MAX_CHAR_NUM, MAX_POST_PHOTOS, MAX_TEXT_NUM, MAX_TITLE_NUM } from '#protocol/replies/forum.ts';
import { Service } from '../context.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';

export interface Post {
  id: number;
  playerId: string;
  title: string;
  content: string;
  photos: readonly string[];
  sendTime: number;
  pinned: boolean;
  /** It stays in the lists of those who wrote it or replied to it. */
  deleted: boolean;
}

export interface Reply {
  id: number;
  forumId: number;
  playerId: string;
  content: string;
  createTime: number;
  likedBy: readonly string[];
}

function checked(what: string, text: string, maxLength: number): string {
  // Only the emptiness test trims. The text is measured and stored with its outer spaces, and the
  // length counts UTF-16 units, so many emoji count as two.
  if (!text.trim()) refuse(`${what}不能为空`);
  return text.length <= maxLength ? text : refuse(`${what}不能超过${maxLength}个字`);
}

export class Forum extends Service {
  readonly posts = this.db.collection<Post>('forum_posts');
  readonly replies = this.db.collection<Reply>('forum_replies');
  private readonly barred = this.db.collection<true>('forum_barred');
  private readonly players = this.ctx.service(Players);

  mayPost(playerId: string): boolean {
    // Two separate bars: one on posting, set by `setPermission`, and the wider comment ban kept by
    // `Players`. `reply` looks only at the second, so a player without posting permission can
    // still reply.
    return !this.barred.get(playerId) && !this.players.isBanned(playerId, 'noComment');
  }

  setPermission(playerId: string, allowed: boolean): void {
    if (allowed) this.barred.remove(playerId);
    else this.barred.put(playerId, true);
  }

  /** Refuses a post that cannot be read. */
  post(id: number): Post {
    const post = this.posts.get(id) ?? refuse('帖子不存在');
    return post.deleted ? refuse('原贴已删除') : post;
  }

  publish(playerId: string, draft: Pick<Post, 'title' | 'content' | 'photos'>): void {
    if (!this.mayPost(playerId)) refuse('您暂时没有发帖权限');
    const title = checked('标题', draft.title, MAX_TITLE_NUM);
    const content = checked('内容', draft.content, MAX_TEXT_NUM);
    // The number is checked before the pictures are looked up, so an overlong list is refused for
    // its length and not for a bad address.
    if (draft.photos.length > MAX_POST_PHOTOS) refuse(`最多上传${MAX_POST_PHOTOS}张图片`);
    const photos = draft.photos.map((address) => this.ctx.service(Pictures).stored(address));
    const sendTime = this.clock.now();
    this.posts.add((id) => ({ id, playerId, title, content, photos, sendTime, pinned: false, deleted: false }));
  }

  reply(playerId: string, postId: number, text: string): void {
    if (this.players.isBanned(playerId, 'noComment')) refuse('您已被禁言');
    // Going through `post` refuses a reply to a missing or deleted post.
    const forumId = this.post(postId).id;
    const content = checked('回复', text, MAX_CHAR_NUM);
    this.replies.add((id) => ({ id, forumId, playerId, content, createTime: this.clock.now(), likedBy: [] }));
  }

  /** Gives the reply's new number of likes. */
  setLike(playerId: string, replyId: number, liked: boolean): number {
    const reply = this.replies.get(replyId) ?? refuse('该回复不存在');
    this.post(reply.forumId);
    // Taking the player out first makes both directions repeatable: with likes from A and B,
    // another like by A gives B, A and still counts 2, and taking back a like never given changes
    // nothing.
    const others = reply.likedBy.filter((id) => id !== playerId);
    return this.replies.put(reply.id, { ...reply, likedBy: liked ? [...others, playerId] : others }).likedBy.length;
  }

  likesOf(playerId: string): number {
    return this.replies.where('playerId', playerId).reduce((sum, { likedBy }) => sum + likedBy.length, 0);
  }

  delete(id: number): void {
    // `post` refuses a post that is already deleted, so a second call ends in a refusal.
    this.posts.put(id, { ...this.post(id), deleted: true });
  }

  /** An empty shell of each post stays, for the lists of those who replied. */
  forget(playerId: string): void {
    for (const post of this.posts.where('playerId', playerId))
      this.posts.put(post.id, { ...post, playerId: '', title: '作者已注销', content: '', photos: [], deleted: true });
    // The player's replies go entirely, whereas other people's replies under his posts stay.
    this.replies.removeWhere('playerId', playerId);
    for (const reply of this.replies.all()) {
      const likedBy = reply.likedBy.filter((id) => id !== playerId);
      // Only replies that lost a like are written back.
      if (likedBy.length < reply.likedBy.length) this.replies.put(reply.id, { ...reply, likedBy });
    }
    this.barred.remove(playerId);
  }
}
