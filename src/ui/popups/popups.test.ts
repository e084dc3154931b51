// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { SkeAnimPath } from '../anim/skeletons.tsx';
import { UILayer } from '../layers.ts';
import { uicenter } from '../uicenter.ts';
import './screens.ts';

afterEach(() => void vi.useRealTimers());

it('closes an effect before its action runs, so that the action can show the next', () => {
  vi.useFakeTimers();
  const last = vi.fn();
  const show = (clip: string, stopCallBack: () => void) =>
    uicenter.show('ComAct', UILayer.dialog, {
      data: [{ curAnim: SkeAnimPath.go_Right_Err, ani: [clip], loop: false, stopCallBack }],
    });
  show('dui', () => show('cuo', last));
  vi.advanceTimersByTime(3000);
  expect(last).toHaveBeenCalledOnce();
  expect(uicenter.getTopView()).toBeUndefined();
});

it('goes on from a reward when it is left by the back key', () => {
  const goOn = vi.fn();
  uicenter.show('CardRecive', UILayer.sceneTop, { data: { callBack: goOn } });
  uicenter.show('GetItem', UILayer.dialog, { data: { text: '金币', callFun: goOn } });
  uicenter.popUIByStep();
  uicenter.popUIByStep();
  expect(goOn).toHaveBeenCalledTimes(2);
  expect(uicenter.getTopView()).toBeUndefined();
});
