import type { GameKind } from '#protocol/kinds.ts';
import type { AthleteRecord } from '#protocol/replies/sudoku-hall.ts';
import type { ReplyOf } from '#protocol/replies.ts';

// Names that are opened from somewhere but have no class: showing one says "敬请期待".
declare module '#ui/registry.ts' {
  interface Screens {
    SudoExamGame: { rank?: number; levelRank?: number; code?: number | string; type: number; isReload?: boolean };
    SimulationHall: ReplyOf<'reqSudokuSimulationLevelPermit'>;
    SudoExamLevelHall: undefined;
    /** `callBack` runs when the player leaves the form. */
    AthleteAuth: { callBack?: () => unknown } | undefined;
    AthleteAuthResult: AthleteRecord;
    /** A coupon opens it on that coupon's scene and game. */
    EducationHall: { type: number; gameType?: GameKind } | undefined;
  }
}
