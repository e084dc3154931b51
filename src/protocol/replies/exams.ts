import type { Id } from '../endpoints/endpoint.ts';
import type { ExamResult } from '../exams.ts';

/** Who sits an exam, and for which organisations. A name counts only where its id is "other". */
export interface Examinee {
  name?: string;
  mobile?: string;
  idCard: string;
  province: string;
  city: string;
  area: string;
  orgId: Id;
  orgName?: string;
  trainOrgId: Id;
  trainOrgName?: string;
}

/** A school has `orgId`, a training organisation `trainOrgId`. */
export interface Organisation {
  orgName: string;
  orgId?: Id;
  trainOrgId?: Id;
}

export interface DExamSchool {
  orgIndex: string;
  orgs: readonly Organisation[];
}

export interface ExamState {
  /** Tries left. */
  count: number;
  /** Draughts names no ranks: its levels come in the order in which they are taken. */
  data?: readonly { rank?: number; status: number }[];
}

export type DGoBangExamineInfo = ExamState;
export type DCheckersExamineInfo = ExamState;

export interface RunningExam {
  state?: number;
  /** Milliseconds left. */
  examineTime?: number;
}

export interface GobangExamTip {
  rank: number;
  /** Minutes. */
  time: number;
  num?: number;
  rule: string;
}

export interface CheckersExamTip {
  rank: number;
  /** Minutes. */
  examineTime: number;
  rule: string;
}

export interface TriesOrder {
  /** Of one try, in yuan. */
  price: number;
  orderNo: string;
  /** Milliseconds left to pay. */
  expireTime: number;
}

export interface TriesOrderRow {
  createTime: number;
  rank: number;
  orderAmount: number;
  status: number;
  /** Seconds left to pay. */
  waitTime?: number;
  quantity?: number;
}

export interface ExamRow {
  createTime: number;
  /** Milliseconds. */
  timeSpent: number;
  rank: number;
  score: number;
  adopt: number;
  /** 1 for a resit. */
  examineType?: number;
}

export interface CodeRow {
  createTime: number;
  cardId: Id;
  cipher: string;
  status: number;
  expireTime?: number;
}

export interface DExamineCertificateInfo {
  rank: number;
  playerName?: string;
  certificateId?: Id;
  idCard?: string;
  ownTime?: number;
  /** The blank sheet, and the finished picture, which is shown alone. */
  template?: string;
  pic?: string;
  /** What the QR code says. */
  url?: string;
}

export interface CertificateBadge {
  rank: number;
  hzUrl?: string;
}

export interface PaperApplication {
  createTime: number;
  /** Gobang: which certificates. */
  org?: number;
  /** Sudoku: the certificate's name, and whether its level has an indoor name. */
  orderName?: string;
  area?: number;
  rank: number;
  payAmount: number;
  /** 0 until it has been posted. */
  traceStatus: number;
  traceName?: string;
  traceNo?: string;
}

export type Listed<Row> = { list?: readonly Row[] } | null;
type Payable = { orderString: string } | null;

declare module '#protocol/replies.ts' {
  interface Replies {
    reqBindInfo: Examinee | null;
    reqOrganList: Listed<DExamSchool>;
    reqExamEndInfo: (ExamResult & { state: number }) | null;

    reqGoBangExamCurrentstate: ExamState | null;
    reqGoBangExamineExamine: RunningExam | null;
    reqCheckersSimulationExamine: RunningExam | null;
    reqGoBangExamTip: GobangExamTip | null;
    reqGoBangSimulationTip: GobangExamTip | null;
    reqGoBangExamineOrder: TriesOrder | null;
    reqGoBangExaminePay: Payable;
    reqGoBangExamineOrderDetail: object | null;
    reqGoBangExamOrderList: Listed<TriesOrderRow>;
    reqGoBangExamineRecord: Listed<ExamRow>;
    reqGobangSimulationRecords: Listed<ExamRow>;
    reqGobangExamineCardExchangeRecord: Listed<CodeRow>;
    reqGobangSimulationPermission: readonly number[] | null;
    reqGoBangExamCertificate: DExamineCertificateInfo | null;
    reqGoBangExamCertificateList: readonly CertificateBadge[] | null;

    reqCheckersExamineInfo: ExamState | null;
    reqCheckersExamineExamine: RunningExam | null;
    reqCheckersExamineTip: CheckersExamTip | null;
    reqCheckersExamineOrder: TriesOrder | null;
    reqCheckersExaminePay: Payable;
    reqCheckersExamineOrderDetail: object | null;
    reqCheckersExamineOrderList: Listed<TriesOrderRow>;
    reqCheckersExamineRecord: Listed<ExamRow>;
    reqCheckersExchangeList: Listed<CodeRow>;
    reqCheckerskuExamineCertificate: DExamineCertificateInfo | null;

    reqCertifocateList: { rank: number } | null;
    getCertifocateUrl: string | null;
    reqApplyCertifocateMsg: { order: { orderId: Id; payAmount: number }; expireTime?: number } | null;
    reqCertifocatePay: Payable;
    reqGoCertifocateOrderList: readonly PaperApplication[] | null;
  }
}
