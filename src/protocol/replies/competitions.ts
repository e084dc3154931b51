import type { DMatchEntryFormType, DMatchState, FeeType } from '../competitions.ts';
import type { Id } from '../endpoints/endpoint.ts';
import type { ServerColor } from '../game.ts';
import type { GameKind } from '../kinds.ts';
import type {} from '../replies.ts';

/** An entry of a list, in its short keys; `DMatch` has the long ones. */
export interface MatchRow {
  t?: string;
  ss?: DMatchState;
  stt?: string;
  st?: number;
  et?: number;
  c?: string;
  tp?: GameKind;
  lu?: string;
  lay?: number;
  em?: number;
  rn?: number;
  tu?: string;
  matchType?: number;
  num?: number;
}

/** A round. Its times are seconds; `countTime` is the byo-yomi and `countSeconds` the number of periods. */
export interface DMatchRotation {
  rotation: number;
  title: string;
  startAt: number;
  endAt: number;
  status?: number;
  showType?: number;
  gameTime?: number;
  stepTime?: number;
  preStepTime?: number;
  withSeconds?: number;
  countTime?: number;
  countSeconds?: number;
  boardSize?: number;
  komi?: number;
  /** JSON text of a list of `{ enableStartTime, enableEndTime }`. */
  enableTimeParts?: string;
}

export interface DMatchRule {
  competitionCode: string;
  title: string;
  type: GameKind;
  mode?: number;
  /** 0 when the players find their opponents in a queue, 1 when the organiser pairs them. */
  showLayout?: number;
  competitionType?: number;
  registrationFee?: number;
  feeType?: FeeType;
  /** 1 when the fee is asked for right after signing up. */
  showPay?: number;
  signStartAt?: number;
  signEndAt?: number;
  startAt?: number;
  endAt?: number;
  createTime?: number;
  headUrl?: string;
  templateUrl?: string;
  /** 1 when there are broadcast lines. */
  derail?: number;
  rankDisplay?: number;
  sex?: number;
  rotations?: { rotation: DMatchRotation }[];
  /** The current round. */
  rule?: DMatchRotation;
}

export interface StatusRow {
  s: DMatchState;
  t: string;
  /** Seconds until the round begins, or until the time to pay runs out. */
  st?: number;
  /** A warning for the player. */
  achievement?: string;
  rotation?: number;
  orderNo?: string;
  payAccountType?: number;
  platformType?: number;
}

/** A field of an entry form. It goes back whole, with the answer in it. */
export interface DMatchEntryForm {
  name: string;
  /** The label. */
  content: string;
  type: DMatchEntryFormType;
  required?: number;
  inputContent?: string | null;
  /** A value that the server has verified. */
  authentication?: string;
  editAble?: boolean;
  consent?: boolean;
  link?: string;
  tip?: string;
  isAdd?: boolean;
  inputCache?: null;
}

export interface DMatchSeriesSignInfoItem {
  type: GameKind;
  competitionCode: string;
  /** The group's name. */
  sponsor: string;
  /** The earliest and the latest birth date. */
  ageStartAt?: number;
  ageEndAt?: number;
}

export interface DMatchSeriesSignInfo {
  showEntrance?: number;
  seriesSignInfoResultVO?: DMatchSeriesSignInfoItem[];
}

export interface RoundRow {
  r?: number;
  cr?: number;
  st?: number;
  et?: number;
  g?: number[];
  t?: string;
  b?: number;
}

export interface DMatchAgainstPlayer {
  playerId: string;
  name?: string;
  nickName?: string;
  avatar?: string;
  color?: ServerColor;
  score?: number;
  /** His entry number and his club. */
  s?: number;
  cp?: string;
  /** Sudoku: how his game went, and its seconds. */
  rt?: string;
  playTime?: number;
}

/** A pairing, in its short keys; `DMatchAgainst` has the long ones. */
export interface AgainstRow {
  id?: string;
  t?: GameKind;
  tn?: number;
  pp?: DMatchAgainstPlayer[];
  rh?: string;
  stt?: number;
  forbid?: boolean;
  state?: number;
  gn?: number;
  fmPlayerId?: string;
}

