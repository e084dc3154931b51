/*
 * Connects the HTTP paths and socket operations of the mock, graded and level exams to their
 * services. Each group registers its socket side through `serveSudokuExam`, then its paths, where
 * handlers check parameters, call the exam for the current player and rename fields to what the
 * page expects. `sudokuExamRoutes` sets up all three groups, then adds the audit controls and the
 * clean-up when a player is deleted.
 */
import { GameKind } from '#protocol/kinds.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import { ERankType, LEVEL_LADDER, MOCK_LADDER, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import type { Context } from '../../context.ts';
import type { Params } from '../../params.ts';
import { Pictures } from '../../pictures/pictures.ts';
import { Players } from '../../players/players.ts';
import { refuse } from '../../reply.ts';
import type { Routes } from '../../router.ts';
import { priceOfTry, Tries } from '../tries.ts';
import { PermitAudits, RankAudits } from './audits.ts';
import { GradedExam } from './graded.ts';
import { LevelExam } from './level.ts';
import { MockExam } from './mock.ts';
import { REGULATION, regulationSvg } from './regulation.ts';
import { serveSudokuExam } from './sitting.ts';
import { VENUES } from './timetable.ts';

/**
 * Tries are priced, ordered and listed under the general sudoku kind, while the sockets of the
 * level exam use `sudokuExamLevel`. Mixing up the two would look for tries under another game.
 */
const game = GameKind.sudoku;
/**
 * Graded exams are limited to the pink ranks; any other rank is turned away before it reaches the
 * exam.
 */
const pinkRank = (params: Params) => params.oneOf('rank', PINK_RANKS);
const areaOf = (params: Params) => params.oneOf('area', [ERankType.OUTSIDE, ERankType.WITHIN]);
const examIdOf = (params: Params) => params.int('examId', { min: 0 });

function mockRoutes(routes: Routes, ctx: Context): void {
  // The service is looked up at each use, not while the routes are being set up.
  const exam = () => ctx.service(MockExam);
  serveSudokuExam(ctx, GameKind.sudokuSimulation, exam);

  routes.get('api/sudoku/simulation/level/permit', ({ player }) => exam().permits(player.playerId));
  routes.post('api/sudoku/simulation/toExamine', ({ player, params }) => exam().askPermit(player.playerId, params));
  // Reversed to put the newest first, and reversed before paging so that page one holds the
  // latest. The four fields are picked by name, which keeps the rest of the audit, such as the
  // identity details sent with it, out of the reply.
  routes.get('api/sudoku/simulation/audit/record', ({ player, params }) =>
    params
      .page(ctx.service(PermitAudits).of(player.playerId).reverse())
      .map(({ createTime, rank, status, remarks }) => ({ createTime, level: rank, status, remarks })),
  );
  // `level` is checked against the ladder here, since `suites` itself would answer an unknown
  // level with an empty list.
  routes.get('api/sudoku/simulation/suite', ({ player, params }) =>
    exam().suites(player.playerId, params.oneOf('level', MOCK_LADDER)),
  );
  routes.get('api/sudoku/simulation/examine', ({ player }) => exam().runningState(player.playerId));
  routes.post('api/sudoku/simulation/buy', ({ player, params }) =>
    exam().buy(player.playerId, params.int('suiteCode')),
  );
  routes.get('api/sudoku/simulation/buy/record', ({ player, params }) => ({
    list: params.page(exam().purchaseRows(player.playerId)),
  }));
  routes.get('api/sudoku/simulation/answer/record', ({ player, params }) => ({
    list: params.page(exam().answerRows(player.playerId)),
  }));
  routes.get('api/sudoku/simulation/answer/record/detail', ({ player, params }) =>
    exam().answers(player.playerId, params.int('recordId')),
  );
}

function gradedRoutes(routes: Routes, ctx: Context): void {
  const exam = () => ctx.service(GradedExam);
  serveSudokuExam(ctx, GameKind.sudokuExam, exam);

  routes.get('api/sudoku/examine/info', ({ player }) => exam().info(player.playerId));
  routes.get('api/sudoku/examine/player/rank', ({ player }) => exam().heldRank(player.playerId));
  // Having no sitting is a normal answer here, so `running` is asked first and the reply is null.
  routes.get('api/sudoku/examine/examine', ({ player: { playerId } }) =>
    exam().running(playerId) ? exam().runningState(playerId) : null,
  );
  routes.get('api/sudoku/examine/tip', ({ params }) => exam().tip(pinkRank(params)));
  routes.post('api/sudoku/examine/order', ({ player, params }) => exam().order(player.playerId, pinkRank(params)));
  routes.get('api/sudoku/examine/order/detail', ({ player, params }) =>
    exam().orderDetail(player.playerId, params.text('orderNo')),
  );
  // This path and the level exam's `register` are GET requests that change state, so they must not
  // be repeated or cached as plain reads.
  routes.get('api/sudoku/examine/pay', ({ player, params }) =>
    exam().pay(player.playerId, params.text('orderNo'), params.oneOf('payType', PAY_CHANNELS)),
  );
  routes.get('api/sudoku/examine/certificate', ({ player, params }) => exam().certificate(player, pinkRank(params)));
  routes.get('api/sudoku/examine/order/list', ({ player, params }) => params.page(exam().orderRows(player.playerId)));
  // Paging comes before the mapping, so just the rows of the page are converted. `timeSpent` goes
  // out as `examineTime`.
  routes.get('api/sudoku/examine/record', ({ player, params }) =>
    params
      .page(exam().rows(player.playerId))
      .map(({ createTime, timeSpent, rank, adopt }) => ({ createTime, examineTime: timeSpent, rank, adopt })),
  );
}

