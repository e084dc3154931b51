/*
 * Connects the forum to the router: handlers read the parameters, let `Forum` decide, and turn
 * posts and replies into the rows the client expects. Nearly everything reaches the service
 * through `forum()`, which puts the seeded threads in place first. Author names and avatars are
 * not stored with the posts but looked up when a row is built, so a changed nickname shows on old
 * posts too.
 */
import { writePhotoList } from '#protocol/forum-photos.ts';
import { legacyUnescape } from '#protocol/legacy-escape.ts';
import {
  type DBBSPageItem,
  type DBBSReply,
  EBBSMyself,
  FORUM_REPORT,
  LikeType,
  MAY_POST,
  POST_DELETED,
  PostOrder,
  ReplyOrder,
} from '#protocol/replies/forum.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import { Reports } from '../players/reports.ts';
import type { Routes } from '../router.ts';
import { Forum, type Post, type Reply } from './forum.ts';
import { seedForum } from './seed.ts';

/** "null" is a text like any other here, and the forum has its own words for an empty or a long one. */
const written = (params: Params, name: string) => ((params.raw(name) ?? '') === '' ? '' : params.text(name, Infinity));

/**
 * A post that is missing altogether is reported in the same way as a deleted one.
 */
const stateOf = (post: Post | undefined) => (post && !post.deleted ? 1 : POST_DELETED);

export default function forumRoutes(routes: Routes, ctx: Context): void {
  const players = ctx.service(Players);
  const forum = () => {
    ctx.db.seed('forum', () => seedForum(ctx));
    return ctx.service(Forum);
  };
  // Goes to the service directly, since clearing a player's traces needs no seeded threads.
  players.deleted.add((playerId) => ctx.service(Forum).forget(playerId));
  ctx.service(Reports).accept(FORUM_REPORT, (id) => forum().replies.get(id));

  function authorOf(playerId: string) {
    const { nickName, avatar } = players.get(playerId);
    return { nickName, avatar };
  }

  function postRow({ id, playerId, title, content, sendTime, pinned }: Post): DBBSPageItem {
    const replyNum = forum().replies.where('forumId', id).length;
    return { id, title, content, sendTime, replyNum, top: Number(pinned), ...authorOf(playerId) };
  }

  // Takes `likedBy` out of the row, so the client learns the number of likes and whether the
  // reader's is among them, but not who gave the others.
  function replyRow({ likedBy, ...reply }: Reply, readerId: string): DBBSReply {
    const liked = Number(likedBy.includes(readerId));
    return { ...reply, fabulous: likedBy.length, liked, ...authorOf(reply.playerId) };
  }

  routes.get('api/forum/player/posting_permis', ({ player }) => (forum().mayPost(player.playerId) ? MAY_POST : 0));

  routes.get('api/forum/pageList', ({ params }) => {
    const order = params.oneOf('orderType', [PostOrder.newestPost, PostOrder.newestReply]);
    // Replies are read only for the order that needs them; otherwise the map stays empty and
    // `timeOf` falls back to the time of posting.
    const replies = order === PostOrder.newestReply ? forum().replies.all() : [];
    // A later entry replaces an earlier one with the same key, so with replies in the order they
    // were written the last one counts: a post sent at 100 with replies at 200 and 300 is ranked
    // at 300.
    const lastReply = new Map(replies.map(({ forumId, createTime }) => [forumId, createTime]));
    const timeOf = (post: Post) => lastReply.get(post.id) ?? post.sendTime;
    // Pinned posts lead, then the later time, and the higher id settles a tie so that pages do not
    // shift between requests.
    const posts = forum()
      .posts.where('deleted', false)
      .sort((a, b) => Number(b.pinned) - Number(a.pinned) || timeOf(b) - timeOf(a) || b.id - a.id);
    // Cutting the page first means that replies are counted only for the posts shown.
    return { list: params.page(posts).map(postRow) };
  });

  routes.get('api/forum/detail', ({ params }) => {
    const post = forum().post(params.int('id'));
    return { ...postRow(post), url: writePhotoList(post.photos) };
  });

  // By time the newest comes first, so that a writer finds his reply on the first page.
  routes.get('api/forum/reply_pageList', ({ player, params }) => {
    const order = params.oneOf('orderType', [ReplyOrder.time, ReplyOrder.popularity]);
    const { id } = forum().post(params.int('forumId'));
    const replies = forum().replies.where('forumId', id).reverse();
    // The sort is stable, so replies with equally many likes keep the newest first order made
    // above.
    if (order === ReplyOrder.popularity) replies.sort((a, b) => b.likedBy.length - a.likedBy.length);
    return { list: params.page(replies).map((reply) => replyRow(reply, player.playerId)) };
  });

  routes.get('api/forum/player/reply_list', ({ player: { playerId }, params }) => {
    const type = params.oneOf('type', [EBBSMyself.SEND, EBBSMyself.POST, EBBSMyself.MSG]);
    const { posts, replies } = forum();
    // Deleted posts are included, and `forumState` tells the client which ones they are.
    const own = posts.where('playerId', playerId).reverse();
    if (type === EBBSMyself.SEND)
      return { list: params.page(own).map((post) => ({ ...postRow(post), forumState: stateOf(post) })) };
    // POST lists the replies the player wrote, and MSG those that others wrote under his posts,
    // leaving out his own.
    const listed =
      type === EBBSMyself.POST
        ? replies.where('playerId', playerId)
        : own.flatMap(({ id }) => replies.where('forumId', id)).filter((reply) => reply.playerId !== playerId);
    // The replies for MSG arrive grouped by post, so they are sorted by id to bring the newest to
    // the front across all posts.
    const list = params.page(listed.sort((a, b) => b.id - a.id)).map((reply) => {
      // Reads the collection directly because `Forum.post` would refuse a deleted post and with it
      // the whole list.
      const post = posts.get(reply.forumId);
      return { ...replyRow(reply, playerId), title: post?.title, forumState: stateOf(post) };
    });
    return { list };
  });

  routes.get('api/forum/like_stats', ({ params }) => forum().likesOf(params.text('likedPlayerId')));

  // The addresses arrive escaped and are unescaped one by one, since `Forum.publish` looks them up
  // among the stored pictures in plain form.
  routes.post('api/forum/player/publish', ({ player, params }) =>
    forum().publish(player.playerId, {
      title: written(params, 'title'),
      content: written(params, 'content'),
      photos: params.list('url').map(legacyUnescape),
    }),
  );

  routes.post('api/forum/player/reply', ({ player, params }) =>
    forum().reply(player.playerId, params.int('forumId'), written(params, 'content')),
  );

  // The like goes to the reply's own author, whoever `likedPlayerId` names.
  routes.post('api/forum/like', ({ player, params }) => {
    const type = params.oneOf('type', [LikeType.like, LikeType.takeBack]);
    return forum().setLike(player.playerId, params.int('forumReplyId'), type === LikeType.like);
  });

  routes.control('forum/permission', (params) =>
    forum().setPermission(params.text('playerId'), params.flag('allowed')),
  );
  routes.control('forum/delete', (params) => forum().delete(params.int('id')));
}
