import { FJSon } from '#core/storage/json-record.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { HttpResult } from '#net/http/result.ts';
import { DMatchState } from '#protocol/competitions.ts';
import { GameKind } from '#protocol/kinds.ts';
import type {
  AgainstRow,
  DMatchAgainstPlayer,
  DMatchEntryForm,
  DMatchRankTitle,
  MatchRow,
} from '#protocol/replies/competitions.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { api } from './api.ts';

/** The same request, with records made of its result. */
function giving<Args extends unknown[], Reply, Made>(
  request: (...args: Args) => Promise<HttpResult<Reply>>,
  make: (result: Reply) => Made,
) {
  return async (...args: Args): Promise<HttpResult<Made>> => {
    const answer = await request(...args);
    if (!answer.ok) return answer;
    const data = make(answer.data);
    return { ...answer, data, reply: { ...answer.reply, result: data } };
  };
}

/** A field may come under its own name or under another key, which then wins. */
abstract class Aliased extends FJSon {
  protected alias(keys: Readonly<Record<string, string>>): void {
    for (const [field, key] of Object.entries(keys)) this.map(field, [key]);
  }
}

/** A competition, or a series, as the lists send it. */
export class DMatch extends Aliased {
  static readonly reqAllMatches = giving(api.reqAllMatches, matchesOf);
  static readonly reqSearchMatches = giving(api.reqSearchMatches, matchesOf);
  static readonly reqCoorMatches = giving(api.reqCoorMatches, matchesOf);
  static readonly reqMyMatches = giving(api.reqMyMatches, matchesOf);
  static readonly reqMatches = giving(api.reqMatches, matchesOf);
  static readonly reqRecommendMatches = giving(api.reqRecommendMatches, matchesOf);
  static readonly reqSign = entering(api.reqSign);
  static readonly reqAuthrntic = entering(api.reqAuthrntic);
  static readonly reqGoldPay = api.reqGoldPay;
  static readonly reqCompetitionByZoneType = api.reqCompetitionByZoneType;
  static readonly reqVekuRank = api.reqVekuRank;

  title = '';
  status = DMatchState.NONE_STATE;
  statusText = '';
  startAt = 0;
  endAt = 0;
  competitionCode = '';
  type = GameKind.unknown;
  listUrl?: string;
  showLayout?: number;
  enrollment?: number;
  registeredNum?: number;
  templateUrl?: string;
  matchType?: number;
  num?: number;

  protected override init(): void {
    this.alias({ title: 't', status: 'ss', statusText: 'stt', startAt: 'st', endAt: 'et', competitionCode: 'c' });
    this.alias({
      type: 'tp',
      listUrl: 'lu',
      showLayout: 'lay',
      enrollment: 'em',
      registeredNum: 'rn',
      templateUrl: 'tu',
    });
  }
}

function matchesOf(rows: readonly MatchRow[] | undefined): DMatch[] {
  return (rows ?? []).map((row) => DMatch.from(row));
}

/** The competitions of a series. */
export const DMatchFamily = { req: giving(api.reqSeriesMatches, matchesOf), reqGroup: api.reqSeriesGroups };

/** The answer to a sign-up. The screens take the order from the player's status. */
class DMatchEntryResult extends FJSon {
  orderId?: string;
  hasBonus?: boolean;
  amount?: number;

  protected override init(): void {
    this.map('orderId', ['orderNo', 'order_no']);
  }
}

/** Signs the player up, or adds to his entry. */
function entering(request: typeof api.reqSign) {
  const send = giving(request, (result) => result && DMatchEntryResult.from(result));
  return (code: string, forms?: readonly DMatchEntryForm[], inviteCodes?: string[]) =>
    send(code, DUser.playerId, forms, inviteCodes);
}

/** Where the player stands in a competition. */
export class DMatchStatus extends FJSon {
  static readonly reqStatus = giving(LHttpAPI.reqMatchStatus, (status) => DMatchStatus.from(status));

  s = DMatchState.NONE_STATE;
  t = '';
  /** Seconds until the round begins, or until the time to pay runs out. */
  st?: number;
  /** A warning for the player. */
  achievement?: string;
  rotation?: number;
  orderNo?: string;
  payAccountType?: number;
  platformType?: number;
}

