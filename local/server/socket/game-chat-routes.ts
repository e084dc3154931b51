/*
 * Serves the chat history of a game and takes in reports. Chat lines are made reportable by giving
 * the reports service a way to look one up by its id.
 */
import { GAME_CHAT_REPORT } from '#protocol/chat.ts';
import type { Context } from '../context.ts';
import { Games } from '../game/games.ts';
import { Reports } from '../players/reports.ts';
import type { Routes } from '../router.ts';
import { Chat } from './chat.ts';

const HISTORY_LENGTH = 100;

export function gameChatRoutes(routes: Routes, ctx: Context): void {
  const chat = ctx.service(Chat);
  const reports = ctx.service(Reports);
  reports.accept(GAME_CHAT_REPORT, (id) => chat.find(id));

  routes.get('api/im/game', ({ player, params }) => {
    const gameId = params.text('gameId');
    const games = ctx.service(Games);
    const table = games.all().find(({ id }) => id === gameId);
    if (table) games.checkViewer(table, player.playerId);
    // The history runs oldest first, so this keeps the last 100 lines and turns them round: of 130
    // lines, the reader gets 130 down to 31.
    return chat.history(gameId).slice(-HISTORY_LENGTH).reverse();
  });
  routes.post('api/report/send', ({ player, params }) => {
    reports.file(player.playerId, params.int('type'), params.int('msgId'));
    return null;
  });
}
