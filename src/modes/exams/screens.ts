/*
 * Gives the exam screens the names by which the UI registry knows them, from contact forms and
 * histories to certificate applications. Two lists work as a pair: the interface ties a name to
 * the type of data its screen takes, and the call at the end ties the same name to the imported
 * screen. Importing the module runs that call, so it has to be loaded before one of these names is
 * used.
 */
import type { ExamGame } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { PaperApplication } from '#protocol/replies/exams.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIApplyCertificateRecord, UIApplyExpress } from './certificates/applications.tsx';
import {
  type ApplyCertificateData,
  type ApplyInformationData,
  type ApplyPayData,
  UIApplyCertificate,
  UIApplyInformation,
  UIApplyPay,
} from './certificates/apply.tsx';
import { type CertificateData, UICertificateCom } from './certificates/certificate.tsx';
import { type ContactData, UIExamContact } from './examinee/contact.tsx';
import {
  type FindOrganizationData,
  type OtherOrganizationData,
  UIFindOrganization,
  UIOtherOrganization,
} from './examinee/organisations.tsx';
import { type CountTimeData, UIExamCountTime, UIExamViedo } from './hall/notices.tsx';
import { type ExchangeCodeData, UIExchangeCode } from './records/exchange-code.tsx';
import { type ExamHistoryData, type HistoryKind, UIExamBuyHistory, UIExamHistory } from './records/histories.tsx';

/**
 * Merges into the registry's interface, so the registry need not import the exams. Nothing of it
 * remains at run time: a new name needs its entry in the call below too.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    UIExamContact: ContactData;
    FindOrganization: FindOrganizationData;
    OtherOrganization: OtherOrganizationData;
    ExamHistory: ExamHistoryData;
    ExamBuyHistory: HistoryKind;
    UIExchangeCode: ExchangeCodeData;
    ExamCountTime: CountTimeData;
    ExamViedo: GameKind;
    CertificateCom: CertificateData;
    ApplyCertificate: ApplyCertificateData;
    ApplyInformation: ApplyInformationData;
    ApplyPay: ApplyPayData;
    ApplyCertificateRecord: ExamGame;
    ApplyExpress: PaperApplication;
  }
}

// The keys are the names in use, not the imported ones: UIExamContact and UIExchangeCode keep
// their prefix, the others drop it.
registerScreens({
  UIExamContact,
  FindOrganization: UIFindOrganization,
  OtherOrganization: UIOtherOrganization,
  ExamHistory: UIExamHistory,
  ExamBuyHistory: UIExamBuyHistory,
  UIExchangeCode,
  ExamCountTime: UIExamCountTime,
  ExamViedo: UIExamViedo,
  CertificateCom: UICertificateCom,
  ApplyCertificate: UIApplyCertificate,
  ApplyInformation: UIApplyInformation,
  ApplyPay: UIApplyPay,
  ApplyCertificateRecord: UIApplyCertificateRecord,
  ApplyExpress: UIApplyExpress,
});
