/*
 * Opens the dialogs registered in `screens.ts` with made-up data, for a look at them outside a
 * game. Callbacks are `nothing`, so most buttons have no effect beyond the dialog.
 */
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { nothing } from './sample-answers.ts';

const sampleOffer = { gameKind: GameKind.cchess, name: '听雨', answer: nothing };

export const samples: Samples = {
  GoAgainApply: () => uicenter.show('GoAgainApply', UILayer.dialog, { data: sampleOffer }),
  // This one has no callback to stub: submitting a text sends a request with the id "sample".
  UIAppealBox: () => uicenter.show('UIAppealBox', UILayer.dialog, { data: { gameId: 'sample' } }),
  GoPassNotify: () => uicenter.show('GoPassNotify', UILayer.dialog, { data: '听雨' }),
  GoForceExitBox: () => uicenter.show('GoForceExitBox', UILayer.dialog, { data: { game: { giveUpCall: nothing } } }),
  GoGiveUpBox: () => uicenter.show('GoGiveUpBox', UILayer.dialog, { data: { confirmCallBack: nothing } }),
  GoGameOverBox: () =>
    uicenter.show('GoGameOverBox', UILayer.dialog, {
      data: { data: { rr: '红胜' }, game: { addFavority: nothing } },
    }),
};
