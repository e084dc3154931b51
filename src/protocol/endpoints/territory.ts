import { get, type Id } from './endpoint.ts';

/** Go's territory estimates. */
export const territoryEndpoints = {
  reqSituation: get('api/situation/find'),
};

/** On the teaching line. `chessBook` is an SGF text in Base64. */
export const courseTerritoryEndpoints = {
  reqCourseTerritory: get('api/course/territory', (chessBook: string, videoId: Id) => ({ chessBook, videoId })),
};
