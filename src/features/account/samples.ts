/*
 * Opens the option picker with eight one-character options and shows the text its callback
 * receives.
 */
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  ScrollSelector: () =>
    uicenter.show('ScrollSelector', UILayer.sceneTop, {
      data: { array: [...'甲乙丙丁戊己庚辛'], callBack: (text) => uicenter.createWaitBox(text) },
    }),
};
