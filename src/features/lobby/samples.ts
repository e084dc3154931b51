import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  FloatAdvertising: () =>
    uicenter.show('FloatAdvertising', UILayer.sceneTop, {
      data: { id: 1, title: '天天有礼', cover: '/local/lobby/advert.svg', link: '/local/lobby/gifts.html' },
    }),
};
