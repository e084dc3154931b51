/*
 * Access to the puzzle form depends on the player's certification for the game in question.
 * Without it he gets a choice, and agreeing leads to the certification screen.
 */
import { DUser } from '#core/user.ts';
import { tellFailure } from '#net/http/failure.ts';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DChessAuth } from '../certification/requests.ts';
import { CERTIFIED_FIELDS, showCertification } from '../frame/certification.ts';
import type { BookKind } from './book.ts';

/** Opens the form for submitting puzzles, or sends a player who is not certified to become so. */
export function offerPuzzle(from: Screen<unknown>, type: BookKind): void {
  // The field is picked by game, so each game is checked by its own entry.
  if (DUser[CERTIFIED_FIELDS[type]]) {
    uicenter.show('UIChessIssue', UILayer.sceneTop, { data: { type } });
    return;
  }
  uicenter.createSelectorBox2({
    content: '你不是认证棋手无法出题，\n请先获得认证',
    refuseText: '取消',
    agreeText: '去认证',
    async rightCallBack() {
      // The present state is fetched first because showCertification needs it. If that fails, the
      // failure is told and no screen opens.
      const audit = await from.busy(DChessAuth.getChessAuth(type));
      if (audit.ok) showCertification(type, audit.data);
      else tellFailure(audit);
    },
  });
}
