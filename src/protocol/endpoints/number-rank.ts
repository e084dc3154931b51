import { get } from './endpoint.ts';

/** The ranking by games played. */
export const numberRankEndpoints = {
  getMyRankInfo: get('api/game/activity/rank/my'),
  getRank: get('api/game/activity/rank', (page: number, size: number) => ({ page, size })),
  gobangCertificate: get('api/game/activity/my/cert'),
};
