// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Owner } from '#engine/owner.ts';
import './dialogs/screens.ts';
import { uiloading } from './busy-lock.ts';
import { classifyDevice, EDeviceMode } from './device.ts';
import { Hold, UILayer, uiCreateGroup } from './layers.ts';
import './log-viewer/screens.ts';
import { registerScreens } from './registry.ts';
import { Screen } from './screen.ts';
import { uicenter } from './uicenter.ts';

/**
 * Runs at each showing with the probe itself, so a test can act from inside `onLoadCompleted`,
 * while the manager is still opening the screen.
 */
type Script = ((screen: Probe) => unknown) | undefined;

class Probe extends Screen<Script> {
  override onLoadCompleted(script: Script): void {
    script?.(this);
  }

  render() {
    return null;
  }
}

/**
 * Differs from the vertical default, so that opening and closing it makes the manager turn the
 * stage.
 */
class WideProbe extends Probe {
  override readonly screenMode = 'horizontal';
}

/**
 * `ProbeUnbuilt` is declared here but left out of `registerScreens`, which gives a name that
 * type-checks and yet has no class.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    ProbeA: Script;
    ProbeB: Script;
    ProbeWide: Script;
    ProbeUnbuilt: undefined;
  }
}

registerScreens({ ProbeA: Probe, ProbeB: Probe, ProbeWide: WideProbe });

const names = () => uicenter.open.map((open) => open.name);
const open = (name: 'ProbeA' | 'ProbeB' | 'ProbeWide', data?: Script) =>
  uicenter.show(name, UILayer.sceneTop, { data });

beforeEach(() => {
  vi.useFakeTimers();
});

// The manager is one instance shared by these tests. An empty keep list closes every pooled screen
// that a test has left open; the pooled instances themselves stay for the next test.
afterEach(() => {
  uicenter.removeShowUI([]);
  vi.useRealTimers();
});

describe('the screen manager', () => {
  it('opens nothing for a name without a class', () => {
    uicenter.show('ProbeUnbuilt', UILayer.sceneTop);
    expect(names()).toEqual([]);
  });

  it('gives the back key to the screen shown last on the highest layer, past a toast', () => {
    uicenter.showSystemTip({ tip: '提示' });
    open('ProbeA');
    open('ProbeB');
    // Showing an open screen again moves it to the end of its layer, hence B before A below,
    // although A was opened first.
    open('ProbeA');
    uicenter.show('ProbeUnbuilt', UILayer.max);
    uicenter.createWaitBox('你好');
    expect(names()).toEqual(['ProbeB', 'ProbeA', 'UISystemMessage', 'UICommonWaitBox']);
    // The first press closes the system message and the second closes A. The wait box is drawn
    // above both but is passed over and stays open.
    uicenter.popUIByStep();
    uicenter.popUIByStep();
    expect(names()).toEqual(['ProbeB', 'UICommonWaitBox']);
  });

  it('tells a page that the one over it has closed, but not a dialog', () => {
    const uncovered: string[] = [];
    uicenter.events.on('uncovered', uncovered, ({ name }) => uncovered.push(name));
    open('ProbeA');
    open('ProbeB');
    uicenter.showSystemTip({ tip: '提示' });
    // The message lies on the dialog layer, so B was the top page before and after it, and nothing
    // was uncovered.
    uicenter.hideSystemTip();
    expect(uncovered).toEqual([]);
    uicenter.createWaitBox('你好');
    // Only layers below the dialogs count when the top page is sought. B is therefore the top page
    // even beneath the wait box, and its closing uncovers A.
    uicenter.removeUI('ProbeB');
    expect(uncovered).toEqual(['ProbeA']);
    // The array doubles as the key of its listener, which would otherwise stay on the shared
    // manager after this test.
    uicenter.events.offAll(uncovered);
  });

  it('pools the instance, and ends its timers and answers with each showing', async () => {
    const seen: Probe[] = [];
    const late = vi.fn();
    const script: Script = (screen) => {
      seen.push(screen);
      screen.after(100, () => late());
      void screen.busy(Promise.resolve()).then(late);
    };
    open('ProbeA', script);
    // Showing an open screen runs `begin` again, which releases what the first showing had
    // started. The removal below does the same for the second.
    open('ProbeA', script);
    uicenter.removeUI('ProbeA');
    // Release unlocks synchronously, before the resolved promises have had a turn.
    expect(uiloading.locked).toBe(false);
    await vi.advanceTimersByTimeAsync(200);
    expect(late).not.toHaveBeenCalled();
    open('ProbeA', script);
    await vi.advanceTimersByTimeAsync(200);
    // One call comes from the timer and one from the answer, both of the third showing. The first
    // two showings add none, even this late.
    expect(late).toHaveBeenCalledTimes(2);
    expect(new Set(seen).size).toBe(1);
  });

  it('closes a screen that closes itself while loading, and two that close with their animation', () => {
    // The screen leaves the list while `begin` is still running, so the manager has to check that
    // it is still open before choosing music or orientation for it.
    open('ProbeA', (screen) => screen.close());
    expect(names()).toEqual([]);
    open('ProbeA');
    open('ProbeB');
    uicenter.getUI('ProbeA')?.closeAnimated();
    uicenter.getUI('ProbeB')?.closeAnimated();
    // An animated closing keeps the screen listed for 300 ms. Both are opened beforehand because
    // an opening with animation would at once remove any screen that is still closing.
    expect(names()).toHaveLength(2);
    vi.advanceTimersByTime(300);
    expect(names()).toEqual([]);
  });

  it('closes a group together and turns the stage back', () => {
    const turns: string[] = [];
    uicenter.events.on('orientation', turns, (mode) => turns.push(mode));
    open('ProbeA');
    uicenter.show('ProbeWide', UILayer.sceneTop, { group: uiCreateGroup.go });
    uicenter.show('UISystemMessage', UILayer.dialog, { group: uiCreateGroup.go, data: { tip: '提示' } });
    // The group takes in screens on different layers. A was opened without a group and stays, and
    // the stage returns to its vertical mode.
    uicenter.clearGroup(uiCreateGroup.go);
    expect(names()).toEqual(['ProbeA']);
    expect(turns).toEqual(['horizontal', 'vertical']);
  });

  it("keeps the system's question while the dialogs of an ended game close", () => {
    // The probe is put on the same layer as the message, so that the message can only survive by
    // the exception made for its name.
    uicenter.show('ProbeA', UILayer.dialog);
    uicenter.showSystemTip({ tip: '网络连接已断开' });
    uicenter.popStack(UILayer.dialog);
    expect(names()).toEqual(['UISystemMessage']);
  });

  it('leaves a running game open when its group is closed for another', () => {
    const group = uiCreateGroup.sudoku;
    // Replacing the getter on the prototype also reaches a pooled probe built by an earlier test.
    // `Hold.game` is firm enough for `clearGroup` to pass the screen by.
    const isRunning = vi.spyOn(Probe.prototype, 'hold', 'get').mockReturnValue(Hold.game);
    uicenter.show('ProbeA', UILayer.sceneTop, { group });
    uicenter.clearGroup(group);
    expect([names(), uicenter.hold]).toEqual([['ProbeA'], Hold.game]);
    isRunning.mockReturnValue(Hold.none);
    uicenter.clearGroup(group);
    expect([names(), uicenter.hold]).toEqual([[], Hold.none]);
  });

  it('lifts a forgotten lock ten seconds after the latest one', () => {
    uicenter.lock(true);
    vi.advanceTimersByTime(9000);
    // The second lock renews both delays: the spinner is off again at 9000 ms, and the lock lifts
    // at 19,000 ms instead of 10,000.
    uicenter.lock(true);
    expect(uiloading.spinning).toBe(false);
    vi.advanceTimersByTime(9900);
    expect([uiloading.locked, uiloading.spinning]).toEqual([true, true]);
    vi.advanceTimersByTime(100);
    expect(uiloading.locked).toBe(false);
  });

  it('holds the back key for an answer that the player has to hear of, but not once he has been let go', () => {
    // The promise never settles, so nothing but the passing of time can free the back key.
    open('ProbeA', (screen) => void screen.busy(uiloading.hearOut(new Promise(() => {}))));
    uicenter.popUIByStep();
    expect(names()).toEqual(['ProbeA']);
    vi.advanceTimersByTime(10_000);
    // An ordinary lock is on during the second press, which shows that such a lock does not hold
    // back the key.
    uicenter.lock(true);
    uicenter.popUIByStep();
    expect(names()).toEqual([]);
  });
});

describe('the standard dialogs', () => {
  it('ends a countdown half a second early, and keeps the box that its callback opens', () => {
    // Five seconds end at 4500 ms: the box is still there at 4400 and has run its callback 100 ms
    // later. That callback shows the same pooled screen anew, and the ending of the first showing
    // must not close it.
    uicenter.createWaitBox('等待', 5, { overCallBack: () => uicenter.createWaitBox('超时') });
    uicenter.popUIByStep();
    vi.advanceTimersByTime(4400);
    expect(uicenter.getUI('UICommonWaitBox')?.data).toMatchObject({ content: '等待' });
    vi.advanceTimersByTime(100);
    // The hide call ends countdowns only; the new box has no wait time, so it stays until its own
    // time is up.
    uicenter.hideWaitBox();
    expect(uicenter.getUI('UICommonWaitBox')?.data).toMatchObject({ content: '超时' });
    vi.advanceTimersByTime(1500);
    expect(names()).toEqual([]);
  });

  // The limit is 1000 ms: a condition met at 300 reports false, one that would hold only at 5000
  // reports true. Comparing the whole call list also proves that the callback runs just once.
  it.each([
    [300, false],
    [5000, true],
  ])('reports whether a condition met after %i ms came too late', (metAfter, timedOut) => {
    const over = vi.fn();
    const start = Date.now();
    uicenter.createCallBackWaitBox('计算中...', () => Date.now() - start >= metAfter, over, 1000);
    vi.advanceTimersByTime(6000);
    expect(over.mock.calls).toEqual([[timedOut]]);
    expect(names()).toEqual([]);
  });

  it('brings an unanswered tip back after those that came over it, unless it has been withdrawn', () => {
    const answers: string[] = [];
    const ask = (tip: string, next?: string) => {
      const backCall = () => {
        answers.push(tip);
        if (next) ask(next);
      };
      uicenter.showSystemTip({ tip, backCall });
    };
    const settled = { tip: '重试', backCall: () => answers.push('重试') };
    uicenter.showSystemTip(settled);
    for (const tip of ['奖金', '邀请', '断线', '断线']) ask(tip, tip === '邀请' ? '满员' : undefined);
    // The withdrawn tip lies under the others, so it is merely marked as over and gets dropped
    // when its turn comes.
    uicenter.withdrawSystemTip(settled);
    // Four presses answer everything: the repeated tip counts once, the next answer asks a new
    // question that goes first, and then the oldest remaining tip returns. The withdrawn one never
    // answers.
    for (let tips = 4; tips > 0; tips--) uicenter.popUIByStep();
    expect([answers, names()]).toEqual([['断线', '邀请', '满员', '奖金'], []]);
  });

  it('passes over a covered tip that is over, to the one beneath it', () => {
    const overCall = vi.fn();
    uicenter.showSystemTip({ tip: '奖金' });
    let isOver = false;
    uicenter.showSystemTip({ tip: '对局', isOver: () => isOver, overCall });
    uicenter.showSystemTip({ tip: '断线' });
    // The tip in the middle becomes over while covered. Closing the one above it runs its
    // `overCall` once and goes straight on to the first tip.
    isOver = true;
    uicenter.popUIByStep();
    expect(uicenter.getUI('UISystemMessage')?.data).toMatchObject({ tip: '奖金' });
    expect(overCall).toHaveBeenCalledOnce();
  });

  it('never lets the maintenance tip go', () => {
    // No option marks this tip as special; its text alone sets it apart.
    uicenter.showSystemTip({ tip: '游戏正在进行服务器维护' });
    uicenter.popUIByStep();
    expect(names()).toEqual(['UISystemMessage']);
  });
});

// A long, thin device is HIGH upright and WIDE on its side, while a squarish one is the reverse.
// The third row keeps the upright sides, so the flag decides and not the order of the sides.
it.each([
  [360, 640, false, EDeviceMode.NORMAL],
  [390, 844, false, EDeviceMode.HIGH],
  [390, 844, true, EDeviceMode.WIDE],
  [768, 1024, false, EDeviceMode.WIDE],
  [1024, 768, true, EDeviceMode.HIGH],
])('classifies a %i x %i device (landscape: %s)', (width, height, landscape, mode) => {
  expect(classifyDevice(width, height, landscape)).toBe(mode);
});

it('stays locked until the last answer that somebody waits for', async () => {
  const answers: (() => void)[] = [];
  // Each call has an owner and a promise of its own, and the promise is the key of its lock.
  const wait = () => uicenter.lockWhile(new Owner(), new Promise<void>((resolve) => answers.push(resolve)));
  const waits = [wait(), wait()];
  answers[0]?.();
  await waits[0];
  // This lifts only the lock that the manager holds under its own key, so the second answer keeps
  // the stage locked.
  uicenter.lock(false);
  expect(uiloading.locked).toBe(true);
  answers[1]?.();
  await waits[1];
  expect(uiloading.locked).toBe(false);
});
