/*
 * Brings up the preload page by entering a hall that needs it.
 */
import { EHallBtnType } from '#ui/hall-table.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  preloadUI: () => uicenter.enterHall(EHallBtnType.CCHESS),
};
