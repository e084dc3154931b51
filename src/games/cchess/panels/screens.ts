/*
 * Ties the panel names to the screen classes that draw them and to the data each one opens with.
 * The declaration works at compile time only, while the call below it fills the registry when this
 * module is loaded. A new panel needs an entry in both.
 */
import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import { UICChessDownload, UICChessDownloadProgress } from './app-offer.tsx';
import {
  UICChessEvaluationDesc,
  UICChessManual,
  UICChessMessage,
  UICChessPackage,
  UICChessRank,
  UIPersonalData,
  UIWatchFight,
} from './panels.tsx';

declare module '#ui/registry.ts' {
  // Merges with the registry's own interface; undefined marks a screen that opens without data.
  interface Screens {
    CChessManual: undefined;
    CChessRank: undefined;
    CChessPackage: undefined;
    CChessMessage: undefined;
    CChessWatchFight: readonly GameRow[];
    CChessEvaluationDesc: undefined;
    CChessPersonalMessage: PlayerCardData;
    CChessDownload: number;
    CChessDownloadProgress: undefined;
  }
}

registerScreens({
  CChessManual: UICChessManual,
  CChessRank: UICChessRank,
  CChessPackage: UICChessPackage,
  CChessMessage: UICChessMessage,
  CChessWatchFight: UIWatchFight,
  CChessEvaluationDesc: UICChessEvaluationDesc,
  CChessPersonalMessage: UIPersonalData,
  CChessDownload: UICChessDownload,
  CChessDownloadProgress: UICChessDownloadProgress,
});
