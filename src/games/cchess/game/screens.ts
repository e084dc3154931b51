import { UIDrawOffer } from '#play/dialogs/offer.tsx';
import { UIGameResult } from '#play/dialogs/result.tsx';
import type { OfferData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { type NotifyData, UICChessNotify, UICChessSetting } from './dialogs.tsx';
import { UICChessGame } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    CChessGame: undefined;
    CChessResult: ResultData;
    CChessSummationApply: OfferData;
    CChessNotify: NotifyData;
    CChessSetting: undefined;
  }
}

registerScreens({
  CChessGame: UICChessGame,
  CChessResult: UIGameResult,
  CChessSummationApply: UIDrawOffer,
  CChessNotify: UICChessNotify,
  CChessSetting: UICChessSetting,
});
