/*
 * Answers requests for the pairings, rankings, team rankings and certificates of an edition. Most
 * handlers fetch the edition through `withResults`, settle the round with `roundOf`, let Results
 * do the sums and then cut a page. The partner's ranking differs: it names no edition and gets the
 * last one played. The cursor `older` has no single meaning: it is a start time, a table number or
 * a count of rows, depending on the list.
 */
import type { AgainstPage, AgainstRow, DMatchRankTitle, RankRow } from '#protocol/replies/competitions.ts';
import type { Context } from '../context.ts';
import type { Params } from '../params.ts';
import { Players } from '../players/players.ts';
import type { Call, Routes } from '../router.ts';
import { COMPETITION_FILES } from './art.ts';
import { type Edition, Editions } from './editions.ts';
import { Entries } from './entries.ts';
import { Pairings } from './pairings.ts';
import { PLANS, planOf } from './plans.ts';
import { Results } from './results.ts';
import type { Standing } from './standings.ts';
import { Tournaments } from './tournaments.ts';

/**
 * The key is the field to read and the value its heading, so `wins: '胜场'` becomes `{ c: '胜场', n:
 * 'wins' }`. Columns appear in the order of the keys.
 */
const columns = (captions: Record<string, string>): DMatchRankTitle[] =>
  Object.entries(captions).map(([n, c]) => ({ c, n }));
const WHO = { ar: '头像', name: '姓名', totalScore: '积分' };
/**
 * These keys must match what `rankRow` fills in: `wins`, `time` and `team` lie inside its JSON
 * field `c`, the others directly on the row.
 */
const GAME_COLUMNS = columns({ ...WHO, opponentScore: '对手分', wins: '胜场', team: '单位' });
const PUZZLE_COLUMNS = columns({ ...WHO, time: '总用时', team: '单位' });

const sizeOf = (params: Params) => params.optionalInt('size', { min: 1, max: 100 }) ?? 20;
const olderOf = (params: Params) => params.optionalInt('older', { min: 0 });
/**
 * `||` and not `??`, because rotation 0 is the overall ranking that `api/against/head` offers:
 * with three rounds, both 0 and no rotation give round 3.
 */
const roundOf = (params: Params, { rounds }: Edition) => params.optionalInt('rotation', { min: 0 }) || rounds.length;

/** Newest first. */
function pageByTime(rows: readonly AgainstRow[], params: Params): AgainstRow[] {
  const older = olderOf(params) ?? Number.POSITIVE_INFINITY;
  // `filter` makes a new array, so the sort below leaves the caller's rows alone.
  const earlier = rows.filter(({ stt = 0 }) => stt < older);
  return earlier.sort((a, b) => (b.stt ?? 0) - (a.stt ?? 0)).slice(0, sizeOf(params));
}

/** A page never ends between the two games of a table. */
function pageByTable(rows: readonly AgainstRow[], params: Params): AgainstRow[] {
  const later = rows.filter(({ tn = 0 }) => tn > (olderOf(params) ?? 0));
  // With `size` 3 and tables 1, 1, 2, 2 the third row is at table 2, so four rows go out and the
  // next page starts after table 2. Rows must come in table order. When fewer than `size` are
  // left, all of them go out.
  const last = later[sizeOf(params) - 1]?.tn ?? Number.POSITIVE_INFINITY;
  return later.filter(({ tn = 0 }) => tn <= last);
}

