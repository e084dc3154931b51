/*
 * Assembles the exams of all games: their own routes, the shared examinee and certificate routes,
 * and a few that serve more than one game. It also listens for paid orders and deleted players, so
 * that tries and codes follow what happens in those services.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Context } from '../context.ts';
import { Payments } from '../payments/payments.ts';
import { Players } from '../players/players.ts';
import { serveBytes } from '../ranges.ts';
import type { Routes } from '../router.ts';
import { ExamKinds } from './attempts.ts';
import { certificateRoutes } from './certificates.ts';
import { checkersExamRoutes } from './checkers/routes.ts';
import { Codes } from './codes.ts';
import { examineeRoutes } from './examinees.ts';
import { gobangExamRoutes } from './gobang/routes.ts';
import { sudokuExamRoutes } from './sudoku/routes.ts';
import { TRIES_SUBJECT, Tries } from './tries.ts';

export default function examModule(routes: Routes, ctx: Context): void {
  examineeRoutes(routes, ctx);
  certificateRoutes(routes, ctx);
  gobangExamRoutes(routes, ctx);
  checkersExamRoutes(routes, ctx);
  sudokuExamRoutes(routes, ctx);

  // Orders for other things are paid through the same service. Without the subject test, a paid
  // sudoku graded exam would be handed to `Tries` as well.
  ctx.service(Payments).paid.add((order) => order.subject === TRIES_SUBJECT && ctx.service(Tries).deliver(order));
  ctx.service(Players).deleted.add((playerId) => {
    ctx.service(Tries).forget(playerId);
    ctx.service(Codes).forget(playerId);
  });

  routes.post('api/examine/card/record', ({ player, params }) =>
    ctx.service(Codes).exchange(player.playerId, params.text('cipher')),
  );
  // A record id is looked up within the exam kind that `gameType` names, so both are needed.
  routes.get('api/player/examine/end/info', ({ player, params }) =>
    ctx.service(ExamKinds).get(params.int('gameType')).endInfo(player.playerId, params.int('recordId')),
  );
  routes.raw.get('/local/exams/introduction.webm', (c) =>
    serveBytes(c.req.raw, readFileSync(join(import.meta.dirname, 'introduction.webm')), 'video/webm'),
  );
}
