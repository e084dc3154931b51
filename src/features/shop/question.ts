import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

/** Stands among the pages, so that whatever opens next covers it. */
export function ask(tip: string, okCall: () => unknown, okTxt = '确定'): void {
  uicenter.show('UISystemMessage', UILayer.sceneTop, { data: { tip, okTxt, cancelTxt: '取消', okCall } });
}
