/*
 * Opens each of the three drawing dialogs with fixed data, so that they can be seen without a
 * server's push. The delay and start dialogs share one opening, to which the delay dialog adds a
 * lot.
 */
import { ServerColor } from '#protocol/game.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

const opening = { name: '中路局 VII-12', fen: 'W:W18,21,22,23,24,26-32:B1-7,9,10,11,12,16' };

export const samples: Samples = {
  UICheckersDrawDialog: () =>
    uicenter.show('UICheckersDrawDialog', UILayer.sceneTop, {
      data: { color: ServerColor.White, time: 30, gameid: 'sample' },
    }),
  UICheckersDelayDialog: () =>
    uicenter.show('UICheckersDelayDialog', UILayer.sceneTop, { data: { ...opening, result: 'VII' } }),
  UICheckersStartDialog: () => uicenter.show('UICheckersStartDialog', UILayer.sceneTop, { data: opening }),
};
