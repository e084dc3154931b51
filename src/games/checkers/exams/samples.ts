/*
 * Opens the checkers exam screens with sample data, each function under the name of its screen.
 * The hall and the game first wait for a request or an enrolment, while the others show fixed
 * values at once.
 */
import { orderedTries } from '#modes/exams/hall/tries-pay.tsx';
import { enrolForSample } from '#modes/exams/sample-examinee.ts';
import { DCheckersExamInfo } from '#modes/exams/services/checkers.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const { sceneTop } = UILayer;
const rank = 15;
const order = { price: 50, orderNo: '1', expireTime: 900_000 };

export const samples: Samples = {
  async CheckersExamHall() {
    const state = await DCheckersExamInfo.reqCheckersExamineInfo();
    // A failed request still opens the hall, with null, which the screen's data type allows.
    uicenter.show('CheckersExamHall', sceneTop, { data: state.ok ? state.data : null });
  },
  CheckersExamPay: () => uicenter.show('CheckersExamPay', sceneTop, { data: orderedTries(order, () => {}) }),
  CheckersExamReady: () =>
    uicenter.show('CheckersExamReady', sceneTop, {
      data: { rank, examineTime: 20, rule: '共10题，每题10分。\n总分达到80分通过。' },
    }),
  async CheckersExamGame() {
    // Awaited, so the game screen opens after the enrolment has settled and not at all if it
    // throws.
    await enrolForSample(GameKind.checkers, 'TQ2026A');
    uicenter.show('CheckersExamGame', sceneTop, { data: { rank } });
  },
  CheckersExamOver: () => uicenter.show('CheckersExamOver', sceneTop, { data: { adopt: 1, rank, score: 90 } }),
};
