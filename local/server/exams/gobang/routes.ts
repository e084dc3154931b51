/*
 * Connects the gobang exams to the HTTP router and the socket hub. The graded and the mock exam
 * answer the same socket operations, told apart by game kind, while their HTTP routes have
 * separate paths. Handlers take the player from the request and pass the work to the exam
 * services, `Tries`, `Codes` or `Certificates`, so nothing is kept here between requests.
 */
import { GOBANG_EXAM_RANKS } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { Context } from '../../context.ts';
import type { Params } from '../../params.ts';
import type { Routes } from '../../router.ts';
import { Hub } from '../../socket/hub.ts';
import { serveBoardExam } from '../board-exam.ts';
import { Certificates } from '../certificates.ts';
import { Codes } from '../codes.ts';
import { Tries } from '../tries.ts';
import { type GobangExam, GobangGradedExam, GobangMockExam } from './exam.ts';

/**
 * The key for orders, codes and certificates. It differs from the two exam kinds given to `serve`,
 * which tell socket messages apart.
 */
const game = GameKind.gobang;
const rankOf = (params: Params) => params.oneOf('rank', GOBANG_EXAM_RANKS);

/**
 * The exam comes as a function and is looked up when a message arrives, not at registration. The
 * closing `[kind]` lets the same operations be registered once for the graded and once for the
 * mock exam.
 */
function serve(ctx: Context, kind: GameKind, exam: () => GobangExam): void {
  const hub = ctx.service(Hub);
  serveBoardExam(ctx, kind, exam);
  hub.handle(GameOp.EXAM_THEORY_SUBMIT, (request) => exam().onTheory(request), [kind]);
  hub.handle(GameOp.HIT_COUNT, (request) => exam().onCount(request), [kind]);
  hub.handle(GameOp.HIT_POINT, (request) => exam().onCandidates(request), [kind]);
}

export function gobangExamRoutes(routes: Routes, ctx: Context): void {
  const graded = () => ctx.service(GobangGradedExam);
  const mock = () => ctx.service(GobangMockExam);
  const tries = () => ctx.service(Tries);
  const codes = () => ctx.service(Codes);
  serve(ctx, GameKind.gobang_exam, graded);
  serve(ctx, GameKind.gobang_simulation, mock);

  routes.get('api/gobang/examine/currentState', ({ player }) => graded().ladder.state(player.playerId));
  routes.get('api/gobang/examine/examine', ({ player }) => graded().runningState(player.playerId));
  routes.get('api/gobang/examine/tip', ({ player, params }) => graded().tip(player.playerId, rankOf(params)));
  routes.get('api/gobang/examine/records', ({ player, params }) => ({
    list: params.page(graded().rows(player.playerId)),
  }));
  routes.get('api/gobang/examine/viewCertificate', ({ player, params }) =>
    ctx.service(Certificates).view(player.playerId, game, rankOf(params)),
  );

  // The rank comes from the ladder and not from the request, so a player can't choose which level
  // to order. Once all ranks are passed `nextRank` gives undefined, and `order` receives that.
  routes.post('api/gobang/examine/order', ({ player: { playerId } }) =>
    tries().order(playerId, game, graded().ladder.nextRank(playerId)),
  );
  routes.get('api/gobang/examine/pay', ({ player, params }) => tries().pay(player.playerId, params));
  routes.get('api/gobang/examine/order/detail', ({ player, params }) => tries().confirm(player.playerId, params));
  routes.get('api/gobang/examine/order/list', ({ player, params }) => ({
    list: params.page(tries().orders(player.playerId, game)),
  }));
  // Names the game along with the code, whereas the general card route in the exam module calls
  // `exchange` without one.
  routes.post('api/gobang/examine/card/exchange', ({ player, params }) =>
    codes().exchange(player.playerId, params.text('cipher'), game),
  );
  routes.get('api/gobang/examine/card/exchange/record', ({ player, params }) => ({
    list: params.page(codes().rows(player.playerId, game)),
  }));

  routes.get('api/gobang/simulation/permission', ({ player }) => mock().permitted(player.playerId));
  routes.post('api/gobang/simulation/invite', ({ player, params }) =>
    codes().invite(player.playerId, params.text('code')),
  );
  routes.get('api/gobang/simulation/simulation', ({ player }) => mock().runningState(player.playerId));
  routes.get('api/gobang/simulation/tip', ({ player, params }) => mock().tip(player.playerId, rankOf(params)));
  routes.get('api/gobang/simulation/records', ({ player, params }) => ({
    list: params.page(mock().rows(player.playerId)),
  }));
}
