/*
 * Ties the sudoku panel names to the data they are opened with and to the classes that draw them,
 * once for the type checker and once at run time.
 */
import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import { UISudokuRank, UISudokuReviewFight, UISudokuScoreRule, UISudokuWatchFight } from './panels.ts';
import { UISudokuPersonalMessage } from './player-card.tsx';
import { UISudokuTeach } from './teach.tsx';

/**
 * These names have to match the keys registered below. An undefined entry is a screen that takes
 * no data.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    SudokuWatchFight: readonly GameRow[];
    SudokuReviewFight: undefined;
    UISudokuRank: UISudokuRank['data'];
    SudokuPersonalMessage: PlayerCardData;
    SudokuScoreRule: undefined;
    UISudokuTeach: undefined;
  }
}

registerScreens({
  SudokuWatchFight: UISudokuWatchFight,
  SudokuReviewFight: UISudokuReviewFight,
  UISudokuRank,
  SudokuPersonalMessage: UISudokuPersonalMessage,
  SudokuScoreRule: UISudokuScoreRule,
  UISudokuTeach,
});
