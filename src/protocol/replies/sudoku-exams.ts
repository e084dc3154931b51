import type { Id } from '../endpoints/endpoint.ts';
import type { AuditStatus, BuyStatus, ERankType, ESudoExamLevelStage, GradedState } from '../sudoku-exams.ts';
import type { DExamineCertificateInfo, Listed, RunningExam } from './exams.ts';
import type { EPayType } from './shop.ts';

export interface DSudoSimulationPermit {
  level: number;
  /** A `Permit`; any other value counts as locked. */
  permit: number;
  /** The hall is to announce the audit's result. */
  hasTip?: boolean;
}

export interface DSudoSimulationSuiteInfo {
  level: number;
  suiteCode: Id;
  price?: number;
  buyType: EPayType;
  buyStatus: BuyStatus;
  /** 1 once it has been answered. */
  answerRecord: number;
}

export interface SuitePurchaseRow {
  createTime: number;
  level: number;
  suiteNo: number;
  price: number;
  buyType: EPayType;
}

export interface MockRow {
  recordId: Id;
  createTime: number;
  /** Seconds. */
  timeSpent: number;
  level: number;
  suiteNo: number;
  status: number;
}

export interface AnsweredQuestion {
  questionName: string;
  /** From 1. */
  questionNo: number;
  subject: string;
  operation?: string;
}

export interface AuditRow {
  createTime: number;
  level: number;
  status: number;
  remarks?: string;
}

export interface DSudoExamineRankState {
  state: GradedState;
  /** Milliseconds until the exam opens; none when no exam is scheduled. */
  activeTime?: number | null;
  orderNo?: string;
}

/** By rank. */
export type GradedInfo = Partial<Record<number, DSudoExamineRankState>>;

export interface DSudoExamTimeTips {
  rank: number;
  /** Minutes. */
  time: number;
  /** Questions. */
  num: number;
}

export type DSudoExamineRunning = RunningExam;

export interface DSudoExamineOrderInfo {
  orderNo: string;
  /** Yuan, for a new order. */
  price?: number;
  /** The same in the detail of an order that exists. */
  orderAmount?: number;
}

/** Its `rank` is a finished line of text. */
export interface GradedCertificate extends Omit<DExamineCertificateInfo, 'rank'> {
  rank?: string | number;
}

export interface GradedOrderRow {
  createTime: number;
  rank: number;
  orderAmount: number;
  status: number;
}

export interface GradedRow {
  createTime: number;
  /** Milliseconds used. */
  examineTime: number;
  rank: number;
  adopt: number;
}

export interface DSudoExamLevelInfo {
  examId: Id;
  name: string;
  startAt: number;
  /** 0 when free; otherwise it costs one try. */
  fee: number;
  stage: ESudoExamLevelStage;
  rank: number;
  area?: ERankType;
}

export interface LevelExamDetail extends DSudoExamLevelInfo {
  /** An `Attendance`. */
  absent?: number;
  description?: string;
}

export interface DSudoExamLevelUserInfo {
  /** Tries left. */
  num: number;
  rank?: number;
  area?: ERankType;
  auditId?: Id;
  auditStatus?: AuditStatus;
  remarks?: string;
  /** 0 while the latest audit's result is unread. */
  notice?: number;
}

export interface Venue {
  orgId: Id;
  name: string;
}

export interface LevelRules {
  display?: boolean | number;
  pic?: string;
  regulation?: string;
}

export interface LevelCertificate extends DExamineCertificateInfo {
  area?: ERankType;
  /** The finished picture. */
  certificate?: string;
  /** A paper copy has been applied for. */
  call?: boolean | number;
}

export interface LevelOrderRow {
  createTime: number;
  orderAmount: number;
  status: number;
  /** Seconds left to pay. */
  waittime?: number;
}

export interface LevelRow {
  startTime: number;
  rank: number;
  area?: ERankType;
  /** Milliseconds. */
  timeSpent: number;
  result: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqSudokuSimulationLevelPermit: readonly DSudoSimulationPermit[] | null;
    reqSudokuSimulationSuite: readonly DSudoSimulationSuiteInfo[] | null;
    reqSudokuSimulationExamin: RunningExam | null;
    reqSudokuSimulationBuyRecord: Listed<SuitePurchaseRow>;
    reqSudokuSimulationAnswerRecord: Listed<MockRow>;
    reqSudokuSimulationAnswerRecordDetail: readonly AnsweredQuestion[] | null;
    reqSudokuExamineList: readonly AuditRow[] | null;

    reqSudokuExamineInfo: GradedInfo | null;
    reqSudokuExaminePlayerRank: number | null;
    reqSudokuExamineExamine: DSudoExamineRunning | null;
    reqSudokuExamineTip: DSudoExamTimeTips | null;
    reqSudokuExamineOrder: DSudoExamineOrderInfo | null;
    reqSudokuExamineOrderDetail: DSudoExamineOrderInfo | null;
    reqSudokuExaminePay: { orderString: string } | null;
    reqSudokuExamineCertificate: GradedCertificate | null;
    reqSudokuExamineOrderList: readonly GradedOrderRow[] | null;
    reqSudokuExamineRecord: readonly GradedRow[] | null;

    reqSudokuExamList: Listed<DSudoExamLevelInfo>;
    reqSudokuExamLevelDetail: LevelExamDetail | null;
    reqSudokuExamLevelGetPrice: number;
    reqSudokuExamLevelPay: { orderString: string } | null;
    getSudoAuthNewNotice: DSudoExamLevelUserInfo | null;
    reqSudoOrgList: readonly Venue[] | null;
    reqSudoLevelRuleImg: LevelRules | null;
    reqSudoExamCertificateList: readonly LevelCertificate[] | null;
    reqSudoExamLevelRecord: Listed<LevelRow>;
    reqSudoExamLevelOrderList: Listed<LevelOrderRow>;

    getIDAuth: { name?: string; idCard?: string } | null;
  }
}
