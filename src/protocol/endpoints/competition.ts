import { get, getJson, type Id, ifSet, post } from './endpoint.ts';

/** Rankings and competition texts. */
export const competitionEndpoints = {
  reqMatchesRecommendList: get('api/match/recommend/list', (type: number) => ({ type })),
  rank_API: getJson(
    'api/match/ranking',
    (
      type: number,
      gameType: number = 0,
      friend?: Id | boolean,
      offset: number = 0,
      count: number = 20,
      state?: number,
    ) => ({
      type,
      offset,
      count,
      gameType,
      friend: ifSet(friend),
      state,
    }),
  ),
  reqMatchStatus: get('api/match/status', (code: string) => ({ code })),
  // The server spells the key of these three so.
  reqMatchRound: get('api/match/round', (code: string) => ({ competitiomCode: code })),
  getIsNeedDifficulty: post('api/match/need_difficulty', (code: string) => ({ competitiomCode: code })),
  selectDifficulty: post('api/match/choice', (code: string, count: number) => ({ competitiomCode: code, count })),
  getMatchInstruction: get('api/match/instruction', (competitionCode: Id) => ({ competitionCode })),
  competitionAdvisoryDetail: getJson('api/competition/advisory/detail', (competitionCode: Id) => ({ competitionCode })),
  competitionNoMoreReminders: getJson('api/competition/announcement/no_more_reminders', (competitionCode: Id) => ({
    competitionCode,
  })),
  getCompetitionRule: get('api/match/competition_rule', (competitionCode: Id) => ({ competitionCode })),
  competitionNotice: getJson(
    'api/competition/announcement/detail',
    (competitionCode: Id, competitionRuleId: Id | undefined, type: number) => ({
      competitionCode,
      type,
      competitionRuleId: ifSet(competitionRuleId),
    }),
  ),
  getMatchCompetitionBroad: getJson('api/match/competition/broad', (competitionCode: Id) => ({ competitionCode })),
};
