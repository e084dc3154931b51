/*
 * Opens the sudoku exam screens by name with sample data. The exported table maps a screen's name
 * to a function that shows it, and the constants above supply the data, sharing one rank, one
 * first suite code and one level between them. The graded hall and the level rules request their
 * data first and open with an empty object if none comes.
 */
import { EPayType } from '#protocol/replies/shop.ts';
import { AuditStatus, BuyStatus, ERankType, ESudoExamLevelStage, MOCK_LADDER, Permit } from '#protocol/sudoku-exams.ts';
import { ESudoExamRank, ESudoLevelExamRank } from '#protocol/sudoku-kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ESudoExamHistor, showsHistory } from './histories.tsx';
import { LevelAccount } from './level/account.ts';
import { ExamType, showExam } from './play/opening.ts';
import { ESudoExamineInfo, ESudoLevelRuleImg } from './requests.ts';

const { sceneTop, dialog } = UILayer;
const rank = ESudoExamRank.PINK_1;
const FREE_SUITE = 3101;
const template = '/local/exams/templates/8.svg';
const level = { rank: ESudoLevelExamRank.YELLOW_1, area: ERankType.WITHIN };

/**
 * One entry for each rung of the mock ladder, all without a permit.
 */
const permits = MOCK_LADDER.map((each) => ({ level: each, permit: Permit.none }));
/**
 * The price decides the rest of a suite. Slot 0 costs 0, so suite 3101 is bought and its
 * answerRecord is Number(true), which is 1; suites 3102 and 3103 cost 200 and 500, are for sale
 * and have an answerRecord of 0.
 */
const suites = [0, 200, 500].map((price, slot) => ({
  level: rank,
  suiteCode: FREE_SUITE + slot,
  price,
  buyType: EPayType.MONEY,
  buyStatus: price ? BuyStatus.forSale : BuyStatus.bought,
  answerRecord: Number(!price),
}));
/**
 * Date.UTC counts months from zero, so the 4 in ownTime means May.
 */
const certificate = {
  template,
  rank: '粉一段',
  playerName: '林青山',
  certificateId: 'PL801-000128',
  idCard: '330102201403071234',
  ownTime: Date.UTC(2026, 4, 16),
  url: '枰澜等级证书 PL801-000128',
};
const examList = {
  ...level,
  examId: 1,
  name: '听雨杯数独业余四段考级',
  startAt: Date.UTC(2026, 4, 16, 2),
  fee: 39.9,
  stage: ESudoExamLevelStage.Pre,
  description: '已填写考生信息的棋友均可报名，不限年龄与现有段位。',
};

export const samples: Samples = {
  // Goes through showExam like a real start, so nothing opens while CGameMgr.checkFree() is false.
  SudoExamGame: () => showExam({ rank, type: ExamType.mock, code: FREE_SUITE }),
  SudoExamTimeTips: () => uicenter.show('SudoExamTimeTips', sceneTop, { data: { rank, time: 15, num: 3 } }),
  SudoExamOver: () => uicenter.show('SudoExamOver', dialog, { data: { result: 1, type: ExamType.graded, rank } }),
  SudoExamPay: () =>
    uicenter.show('SudoExamPay', sceneTop, { data: { text: '考核需支付30元', payType: EPayType.RMB, code: '1' } }),
  SudoExamHistory: showsHistory(ESudoExamHistor.HISTORY),
  SimulationHall: () => uicenter.show('SimulationHall', sceneTop, { data: permits }),
  SimulationRankType: () => uicenter.show('SimulationRankType', sceneTop, { data: suites }),
  SudoExamRank: () => uicenter.show('SudoExamRank', sceneTop, { data: { rank: ESudoExamRank.YELLOW_1 } }),
  async SudoExamHall() {
    // The screen opens even when the request fails or brings no data; it then gets an empty object
    // and has to cope with absent fields.
    const info = await ESudoExamineInfo.reqSudokuExamineInfo();
    uicenter.show('SudoExamHall', sceneTop, { data: (info.ok && info.data) || {} });
  },
  Certificate: () => uicenter.show('Certificate', sceneTop, { data: certificate }),
  UISudoExamLevelInfo: () =>
    uicenter.show('UISudoExamLevelInfo', sceneTop, {
      data: { examList, userInfo: new LevelAccount({ num: 2 }), examArea: level.area },
    }),
  // The empty applyCall satisfies the screen's data without applying for anything.
  UISudoExamPot: () => uicenter.show('UISudoExamPot', sceneTop, { data: { area: level.area, applyCall() {} } }),
  UISudoExamLevelPay: () => uicenter.show('UISudoExamLevelPay', sceneTop, { data: { pirce: 39.9 } }),
  async UISudoExamLevelRule() {
    const rules = await ESudoLevelRuleImg.reqSudoLevelRuleImg();
    uicenter.show('UISudoExamLevelRule', sceneTop, { data: (rules.ok && rules.data) || {} });
  },
  SudoExamLevelAuthState: () =>
    uicenter.show('SudoExamLevelAuthState', sceneTop, {
      data: { num: 0, auditStatus: AuditStatus.refused, remarks: '证书照片不清晰' },
    }),
  SudoExamLevelCertificateList: () =>
    uicenter.show('SudoExamLevelCertificateList', sceneTop, {
      data: [{ ...level, certificate: template, call: true }],
    }),
};
