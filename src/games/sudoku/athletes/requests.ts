/*
 * Wraps the athlete requests with their handling of failures and decides which screen a player's
 * record leads to. Applying and editing go through the same wrapper, which can read the record
 * again to find out whether a request arrived. Screens look the record up with lookUpAthlete and
 * pass it to showAthlete, which relies on hasApplied to choose between the result and the empty
 * form.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { arrivedIf, settling, telling } from '#net/http/failure.ts';
import { methodsOf } from '#net/http/methods.ts';
import type { DsportsManParam, DsportsmanInfo } from '#protocol/athletes.ts';
import { athleteEndpoints } from '#protocol/endpoints/sudoku-exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { AuditStatus } from '#protocol/sudoku-exams.ts';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';

const { applyAthleteAuth, editAthleteAuth, getIDAuth } = methodsOf(athleteEndpoints);

const findAthleteAuth = (param: DsportsManParam) => LHttpAPI.findAthleteAuth(param);

/** The server takes no second application while one waits. */
const applying = (request: typeof applyAthleteAuth) =>
  settling(request, {
    // Reads the record for the same game type and counts the request as arrived if an application
    // is waiting there. No record, no application or a refused one gives undefined or another
    // state, and so does not count.
    readAgain: async ({ type }) =>
      arrivedIf(await findAthleteAuth({ type }), (athlete) => athlete?.sportsmanApply?.state === AuditStatus.waiting),
  });

export const DAthleteAuth = {
  applyAthleteAuth: applying(applyAthleteAuth),
  editAthleteAuth: applying(editAthleteAuth),
  findAthleteAuth,
};
export const DCheckAthleteID = { getIDAuth: telling(getIDAuth) };

/** Tells of a failure, and then gives nothing. */
export async function lookUpAthlete(from: Screen<unknown>): Promise<DsportsmanInfo | undefined> {
  // Goes through the calling screen's own(), and asks for sudoku whatever that screen holds.
  const reply = await from.own(telling(DAthleteAuth.findAthleteAuth({ type: GameKind.sudoku })));
  return reply.ok ? reply.data : undefined;
}

/**
 * Attestation 0 with no application is the one case that counts as never applied. Attestation 0
 * with a refused application gives true, so that player sees the refusal and not an empty form.
 */
export const hasApplied = ({ attestation, sportsmanApply }: DsportsmanInfo) => attestation !== 0 || !!sportsmanApply;

/** The form for a player who has never applied, and else where he stands. */
export function showAthlete(data: DsportsmanInfo): void {
  if (hasApplied(data)) uicenter.show('AthleteAuthResult', UILayer.sceneTop, { data });
  else uicenter.show('AthleteAuth', UILayer.sceneTop);
}
