/*
 * Opens the gift and kit dialogs with ready-made data, each under its screen's name.
 */
import { DUser } from '#core/user.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import { DMallSignScene } from '#protocol/spending.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

/**
 * A function, so the player's id is read when a sample is opened and not when the module loads.
 * The player is his own receiver here.
 */
const target = () => ({ type: GameKind.cchess, playerId: DUser.playerId });

export const samples: Samples = {
  UIGiftHead: () => uicenter.show('UIGiftHead', UILayer.dialog, { data: { ...target(), gt: GameGt.FAST } }),
  UIGiftGive: () => uicenter.show('UIGiftGive', UILayer.dialog, { data: target() }),
  UIBuyKit: () =>
    uicenter.show('UIBuyKit', UILayer.dialog, { data: { kind: GameKind.go, scene: DMallSignScene.SITUATION } }),
};
