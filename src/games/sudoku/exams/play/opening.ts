import { CGameMgr } from '#play/router.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type { AnsweredQuestion } from '#protocol/replies/sudoku-exams.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

export enum ExamType {
  mock = 0,
  graded = 1,
  level = 2,
}

export const EXAM_NAMES: Record<ExamType, string> = {
  [ExamType.mock]: '数独模拟题',
  [ExamType.graded]: '数独考核',
  [ExamType.level]: '数独考级',
};

export interface SudoExamGameData {
  type: ExamType;
  /** Of a mock or graded exam. */
  rank?: number;
  levelRank?: number;
  /** A suite's code, or a level exam's id. */
  code?: Id;
  /** Resumes the running exam. */
  isReload?: boolean;
  /** Reviews `answerSequence`. */
  isRestart?: boolean;
  answerSequence?: readonly AnsweredQuestion[];
}

/** The play screen closes its whole group, so the halls under it belong to none. */
export function showExam(data: SudoExamGameData): void {
  // A game may have begun since he asked for the exam, which would cover it.
  if (!data.isRestart && !CGameMgr.checkFree()) return;
  uicenter.show('SudoExamGame', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku });
}
