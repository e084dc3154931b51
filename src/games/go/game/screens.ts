/*
 * Registers the go screens when the module is imported. The merged `Screens` interface ties each
 * name to the data its screen takes, so a name has to appear in both places.
 */
import type { OfferData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import type { CountData } from '../online/counting.ts';
import { UIConfirmCounting, UICountingApply } from './dialogs.tsx';
import { UIGame } from './game.tsx';
import { type GoResultData, UIGoResult } from './result.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    GoGame: undefined;
    GoResult: GoResultData;
    GoCountingApply: OfferData;
    GoConfirmCounting: CountData;
  }
}

registerScreens({
  GoGame: UIGame,
  GoResult: UIGoResult,
  GoCountingApply: UICountingApply,
  GoConfirmCounting: UIConfirmCounting,
});
