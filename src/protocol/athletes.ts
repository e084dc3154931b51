import type { Id } from './endpoints/endpoint.ts';

/** The athletes' ladder, by level. It has no pink ranks. */
export const ATHLETE_GRADES = [
  '雏鸟',
  ...[...'黄蓝红彩'].flatMap((color) => [...'一二三'].map((step) => `${color}${step}段`)),
];

export enum DocumentKind {
  mainland = 0,
  other = 1,
}

export interface DsportsManParam {
  type: number | undefined;
  name?: string;
  phone?: string;
  phoneCode?: string;
  status?: DocumentKind;
  idCard?: string;
  level?: number;
  nationality?: string;
  location?: string;
  /** 1 male, 2 female. */
  gender?: number;
  birth?: string;
  /** The certificate's picture, through `legacyEscape`. */
  url?: string;
  number?: Id;
}

export interface Athlete {
  name?: string;
  level?: number;
  number?: Id;
  /** The game. */
  type?: number;
}

export interface DsportsmanApply extends Athlete {
  /** An `AuditStatus`. A passed application is not reported. */
  state: number;
  /** Why it was refused. */
  content?: string;
}

export interface DsportsmanInfo extends Athlete {
  /** 1 once the player is certified. */
  attestation: number;
  sportsmanApply?: DsportsmanApply;
}
