/** A player's state in a competition. */
export enum DMatchState {
  SIGN = 0,
  START = 1,
  SIGN_ENDED = 2,
  ENDED = 4,
  PAY_WAIT = 20,
  PAY_TIMEOUT = 22,
  PAY_FAIL = 24,
  AUTH_ATHLETE_WAIT = 29,
  AUTH_WAIT = 30,
  INFO_WAIT = 31,
  FORM_WAIT = 32,
  NOPLAY = 33,
  AUDIT_WAIT = 50,
  AUDIT_FAIL = 54,
  UNENTER = 70,
  AGAINSTING = 71,
  FULL = 99,
  FAIL = -1,
  UNSTART = -2,
  SIGN_UNSTART = -3,
  /** Never sent. */
  NONE_STATE = 2019527,
}

export enum DMatchEntryFormType {
  TEXT = 0,
  PHONE = 1,
  IDCARD = 2,
  PHOTO = 3,
  SELECT = 4,
  INVITE = 5,
  CHECKOUT = 6,
}

export enum FeeType {
  money = 0,
  gold = 1,
}

export enum MatchRefusal {
  /** Shown in a tip that has to be confirmed. */
  notEligible = 9100,
  shortOfGold = 31502,
  choiceClosed = 60038,
}

/** A rule's `sex`, and the answer to a SELECT field. */
export enum EntrantSex {
  men = 1,
  women = 2,
}

/** The channels that the event platform takes. */
export enum PayAccountType {
  alipay = 0,
  weChat = 1,
  both = 2,
}

/** How the partner platform numbers its games. */
export enum ZoneType {
  cchess = 3,
  checkers = 7,
}

/** The `matchType` of a list entry that is a series. */
export const SERIES = 1;
/** The `mode` of a puzzle competition. */
export const PUZZLE_MODE = 1;
/** The `competitionType` whose ranking is a page of the event platform, and the `platformType` that is paid there. */
export const EVENT_PLATFORM = { competitionType: 100, platformType: 1 };
/** The `rankDisplay` of a competition that ranks teams too. */
export const TEAM_RANKING = 2;
/** The `status` of a round. */
export const ROUND_ENDED = 8;

/** The results of pairings that have no game. */
export const BYE = '本轮轮空';
export const BOTH_ABSENT = '双方缺席';
