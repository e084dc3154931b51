import type { TerritoryEstimate } from '../game.ts';

/** Today's free territory estimates: `number` granted, `count` used. `state` is "0" while the service is open. */
export interface SituationAllowance {
  state: string | number;
  number: number | string;
  count: number | string;
}

/** A line that somebody tried in a game, as SGF. */
export interface SharedVariation {
  id: number;
  gameId: string;
  createBy: string;
  step: number;
  content: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    /** The variation's id. */
    reqSituation: SituationAllowance;
    reqCourseTerritory: TerritoryEstimate;
    /** Until capture go opens again. */
    reqGoCaptureSeconds: number | undefined;
    reqGoCaptureCurrentGaming: { bigCode?: string; smallCode?: string } | undefined;
    reqUploadTry: number | string;
    reqGetTry: SharedVariation;
  }
}
