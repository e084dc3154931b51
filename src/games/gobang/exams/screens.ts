/*
 * Ties each gobang exam screen name to the data it takes and to the class that draws it. The
 * interface part exists for type checking only, while registerScreens runs when the module is
 * loaded, so the module must be imported before one of these names is shown.
 */
import type { OrderedTries } from '#modes/exams/hall/tries-pay.tsx';
import type { DCGoBangExamEnd } from '#protocol/exams.ts';
import type { CertificateBadge, DGoBangExamineInfo } from '#protocol/replies/exams.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIGoBangExamInviteCode, UIGoBangExamPay, UIGoBangExamRule, UIGoBangeExamNum } from './dialogs.tsx';
import { UIGoBangCertificateList, UIGoBangSelectHall } from './entry.tsx';
import { type GobangExamGameData, UIGoBangExamGame } from './game.tsx';
import { UIGoBangExamHall, UIGoBangsimulationHall } from './halls.tsx';
import { type GobangReadyData, UIGoBangExamOver, UIGoBangExamReady, UIGoBangSimulationOver } from './results.tsx';

/**
 * Merges into the registry's own interface. The keys are the exact strings given to uicenter.show,
 * so a renamed key must change here, in the registration below and at each call.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * Undefined marks a screen that is opened without data.
     */
    GoBangSelectHall: undefined;
    GoBangExamHall: DGoBangExamineInfo;
    /**
     * Null is allowed, and the hall then ignores taps on its groups.
     */
    GoBangsimulationHall: readonly number[] | null;
    GoBangExamInviteCode: undefined;
    GoBangeExamNum: DGoBangExamineInfo;
    GoBangExamPay: OrderedTries;
    GoBangExamRule: undefined;
    GoBangCertificateList: readonly CertificateBadge[];
    GoBangExamReady: GobangReadyData;
    GoBangExamGame: GobangExamGameData;
    GoBangExamOver: DCGoBangExamEnd;
    GoBangSimulationOver: DCGoBangExamEnd;
  }
}

registerScreens({
  GoBangSelectHall: UIGoBangSelectHall,
  GoBangExamHall: UIGoBangExamHall,
  GoBangsimulationHall: UIGoBangsimulationHall,
  GoBangExamInviteCode: UIGoBangExamInviteCode,
  GoBangeExamNum: UIGoBangeExamNum,
  GoBangExamPay: UIGoBangExamPay,
  GoBangExamRule: UIGoBangExamRule,
  GoBangCertificateList: UIGoBangCertificateList,
  GoBangExamReady: UIGoBangExamReady,
  GoBangExamGame: UIGoBangExamGame,
  GoBangExamOver: UIGoBangExamOver,
  GoBangSimulationOver: UIGoBangSimulationOver,
});
