/*
 * Makes these dialogs known to `uicenter` by name, simply by being imported. The interface gives
 * each name the type of its data, and the call below binds it to a class.
 */
import type { DGameEnd } from '#protocol/game.ts';
import { registerScreens } from '#ui/registry.ts';
import type { OfferData } from '../online/dialogs.ts';
import { UIAppealBox } from './appeal.tsx';
import { UIAgainApply } from './offer.tsx';
import { UIPassNotify, UISelectorExitWarn, UISelectorGameOver, UISelectorGiveUp } from './questions.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    GoAgainApply: OfferData;
    UIAppealBox: { gameId: string };
    GoPassNotify: string;
    GoForceExitBox: { game: { giveUpCall(): void } };
    GoGameOverBox: { data: DGameEnd; game: { addFavority(): unknown } };
    GoGiveUpBox: { confirmCallBack: () => unknown };
  }
}

// Callers use the keys, which often differ from the class names: `GoGiveUpBox` opens
// `UISelectorGiveUp`.
registerScreens({
  GoAgainApply: UIAgainApply,
  UIAppealBox,
  GoPassNotify: UIPassNotify,
  GoForceExitBox: UISelectorExitWarn,
  GoGameOverBox: UISelectorGameOver,
  GoGiveUpBox: UISelectorGiveUp,
});
