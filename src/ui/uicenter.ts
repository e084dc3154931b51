import { stageBus, UI_EVENT } from '#core/events.ts';
import type { Owner } from '#engine/owner.ts';
import { uiloading } from './busy-lock.ts';
import type { HideEvent, SelectorOptions, SystemTipOptions } from './dialogs/options.ts';
import { EHallBtnType, HallResLoad } from './hall-table.ts';
import { UILayer } from './layers.ts';
import type { ScreenName, Screens } from './registry.ts';
import type { Screen } from './screen.ts';
import { ScreenStack } from './screen-stack.ts';

const SPINNER_DELAY_MS = 1000;

interface WaitOptions {
  /** Runs when the box ends by itself or by its hide call. */
  overCallBack?: () => unknown;
  tween?: boolean;
  /** False keeps the box, without a count, until something closes it. */
  isAutoHide?: boolean;
}

/** The one screen manager, with the busy lock and a shortcut to each standard dialog. */
class UICenter extends ScreenStack {
  private preloader?: Screen<unknown>;
  private preloadFailed?: () => unknown;

  /** For a lock whose end is another message. It leaves the others alone. */
  lock(on: boolean): void {
    if (on) uiloading.lock(this, SPINNER_DELAY_MS);
    else uiloading.unlock(this);
  }

  /** Awaits an answer with the stage locked, whoever has asked. */
  lockUntil<T>(answer: Promise<T>): Promise<T> {
    uiloading.lock(answer, SPINNER_DELAY_MS);
    return answer.finally(() => uiloading.unlock(answer));
  }

  /** Awaits an answer for an owner with the stage locked; the lock ends with the answer or with the owner. */
  lockWhile<T>(owner: Owner, answer: Promise<T>): Promise<T> {
    const withdraw = owner.onRelease(() => uiloading.unlock(answer));
    return owner.own(this.lockUntil(answer).finally(withdraw));
  }

  /** A toast; with `waitTime` in seconds, a countdown that blocks touches. */
  createWaitBox(content: string, waitTime = 0, { tween, ...options }: WaitOptions = {}): void {
    this.hideWaitBox(false);
    this.show('UICommonWaitBox', UILayer.notice, { data: { content, waitTime, ...options }, tween });
  }

  /** Ends a countdown, running its callback, and leaves a toast alone. With false, closes either one silently. */
  hideWaitBox(byEvent = true): void {
    this.hideBox('UICommonWaitBox', byEvent, UI_EVENT.HIDE_WAITBOX);
  }

  createNotify(
    title: string | undefined,
    content: string,
    waitTime = 0,
    { tween, ...options }: WaitOptions = {},
  ): void {
    this.hideNotify(false);
    this.show('UINotify', UILayer.notice, { data: { title, content, waitTime, ...options }, tween });
  }

  hideNotify(byEvent = true): void {
    this.hideBox('UINotify', byEvent, UI_EVENT.HIDE_NOTIFY);
  }

  /** Waits until the condition holds or `timeOut` milliseconds have passed. */
  createCallBackWaitBox(
    content: string,
    overCondition?: () => boolean,
    overCallBack?: (timedOut: boolean) => unknown,
    timeOut = -1,
  ): void {
    this.hideCallBackWaitBox(false);
    this.show('UICallBackWaitBox', UILayer.notice, { data: { content, overCondition, overCallBack, timeOut } });
  }

  hideCallBackWaitBox(byEvent = true): void {
    this.hideBox('UICallBackWaitBox', byEvent, UI_EVENT.HIDE_CALL_BACK_WAITBOX);
  }

  closeIfOpen(...names: ScreenName[]): void {
    for (const name of names) if (this.checkShowUI(name)) this.removeUI(name);
  }

  createSelectorBox(content: string, leftCallBack?: () => unknown, rightCallBack?: () => unknown): void {
    this.createSelectorBox2({ content, leftCallBack, rightCallBack });
  }

  createSelectorBox2(options: SelectorOptions, layer = UILayer.notice): void {
    this.closeIfOpen('UICommonSelectorBox');
    this.show('UICommonSelectorBox', layer, { data: options });
  }

  /** A question about a state that may change by itself: it closes with its owner. */
  askWithin(owner: Owner, options: SelectorOptions): void {
    this.createSelectorBox2(options);
    owner.onRelease(() => {
      if (this.getUI('UICommonSelectorBox')?.data === options) this.removeUI('UICommonSelectorBox');
    });
  }

  showSystemTip(options: SystemTipOptions): void {
    this.show('UISystemMessage', UILayer.dialog, { data: options });
  }

  /** Closes a tip that has been overtaken. If another covers it, it does not come back. */
  withdrawSystemTip(options: SystemTipOptions): void {
    options.isOver = () => true;
    if (this.getUI('UISystemMessage')?.data === options) this.hideSystemTip();
  }

  hideSystemTip(): void {
    this.getUI('UISystemMessage')?.close();
  }

  /**
   * Covers the app while a hall's board styles and art are fetched. It is on no stack, so no bulk close ends it. It has
   * failed, too, if another takes its place.
   */
  showPreLoadUI(button: EHallBtnType, done: () => unknown, failed?: () => unknown, portrait = true): void {
    if (this.preloader?.isOpen) this.preloadFailed?.();
    this.preloadFailed = failed;
    this.preloader?.close();
    this.preloader = this.createNew('preloadUI', UILayer.max, {
      data: { button, done, failed, portrait },
      tween: false,
    });
    this.setScreenMode(portrait ? 'vertical' : 'horizontal');
  }

  /** Whether it has succeeded. */
  preload(button: EHallBtnType): Promise<boolean> {
    return new Promise((resolve) => {
      this.showPreLoadUI(
        button,
        () => resolve(true),
        () => resolve(false),
      );
    });
  }

  get isPreloading(): boolean {
    return this.open.some(({ name }) => name === 'preloadUI');
  }

  /** Preloads a hall and opens it. Only the course hall takes `data`. */
  enterHall(button: EHallBtnType, data?: Screens['EducationHall']): void {
    const name = HallResLoad.getResSceneName(button);
    if (!name) return;
    const open = () =>
      name === 'EducationHall' ? this.show(name, UILayer.sceneTop, { data }) : this.show(name, UILayer.sceneTop);
    this.showPreLoadUI(button, open, undefined, button !== EHallBtnType.TEACHING);
  }

  /** Puts a bare go board over everything, as a check of the drawing. */
  test(): void {
    this.show('UITestBoard', UILayer.max);
  }

  private hideBox(name: ScreenName, byEvent: boolean, event: HideEvent): void {
    if (!this.checkShowUI(name)) return;
    if (byEvent) stageBus.event(event);
    else this.removeUI(name);
  }
}

export const uicenter = new UICenter();
