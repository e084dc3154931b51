/*
 * Ties the names of the checkers puzzle screens to the classes behind them. The interface part
 * exists for the type checker alone, while `registerScreens` runs when the module is loaded, so
 * the module has to be imported for its effect.
 */
import type { LevelResultData } from '#modes/levels/result.tsx';
import type { DEndgameGame, DEndgameType } from '#protocol/replies/levels.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICheckersEndgameHall } from './chapters.ts';
import { UICheckersDailyErr, UICheckersDailyGame, UICheckersDailyHall, UICheckersDailyOver } from './daily.ts';
import { UICheckersEndgame, UICheckersEndgameOver } from './level.ts';

/**
 * Merges into the registry's own interface, giving each endgame screen its data type.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    CheckersEndgameHall: readonly DEndgameType[];
    CheckersEndGame: DEndgameGame;
    CheckersEndgameOver: LevelResultData;
  }
}

registerScreens({
  CheckersEndgameHall: UICheckersEndgameHall,
  CheckersEndGame: UICheckersEndgame,
  CheckersEndgameOver: UICheckersEndgameOver,
  CheckersDailyHall: UICheckersDailyHall,
  CheckersDailyErr: UICheckersDailyErr,
  CheckersDailyGame: UICheckersDailyGame,
  CheckersDailyOver: UICheckersDailyOver,
});