export interface AgainstPage {
  /** The player's own pairing. */
  gameInfoVo?: AgainstRow;
  gameInfoVoList?: AgainstRow[];
}

/** A column: its caption, and the field of the rows that fills it. */
export interface DMatchRankTitle {
  c: string;
  n: string;
}

export interface RankRow {
  p?: string;
  nickName?: string;
  ar?: string;
  name?: string;
  totalScore?: number;
  opponentScore?: number;
  pc?: number;
  /** JSON text of further columns. */
  c?: string;
  forbid?: boolean;
}

export interface RankPage {
  rs?: RankRow[];
  m?: RankRow;
  rt?: DMatchRankTitle[];
  timeVersion?: number;
}

export interface TeamRow {
  place: number;
  teamName: string;
  teamNum: number;
  totalScore: number;
  endAt: number;
  p?: string;
}

export interface VekuRankRow {
  rank: number;
  nickName: string;
  rankValue1: Id;
  rankValue2: Id;
}

export interface Undertaking {
  /** 0 until it is signed. */
  signed: number | true;
  content: string;
  /** Seconds before it can be signed. */
  limitTime?: number;
}

export interface Advisory {
  /** `type` 1 is a telephone number. */
  competitionAdvisoryList?: { name: string; details: string; type: number }[];
  tips?: string;
}

export interface Certificate {
  cert: string;
  certName: string;
}

/** `difficultyRule` is JSON text of a list of these. */
export interface DifficultyLevel {
  title: string;
  /** Identifies the level. */
  count: number;
  questions?: { win: number }[];
}

type MatchRows = MatchRow[] | undefined;
type EntryResult = { orderNo?: string } | undefined;

declare module '#protocol/replies.ts' {
  interface Replies {
    reqAllMatches: MatchRows;
    reqSearchMatches: MatchRows;
    reqCoorMatches: MatchRows;
    reqMyMatches: MatchRows;
    reqMatches: MatchRows;
    reqRecommendMatches: MatchRows;
    reqSeriesMatches: MatchRows;
    reqSeriesGroups: string[] | undefined;
    reqSeriesSignInfo: DMatchSeriesSignInfo | undefined;
    getCompetitionRule: DMatchRule;
    reqMatchStatus: StatusRow | undefined;
    reqMatchRound: { title?: string; rotation?: number };
    /** `state` is 1 while the player has a level to choose. */
    getIsNeedDifficulty: { difficulty?: number; state?: number; difficultyRule?: string } | undefined;
    getMatchInstruction: { instruction?: string } | undefined;
    competitionAdvisoryDetail: Advisory | undefined;
    competitionNotice: { status?: number; content?: string } | undefined;
    getMatchCompetitionBroad: { promotionContent?: string; broadcastList?: string[] } | undefined;
    reqUndertaking: Undertaking | undefined;
    reqEntryForm: DMatchEntryForm[] | undefined;
    reqSign: EntryResult;
    reqAuthrntic: EntryResult;
    reqFeeOrder: { orderString: string };
    reqPlatformFeeOrder: { orderString: string };
    reqFeeVerification: { outCode?: number } | undefined;
    reqAgainstHead: { r?: RoundRow[]; cr?: number; rv?: { n: string; r: number }[] } | undefined;
    reqAgainstList: AgainstPage | undefined;
    reqAgainstModeList: AgainstPage | undefined;
    reqAgainstHistory: AgainstRow[] | undefined;
    getMatchRankList: RankPage | undefined;
    getMatchTeamRankList: TeamRow[] | undefined;
    reqPlatformRanking: { mobile_url: string }[] | undefined;
    reqCompetitionByZoneType: string | undefined;
    reqVekuRank: VekuRankRow[] | undefined;
    reqMatchCertificate: { list?: Certificate[] } | undefined;
  }
}
