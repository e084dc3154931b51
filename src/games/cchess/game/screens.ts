/*
 * Ties the names of the game's screens to the classes that draw them and to the data they must be
 * opened with. Registration is a side effect of importing the module.
 */
import type { OfferData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { type NotifyData, UICChessNotify, UICChessSetting, UICChessSumApply } from './dialogs.tsx';
import { UICChessGame } from './game.tsx';
import { UICChessGameResult } from './result.ts';

/**
 * Declaration merging adds these names to the registry's interface; `undefined` marks a screen
 * without data.
 */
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
  CChessSummationApply: UICChessSumApply,
  CChessNotify: UICChessNotify,
  CChessSetting: UICChessSetting,
});
