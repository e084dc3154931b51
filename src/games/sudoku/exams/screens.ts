/*
 * Ties the names of the sudoku exam screens to their classes and to the data they take. The type
 * table serves the compiler, while the call to registerScreens runs once, when this module is
 * first loaded, so the module has to be imported before one of the names is shown. Both tables
 * hold the same names, and a new screen needs an entry in each.
 */
import type { TriesPayData } from '#modes/exams/hall/tries-pay.tsx';
import type {
  DSudoExamLevelUserInfo,
  DSudoExamTimeTips,
  DSudoSimulationPermit,
  DSudoSimulationSuiteInfo,
  GradedCertificate,
  GradedInfo,
  LevelCertificate,
  LevelRules,
} from '#protocol/replies/sudoku-exams.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICertificate } from './graded/certificate.tsx';
import { UISudoExamHall } from './graded/hall.tsx';
import { type SudokuHistory, UISudoExamHistory } from './histories.tsx';
import { UISudoExamLevelAuth, UISudoExamLevelAuthState } from './level/authentication.tsx';
import { UISudoExamLevelCertificateList } from './level/certificates.tsx';
import { type LevelInfoData, UISudoExamLevelInfo, UISudoExamPot, type VenueData } from './level/detail.tsx';
import { UISudoExamLevelHall } from './level/hall.tsx';
import { UISudoExamLevelPay } from './level/pay.ts';
import { UISudoExamLevelRule } from './level/rules.tsx';
import { UISimulationHall } from './mock/hall.tsx';
import { UISimulationRankType } from './mock/suites.tsx';
import { UISudoExamRank } from './mock/upload.tsx';
import { type DSudoExamPayData, UISudoExamPay } from './pay.tsx';
import { UISudoExamGame } from './play/game.tsx';
import type { SudoExamGameData } from './play/opening.ts';
import { type DExamOver, UISudoExamOver, UISudoExamTimeTips } from './play/pages.tsx';

/**
 * Merges into the registry's own Screens interface and leaves nothing behind at run time, so an
 * entry here alone does not make a screen available.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    SudoExamGame: SudoExamGameData;
    SudoExamTimeTips: DSudoExamTimeTips;
    SudoExamOver: DExamOver;
    SudoExamPay: DSudoExamPayData;
    SudoExamHistory: SudokuHistory;
    SimulationHall: readonly DSudoSimulationPermit[];
    SimulationRankType: readonly DSudoSimulationSuiteInfo[];
    SudoExamRank: { rank: number };
    SudoExamHall: GradedInfo;
    Certificate: GradedCertificate;
    /**
     * Undefined marks a screen that takes no data. This name and the next one lead to the same
     * class.
     */
    SudoExamLevelHall: undefined;
    UISudoExamLevelHall: undefined;
    UISudoExamLevelInfo: LevelInfoData;
    UISudoExamPot: VenueData;
    UISudoExamLevelPay: TriesPayData;
    UISudoExamLevelRule: LevelRules;
    SudoExamLevelAuth: undefined;
    SudoExamLevelAuthState: DSudoExamLevelUserInfo;
    SudoExamLevelCertificateList: readonly LevelCertificate[];
  }
}

// The keys are the strings given to uicenter.show. In the shorthand entries the class name is the
// key, so renaming such a class also renames its screen.
registerScreens({
  SudoExamGame: UISudoExamGame,
  SudoExamTimeTips: UISudoExamTimeTips,
  SudoExamOver: UISudoExamOver,
  SudoExamPay: UISudoExamPay,
  SudoExamHistory: UISudoExamHistory,
  SimulationHall: UISimulationHall,
  SimulationRankType: UISimulationRankType,
  SudoExamRank: UISudoExamRank,
  SudoExamHall: UISudoExamHall,
  Certificate: UICertificate,
  SudoExamLevelHall: UISudoExamLevelHall,
  UISudoExamLevelHall,
  UISudoExamLevelInfo,
  UISudoExamPot,
  UISudoExamLevelPay,
  UISudoExamLevelRule,
  SudoExamLevelAuth: UISudoExamLevelAuth,
  SudoExamLevelAuthState: UISudoExamLevelAuthState,
  SudoExamLevelCertificateList: UISudoExamLevelCertificateList,
});
