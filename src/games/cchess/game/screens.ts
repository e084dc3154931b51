import type { OfferData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { type NotifyData, UICChessDrawOffer, UICChessNotify, UICChessSetting } from './dialogs.tsx';
import { UICChessGame } from './game.tsx';
import { UICChessGameResult } from './result.ts';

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
  CChessResult: UICChessGameResult,
  CChessSummationApply: UICChessDrawOffer,
  CChessNotify: UICChessNotify,
  CChessSetting: UICChessSetting,
});