function levelRoutes(routes: Routes, ctx: Context): void {
  const exam = () => ctx.service(LevelExam);
  const tries = () => ctx.service(Tries);
  const audits = () => ctx.service(RankAudits);
  serveSudokuExam(ctx, GameKind.sudokuExamLevel, exam);

  routes.get('api/sudoku/exam/page', ({ player, params }) => ({ list: params.page(exam().list(player.playerId)) }));
  routes.get('api/sudoku/exam/detail', ({ player, params }) => exam().detail(player.playerId, examIdOf(params)));
  // The same venues for every player; `areaOf` accepts just the two areas, so the lookup has a
  // valid key.
  routes.get('api/sudoku/exam/org/list', ({ params }) => VENUES[areaOf(params)]);
  routes.get('api/sudoku/exam/register', ({ player, params }) =>
    exam().register(player.playerId, examIdOf(params), params.int('orgId')),
  );
  routes.get('api/sudoku/exam/info', ({ player }) => exam().account(player.playerId));
  routes.get('api/sudoku/exam/record', ({ player, params }) => ({
    list: params.page(exam().recordRows(player.playerId)),
  }));
  // The rank may be left out, and `certificates` then receives no rank to narrow by.
  routes.get('api/sudoku/exam/certificate', ({ player, params }) =>
    exam().certificates(player.playerId, params.optionalInt('rank')),
  );
  // The picture is drawn from the current belts and limits at each request, while the text was put
  // together once at load.
  routes.get('api/sudoku/exam/regulation/get', () => ({
    display: 1,
    pic: ctx.service(Pictures).drawn(regulationSvg()),
    regulation: REGULATION,
  }));

  routes.get('api/sudoku/exam/get/price', () => priceOfTry(game));
  routes.post('api/sudoku/exam/pay', ({ player, params }) => tries().orderAndPay(player.playerId, game, params));
  routes.get('api/sudoku/exam/order/detail', ({ player, params }) => tries().confirm(player.playerId, params));
  // The page reads `waittime` in lower case, unlike the field of the order.
  routes.get('api/sudoku/exam/order/list', ({ player, params }) => ({
    list: params.page(tries().orders(player.playerId, game)).map(({ createTime, orderAmount, status, waitTime }) => ({
      createTime,
      orderAmount,
      status,
      waittime: waitTime,
    })),
  }));

  // Unlike a mock permit, this request carries an area as well as a rank, and the rank comes from
  // the level ladder.
  routes.post('api/sudoku/exam/rank/authentication', ({ player, params }) =>
    audits().submit(player.playerId, { rank: params.oneOf('rank', LEVEL_LADDER), area: areaOf(params) }, params),
  );
  routes.post('api/sudoku/exam/audit/read', ({ player, params }) => {
    const own = audits().of(player.playerId);
    // The search stays within the player's own audits, so he cannot mark another player's as read.
    audits().markRead(own.find(({ auditId }) => auditId === params.int('auditId')) ?? refuse('审核记录不存在'));
  });
}

export function sudokuExamRoutes(routes: Routes, ctx: Context): void {
  mockRoutes(routes, ctx);
  gradedRoutes(routes, ctx);
  levelRoutes(routes, ctx);

  // Made now, so that an audit that was waiting at a restart is decided in time.
  const reviews = { 'review-sudoku-permit': ctx.service(PermitAudits), 'review-sudoku-rank': ctx.service(RankAudits) };
  // The two audit services get the same treatment: a control that decides a player's audit at
  // once, and removal of his audits on deletion. A control call without a reason passes the audit,
  // and one with a reason refuses it.
  for (const [control, audits] of Object.entries(reviews)) {
    routes.control(control, (params) => audits.decide(params.text('playerId'), params.optionalText('reason')));
    ctx.service(Players).deleted.add((playerId) => audits.forget(playerId));
  }
}
