/*
 * Builds the requests of the competition screens from a handful of shared functions, so that lists
 * of the same kind send the same fields. Most lists continue from an `older` value rather than a
 * page number, and their sizes are mostly fixed here, out of the caller's reach. Entries, fee
 * orders, pairings and rankings each have one function that serves two paths.
 */
import type { GameKind } from '../kinds.ts';
import type { DMatchEntryForm } from '../replies/competitions.ts';
import { get, ifSet, post, postJson } from './endpoint.ts';

/**
 * The size for the general match lists, the search and the series.
 */
const FEW = 3;
/**
 * The size for the player's own matches, matches of one game kind, pairings, rankings and
 * certificates.
 */
const MANY = 20;

/**
 * Serves both the player and the team ranking. Only the competition code is required, and the
 * field names here are also those that travel.
 */
export interface RankQuery {
  competitionCode: string;
  timeVersion?: number;
  rotation?: number;
  group?: number;
  older?: number;
  playerId?: string;
  rankType?: number;
  sex?: number;
}

/**
 * Unlike those of `RankQuery`, two names change on the way out: `code` becomes `competition_code`
 * and `group` becomes `group_num`.
 */
export interface AgainstQuery {
  code: string;
  rotation?: number;
  group?: number;
  older?: number;
  bout?: number;
}

const byCode = (competitionCode: string) => ({ competitionCode });
/**
 * Works in two steps: the size is fixed first, the position comes with the call. `after(FEW)` can
 * thus stand as a request's whole function, while `after(MANY)(older)` gives an object to spread
 * beside other fields.
 */
const after = (size: number) => (older?: number) => ({ older: ifSet(older), size });
const feeOrder = (orderNumber: string | undefined, channel: number) => ({ orderNumber, channel });

/**
 * Forms travel as JSON text inside one field, and codes as one comma-separated text: `['A', 'B']`
 * becomes `A,B`. Leaving out either list leaves its field undefined, but an empty list of forms
 * still becomes `[]`.
 */
const entry = (competitionCode: string, playId: string, forms?: readonly DMatchEntryForm[], codes?: string[]) => ({
  competitionCode,
  playId,
  forms: forms && JSON.stringify(forms),
  inviteCodes: codes?.join(),
});

const against = ({ code, rotation, group, older, bout }: AgainstQuery) => ({
  competition_code: code,
  size: MANY,
  rotation: ifSet(rotation),
  group_num: ifSet(group),
  older: ifSet(older),
  bout: ifSet(bout),
});

/**
 * Passes the optional values on directly, without `ifSet`, so a 0 reaches the request function's
 * result as 0.
 */
function ranking({ competitionCode, timeVersion, rotation, group, older, playerId, rankType, sex }: RankQuery) {
  // Naming the fields one by one, instead of spreading the query, keeps extra properties of the
  // caller's object from travelling.
  return { competitionCode, size: MANY, timeVersion, rotation, group, older, playerId, rankType, sex };
}

/** What only the competition screens ask for. */
export const tournamentEndpoints = {
  reqAllMatches: get('api/match/list', after(FEW)),
  reqCoorMatches: get('api/match/cooperation/list', after(FEW)),
  reqRecommendMatches: get('api/match/recommendList', after(FEW)),
  reqMyMatches: get('api/match/list_me', after(MANY)),
  reqMatches: get('api/match/chessList', (type: GameKind, older?: number) => ({ type, ...after(MANY)(older) })),
  reqSearchMatches: get('api/match/competition/search', (title: string, older?: number) => ({
    older: ifSet(older),
    title,
    size: FEW,
  })),
  reqSeriesMatches: get('api/match/series', (code: string, group: string, older?: number) => ({
    code,
    group: ifSet(group),
    ...after(FEW)(older),
  })),
  reqSeriesGroups: get('api/match/series/groups', (code: string) => ({ code })),
  reqSeriesSignInfo: get('api/match/series/sign/info', (code: string) => ({ code })),

  reqUndertaking: get('api/competition/announcement/undertake', byCode),
  reqCnf: post('api/competition/announcement/undertakeSign', byCode),
  reqEntryForm: get('api/match/new_form', byCode),
  reqSign: post('api/match/new_sign', entry),
  reqAuthrntic: post('api/match/authrntic', entry),

  reqGoldPay: post('api/match/pay/gold', (orderNumber: string | undefined) => ({ orderNumber })),
  reqFeeOrder: post('api/match/pay', feeOrder),
  reqPlatformFeeOrder: post('api/match/jilu/pay', feeOrder),
  reqFeeVerification: post('api/pay/ali/result', (resp: string) => ({ resp })),

  reqAgainstHead: get('api/against/head', (code: string) => ({ competition_code: code })),
  reqAgainstList: get('api/against/list', against),
  reqAgainstModeList: get('api/against/mode_list', against),
  reqAgainstHistory: get('api/against/history', (code: string, pid?: string, rotation?: number, older?: number) => ({
    code,
    size: MANY,
    rotation: ifSet(rotation),
    pid: ifSet(pid),
    older: ifSet(older),
  })),
  getMatchRankList: get('api/match/rank', ranking),
  getMatchTeamRankList: get('api/match/teamRank', ranking),
  reqPlatformRanking: get('api/match/jl/rank/list', byCode),
  reqMatchCertificate: get('api/competition/certificate/page', (certName: string, page: number, code?: string) => ({
    certName,
    page,
    size: MANY,
    competitionCode: ifSet(code),
  })),

  reqCompetitionByZoneType: get('api/veku/competition/code', (zoneType: number) => ({ zoneType })),
  reqVekuRank: postJson(
    'api/veku/competition/rank',
    (currentStage: number | undefined, zoneType: number, pageNum: number, pageSize: number) => ({
      zoneType,
      currentStage,
      pageNum,
      pageSize,
      source: 1,
    }),
  ),
};
