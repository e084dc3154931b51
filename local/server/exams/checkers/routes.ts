/*
 * Binds the HTTP paths of the checkers exam to the services behind them and hands the socket side
 * to `serveBoardExam`. The handlers look their service up through the context when a request comes
 * in, not when the routes are registered. Reading state and records goes to the exam and its
 * ladder, buying goes to `Tries`, and the list of used cards comes from `Codes`.
 */
import { CHECKERS_EXAM_RANKS } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Context } from '../../context.ts';
import type { Params } from '../../params.ts';
import type { Routes } from '../../router.ts';
import { serveBoardExam } from '../board-exam.ts';
import { Certificates } from '../certificates.ts';
import { Codes } from '../codes.ts';
import { Tries } from '../tries.ts';
import { CheckersExam } from './exam.ts';

const game = GameKind.checkers;
const rankOf = (params: Params) => params.oneOf('rank', CHECKERS_EXAM_RANKS);

export function checkersExamRoutes(routes: Routes, ctx: Context): void {
  const exam = () => ctx.service(CheckersExam);
  const tries = () => ctx.service(Tries);
  serveBoardExam(ctx, GameKind.checkers_exam, exam);

  routes.get('api/checkers/examine/user/state', ({ player }) => exam().ladder.state(player.playerId));
  routes.get('api/checkers/examine/running', ({ player }) => exam().runningState(player.playerId));
  routes.get('api/checkers/examine/rule/detail', ({ player, params }) => exam().tip(player.playerId, rankOf(params)));
  routes.get('api/checkers/examine/records', ({ player, params }) => ({
    list: params.page(exam().rows(player.playerId)),
  }));
  routes.get('api/checkers/examine/certificate', ({ player, params }) =>
    ctx.service(Certificates).view(player.playerId, game, rankOf(params)),
  );

  // The client doesn't say which rank it orders for: the ladder works out the player's next one.
  routes.post('api/checkers/examine/order', ({ player: { playerId } }) =>
    tries().order(playerId, game, exam().ladder.nextRank(playerId)),
  );
  routes.post('api/checkers/examine/pay', ({ player, params }) => tries().pay(player.playerId, params));
  routes.get('api/checkers/examine/order/detail', ({ player, params }) => tries().confirm(player.playerId, params));
  routes.get('api/checkers/examine/order/list', ({ player, params }) => ({
    list: params.page(tries().orders(player.playerId, game)),
  }));
  // The path names no game, so it is `game` here that narrows the list to checkers cards.
  routes.get('api/examine/card/renew/list', ({ player, params }) => ({
    list: params.page(ctx.service(Codes).rows(player.playerId, game)),
  }));
}
