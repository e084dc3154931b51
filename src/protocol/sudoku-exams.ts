import { type EGong, type ESpecialMode, ESudoExamRank, ESudoLevelExamRank } from './sudoku-kinds.ts';

const ladderFrom = (...firstSteps: number[]) => firstSteps.flatMap((first) => [first, first + 1, first + 2]);

const { PINK_1, YELLOW_1, BLUE_1, RED_1, COLOR_1 } = ESudoExamRank;
/** Both ladders run pink, yellow, blue, red, colour, with three steps in each; only their numbers differ. */
export const MOCK_LADDER: readonly ESudoExamRank[] = ladderFrom(PINK_1, YELLOW_1, BLUE_1, RED_1, COLOR_1);
export const LEVEL_LADDER: readonly ESudoLevelExamRank[] = ladderFrom(
  ESudoLevelExamRank.PINK_1,
  ESudoLevelExamRank.YELLOW_1,
  ESudoLevelExamRank.BLUE_1,
  ESudoLevelExamRank.RED_1,
  ESudoLevelExamRank.COLOR_1,
);
/** Their mock exams need no audit, and only they have graded exams. */
export const PINK_RANKS: readonly ESudoExamRank[] = ladderFrom(PINK_1);

/** A record's `area`: whether its level rank has a dan name or a belt's. */
export enum ERankType {
  OUTSIDE = 0,
  WITHIN = 1,
}

export enum ESudoExamLevelStage {
  Unable = 0,
  Pre = 1,
  Registered = 2,
  RegisteredOver = 3,
  Ready = 4,
  Exam = 5,
  End = 6,
}

export enum AuditStatus {
  waiting = 0,
  passed = 1,
  refused = 2,
}

export enum Permit {
  none = 0,
  passed = 1,
  /** The rank below comes first. */
  locked = 2,
  waiting = 3,
}

export enum BuyStatus {
  forSale = 0,
  bought = 1,
  barred = 2,
}

export enum GradedState {
  unpaid = 1,
  paid = 2,
  passed = 3,
}

/** The `absent` of a level exam's detail. */
export enum Attendance {
  unregistered = -1,
  expected = 0,
  finished = 2,
}

/** The result in a mock or a level exam's history. */
export enum ExamOutcome {
  failed = -1,
  pending = 0,
  passed = 1,
}

/** The `state` of a level exam that has not opened. Its `examineTime` is then the wait. */
export const EXAM_NOT_OPEN = 0;

export interface SudokuQuestion {
  gong: EGong;
  specialMode?: ESpecialMode;
  subject: string;
  /** The saved answer, givens included, in the form of `subject`. */
  book?: string;
  questionName: string;
  /** From 0. */
  num: number;
  total: number;
}
