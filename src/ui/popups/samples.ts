/*
 * Opens each popup of this folder with made-up data, keyed by screen name. The callbacks are left
 * out, so accepting or closing a sample leads nowhere further.
 */
import { Sounds } from '#core/sound/sounds.ts';
import { SkeAnimPath } from '../anim/skeletons.tsx';
import { UILayer } from '../layers.ts';
import type { Samples } from '../registry.ts';
import { uicenter } from '../uicenter.ts';
import { UIGetItem } from './rewards.tsx';

export const samples: Samples = {
  UIMarquee: () =>
    uicenter.show('UIMarquee', UILayer.dialog, {
      data: { content: ['冬季象棋公开赛今晚<b>八点</b>开赛'], scrollCnt: 3 },
    }),
  // `loop` is not given and so counts as on: the effect plays until the back key ends it.
  ComAct: () =>
    uicenter.show('ComAct', UILayer.dialog, {
      data: [{ curAnim: SkeAnimPath.go_Right_Err, ani: ['dui'], fontImg: '回答正确', sound: Sounds.tip.exam_right }],
    }),
  GetItem: () => UIGetItem.showGetItem({ text: '金币 × 500' }),
  // With no addresses in the data, the title and the card both show their fallbacks.
  CardRecive: () => uicenter.show('CardRecive', UILayer.sceneTop, { data: {} }),
  UIService: () =>
    uicenter.show('UIService', UILayer.sceneTop, {
      data: { content: '联系电话：400-000-0000\n工作时间：周一至周五9:00-18:00' },
    }),
  ShareBottom: () =>
    uicenter.show('ShareBottom', UILayer.guideMask, {
      data: { url: location.origin, title: '枰澜', desc: '来和我下一盘' },
    }),
};
