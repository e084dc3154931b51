// @vitest-environment happy-dom
import { h, render } from 'preact';
import { afterEach, expect, it, vi } from 'vitest';
import { DVersion } from '#core/config/build.ts';
import { FNative } from '#core/native/native.ts';
import { Scene } from '#engine/view.tsx';
import { SkeAnimPath } from '../anim/skeletons.tsx';
import { UILayer } from '../layers.ts';
import { uicenter } from '../uicenter.ts';
import { UIShareBottom } from './share.tsx';
import './screens.ts';

// The fake clock is global, so it must not leak from the first test into the next ones.
afterEach(() => void vi.useRealTimers());

it('closes an effect before its action runs, so that the action can show the next', () => {
  vi.useFakeTimers();
  const last = vi.fn();
  const show = (clip: string, stopCallBack: () => void) =>
    uicenter.show('ComAct', UILayer.dialog, {
      data: [{ curAnim: SkeAnimPath.go_Right_Err, ani: [clip], loop: false, stopCallBack }],
    });
  // Both effects use the one screen name `ComAct`. If the first closed after its callback instead
  // of before, that close would hit the second effect, which the callback has just shown.
  show('dui', () => show('cuo', last));
  // Long enough for both clips, one after the other; neither loops, so each ends by itself.
  vi.advanceTimersByTime(3000);
  expect(last).toHaveBeenCalledOnce();
  expect(uicenter.getTopView()).toBeUndefined();
});

it('goes on from a reward when it is left by the back key', () => {
  const goOn = vi.fn();
  uicenter.show('CardRecive', UILayer.sceneTop, { data: { callBack: goOn } });
  uicenter.show('GetItem', UILayer.dialog, { data: { text: '金币', callFun: goOn } });
  // One step back for each popup. The two hold the same `goOn` under different fields, `callBack`
  // and `callFun`, so two calls prove that both were reported.
  uicenter.popUIByStep();
  uicenter.popUIByStep();
  expect(goOn).toHaveBeenCalledTimes(2);
  expect(uicenter.getTopView()).toBeUndefined();
});

it.each([
  [false, 'CIRCLE'],
  [true, 'NETFRIEND'],
])(
  'names the moments as the iOS shell knows them (new shell: %s), and shares nothing in a browser',
  (isNew, platform) => {
    vi.spyOn(FNative, 'isIos', 'get').mockReturnValue(true);
    vi.spyOn(DVersion, 'reaches').mockReturnValue(isNew);
    vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(true);
    const shareLink = vi.spyOn(FNative, 'shareLink').mockImplementation(() => {});
    // Built and begun by hand rather than through `uicenter`, so the test holds the sheet itself
    // and can render it into a detached element.
    const sheet = new UIShareBottom();
    const page = document.createElement('div');
    sheet.begin({ url: 'https://a.example', title: '题', desc: '文' });
    render(h(Scene, { of: sheet }), page);
    page.querySelector<HTMLElement>('[data-name=btn_friend]')?.click();
    expect(shareLink).toHaveBeenLastCalledWith('https://a.example', '题', '文', platform, expect.any(Function));

    // The same sheet is tapped again: the platform is asked at each tap, not when the sheet opens.
    // The call count therefore stays at the one from the first tap, and the notice appears
    // instead.
    vi.spyOn(FNative, 'isMobile', 'get').mockReturnValue(false);
    const toast = vi.spyOn(uicenter, 'createWaitBox');
    page.querySelector<HTMLElement>('[data-name=btn_friend]')?.click();
    expect(shareLink).toHaveBeenCalledOnce();
    expect(toast).toHaveBeenLastCalledWith('此功能只有在移动设备上开放');
  },
);
