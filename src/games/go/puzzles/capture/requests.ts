/*
 * Gives the capture screens their server requests, each passed straight on to `LHttpAPI` with its
 * arguments unchanged. The score and health requests go through `telling` on the way.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';

// The three lists leave a failure to the list that asked.
export const DEatGoBigList = { reqBigList: () => LHttpAPI.reqGoCaptureBigPointList() };

export const DEatGoSmallList = {
  reqGoCapturePointList: (bigCode: string, page: number, size: number) =>
    LHttpAPI.reqGoCapturePointList(bigCode, page, size),
};

export const DEatGoCaptureScoreList = {
  reqGoCaptureScoreList: (bigCode: string, page: number, size: number) =>
    LHttpAPI.reqGoCaptureScoreList(bigCode, page, size),
};

/**
 * Like the lists, this returns the bare call, so its caller has to deal with a failure.
 */
export const DEatGoCaptureCurrentGaming = { reqGoCaptureCurrentGaming: () => LHttpAPI.reqGoCaptureCurrentGaming() };

export const DEatGoCaptureScore = {
  reqGoCaptureScore: (bigCode: string) => telling(LHttpAPI.reqGoCaptureScore(bigCode)),
};

export const DEatGoCaptureHealth = { reqGoCaptureHealth: () => telling(LHttpAPI.reqGoCaptureHealth()) };
