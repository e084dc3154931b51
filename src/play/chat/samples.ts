/*
 * Opens the chat panel on the dialog layer with a fixed game id.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  GameChat: () => uicenter.show('GameChat', UILayer.dialog, { data: { gameId: 'sample' } }),
};
