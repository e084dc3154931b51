/*
 * Answers the lobby's requests for lists of competitions. A handler picks plans by a filter, has
 * `current` turn them into editions, and hands the list to `page`, which cuts out one window and
 * builds its rows with `rowOf`. The youth series travels in the same lists, though it is a fixed
 * object and no edition; its groups have routes of their own, guarded by `groupsOf`. Nothing is
 * kept between requests, so the cursor that a client sends back is all that ties two pages
 * together.
 */
import { SERIES } from '#protocol/competitions.ts';
import type { MatchRow } from '#protocol/replies/competitions.ts';
import { DAY } from '../calendar.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { refuse } from '../reply.ts';
import type { Call, Routes } from '../router.ts';
import { COMPETITION_FILES, coverOf } from './art.ts';
import { type Edition, Editions, titleOf } from './editions.ts';
import { Entries } from './entries.ts';
import { birthWindow } from './forms.ts';
import { PLACES, type Plan } from './plan.ts';
import { PLANS, planOf, YOUTH_SERIES } from './plans.ts';
import { Tournaments } from './tournaments.ts';

/**
 * `rowOf` tells the two apart by `code`, so the series must never be given a field of that name.
 */
type Listed = Edition | typeof YOUTH_SERIES;

const GROUPS = PLANS.filter(({ tab }) => tab === 'series');
const SINGLES = PLANS.filter(({ tab }) => tab !== 'series');
/** Among the recommended ones. */
const PLACE_OF_SERIES = 2;

export const sharePageOf = (key: string) => `${COMPETITION_FILES}/about/${key}`;

export function listRoutes(routes: Routes, ctx: Context): void {
  const editions = ctx.service(Editions);
  const entries = ctx.service(Entries);
  // Called inside the handlers and not once at the start, so that each request asks for the
  // editions of that moment.
  const current = (plans: readonly Plan[]): Listed[] => plans.map((plan) => editions.current(plan));

  function rowOf(listed: Listed, playerId: string): MatchRow {
    const { key } = listed;
    const shown = { lu: coverOf(key), tu: sharePageOf(key) };
    // The series has no period of its own: at each request it starts now and ends 30 days later.
    if (!('code' in listed)) {
      const now = ctx.clock.now();
      return { ...shown, t: listed.title, c: key, tp: listed.kind, st: now, et: now + 30 * DAY, matchType: SERIES };
    }
    const { kind, format, full } = planOf(key);
    const { s, t } = ctx.service(Tournaments).status(listed.code, playerId);
    const { startAt: st, endAt: et } = editions.period(listed);
    // A full plan shows 64 of 64 places taken, however many entries there really are.
    const rn = full ? PLACES : entries.field(listed.code).length;
    const lay = Number(format !== 'queue');
    return { ...shown, t: titleOf(listed), c: listed.code, tp: kind, ss: s, stt: t, st, et, lay, em: PLACES, rn };
  }

  /** An entry's `num` is its place in the list, so the last `num` and the count held are the same cursor. */
  function page({ player, params }: Call, list: readonly Listed[]): MatchRow[] {
    // With `older` 20 and `size` 20 the rows at indexes 20 to 39 go out, numbered 21 to 40, and
    // the next request sends 40.
    const older = params.optionalInt('older', { min: 0 }) ?? 0;
    const size = params.optionalInt('size', { min: 1, max: 100 }) ?? 20;
    const rows = list.slice(older, older + size).map((listed) => rowOf(listed, player.playerId));
    return rows.map((row, index) => ({ ...row, num: older + index + 1 }));
  }

  const groupsOf = (params: Params) => (params.text('code') === YOUTH_SERIES.key ? GROUPS : refuse('系列赛不存在'));

  // Inserted at index 2 with nothing removed, the series comes third, after the first two
  // recommended plans.
  routes.get('api/match/recommendList', (call) =>
    page(call, current(PLANS.filter(({ recommended }) => recommended)).toSpliced(PLACE_OF_SERIES, 0, YOUTH_SERIES)),
  );
  routes.get('api/match/list', (call) => page(call, current(PLANS.filter(({ tab }) => tab === 'official'))));
  routes.get('api/match/cooperation/list', (call) =>
    page(call, [...current(PLANS.filter(({ tab }) => tab === 'cooperation')), YOUTH_SERIES]),
  );
  routes.get('api/match/chessList', (call) => {
    const kind = call.params.kind('type');
    // The series shows under a kind as soon as one of its groups is of that kind, while SINGLES
    // keeps the groups themselves out.
    const series = GROUPS.some((plan) => plan.kind === kind) ? [YOUTH_SERIES] : [];
    return page(call, [...current(SINGLES.filter((plan) => plan.kind === kind)), ...series]);
  });
  routes.get('api/match/list_me', (call) => {
    const own = entries.ofPlayer(call.player.playerId).reverse();
    return page(
      call,
      own.map(({ code }) => editions.get(code)),
    );
  });
  routes.get('api/match/competition/search', (call) => {
    // With no title sent, or only blanks, the filters let everything through.
    const word = call.params.optionalText('title')?.trim() ?? '';
    const series = YOUTH_SERIES.title.includes(word) ? [YOUTH_SERIES] : [];
    return page(call, [...series, ...current(PLANS.filter(({ title }) => title.includes(word)))]);
  });

  routes.get('api/match/series', (call) => {
    const name = call.params.optionalText('group');
    return page(call, current(groupsOf(call.params).filter(({ group }) => !name || group?.name === name)));
  });
  // A plan without a group yields an empty array, which `flatMap` drops.
  routes.get('api/match/series/groups', ({ params }) => groupsOf(params).flatMap(({ group }) => group?.name ?? []));
  routes.get('api/match/series/sign/info', ({ params }) => ({
    showEntrance: 1,
    seriesSignInfoResultVO: groupsOf(params).map((plan) => ({
      type: plan.kind,
      competitionCode: editions.current(plan).code,
      sponsor: plan.group?.name ?? plan.title,
      ...birthWindow(plan, ctx.clock.now()),
    })),
  }));
}
