import { byType, get, getJson, type Id, ifSet, post, postJson } from './endpoint.ts';

/** Level maps, capture-go levels and life-and-death problems. */
export const levelEndpoints = {
  reqCheckPointList: get('api/check/point/list', (type: number, passType: number) => ({ type, passType })),
  reqCheckPointSamllList: get(
    'api/check/point/samll/point',
    (code: Id, type: number, passType: number, page?: number, size?: number) => ({
      code,
      type,
      passType,
      page: ifSet(page),
      size: ifSet(size),
    }),
  ),
  reqCheckPointInfo: get('api/check/point/info', (code: Id, type: number, passType: number) => ({
    code,
    type,
    passType,
  })),
  reqRushGameInfo: get('api/check/point/getRushGaming', byType),
  reqCheckPointUseHelp: post(
    'api/check/point/use/help',
    (gameType: number, type: number, level: string, passType: number) => ({ type, gameType, level, passType }),
  ),
  reqCheckPointAddTips: get('api/check/point/add/tips', (gameType: number, type: number) => ({ type, gameType })),
  reqCheckPointPassPoint: postJson(
    'api/check/point/pass/point',
    (code: Id, type: number, passType: number, submitAnswer?: string, giveUp?: boolean) => ({
      code,
      type,
      passType,
      submitAnswer: ifSet(submitAnswer),
      result: giveUp ? 0 : undefined,
    }),
  ),
  reqCheckPointBigRankInfo: get('api/check/point/big/rank', (bigCode: Id, type: number) => ({ type, bigCode })),
  reqCheckPointSmallRankInfo: get('api/check/point/small/rank', (bigCode: Id, smallCode: Id, type: number) => ({
    type,
    bigCode,
    smallCode,
  })),
  reqCheckPointBuyTips: post(
    'api/check/point/buy/tips',
    (count: number, type: number, gameType: number, scene: number) => ({ type, gameType, count, scene }),
  ),
  reqCheckPointBuyHp: getJson('api/check/point/purchases', (count: number, type: number) => ({ type, count })),
  reqEndGameHealth: get('api/check/point/health', byType),
  /** An empty `day` is today. */
  reqDailyDay: get('api/daily/question/day', (day: string, type: number) => ({ day, type })),
  reqEndGameRefundableCoin: get('api/check/point/queryRefundableCoin'),
  reqEndGamereceiveSilkBagCoin: get('api/check/point/receiveSilkBagCoin'),
  reqGoCaptureBigPointList: get('api/go/capture/bigPoint/list'),
  reqGoCapturePointList: get('api/go/capture/point/list', (bigCode: Id, page: number, size: number) => ({
    bigCode,
    page,
    size,
  })),
  reqGoCaptureScore: get('api/go/capture/score', (bigCode?: Id) => ({ bigCode: ifSet(bigCode) })),
  reqGoCaptureScoreList: get('api/go/capture/scoreList', (bigCode: Id | undefined, page: number, size: number) => ({
    bigCode: ifSet(bigCode),
    page,
    size,
  })),
  reqGoCaptureCurrentGaming: get('api/go/capture/currentGaming'),
  reqGoCaptureHealth: get('api/go/capture/health'),
  reqGoCaptureSeconds: get('api/go/capture/seconds'),
  reqSolveLib: get(
    'api/game/getGoSolveWrongRecord',
    (playerId: Id, type: number, pageIndex: number, pageSize: number) => ({ playerId, type, pageIndex, pageSize }),
  ),
  reqIsAlreadyLookAnswer: get('api/game/getGoSolveAnswerUsed', (qid: Id) => ({ qid })),
  reqSolveAnswer: get('api/game/getGoSolveAnswer', (qid: Id) => ({ qid })),
  reqDoSolve: post('api/game/goSolveTryAnswer', (qid: Id, cmd: string) => ({ qid, cmd })),
};
