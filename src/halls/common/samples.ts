/*
 * Opens each common panel with an example game. The first two take the bare kind as their data,
 * while UIRank takes an object, here without its optional `state`.
 */
import { GameKind } from '#protocol/kinds.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  CommonMessage: () => uicenter.show('CommonMessage', UILayer.sceneTop, { data: GameKind.chess }),
  Package: () => uicenter.show('Package', UILayer.sceneTop, { data: GameKind.sudoku }),
  UIRank: () => uicenter.show('UIRank', UILayer.sceneTop, { data: { type: GameKind.checkers } }),
};
