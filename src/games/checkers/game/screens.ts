import { UIGameInterval } from '#play/dialogs/interval.tsx';
import { UIGameResult } from '#play/dialogs/result.tsx';
import type { IntervalData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICheckersGame, UICheckersSetting } from './game.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    CheckersGame: undefined;
    CheckersResult: ResultData;
    CheckersSetting: undefined;
    UICheckersHalf: IntervalData;
  }
}

registerScreens({
  CheckersGame: UICheckersGame,
  CheckersResult: UIGameResult,
  CheckersSetting: UICheckersSetting,
  UICheckersHalf: UIGameInterval,
});
