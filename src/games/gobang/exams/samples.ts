/*
 * Opens the gobang exam screens with made-up data, so that each can be looked at without going
 * through an exam. The shared rank, state and order keep the samples in step with one another.
 */
import { orderedTries } from '#modes/exams/hall/tries-pay.tsx';
import { enrolForSample } from '#modes/exams/sample-examinee.ts';
import { GOBANG_EXAM_RANKS, LevelStatus } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;
const examType = GameKind.gobang_exam;
const rank = 10;
const statuses = [LevelStatus.passed, LevelStatus.retake];
/**
 * The first two ranks get passed and retake. From the third on the index finds no status, so the
 * fallback makes them locked.
 */
const state = {
  count: 2,
  data: GOBANG_EXAM_RANKS.map((each, index) => ({ rank: each, status: statuses[index] ?? LevelStatus.locked })),
};
const order = { price: 60, orderNo: '1', expireTime: 900_000 };

export const samples: Samples = {
  GoBangExamHall: () => uicenter.show('GoBangExamHall', sceneTop, { data: state }),
  // Only groups 10 and 9 are permitted here, which leaves the other cards dimmed.
  GoBangsimulationHall: () => uicenter.show('GoBangsimulationHall', sceneTop, { data: [10, 9] }),
  GoBangeExamNum: () => uicenter.show('GoBangeExamNum', sceneTop, { data: state }),
  GoBangExamPay: () => uicenter.show('GoBangExamPay', sceneTop, { data: orderedTries(order, () => {}) }),
  GoBangCertificateList: () =>
    uicenter.show('GoBangCertificateList', sceneTop, { data: [{ rank, hzUrl: `/local/exams/badges/${rank}.svg` }] }),
  GoBangExamReady: () =>
    uicenter.show('GoBangExamReady', sceneTop, {
      data: { rank, time: 30, rule: '习题共7题，每题10分。\n总分达到70分通过。', examType },
    }),
  async GoBangExamGame() {
    // Enrolment has to finish before the exam screen opens, hence the await.
    await enrolForSample(GameKind.gobang, 'WZQ2026A');
    uicenter.show('GoBangExamGame', sceneTop, { data: { rank, examType } });
  },
  // The verdict follows adopt and not the score, so a sample needs both values to agree.
  GoBangExamOver: () => uicenter.show('GoBangExamOver', sceneTop, { data: { adopt: 1, rank, score: 90 } }),
  GoBangSimulationOver: () =>
    uicenter.show('GoBangSimulationOver', sceneTop, { data: { adopt: 0, rank: 7, score: 56 } }),
};
