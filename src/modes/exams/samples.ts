/*
 * Sample openings of the exam screens are collected here, each with made-up data just sufficient
 * to show it. Every entry is a function, so nothing opens until it is called, and each passes a
 * screen name, a layer and `data` to `uicenter.show`. The constants at the top are shared, so
 * changing the game or rank there alters several samples at once.
 */
import { SELECT_TYPE } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ORG_TYPE } from './examinee/binding.ts';
import { EExamCode } from './records/exchange-code.tsx';
import { EExamHistor } from './records/histories.tsx';

const { sceneTop, dialog, notice } = UILayer;
/**
 * The two history pages and the film are typed by exam kinds, so their samples name those kinds
 * themselves and do not use this one.
 */
const gametype = GameKind.gobang;
const rank = 10;
/**
 * Stands in where a screen requires a callback, so choices made in a sample lead nowhere.
 */
const ignore = () => {};

/**
 * Months count from 0 in `Date.UTC`, so the 4 means May. The template path is built from
 * `gametype`, so a local template must exist for whichever game is set above.
 */
const certificateInfo = {
  rank,
  playerName: '林青山',
  certificateId: 'PL07-000128',
  idCard: '330102201403071234',
  ownTime: Date.UTC(2026, 4, 16),
  template: `/local/exams/templates/${gametype}.svg`,
  url: '枰澜等级证书 PL07-000128',
};

const application = {
  createTime: 0,
  rank,
  payAmount: 30,
  traceStatus: 1,
  traceName: '青鸟速递',
  traceNo: 'QN20260516128',
};

export const samples: Samples = {
  UIExamContact: () =>
    uicenter.show('UIExamContact', sceneTop, {
      data: { gametype, showCity: true, showSchool: true, orgType: ORG_TYPE.SELECT, callfun: ignore },
    }),
  FindOrganization: () =>
    uicenter.show('FindOrganization', notice, { data: { gametype, selectType: SELECT_TYPE.SCHOOL, callBack: ignore } }),
  OtherOrganization: () => uicenter.show('OtherOrganization', notice, { data: { gametype, callBack: ignore } }),
  ExamHistory: () =>
    uicenter.show('ExamHistory', sceneTop, {
      data: { gameType: GameKind.gobang_exam, pageType: EExamHistor.EXAM_HISTORY },
    }),
  ExamBuyHistory: () => uicenter.show('ExamBuyHistory', sceneTop, { data: GameKind.gobang_exam }),
  UIExchangeCode: () => uicenter.show('UIExchangeCode', sceneTop, { data: { gametype, type: EExamCode.CODE_SERVICE } }),
  // Type 0 brings up the question whether to buy, and 3725 seconds is 1 hour, 2 minutes and 5
  // seconds, so hours, minutes and seconds are all in use. Without a `callfun`, agreeing just
  // closes the dialog.
  ExamCountTime: () => uicenter.show('ExamCountTime', sceneTop, { data: { type: 0, time: 3725 } }),
  // The kind has to be one of the two exams that have a film; any other would only bring up the
  // notice that it cannot be played.
  ExamViedo: () => uicenter.show('ExamViedo', dialog, { data: GameKind.checkers_exam }),
  CertificateCom: () => uicenter.show('CertificateCom', sceneTop, { data: { certificateInfo, gametype } }),
  ApplyCertificate: () =>
    uicenter.show('ApplyCertificate', sceneTop, { data: { certificateList: { rank }, gametype } }),
  ApplyInformation: () => uicenter.show('ApplyInformation', sceneTop, { data: { gameType: gametype, org: 1, rank } }),
  ApplyPay: () =>
    uicenter.show('ApplyPay', dialog, { data: { orderId: 1, payAmount: 30, expireTime: 900_000, type: gametype } }),
  ApplyCertificateRecord: () => uicenter.show('ApplyCertificateRecord', sceneTop, { data: gametype }),
  ApplyExpress: () => uicenter.show('ApplyExpress', sceneTop, { data: application }),
};
