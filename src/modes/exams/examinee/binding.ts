/*
 * Asks the server for an examinee's record and, where there is none, opens the contact form and
 * saves what it hands back. The form receives callfun in its data, and callfun shapes the examinee
 * with recordOf before sending it. The form is removed only after a successful save, so a failed
 * one leaves the input in place.
 */
import { telling } from '#net/http/failure.ts';
import { type ExamGame, OTHER_ORGANISATION } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { Examinee } from '#protocol/replies/exams.ts';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DExamBindInfo } from '../services/shared.ts';

/** How the contact form takes its two organisations. */
export enum ORG_TYPE {
  /**
   * The form shows no organisation fields and asks for none.
   */
  UNKNOW = 0,
  INPUT = 1,
  SELECT = 2,
}

const ORG_TYPES: Record<ExamGame, ORG_TYPE> = {
  [GameKind.gobang]: ORG_TYPE.SELECT,
  [GameKind.checkers]: ORG_TYPE.SELECT,
  [GameKind.sudoku]: ORG_TYPE.UNKNOW,
};

interface BindingOptions {
  isSudoHall?: boolean;
  onSaved?: () => unknown;
}

/** Whether the player has an examinee's record. If not, the contact form opens, and afterwards he taps again. */
export async function checkBindExamInfo(
  hall: Screen<unknown>,
  game: ExamGame,
  options: BindingOptions = {},
): Promise<boolean> {
  const reply = await hall.busy(telling(DExamBindInfo.reqBindInfo({ type: game })));
  // A failed request gives false too, but opens no form.
  if (!reply.ok) return false;
  if (!reply.data) showExamContact(hall, game, options);
  return Boolean(reply.data);
}

export function showExamContact(hall: Screen<unknown>, game: ExamGame, { isSudoHall, onSaved }: BindingOptions): void {
  const callfun = async (examinee: Examinee) => {
    const saved = await hall.busy(telling(DExamBindInfo.reqSaveBindInfo(recordOf(examinee, game))));
    if (!saved.ok) return;
    uicenter.removeUI('UIExamContact');
    onSaved?.();
  };
  const data = { gametype: game, showCity: true, showSchool: true, orgType: ORG_TYPES[game], isSudoHall, callfun };
  uicenter.show('UIExamContact', UILayer.sceneTop, { data });
}

/**
 * A name is sent only beside the id OTHER_ORGANISATION. For an organisation picked from the list
 * the name becomes undefined and its id stands alone.
 */
function recordOf({ name = '', mobile = '', orgName, trainOrgName, ...examinee }: Examinee, type: ExamGame) {
  return {
    ...examinee,
    name,
    mobile,
    type,
    orgName: examinee.orgId === OTHER_ORGANISATION ? orgName : undefined,
    trainOrgName: examinee.trainOrgId === OTHER_ORGANISATION ? trainOrgName : undefined,
  };
}
