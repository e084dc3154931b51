/*
 * Ties the puzzle and daily screens of Chinese chess to the names that stand for them in the
 * registry. The module declaration merges names and their data types into `Screens` at compile
 * time, while the `registerScreens` call runs once, on import, and gives each name its component.
 */
import type { LevelResultData } from '#modes/levels/result.tsx';
import type { DEndgameGame } from '#protocol/replies/levels.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIEndgameType } from './chapters.tsx';
import { UICchessDailyErr, UICchessDailyGame, UICchessDailyHall, UICchessDailyOver } from './daily.tsx';
import { UIEndgameGame } from './level.ts';
import { UIEndgameLevel } from './map.tsx';
import { UIEndgameBigRank, UIEndgameSmallRank } from './rankings.ts';
import { type SharedResultData, UICChessEndgameOver, UIEndgameOver } from './results.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    /**
     * `undefined` marks a screen that takes no data.
     */
    EndgameType: undefined;
    EndgameLevel: { bigPointCode: string };
    EndgameGame: DEndgameGame;
    UICChessEndgameOver: LevelResultData;
    EndgameOver: SharedResultData;
    /** The chapter's code. */
    EndgameBigRank: string;
    EndgameSmallRank: { bigPointCode: string; smallCode: string };
  }
}

// A key has to be spelt as in `Screens`, for the name alone links data and component.
registerScreens({
  EndgameType: UIEndgameType,
  EndgameLevel: UIEndgameLevel,
  EndgameGame: UIEndgameGame,
  UICChessEndgameOver,
  EndgameOver: UIEndgameOver,
  EndgameBigRank: UIEndgameBigRank,
  EndgameSmallRank: UIEndgameSmallRank,
  CChessDailyHall: UICchessDailyHall,
  CChessDailyErr: UICchessDailyErr,
  CChessDailyGame: UICchessDailyGame,
  CChessDailyOver: UICchessDailyOver,
});
