export interface CaptureCodes {
  bigCode: string;
  smallCode: string;
}

export interface CaptureCounts {
  captureNum?: number;
  aiCaptureNum?: number;
  /** The moves that are left to the player and to the computer. */
  surplusNum?: number;
  aiSurplusNum?: number;
}

export interface DCEatQuestion extends CaptureCodes, CaptureCounts {
  title: string;
  /** SGF, with the moves so far. */
  book: string;
  captureLimit: number;
  /** 1 is white; 2, 0 or nothing is black. */
  color?: number;
  /** Milliseconds. */
  examineTime: number;
}

export interface DCEatMove extends CaptureCounts {
  cmd: string;
}

export const CAPTURE_PASSED = 1;

export interface DCEatEnd {
  result: number;
  captureNum: number;
  /** Milliseconds. */
  passTime: number;
  score: number;
  /** The level to play next, after a pass. */
  lastSmallCode?: string;
}

export type DCEatReconnection = CaptureCodes;
