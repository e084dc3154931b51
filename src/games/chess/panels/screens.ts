/*
 * Registers seven chess panels by name and declares the data each is shown with. Registration
 * happens on import, so the module has to be loaded before these names are shown.
 */
import type { PlayerCardData } from '#halls/player-card/player-card.tsx';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIChessExamTip } from './exam-tip.tsx';
import {
  UIChessPersonalMessage,
  UIChessRank,
  UIChessReviewFight,
  UIChessSetting,
  UIChessWatchFight,
  UIScoreRule,
} from './panels.tsx';

declare module '#ui/registry.ts' {
  interface Screens {
    ChessManual: undefined;
    ChessWatchFight: readonly GameRow[];
    ChessRank: undefined;
    /**
     * Taken from the panel's own data property, so the two types cannot drift apart.
     */
    ChessScoreRule: UIScoreRule['data'];
    ChessPersonalMessage: PlayerCardData;
    ChessSetting: undefined;
    ChessExamTip: undefined;
  }
}

registerScreens({
  ChessManual: UIChessReviewFight,
  ChessWatchFight: UIChessWatchFight,
  ChessRank: UIChessRank,
  ChessScoreRule: UIScoreRule,
  ChessPersonalMessage: UIChessPersonalMessage,
  ChessSetting: UIChessSetting,
  ChessExamTip: UIChessExamTip,
});