/** Pairings, rankings and certificates. */
export function resultRoutes(routes: Routes, ctx: Context): void {
  const tournaments = ctx.service(Tournaments);
  const pairings = ctx.service(Pairings);
  const results = ctx.service(Results);
  const players = ctx.service(Players);

  routes.get('api/against/head', ({ params }) => {
    const edition = tournaments.withResults(params.text('competition_code'));
    const g = results.groupsOf(edition);
    const r = edition.rounds.map(({ startAt: st, endAt: et }, index) => ({
      r: index + 1,
      t: `第${index + 1}轮`,
      st,
      et,
      g,
      b: 1,
    }));
    return { r, cr: r.length, rv: [{ n: '总榜', r: 0 }] };
  });

  function againstPage({ player, params }: Call): AgainstPage {
    const edition = tournaments.withResults(params.text('competition_code'));
    const group = params.optionalInt('group_num') ?? 1;
    const tables = pairings.of(edition.code, roundOf(params, edition)).filter((pairing) => pairing.group === group);
    const rows = tables.flatMap((pairing) => results.rowsOf(edition, pairing));
    // Where a table has two games, the player's own row is the last one. It is sent apart and
    // taken out of the list, so it does not count towards the page.
    const own = rows.findLast(({ pp }) => pp?.some(({ playerId }) => playerId === player.playerId));
    // The cursor has to fit the order: a queue is paged by start time, the other formats by table
    // number.
    const page = planOf(edition.key).format === 'queue' ? pageByTime : pageByTable;
    return {
      gameInfoVo: own,
      gameInfoVoList: page(
        rows.filter((row) => row !== own),
        params,
      ),
    };
  }
  routes.get('api/against/list', againstPage);
  routes.get('api/against/mode_list', againstPage);

  routes.get('api/against/history', ({ player, params }) => {
    const edition = tournaments.withResults(params.text('code'));
    // Another player's history can be asked for with `pid`; without it, it is the caller's own.
    const tables = pairings.ofPlayer(
      edition.code,
      roundOf(params, edition),
      params.optionalText('pid') ?? player.playerId,
    );
    return pageByTime(
      tables.flatMap((pairing) => results.rowsOf(edition, pairing)),
      params,
    );
  });

  function rankRow({ entry, place, points, opponents, wins, seconds }: Standing): RankRow {
    const { nickName, avatar } = players.get(entry.playerId);
    // 754 seconds become 12分34秒.
    const time = `${Math.floor(seconds / 60)}分${seconds % 60}秒`;
    return {
      p: entry.playerId,
      pc: place,
      nickName,
      ar: avatar,
      name: ctx.service(Entries).nameOf(entry),
      totalScore: points,
      opponentScore: opponents,
      c: JSON.stringify({ wins, time, team: entry.team }),
      forbid: entry.banned,
    };
  }

  routes.get('api/match/rank', ({ player, params }) => {
    const edition = tournaments.withResults(params.text('competitionCode'));
    const round = roundOf(params, edition);
    const rows = results.standings(edition, round, params.optionalInt('group') || 1).map(rankRow);
    const timeVersion = results.version(edition, round);
    // A version that differs means results have come in since the last page, and places may have
    // moved. A missing or zero one counts as current, which works because `version` starts at 1.
    const isStale = (params.optionalInt('timeVersion') || timeVersion) !== timeVersion;
    // The count that the app sends is one short when its player leads the list; the last row's player is always right.
    const last = rows.findIndex(({ p }) => p === params.optionalText('playerId'));
    // A stale list starts again at the top. Otherwise, if the last row's player is at index 19,
    // the page starts at 20; if not found, -1 + 1 is 0 and `older` decides.
    const start = isStale ? 0 : last + 1 || (olderOf(params) ?? 0);
    // `m` is looked up in the whole ranking, so players see their own row on whichever page they
    // are.
    return {
      rs: rows.slice(start, start + sizeOf(params)),
      m: rows.find(({ p }) => p === player.playerId),
      rt: planOf(edition.key).format === 'speed' ? PUZZLE_COLUMNS : GAME_COLUMNS,
      timeVersion,
    };
  });

  routes.get('api/match/teamRank', ({ params }) => {
    const edition = tournaments.withResults(params.text('competitionCode'));
    const teams = results.teams(edition, roundOf(params, edition), params.optionalInt('group') || 1);
    // Here `older` is the number of teams already held; without it the first slice keeps them all.
    return teams.slice(olderOf(params)).slice(0, sizeOf(params));
  });

  routes.get('api/match/jl/rank/list', ({ params }) => {
    const { code, rounds } = tournaments.withResults(params.text('competitionCode'));
    return rounds.length > 0 ? [{ mobile_url: `${COMPETITION_FILES}/ranking/${code}` }] : [];
  });

  routes.post('api/veku/competition/rank', ({ params }) => {
    const plan = PLANS.find(({ host }) => host === 'partner');
    // The request names no edition, and a new one opens as soon as one has ended.
    const edition = plan && ctx.service(Editions).lastPlayed(plan);
    const round = params.optionalInt('currentStage') ?? 1;
    // Empty when the plan has not been played yet or the stage lies beyond its rounds. Otherwise
    // it is group 1, the default of `standings`.
    const standings = edition && round <= edition.rounds.length ? results.standings(edition, round) : [];
    return params.page(standings, { page: 'pageNum', size: 'pageSize' }).map(({ entry, place, played, points }) => ({
      rank: place,
      nickName: players.get(entry.playerId).nickName,
      rankValue1: played,
      rankValue2: points,
    }));
  });

  routes.get('api/competition/certificate/page', ({ player, params }) => {
    const edition = tournaments.withResults(params.text('competitionCode'));
    const word = params.optionalText('certName')?.trim() ?? '';
    const isOwn = ({ playerId }: { playerId: string }) => Number(playerId === player.playerId);
    // The caller's own certificates come first. The sort is stable, so the rest stay in order of
    // place.
    const honours = results.honours(edition).sort((a, b) => isOwn(b) - isOwn(a));
    // The file name is the player's id, which the certificate page takes back out of the address.
    // `certName` joins name and honour, so a search finds either.
    const all = honours.map(({ playerId, name, honour }) => ({
      cert: `${COMPETITION_FILES}/certificate/${edition.code}/${playerId}.svg`,
      certName: `${name} ${honour}`,
    }));
    return { list: params.page(all.filter(({ certName }) => certName.includes(word))) };
  });
}
