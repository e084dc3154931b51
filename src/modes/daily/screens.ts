/*
 * Ties the names of the daily screens to the data each is opened with, and registers the award
 * dialog. The declaration adds to the registry's interface for the type checker alone; at run time
 * just `DailyWinner` is registered here.
 */
import type { DailyDay } from '#protocol/replies/daily.ts';
import { registerScreens } from '#ui/registry.ts';
import { UIDailyWinner, type WinnerData } from './champion.tsx';
import type { DailyPlayData, DailyResultData } from './ways.ts';

declare module '#ui/registry.ts' {
  interface Screens {
    DailyWinner: WinnerData | undefined;
    /** Each game registers its own four. */
    CChessDailyHall: DailyDay;
    /**
     * The history is opened without data and loads its own pages.
     */
    CChessDailyErr: undefined;
    CChessDailyGame: DailyPlayData;
    CChessDailyOver: DailyResultData;
    ChessDailyHall: DailyDay;
    ChessDailyErr: undefined;
    ChessDailyGame: DailyPlayData;
    ChessDailyOver: DailyResultData;
    GoBangDailyHall: DailyDay;
    GoBangDailyErr: undefined;
    GoBangDailyGame: DailyPlayData;
    GoBangDailyOver: DailyResultData;
    CheckersDailyHall: DailyDay;
    CheckersDailyErr: undefined;
    CheckersDailyGame: DailyPlayData;
    CheckersDailyOver: DailyResultData;
  }
}

registerScreens({ DailyWinner: UIDailyWinner });
