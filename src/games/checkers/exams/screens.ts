/*
 * Ties the exam screen names to their classes and to the data each is opened with. The declaration
 * adds the names to the shared `Screens` interface for the type checker, and `registerScreens`
 * supplies the classes at run time, so a new screen needs an entry in both.
 */
import type { ExamGameData } from '#modes/exams/attempt/play-screen.tsx';
import type { OrderedTries } from '#modes/exams/hall/tries-pay.tsx';
import type { DCCheckersExamEnd } from '#protocol/exams.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { CheckersExamTip, DCheckersExamineInfo } from '#protocol/replies/exams.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICheckersExamOver, UICheckersExamPay, UICheckersExamReady, UICheckersExamRule } from './dialogs.tsx';
import { UICheckersExamGame } from './game.tsx';
import { UICheckersExamHall } from './hall.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * Null stands for a hall without exam information, as after a failed request.
     */
    CheckersExamHall: DCheckersExamineInfo | null;
    CheckersExamPay: OrderedTries;
    CheckersExamRule: undefined;
    CheckersExamReady: CheckersExamTip;
    CheckersExamGame: ExamGameData & { examType?: GameKind };
    CheckersExamOver: DCCheckersExamEnd;
  }
}

registerScreens({
  CheckersExamHall: UICheckersExamHall,
  CheckersExamPay: UICheckersExamPay,
  CheckersExamRule: UICheckersExamRule,
  CheckersExamReady: UICheckersExamReady,
  CheckersExamGame: UICheckersExamGame,
  CheckersExamOver: UICheckersExamOver,
});
