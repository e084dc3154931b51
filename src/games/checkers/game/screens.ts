/*
 * Registers the game, result, settings and interval screens of checkers with the data each
 * expects; `undefined` marks those opened without any, such as the game, which relies on the room.
 */
import type { IntervalData, ResultData } from '#play/online/dialogs.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICheckersGameResult, UICheckersHalf, UICheckersSetting } from './dialogs.ts';
import { UICheckersGame } from './game.tsx';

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
  CheckersResult: UICheckersGameResult,
  CheckersSetting: UICheckersSetting,
  UICheckersHalf,
});
