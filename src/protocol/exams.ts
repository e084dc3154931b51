import type { Id } from './endpoints/endpoint.ts';
import type { GameKind } from './kinds.ts';

/** The games that keep examinees and give certificates. */
export type ExamGame = GameKind.gobang | GameKind.checkers | GameKind.sudoku;
export type GobangExamKind = GameKind.gobang_exam | GameKind.gobang_simulation;

/** In the order in which they are taken. */
export enum EGoBangExamRank {
  TEN = 10,
  NINE = 9,
  EIGHT = 8,
  SEVEN = 7,
  SIX = 6,
}

export enum ECheckersExamRank {
  FIFTEEN = 15,
  FOURTEEN = 14,
  THIRTEEN = 13,
  TWELVE = 12,
}

const ladder = (ranks: object): number[] => Object.values(ranks).filter((rank) => typeof rank === 'number');
export const GOBANG_EXAM_RANKS: readonly EGoBangExamRank[] = ladder(EGoBangExamRank);
export const CHECKERS_EXAM_RANKS: readonly ECheckersExamRank[] = ladder(ECheckersExamRank);

/** A group is named after the level that its examinees hold, which is one below the level that they sit for. */
export const gobangGroupWord = (rank: number) => (rank === EGoBangExamRank.TEN ? '定级' : `${rank + 1}级`);

export enum LevelStatus {
  locked = 1,
  open = 2,
  passed = 3,
  retake = 4,
  noTries = 5,
}

export enum OrderState {
  unpaid = 1,
  paid = 2,
  cancelled = 5,
  expired = 6,
  failed = 7,
}

export enum SELECT_TYPE {
  SCHOOL = 0,
  MECHANISM = 1,
}

/** The paper certificates of gobang. */
export enum CertificateGoBangType {
  cn = 0,
  hz = 1,
}
export const BOTH_CERTIFICATES = 3;

/** The id of an organisation that is not in the list. */
export const OTHER_ORGANISATION = 'other';
export const ADOPTED = 1;
/** The `state` of an exam under way, and of one that has been marked. */
export const EXAM_RUNNING = 1;
export const EXAM_MARKED = 2;
/** The HTTP code with which the tip before a gobang exam says that no try is left. */
export const NO_TRIES = 10;
export const CODE_EXCHANGED = 2;
/** The `code` in the body of an answer. The envelope's 1 only says that the answer was taken. */
export const RIGHT_ANSWER = 0;
export const UNANSWERED = -1;
export const THEORY_QUESTION = 1;
export const COMPETITION_RULE_TYPE = 2;

/** The answer to EXAM_BEGIN and EXAM_RECONNECTION. */
export interface ExamProgress {
  /** Milliseconds left. */
  examineTime: number;
  recordId: Id;
  /** The item to resume at, from 0, and the number of items. */
  num?: number;
  total?: number;
  /** Draughts: 1 when the last item is a game. */
  aiStatus?: number;
  /** Sudoku: 0 while the exam has not opened. */
  state?: number;
}

export interface ExamResult {
  adopt: number;
  rank: number;
  score: number;
  gameType?: GameKind;
}

export interface ExamAnswer {
  submitAnswer: string;
  code?: number;
  score?: number;
}

// The names by which each game knows the records above.
/** @public */
export type DGoBangExamBaseInfo = ExamProgress;
/** @public */
export type DCGoBangExamReconnection = ExamProgress;
export type DCGoBangExamEnd = ExamResult;
export type DCGoBangExamMove = ExamAnswer;
/** @public */
export type DCheckersExamBaseInfo = ExamProgress;
/** @public */
export type DCCheckersExamReconnection = ExamProgress;
export type DCCheckersExamEnd = ExamResult;
/** @public */
export type DCCheckersExamMove = ExamAnswer;
/** @public */
export type DSudoExamBaseInfo = ExamProgress;

export interface ExamGameMove {
  cmd: string;
  /** Gobang: the stones on the board after the move. */
  s?: number;
  /** Draughts: the mover's seconds left. */
  t?: number;
}

export interface TheoryOption {
  op: string;
  content: string;
}

export interface DCGoBangExamQuestion {
  num: number;
  total: number;
  type: number;
  questionName: string;
  score: number;
  finish?: number;
  /** JSON text of the options. */
  op?: string;
  choice?: string;
  answer?: string;
  book?: string;
  answerBook?: string;
  ruleType?: number;
}

export interface DCGoBangExamSubmit {
  num: number;
  submitAnswer: string;
  answer: string;
  score: number;
}

export interface DCGoBangExamHitPoint {
  dotPosition: string;
}

export interface GobangFinalGame {
  id: Id;
  b?: string;
  gr?: number;
  score: number;
}

export interface DCCheckersExamQuestion {
  num: number;
  nums: number;
  titleName?: string;
  score: number;
  code?: number;
  book: string;
  /** Moves that follow `book`. */
  answerBook?: string;
}

export interface FinalGamePlayer {
  id: string;
  /** 1 is white. */
  c: number;
  /** Seconds left. */
  t: number;
}

export interface CheckersFinalGame {
  id: Id;
  b?: string;
  pp: readonly FinalGamePlayer[];
  /** The examinee wins by losing fewer than `lostNum` men in `passStep` rounds. */
  passStep: number;
  lostNum: number;
  score: number;
  examineTime: number;
}
