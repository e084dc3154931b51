/*
 * Ties the name of each competition screen to the data it takes and to the class that draws it.
 * The first half is for the type checker alone, while the call at the end registers the classes
 * when this module is loaded. A new screen needs an entry under the same name in both.
 */
import type { DifficultyChoice } from '#play/difficulty.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { Advisory, DMatchRule } from '#protocol/replies/competitions.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICompetitionDetail } from './detail/detail.tsx';
import { UICompetitionSelectDifficulty } from './detail/difficulty.tsx';
import { type ApplyData, CompetitionApply } from './entry/apply.tsx';
import { UICompetitionPay } from './entry/pay.tsx';
import { type FamilyData, UICompetitionFamily } from './lists/family.tsx';
import { UICompetitionHall } from './lists/hall.tsx';
import { UICompetitionList } from './lists/kind-list.tsx';
import { UICompetitionSearch } from './lists/search.tsx';
import { UICompetitionCertificate, UICompetitionCertificateDownload } from './results/certificates.tsx';
import { UICompetitionRank } from './results/rank.tsx';
import {
  type PlayerRecordData,
  UICompetitionPlayerRecord,
  UICompetitionRecord,
  UICompetitionSudokuPlayerRecord,
  UICompetitionSudokuRecord,
} from './results/record-lists.tsx';
import { UIVekuRank } from './results/veku-rank.tsx';
import { UICompetitionConsult } from './texts/consult.tsx';
import { UICompetitionInstructions } from './texts/instructions.tsx';
import { type NoticeData, UICompetitionNotice } from './texts/notice.tsx';
import { type CnfData, UICompetitionCnf } from './texts/undertaking.tsx';

/**
 * Merges these names into the registry's own Screens interface. It leaves nothing behind at run
 * time, so an entry here does not register a screen.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * Undefined marks a screen that is opened without data.
     */
    HallCompetition: undefined;
    CompetitionList: GameKind;
    CompetitionFamily: FamilyData;
    CompetitionSearch: undefined;
    CompetitionDetail: DMatchRule;
    /**
     * Carries the levels as JSON text together with a callback, as the sample in samples.ts shows.
     */
    CompetitionSelectDifficulty: DifficultyChoice;
    CompetitionApply: ApplyData;
    UICompetitionPay: { rule: DMatchRule };
    UICompetitionCnf: CnfData;
    CompetitionNotice: NoticeData;
    /**
     * The competition's code, not its rule; the certificate screen below takes the same.
     */
    CompetitionInstructions: string;
    CompetitionConsult: Advisory | undefined;
    CompetitionRank: DMatchRule;
    UIVekuRank: DMatchRule;
    CompetitionRecord: DMatchRule;
    CompetitionSudokuRecord: DMatchRule;
    CompetitionPlayerRecord: PlayerRecordData;
    CompetitionSudokuPlayerRecord: PlayerRecordData;
    CompetitionCertificate: string;
    /**
     * The certificate itself, unlike the code that the screen above takes.
     */
    CompetitionCertificateDownload: string;
  }
}

// The keys are the names passed to uicenter.show. Where an entry is written as a bare class name,
// that name is also the key, so renaming the class would change how the screen is opened.
registerScreens({
  HallCompetition: UICompetitionHall,
  CompetitionList: UICompetitionList,
  CompetitionFamily: UICompetitionFamily,
  CompetitionSearch: UICompetitionSearch,
  CompetitionDetail: UICompetitionDetail,
  CompetitionSelectDifficulty: UICompetitionSelectDifficulty,
  CompetitionApply,
  UICompetitionPay,
  UICompetitionCnf,
  CompetitionNotice: UICompetitionNotice,
  CompetitionInstructions: UICompetitionInstructions,
  CompetitionConsult: UICompetitionConsult,
  CompetitionRank: UICompetitionRank,
  UIVekuRank,
  CompetitionRecord: UICompetitionRecord,
  CompetitionSudokuRecord: UICompetitionSudokuRecord,
  CompetitionPlayerRecord: UICompetitionPlayerRecord,
  CompetitionSudokuPlayerRecord: UICompetitionSudokuPlayerRecord,
  CompetitionCertificate: UICompetitionCertificate,
  CompetitionCertificateDownload: UICompetitionCertificateDownload,
});
