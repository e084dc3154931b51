/*
 * Sets up the routes that read a player's record and skins, draw avatars and set bans, then hands
 * over to three more sets of player routes. All of them share the one `Players` service of the
 * context.
 */
import { GameKind, isPlayableKind } from '#protocol/kinds.ts';
import type { Context } from '../context.ts';
import type { Routes } from '../router.ts';
import { aboutRoutes } from './about-routes.ts';
import { avatarPicture } from './avatars.ts';
import { ownProfileRoutes } from './own-profile-routes.ts';
import { Players } from './players.ts';
import { profileRoutes } from './profile-routes.ts';
import { equipped, ownRecord, publicRecord } from './replies.ts';

export default function playerRoutes(routes: Routes, ctx: Context): void {
  const players = ctx.service(Players);

  routes.get('api/player/detail', ({ player, params }) => {
    // Without an id, or with their own, players get their full record; anyone else's is cut down
    // to the public one and a few extras.
    const playerId = params.optionalText('player_id') ?? player.playerId;
    if (playerId === player.playerId) return ownRecord(player);
    const other = players.get(playerId);
    // The player card in a game shows the two balances.
    const { allowFriend, goldCoin, diamond } = other;
    return { ...publicRecord(other), allowFriend, goldCoin, diamond, props: equipped(other) };
  });

  routes.get('api/player/query/props', ({ player, params }) => {
    const kind = params.optionalInt('type');
    // A missing or unknown kind falls back to the skin for Go.
    return player.skins[isPlayableKind(kind) ? kind : GameKind.go];
  });

  // The pattern lets only digits through before `.svg`, and `parseInt` stops at the dot, so
  // `12.svg` draws number 12.
  routes.raw.get('/local/avatars/:file{[0-9]+\\.svg}', (c) =>
    c.body(avatarPicture(Number.parseInt(c.req.param('file'), 10)), 200, {
      'Content-Type': 'image/svg+xml',
      'Cache-Control': 'max-age=86400',
    }),
  );

  routes.control('ban', (params) => {
    // `until` is a time in milliseconds, which `isBanned` compares with the clock, so 0 or a past
    // time lifts the ban.
    const ban = params.oneOf('ban', ['noComment', 'noPlay', 'noMessage']);
    players.update(params.text('playerId'), { [ban]: params.int('until') });
  });
  aboutRoutes(routes);
  ownProfileRoutes(routes, ctx);
  profileRoutes(routes, ctx);
}
