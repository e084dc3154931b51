/*
 * Binds the names of the gobang endgame and daily screens to their classes when the module is
 * imported. The merged Screens interface gives the data type for the three endgame names, so a
 * name there and its key in registerScreens must stay the same.
 */
import type { LevelResultData } from '#modes/levels/result.tsx';
import type { DEndgameGame, DEndgameType } from '#protocol/replies/levels.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIGoBangEndgameHall } from './chapters.ts';
import { UIGoBangDailyErr, UIGoBangDailyGame, UIGoBangDailyHall, UIGoBangDailyOver } from './daily.ts';
import { UIGoBangEndGame, UIGoBangEndgameOver } from './level.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    GoBangEndgameHall: readonly DEndgameType[];
    GoBangEndGame: DEndgameGame;
    GoBangEndgameOver: LevelResultData;
  }
}

registerScreens({
  GoBangEndgameHall: UIGoBangEndgameHall,
  GoBangEndGame: UIGoBangEndGame,
  GoBangEndgameOver: UIGoBangEndgameOver,
  GoBangDailyHall: UIGoBangDailyHall,
  GoBangDailyErr: UIGoBangDailyErr,
  GoBangDailyGame: UIGoBangDailyGame,
  GoBangDailyOver: UIGoBangDailyOver,
});
