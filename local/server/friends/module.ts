import type { ReplyOf } from '#protocol/replies.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { Friends } from './friends.ts';

export default function friendRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/friends/add', ({ player, params }) =>
    ctx.service(Friends).request(player.playerId, params.text('friend_id')),
  );

  routes.get(
    'api/friends/news_number',
    ({ player }): ReplyOf<'getFriendsMsgCount'> => ({ count: ctx.service(Friends).applicants(player.playerId).length }),
  );
}
