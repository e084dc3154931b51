/*
 * Answers the app's questions about one competition: its full rule, the player's status and round,
 * its notice, instruction, advisory and broadcast lines. A requested code is turned into an
 * edition, and the edition's key leads to the plan that holds the fixed terms and texts. Where a
 * code may belong to a round without an edition, `find` is tried first and CompetitionGames or
 * SpeedRounds answers instead. A player can mute a notice through a mark that the notice route
 * then reads back.
 */
import { FeeType, PUZZLE_MODE, ROUND_ENDED, TEAM_RANKING, ZoneType } from '#protocol/competitions.ts';
import type { DMatchRotation, DMatchRule } from '#protocol/replies/competitions.ts';
import { DAY, timeText } from '../calendar.ts';
import type { Context } from '../context.ts';
import { CompetitionGames } from '../game/competition-games.ts';
import { GameStore } from '../game/store.ts';
import { SpeedRounds } from '../game/sudoku/rounds.ts';
import type { Params } from '../params.ts';
import type { Routes } from '../router.ts';
import { coverOf } from './art.ts';
import { type Edition, Editions, type Period, titleOf } from './editions.ts';
import { Entries } from './entries.ts';
import { sharePageOf } from './list-routes.ts';
import { competitionTypeOf, termsOfRound } from './plan.ts';
import { PLANS, planOf, YOUTH_SERIES } from './plans.ts';
import { Results } from './results.ts';
import { ADVISORY, instructionOf } from './texts.ts';
import { Tournaments } from './tournaments.ts';

const BYO_YOMI = 2;
/**
 * Taken off `createdAt`, so the sign-up period shown to the app has already begun when the edition
 * is created.
 */
const SIGN_UP_LEAD = 3 * DAY;

/**
 * `rotation` counts from 1 and picks the round's terms from the plan, while the period comes from
 * the schedule by way of the caller.
 */
function rotationOf({ key, rounds, phase }: Edition, { startAt, endAt }: Period, rotation: number): DMatchRotation {
  const plan = planOf(key);
  const { tm, st, pst, at, byo, cdc, bs, km } = termsOfRound(plan, rotation).setup;
  // `rounds` holds the rounds that have begun, the running one included, so one is taken off while
  // playing. With three begun in phase `playing`, 3 - 1 = 2: rounds 1 and 2 have ended and round 3
  // has not.
  const hasEnded = rotation <= rounds.length - Number(phase === 'playing');
  // Holds times of day without a date. Only the `queue` format sends it, as JSON text inside the
  // reply.
  const parts = [{ enableStartTime: timeText(startAt), enableEndTime: timeText(endAt) }];
  return {
    rotation,
    title: `第${rotation}轮`,
    startAt,
    endAt,
    status: hasEnded ? ROUND_ENDED : 0,
    showType: byo ? BYO_YOMI : 0,
    gameTime: tm,
    stepTime: st,
    preStepTime: pst,
    withSeconds: at,
    countTime: byo ?? undefined,
    countSeconds: cdc,
    boardSize: bs,
    komi: km,
    enableTimeParts: plan.format === 'queue' ? JSON.stringify(parts) : undefined,
  };
}

/** The app fetches it once, before signing up, so it has every round from the start. */
function ruleOf(editions: Editions, edition: Edition): DMatchRule {
  const plan = planOf(edition.key);
  const { key, kind, format, fee, sex, daysAgo, broadcast } = plan;
  const period = editions.period(edition);
  // The schedule puts begun rounds first and those to come after them, so index + 1 is the round
  // number. The reply's `rule` is the last round begun: with two begun that is index 1, and with
  // none `Math.max` turns -1 into 0, the first round.
  const rounds = editions.schedule(edition).map((round, index) => rotationOf(edition, round, index + 1));
  return {
    ...period,
    competitionCode: edition.code,
    title: titleOf(edition),
    type: kind,
    mode: format === 'speed' ? PUZZLE_MODE : 0,
    showLayout: Number(format !== 'queue'),
    competitionType: competitionTypeOf(plan),
    registrationFee: fee?.amount ?? 0,
    feeType: fee?.type ?? FeeType.money,
    showPay: Number(!!fee),
    signStartAt: edition.createdAt - SIGN_UP_LEAD,
    signEndAt: period.startAt,
    createTime: edition.createdAt,
    headUrl: coverOf(key),
    templateUrl: sharePageOf(key),
    derail: Number(!!(broadcast || daysAgo)),
    rankDisplay: daysAgo ? TEAM_RANKING : 1,
    sex,
    rotations: rounds.map((rotation) => ({ rotation })),
    rule: rounds[Math.max(0, edition.rounds.length - 1)],
  };
}

