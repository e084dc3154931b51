/*
 * Connects the friend and message routes to the Friends and PrivateMessages services and shapes
 * their records into the replies that the app expects. Names, avatars, presence and running games
 * are looked up at the time of each reply and not stored with the friendship or the message. Both
 * halves also listen for deleted players, so that their links, requests and messages go with them.
 * Private messages are made reportable here too.
 */
import { MAX_CHAT_LENGTH } from '#protocol/chat.ts';
import { type FriendEntry, type FriendsMsgUnRead, PRIVATE_CHAT_REPORT } from '#protocol/replies/friends.ts';
import type { Context } from '../context.ts';
import { Games } from '../game/games.ts';
import { Players } from '../players/players.ts';
import { Reports } from '../players/reports.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { Presence } from '../socket/presence.ts';
import { Friends } from './friends.ts';
import { type PrivateMessage, PrivateMessages } from './messages.ts';

function friendshipRoutes(routes: Routes, ctx: Context): void {
  const players = ctx.service(Players);
  const friends = () => ctx.service(Friends);
  players.deleted.add((playerId) => friends().forget(playerId));

  function entryOf(playerId: string): FriendEntry {
    const { nickName, avatar } = players.get(playerId);
    const online = Number(ctx.service(Presence).isAwake(playerId));
    // Compared with undefined below, not tested for truth, so that a kind with the number 0 would
    // still count as a game.
    const gameType = ctx.service(Games).playing(playerId)?.game.terms.kind;
    return { playerId, nickName, avatar, online, onGaming: Number(gameType !== undefined), gameType };
  }

  routes.get('api/friends/list', ({ player }) => {
    // Must come before the list is read, so that a newcomer sees his house friend in the very
    // first reply.
    friends().welcome(player.playerId);
    const list = friends().of(player.playerId).map(entryOf);
    // The sort is stable, so friends with the same online state keep the order in which the
    // service gave them.
    return { list: list.sort((a, b) => b.online - a.online) };
  });

  // Reversing is harmless to the stored records, since applicants returns a new array.
  routes.get('api/friends/applyList', ({ player }) => friends().applicants(player.playerId).reverse().map(entryOf));

  routes.get('api/friends/search_friend', ({ player, params }) => {
    const word = String(params.raw('name') ?? '')
      .trim()
      .toLowerCase();
    // Both sides are in lower case, so "tiger" finds "Tiger" and "TIGER" anywhere in a name.
    const found = players.all().filter(({ nickName }) => nickName.toLowerCase().includes(word));
    // The page is cut before the entries are built, so presence, games and friendship are looked
    // up just for the players shown.
    const list = params
      .page(found, { page: 'pageNum' })
      .map(({ playerId, uid }) => ({ ...entryOf(playerId), uid, friend: friends().are(player.playerId, playerId) }));
    return { list };
  });

  routes.get('api/friends/add', ({ player, params }) => friends().request(player.playerId, params.text('friend_id')));
  routes.get('api/friends/save', ({ player, params }) =>
    friends().answer(player.playerId, params.text('friend_id'), true),
  );
  routes.get('api/friends/refuse', ({ player, params }) =>
    friends().answer(player.playerId, params.text('friend_id'), false),
  );
  routes.get('api/friends/delete', ({ player, params }) => friends().part(player.playerId, params.text('friend_id')));
}

function messageRoutes(routes: Routes, ctx: Context): void {
  const messages = () => ctx.service(PrivateMessages);
  const reports = ctx.service(Reports);
  ctx.service(Players).deleted.add((playerId) => messages().forget(playerId));

  // Only the receiver can report a message, and the report is then held against its sender with
  // the stored text, not with words supplied by the reporter. For anyone else the result is the
  // same as for an id that does not exist, so a third player learns nothing about the message.
  reports.accept(PRIVATE_CHAT_REPORT, (id, reporterId) => {
    const message = messages().find(id);
    if (message?.from === reporterId) refuse('不能举报自己的消息');
    return message?.to === reporterId ? { playerId: message.from, content: message.content } : undefined;
  });

  // The name and avatar are the sender's unless another player is given. The conversation list
  // gives the partner, or a conversation whose last message is one's own would appear under one's
  // own name.
  function recordOf({ id, from, to, content, createTime, read }: PrivateMessage, shownId = from): FriendsMsgUnRead {
    const { nickName, avatar } = ctx.service(Players).get(shownId);
    return { id, nickName, avatar, content, createTime, sendPlayerid: from, receiveFriendsid: to, state: Number(read) };
  }

  // Requests for friendship lie on the same page as the messages.
  routes.get('api/friends/news_number', ({ player: { playerId } }) => ({
    count: messages().unread(playerId).length + ctx.service(Friends).applicants(playerId).length,
  }));

  routes.get('api/friends/news_list', ({ player }) =>
    messages()
      .conversations(player.playerId)
      .map(({ partnerId, last, unread }) => ({ ...recordOf(last, partnerId), count: unread })),
  );

  // Leaves the messages unread, so a client that loses the reply can ask again. Marking them is a
  // separate request.
  routes.get('api/friends/find_news', ({ player, params }) =>
    messages()
      .unreadFrom(player.playerId, params.text('friendsId'))
      .map((message) => recordOf(message)),
  );

  // Marks everything unread from this sender, including a message that arrived after the client
  // last fetched.
  routes.get('api/friends/find', ({ player, params }) => {
    messages().markRead(player.playerId, params.text('friendsId'));
  });

  routes.get('api/friends/sendmsg', ({ player, params }) =>
    messages().send(player.playerId, params.text('friendsId'), params.text('content', MAX_CHAT_LENGTH)),
  );

  // Lets a player see which of this sender's messages he has reported already. Reports by others
  // are left out.
  routes.get('api/report/getViolationId', ({ player, params }) =>
    reports
      .against(params.text('playerId'))
      .filter(({ type, reporterId }) => type === PRIVATE_CHAT_REPORT && reporterId === player.playerId)
      .map(({ msgId }) => msgId),
  );
}

/**
 * Both halves register their own handler for deleted players, so dropping either would leave that
 * half's records behind.
 */
export default function friendRoutes(routes: Routes, ctx: Context): void {
  friendshipRoutes(routes, ctx);
  messageRoutes(routes, ctx);
}
