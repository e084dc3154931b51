/*
 * Opens the certification screen for one game without a status, which makes it show the form.
 */
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  UIChessAuth: () => uicenter.show('UIChessAuth', UILayer.sceneTop, { data: { gameType: GameKind.cchess } }),
};
