/*
 * Gathers the requests about competitions under the names by which the screens call them. Methods
 * made from the tournament endpoints stand beside ones taken from `LHttpAPI`, so a caller need not
 * know which of the two a request comes from.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { methodsOf } from '#net/http/methods.ts';
import { ZoneType } from '#protocol/competitions.ts';
import { tournamentEndpoints } from '#protocol/endpoints/tournament.ts';
import { GameKind } from '#protocol/kinds.ts';

export const api = methodsOf(tournamentEndpoints);

/**
 * Only checkers has a zone of its own here. Any other kind, go and sudoku included, falls to the
 * `cchess` zone.
 */
export const zoneOf = (kind: GameKind) => (kind === GameKind.checkers ? ZoneType.checkers : ZoneType.cchess);

// The requests whose answers are used as they are sent. Those that give records are in `records.ts`.
export const DMatchSeriesSignInfo = { req: api.reqSeriesSignInfo };
export const DMatchEntryForm = { req: api.reqEntryForm };
export const DMatchCertificate = { reqMatchCertificate: api.reqMatchCertificate };
export const DMatchCnf = { reqDetail: api.reqUndertaking, reqCnf: api.reqCnf };
export const DMatchNotice = { req: LHttpAPI.competitionNotice };
export const DMatchNoMoreReminders = { req: LHttpAPI.competitionNoMoreReminders };
export const DMatchAdvisoryDetail = { req: LHttpAPI.competitionAdvisoryDetail };
export const DMatchBroad = { req: LHttpAPI.getMatchCompetitionBroad };
