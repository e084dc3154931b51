import { registerScreens } from '#ui/registry.ts';
import { UISudokuGame } from './game.tsx';
import { type SudokuResultData, UISudokuGameResult } from './result.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    /** A game's id or a competition's code; nothing in a friend room or at a seat table. */
    SudokuGame: string | undefined;
    SudokuResult: SudokuResultData;
  }
}

registerScreens({
  SudokuGame: UISudokuGame,
  SudokuResult: UISudokuGameResult,
});
