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
    reqUploadTry: number | string;
    reqGetTry: SharedVariation;
  }
}
