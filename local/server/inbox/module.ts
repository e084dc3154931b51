/*
 * Serves a player's messages and the number of unread ones over two GET routes.
 */
import { PLAYABLE_KINDS } from '#protocol/kinds.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import type { Routes } from '../router.ts';
import { Inbox, LOBBY } from './inbox.ts';

/**
 * Both routes use this one reader, so the count and the list are about the same section for the
 * same `model`.
 */
const sectionOf = (params: Params) => params.oneOf('model', [LOBBY, ...PLAYABLE_KINDS]);

export default function inboxRoutes(routes: Routes, ctx: Context): void {
  routes.get('api/notice/list', ({ player, params }) => ctx.service(Inbox).read(player.playerId, sectionOf(params)));

  routes.get('api/notice/number', ({ player, params }) => ({
    number: ctx.service(Inbox).unread(player.playerId, sectionOf(params)),
  }));
}
