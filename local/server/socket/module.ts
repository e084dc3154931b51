/*
 * Connects the hub, the chat and the announcements to the server's routes. Game messages come in
 * through the socket and go from the hub to the chat, while notices are also readable over HTTP.
 * The controls change the same services that players are served from, so their effect shows at
 * once.
 */
import { GameOp } from '#protocol/operations.ts';
import { MaintenanceStatus } from '#protocol/replies/notices.ts';
import type { Context } from '../context.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { Announcements } from './announcements.ts';
import { Chat } from './chat.ts';
import { gameChatRoutes } from './game-chat-routes.ts';
import { Hub, SOCKET_PATH } from './hub.ts';

export default function socketModule(routes: Routes, ctx: Context): void {
  const hub = ctx.service(Hub);
  const chat = ctx.service(Chat);
  const announcements = ctx.service(Announcements);

  routes.upgrade(SOCKET_PATH, (request, stream, head) => hub.upgrade(request, stream, head));
  // No kinds are given, so a message from any kind of game ends up here, by the hub's fallback to
  // the plain operation.
  hub.handle(GameOp.MSG, (request) => chat.sayInGame(request));
  ctx.service(Players).deleted.add((playerId) => chat.rename(playerId));

  // A test that wants a lobby announcement sets one; the others would only have to close it.
  if (!ctx.options.testControls) announcements.seed();
  // Read anew at each request, so a later change of status is seen.
  routes.openGet('api/announcementStopServer/getAnnouncement', () => announcements.maintenance);
  routes.get('api/announcement/getAnnouncement', () => announcements.hallNotice);

  routes.control('maintenance', (params) => {
    const { none, coming, stopped } = MaintenanceStatus;
    announcements.setMaintenance(params.oneOf('status', [none, coming, stopped]));
  });
  routes.control('hall-notice', (params) => announcements.setHallNotice(params.text('title'), params.text('content')));
  routes.control('socket/drop', (params) => hub.drop(params.text('playerId')));
  // Unlike a drop, this only sends a frame: the hub leaves the connection open.
  routes.control('socket/out', (params) => hub.push(params.text('playerId'), { op: GameOp.OUT }));
  // Turning this off affects new upgrades only; connections already open stay.
  routes.control('socket/accept', (params) => {
    hub.accepting = params.flag('accepting');
  });
  gameChatRoutes(routes, ctx);
}
