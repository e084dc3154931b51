/*
 * Connects capture go to the socket, the HTTP routes and the list of unfinished games. Moves,
 * questions and giving up go to the games, while lives, chapters and scores are read from the
 * progress. The services are fetched at each use.
 */
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../context.ts';
import { Unfinished } from '../game/unfinished.ts';
import { Players } from '../players/players.ts';
import type { Routes } from '../router.ts';
import { Hub } from '../socket/hub.ts';
import type { SocketRequest } from '../socket/message.ts';
import { CaptureGames, refuseIdle } from './games.ts';
import { CaptureProgress, DAILY_LIVES } from './progress.ts';

export default function captureRoutes(routes: Routes, ctx: Context): void {
  const games = () => ctx.service(CaptureGames);
  const progress = () => ctx.service(CaptureProgress);
  ctx.service(Players).deleted.add((playerId) => games().forget(playerId));
  // Without a running game this yields undefined, so the player has nothing to resume here.
  ctx.service(Unfinished).addSoloSource((playerId) => {
    const running = games().running(playerId);
    return running && { type: GameKind.eat, ...running };
  });

  const hub = ctx.service(Hub);
  // For operations with a single answer: whatever the body returns is sent as the reply.
  const answer = (op: GameOp, body: (request: SocketRequest) => unknown) =>
    hub.handle(op, (request) => request.reply(body(request)), [GameKind.eat]);
  answer(GameOp.EXAM_QUESTION, ({ playerId, params }) =>
    games().question(playerId, { bigCode: params.text('bigCode'), smallCode: params.text('smallCode') }),
  );
  answer(GameOp.EXAM_RECONNECTION, ({ playerId }) => games().running(playerId) ?? refuseIdle());
  answer(GameOp.EXAM_SUBMIT, ({ playerId }) => games().giveUp(playerId));
  // Not wrapped in answer, because a move sends its own reply and has to push the computer's move
  // and the end after it.
  hub.handle(GameOp.EXAM_MOVE, (request) => games().move(request), [GameKind.eat]);

  // Scores are counted as they come here, so capture go never closes for it.
  routes.get('api/go/capture/seconds', () => 0);
  // Having no game is a normal answer here, an empty object, whereas the socket's reconnection
  // refuses it.
  routes.get('api/go/capture/currentGaming', ({ player }) => games().running(player.playerId) ?? {});
  routes.get('api/go/capture/health', ({ player }) => ({
    currentHealth: progress().lives(player.playerId),
    maxHealth: DAILY_LIVES,
  }));
  routes.get('api/go/capture/bigPoint/list', ({ player }) => progress().chapters(player.playerId));
  routes.get('api/go/capture/point/list', ({ player, params }) => ({
    list: params.page(progress().levels(player.playerId, params.text('bigCode'))),
  }));
  // Without a chapter code this is the total over all chapters.
  routes.get('api/go/capture/score', ({ player, params }) =>
    progress().score(player.playerId, params.optionalText('bigCode')),
  );
  routes.get('api/go/capture/scoreList', ({ player, params }) => ({
    list: params.page(progress().scoreRows(player.playerId, params.optionalText('bigCode'))),
  }));
}
