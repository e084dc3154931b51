/*
 * Registers the chess puzzle screens by name and gives the three endgame ones their data types.
 */
import type { LevelResultData } from '#modes/levels/result.tsx';
import type { DEndgameGame, DEndgameType } from '#protocol/replies/levels.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIChessEndgameHall } from './chapters.ts';
import { UIChessDailyErr, UIChessDailyGame, UIChessDailyHall, UIChessDailyOver } from './daily.tsx';
import { UIChessEndgameGame, UIChessEndgameOver } from './level.ts';

/**
 * Merged into the registry's interface for the type checker alone: a name added here still needs
 * its class in the call below.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    ChessEndgameHall: readonly DEndgameType[];
    UIChessEndgameGame: DEndgameGame;
    UIChessEndgameOver: LevelResultData;
  }
}

registerScreens({
  ChessEndgameHall: UIChessEndgameHall,
  UIChessEndgameGame,
  UIChessEndgameOver,
  ChessDailyHall: UIChessDailyHall,
  ChessDailyErr: UIChessDailyErr,
  ChessDailyGame: UIChessDailyGame,
  ChessDailyOver: UIChessDailyOver,
});
