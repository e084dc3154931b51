import { GameResult } from '#play/model/result.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';

export const samples: Samples = {
  UICheckersHalf: () =>
    uicenter.show('UICheckersHalf', UILayer.sceneTop, {
      data: { title: '枰澜杯 第1轮', result: GameResult.WIN, showDesc: '白胜', cdt: 30 },
    }),
};
