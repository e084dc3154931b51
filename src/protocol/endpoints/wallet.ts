import { get, getJson, type Id, ifSet, paged, post, postJson } from './endpoint.ts';

/** The wallet, invitation codes and the reseller programme. */
export const walletEndpoints = {
  getWalletDetail: getJson('api/player/bonusDetail'),
  getBonusDetail_API: getJson('api/player/bonusDetail'),
  getMyGains: getJson('api/player/myProfit', (query: string) => query),
  getMyProfit_API: getJson('api/player/myProfit', (createAt: Id, size: number) => ({ createAt, size })),
  playerSearch_API: getJson('api/player/myProfit', (key: string, start: Id, size: number) => ({ key, size, start })),
  getCashLog: post('api/player/myCashLog', (form: string) => form),
  myCashLog_API: post('api/player/myCashLog', (older: Id | undefined, size: number) => ({ older, size })),
  getCash: get('api/player/transfer'),
  playerCash_API: post('api/player/cash'),
  getAlipayMessage: getJson('api/pay/ali/authInfo'),
  saveAliapy: post('api/player/updateAlipay', (alipayLogonid?: string, alipayUserid?: string, name?: string) => ({
    ...(alipayLogonid ? { alipayLogonid } : { alipayUserid: ifSet(alipayUserid) }),
    name: ifSet(name),
  })),
  updateAlipay_API: post('api/player/updateAlipay', (alipayLogonid: string, alipayUserid: string) => ({
    alipayLogonid,
    alipayUserid,
  })),
  playerViewCode_API: getJson('api/player/viewCode', (code: Id) => ({ code })),
  playerViewCodeThird_API: getJson('api/player/viewCodeThird', (code: Id) => ({ code })),
  resetQRcode_API: post('api/player/reset_QRcode', (_first?: unknown, _second?: unknown) => ({})),
  saveCode_API: post('api/player/save_code', (code: Id) => ({ code })),
  reqUploadPromotionAuth: postJson('api/learn/promote/apply', (certificate: string, mobile: string, name: string) => ({
    certificate,
    mobile,
    name,
  })),
  getPromotionStatus: get('api/learn/promote/apply/status'),
  getPromotionInfo: get('api/learn/promote/detail'),
  getPromotionPoster: get('api/learn/promote/poster', (chessType: number) => ({ chessType })),
  getPromotionProportion: get('api/learn/promote/division/setting'),
  getPromotionMonthIncome: get('api/learn/promote/revenue/month'),
  getPromotionDayIncome: get('api/learn/promote/revenue/today'),
  getPromotionDetail: postJson(
    'api/learn/promote/revenue/detail',
    (start: number | null, end: number | null, page: number, size: number) => ({ start, end, page, size }),
  ),
  reqPromotionWithdraw: post('api/learn/promote/apply/withdraw', (amount: Id) => ({ amount })),
  reqPromotionWithdrawMessage: post('api/learn/promote/withdraw/list', paged),
};
