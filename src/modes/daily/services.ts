/*
 * Wraps the shared daily requests in one object per game, under that game's own method names.
 * Small factories take the game's kind and return a function with the kind already filled in, so
 * callers pass the remaining arguments only. Submission is the exception: it is handed over
 * unbound. The wrappers keep no state, and apart from the list they add nothing to how a failure
 * is handled.
 */
import { telling } from '#net/http/failure.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DailyKind, DayQuestion, TryStatus } from '#protocol/replies/daily.ts';
import { DDaily } from './requests.ts';

// Each game's own names for `DDaily`. The halls ask for the day by them; the shared screens call `DDaily` itself, so the
// others are dormant.

const day = (kind: DailyKind) => (ofDay?: string) => DDaily.reqDailyDay(kind, ofDay);
/**
 * The date comes before the question id, and the kind is added last.
 */
const answerStart = (kind: DailyKind) => (useDate: Id, questionId: Id) =>
  DDaily.reqDailyAnswerStart(useDate, questionId, kind);
/**
 * The shared list request leaves its failures untold, so `telling` is added here. With the default
 * size, a call with a status and page 2 asks for the second page of 20.
 */
const list =
  (kind: DailyKind) =>
  (status: TryStatus, page: number, size = 20) =>
    telling(DDaily.reqDailyList(status, page, size, kind));
/**
 * A refusal is an answer here, meaning that no free try is left, so the caller has to look at the
 * reply itself.
 */
const freeNum = (kind: DailyKind) => (questionId: Id) => DDaily.reqDailyFreeNum(questionId, kind);
/**
 * A purchase that succeeds also reloads the player, which `DDaily` takes care of.
 */
const coinBuy = (kind: DailyKind) => (questionId: Id) => DDaily.reqDailyCoinBuy(questionId, kind);

/** @public */
export type DCchessDailyDayQuestion = DayQuestion;

/**
 * The submit entry is the shared function itself, so its caller must still pass the kind as the
 * last argument, after the question id, the status and the answer.
 */
export const DCchessDaily = {
  DCchessDailyDay: { reqCchessDailyDay: day(GameKind.cchess) },
  DCchessDailyAnswerStart: { reqCchessDailyAnswerStart: answerStart(GameKind.cchess) },
  DCchessDailySubmit: { reqCchessDailySubmit: DDaily.reqDailySubmit },
  DCchessDailyList: { reqCchessDailyList: list(GameKind.cchess) },
  DCchessDailyFreeNum: { reqCchessDailyFreeNum: freeNum(GameKind.cchess) },
  DCchessDailyCoinBuy: { reqCchessDailyCoinBuy: coinBuy(GameKind.cchess) },
};

/** @public */
export type DChessDailyDayQuestion = DayQuestion;

/**
 * The kind is fixed when the object is built, so these functions can be passed around without
 * their object.
 */
export const DChessDaily = {
  DChessDailyDay: { reqChessDailyDay: day(GameKind.chess) },
  DChessDailyAnswerStart: { reqChessDailyAnswerStart: answerStart(GameKind.chess) },
  DChessDailySubmit: { reqChessDailySubmit: DDaily.reqDailySubmit },
  DChessDailyList: { reqChessDailyList: list(GameKind.chess) },
  DChessDailyFreeNum: { reqChessDailyFreeNum: freeNum(GameKind.chess) },
  DChessDailyCoinBuy: { reqChessDailyCoinBuy: coinBuy(GameKind.chess) },
};

/** @public */
export type DGoBangDailyDayQuestion = DayQuestion;

/**
 * Same shape as the objects above; a new shared request has to be added to each of them by hand.
 */
export const DGoBangeDaily = {
  DGoBangDailyDay: { reqGoBangDailyDay: day(GameKind.gobang) },
  DGoBangDailyAnswerStart: { reqGoBangDailyAnswerStart: answerStart(GameKind.gobang) },
  DGoBangDailySubmit: { reqGoBangDailySubmit: DDaily.reqDailySubmit },
  DGoBangDailyList: { reqGoBangDailyList: list(GameKind.gobang) },
  DGoBangDailyFreeNum: { reqGoBangDailyFreeNum: freeNum(GameKind.gobang) },
  DGoBangDailyCoinBuy: { reqGoBangDailyCoinBuy: coinBuy(GameKind.gobang) },
};

/** @public */
export type DCheckersDailyDayQuestion = DayQuestion;

/**
 * Leaving out the day in the first entry asks for today, as the default in `DDaily` applies to an
 * undefined argument.
 */
export const DCheckersDaily = {
  DCheckersDailyDay: { reqCheckersDailyDay: day(GameKind.checkers) },
  DCheckersDailyAnswerStart: { reqCheckersDailyAnswerStart: answerStart(GameKind.checkers) },
  DCheckersDailySubmit: { reqCheckersDailySubmit: DDaily.reqDailySubmit },
  DCheckersDailyList: { reqCheckersDailyList: list(GameKind.checkers) },
  DCheckersDailyFreeNum: { reqCheckersDailyFreeNum: freeNum(GameKind.checkers) },
  DCheckersDailyCoinBuy: { reqCheckersDailyCoinBuy: coinBuy(GameKind.checkers) },
};