/** A competition's rule, a player's status and the texts around them. A round that a test control opened has no edition. */
export function detailRoutes(routes: Routes, ctx: Context): void {
  const editions = ctx.service(Editions);
  const entries = ctx.service(Entries);
  const tournaments = ctx.service(Tournaments);
  // Refuses an unknown code, so the routes that use it need no check of their own.
  const editionOf = (params: Params) => editions.get(params.text('competitionCode'));

  routes.get('api/match/competition_rule', ({ params }) => {
    const competitionCode = params.text('competitionCode');
    const edition = editions.find(competitionCode);
    if (edition) return ruleOf(editions, edition);
    const { terms, arranged } = ctx.service(CompetitionGames).round(competitionCode);
    return { competitionCode, title: terms.title, type: terms.kind, showLayout: Number(arranged) };
  });

  routes.get('api/match/status', ({ player: { playerId }, params }) => {
    const code = params.text('code');
    // Both services answer the same `status` call; a code without an edition goes to SpeedRounds.
    return (editions.find(code) ? tournaments : ctx.service(SpeedRounds)).status(code, playerId);
  });

  routes.get('api/match/round', ({ player, params }) => {
    const code = params.text('competitiomCode');
    const edition = editions.find(code);
    if (edition) return { title: titleOf(edition), rotation: tournaments.status(code, player.playerId).rotation };
    const { terms, rotation } = ctx.service(SpeedRounds).get(code);
    return { title: terms.title, rotation };
  });

  routes.get('api/competition/announcement/detail', ({ player, params }) => {
    const code = params.optionalText('competitionCode');
    // Without a code the notice is that of the round to which the game belongs. If there is no
    // such round or no text, the reply is empty.
    if (!code) {
      const game = ctx.service(GameStore).find(params.optionalText('gameId') ?? '');
      const content = ctx.service(CompetitionGames).roundOf(game)?.notice;
      return content ? { content, noticeType: params.optionalInt('type') } : undefined;
    }
    // The series is compared first because its key stands for the whole series, and `get` refuses
    // a code that it does not hold.
    const { notice } = code === YOUTH_SERIES.key ? YOUTH_SERIES : planOf(editions.get(code).key);
    return notice && !entries.hasMark(code, player.playerId, 'noticeMuted')
      ? { status: 1, content: notice }
      : { status: 0 };
  });

  routes.get('api/competition/announcement/no_more_reminders', ({ player, params }) => {
    const code = params.text('competitionCode');
    // Stored under the same code that the notice route passes to `hasMark`. Looking the edition up
    // first keeps marks from being stored for unknown codes.
    entries.mark(code === YOUTH_SERIES.key ? code : editions.get(code).code, player.playerId, 'noticeMuted');
  });

  routes.get('api/match/instruction', ({ params }) => ({ instruction: instructionOf(planOf(editionOf(params).key)) }));

  // Those who host a competition of their own answer questions themselves.
  routes.get('api/competition/advisory/detail', ({ params }) =>
    planOf(editionOf(params).key).host ? undefined : ADVISORY,
  );

  routes.get('api/match/competition/broad', ({ params }) => {
    const edition = tournaments.withResults(params.text('competitionCode'));
    const { broadcast = [] } = planOf(edition.key);
    // Until the end the plan's own lines are sent, or an empty list if it has none. Afterwards
    // they give way to one line of congratulation for each first place.
    if (edition.phase !== 'ended') return { promotionContent: '火热进行中', broadcastList: [...broadcast] };
    const winners = ctx
      .service(Results)
      .honours(edition)
      .filter(({ place }) => place === 1);
    return { broadcastList: winners.map(({ name, honour }) => `祝贺${name}荣获${honour}`) };
  });

  routes.get('api/veku/competition/code', ({ params }) => {
    const plan = PLANS.find(({ host }) => host === 'partner');
    // `current` may open and save a new edition, so it is called only once the zone matches.
    return plan && params.int('zoneType') === ZoneType.cchess ? editions.current(plan).code : '';
  });
}
