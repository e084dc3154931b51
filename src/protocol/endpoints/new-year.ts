/*
 * Pairs three request names with their paths; only the rank request takes arguments, sent under
 * their own names.
 */
import { get } from './endpoint.ts';

export const newYearEndpoints = {
  reqNewYearInfo: get('api/player/red/envelope'),
  reqNewYearBonus: get('api/player/red/envelope/bonus'),
  reqNewYearRank: get('api/player/activity/game/rank', (page: number, since: number, size: number, type: number) => ({
    page,
    since,
    size,
    type,
  })),
};