export class DMatchRound extends Aliased {
  static readonly reqRound = LHttpAPI.reqMatchRound;

  round = 0;
  currentGroup = 0;
  title = '';
  startTime?: number;
  endTime?: number;
  groups?: number[];
  boutCount?: number;

  protected override init(): void {
    this.alias({ round: 'r', currentGroup: 'cr', startTime: 'st', endTime: 'et', groups: 'g', title: 't' });
    this.alias({ boutCount: 'b', bouts: 'bt' });
  }
}

/** A kind of ranking. */
class DMatchAgainstHead extends Aliased {
  name?: string;
  rankType?: number;

  protected override init(): void {
    this.alias({ name: 'n', rankType: 'r' });
  }
}

/** The rounds that have been paired. */
export class DMatchAgainstTitle extends Aliased {
  static readonly req = giving(api.reqAgainstHead, (head) => DMatchAgainstTitle.from(head));

  rounds: DMatchRound[] = [];
  currentRound = 0;
  headTitles: DMatchAgainstHead[] = [];

  protected override init(): void {
    this.alias({ rounds: 'r', currentRound: 'cr', headTitles: 'rv' });
    this.rounds = (this.rounds ?? []).map((round) => DMatchRound.from(round));
    this.headTitles = (this.headTitles ?? []).map((head) => DMatchAgainstHead.from(head));
  }
}

/** One game of a round, or a table that has none. */
export class DMatchAgainst extends Aliased {
  static readonly req = giving(api.reqAgainstList, pairingsOf);
  static readonly reqHistory = giving(api.reqAgainstHistory, (rows) =>
    (rows ?? []).map((row) => DMatchAgainst.from(row)),
  );

  gameId = '';
  type = GameKind.go;
  tableNum = 0;
  players: (DMatchAgainstPlayer | null)[] = [];
  result = '';
  winner = '';
  tag = 0;
  startTime = 0;
  /** 1 for a bye. */
  state = 0;
  forbid?: boolean;
  gn?: number;
  fmPlayerId?: string;

  protected override init(): void {
    this.alias({ gameId: 'id', type: 't', tableNum: 'tn', orderNumber: 'on', players: 'pp', result: 'rh' });
    this.alias({ resultType: 'rt', winner: 'rtl', tag: 'tg', status: 's', startTime: 'stt', rule: 'r' });
    this.alias({ rotationTitle: 'rot', rewardScore: 'as', bookId: 'bid' });
  }
}

export interface Pairings {
  /** The player's own pairing. */
  own: DMatchAgainst | undefined;
  list: DMatchAgainst[];
}

function pairingsOf(page: ReplyOf<'reqAgainstList'>): Pairings {
  const make = (row: AgainstRow) => DMatchAgainst.from(row);
  return { own: page?.gameInfoVo && make(page.gameInfoVo), list: (page?.gameInfoVoList ?? []).map(make) };
}

/** The pairings of a puzzle competition. */
export const DMatchAgainstSudoku = { req: giving(api.reqAgainstModeList, pairingsOf) };

/** A row of a ranking. Its fields have the short names, so here the long keys win. */
export class DMatchPlayer extends Aliased {
  p?: string;
  nickName?: string;
  ar?: string;
  pc?: number;
  /** JSON text of further columns. */
  c?: string;
  forbid?: boolean;

  protected override init(): void {
    this.alias({ p: 'playerId', ar: 'avatar', pc: 'place', o: 'orderNumber', c: 'content', i: 'isIrregularities' });
  }
}

/** A page of a ranking. */
export class DMatchRankMore extends Aliased {
  static readonly getMatchRankList = giving(api.getMatchRankList, (page) => DMatchRankMore.from(page));
  static readonly getMatchTeamRankList = api.getMatchTeamRankList;

  scoreList: DMatchPlayer[] = [];
  /** The player's own row. */
  mrank?: DMatchPlayer;
  rankTitles?: DMatchRankTitle[];
  timeVersion?: number;

  protected override init(): void {
    this.alias({ scoreList: 'rs', mrank: 'm' });
    this.map('rankTitles', ['rankTitle', 'rt']);
    this.scoreList = (this.scoreList ?? []).map((row) => DMatchPlayer.from(row));
    this.mrank &&= DMatchPlayer.from(this.mrank);
  }
}
