/*
 * Ties the names of the sudoku puzzle screens to the data they take and to the classes that draw
 * them. The interface serves the type checker alone, whereas registerScreens runs when the module
 * is loaded, so the module must be imported before a screen is shown by name. A new screen needs
 * an entry in both.
 */
import type { HintPurchaseData } from '#modes/levels/purchase.tsx';
import type { DEndgameType } from '#protocol/replies/levels.ts';
import type { DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { registerScreens } from '#ui/registry.ts';
import { UISudokuDailyHistory } from './daily/calendar.tsx';
import type { DailyGameData } from './daily/day.ts';
import { UISudokuDailyGame } from './daily/game.tsx';
import { UISudokuDailyTest } from './daily/list.tsx';
import { UISudokuPlume } from './daily/plume.tsx';
import { type DailyRankData, UISudokuDailyRank } from './daily/ranking.tsx';
import { type DailyResultData, UISudokuDailyGameOver } from './daily/result.ts';
import {
  type LevelRankData,
  UIEndgameBigRank,
  UIEndgameSmallRank,
  UISudokuEndgameShopBuyItem,
} from './levels/dialogs.ts';
import { UISudokuEndGame } from './levels/game.tsx';
import type { DSudokuEndgamePlay } from './levels/open.ts';
import { type DSudokuEndgameResult, UISudokuEndgameOver } from './levels/result.ts';
import { UISudokuEndgameFast, UISudokuEndgameType } from './levels/stages.tsx';

/**
 * Merges into the registry's own interface. The key is the name given to uicenter.show and the
 * value the type of its data, with undefined for a screen that takes none.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    SudokuDailyTest: readonly DSudokuDailyQuestion[];
    SudokuDailyGame: DailyGameData;
    SudokuDailyGameOver: DailyResultData;
    SudokuDailyHistory: undefined;
    SudokuDailyRank: DailyRankData;
    SudokuPlume: undefined;
    /**
     * Both halls take the same list of stages, which is why a reply for either pass type can be
     * handed on unchanged.
     */
    SudokuEndgameType: readonly DEndgameType[];
    SudokuEndgameFast: readonly DEndgameType[];
    /**
     * The shape openLevel puts together: the chosen level with the fetched dendGame added.
     */
    SudokuEndgameGame: DSudokuEndgamePlay;
    SudokuEndgameOver: DSudokuEndgameResult;
    SudokuEndgameShopBuyItem: HintPurchaseData;
    SudokuEndgameSmallRank: LevelRankData;
    SudokuEndgameBigRank: string;
  }
}

registerScreens({
  SudokuDailyTest: UISudokuDailyTest,
  SudokuDailyGame: UISudokuDailyGame,
  SudokuDailyGameOver: UISudokuDailyGameOver,
  SudokuDailyHistory: UISudokuDailyHistory,
  SudokuDailyRank: UISudokuDailyRank,
  SudokuPlume: UISudokuPlume,
  SudokuEndgameType: UISudokuEndgameType,
  SudokuEndgameFast: UISudokuEndgameFast,
  SudokuEndgameGame: UISudokuEndGame,
  SudokuEndgameOver: UISudokuEndgameOver,
  SudokuEndgameShopBuyItem: UISudokuEndgameShopBuyItem,
  SudokuEndgameSmallRank: UIEndgameSmallRank,
  SudokuEndgameBigRank: UIEndgameBigRank,
});
