/*
 * Shows messages that go away without an answer. In a TimedBox, `waitTime` chooses between a short
 * message and a masked countdown, and the end of the time or a hide event leads to `over`.
 * UICallBackWaitBox polls a condition instead and tells its callback whether time ran out. Both
 * let go of their timers before they close, so that the end comes once.
 */
import { stageBus, UI_EVENT } from '#core/events.ts';
import { Logger } from '#core/log/log.ts';
import { appTime, Countdown, wallTime } from '#core/time/timer.ts';
import { Spinner } from '../kit/status.tsx';
import { Hold, type ScreenMode } from '../layers.ts';
import { Screen } from '../screen.ts';
import { uicenter } from '../uicenter.ts';
import type { CallBackWaitData, HideEvent, TimedBoxData } from './options.ts';
import css from './wait-boxes.module.css';

/**
 * Both the polling interval and the shortest time limit that counts.
 */
const TICK_MS = 100;
const TOAST_SECONDS = 2;

function Box({ title, text, masked }: { title?: string; text: string; masked: boolean }) {
  return (
    <div class={masked ? css.masked : css.open}>
      <div class={css.box} role="status">
        {masked && <Spinner />}
        {title && <strong data-name="label_title">{title}</strong>}
        <p data-name="label_content">{text}</p>
      </div>
    </div>
  );
}

/** A short message, or a countdown that blocks touches. Elapsed time is rounded, so two seconds end after 1.5 s. */
abstract class TimedBox extends Screen<TimedBoxData> {
  /**
   * Each subclass names its own event, so hiding a wait box leaves a UINotify open.
   */
  protected abstract readonly hideEvent: HideEvent;
  /** What a countdown waits for is the server's, and runs on in the background. */
  private readonly countdown = new Countdown(this, wallTime);
  /**
   * A second countdown is needed because the clock is fixed when one is created.
   */
  private readonly toastLife = new Countdown(this, appTime);

  /** A countdown covers whatever he could be asked. */
  override get hold(): Hold {
    return this.data.waitTime ? Hold.search : Hold.none;
  }

  override onLoadCompleted({ waitTime, isAutoHide = true }: TimedBoxData): void {
    // Only a countdown listens for the hide event; a short message runs out by itself.
    if (waitTime) this.listen(stageBus, this.hideEvent, this.over);
    // Without auto-hide no time runs: a countdown box then waits for its event and shows no
    // number.
    if (!isAutoHide) return;
    const life = waitTime ? this.countdown : this.toastLife;
    life.start((waitTime || TOAST_SECONDS) - 0.5, () => this.over());
  }

  override onBackPress(): void {
    // A box of up to two seconds hands the back key on; a longer countdown swallows it.
    if (this.data.waitTime <= TOAST_SECONDS) uicenter.passBackKey(this);
  }

  private over(): void {
    // Comes first, so that the timer and the hide event cannot both run the callback.
    this.release();
    this.closeAfter(this.data.overCallBack);
  }

  protected renderBox(title?: string) {
    const { content, waitTime, isAutoHide = true } = this.data;
    // Rounding up suits the half second taken off at the start: a wait of 30 runs for 29.5 s,
    // begins at 30S and ends on 1S.
    const left = waitTime && isAutoHide ? Math.ceil(this.countdown.msLeft / 1000) : 0;
    const count = left > 0 ? ` ${left}S` : '';
    return <Box title={title} text={content + count} masked={waitTime > 0} />;
  }
}

export class UICommonWaitBox extends TimedBox {
  override readonly screenMode: ScreenMode = 'none';
  protected readonly hideEvent = UI_EVENT.HIDE_WAITBOX;

  override onLoadCompleted(data: TimedBoxData): void {
    Logger.debug(this, `showcommonWaitBox:${data.content}`);
    super.onLoadCompleted(data);
  }

  render() {
    return this.renderBox();
  }
}

export class UINotify extends TimedBox {
  protected readonly hideEvent = UI_EVENT.HIDE_NOTIFY;

  render() {
    // The default stands in only for a missing title.
    return this.renderBox(this.data.title ?? '申诉提交成功');
  }
}

export class UICallBackWaitBox extends Screen<CallBackWaitData> {
  override readonly screenMode: ScreenMode = 'none';

  override onLoadCompleted({ content, overCondition, timeOut }: CallBackWaitData): void {
    Logger.debug(this, `callbackwaitBox:${content}`);
    // Without a condition the hide event is ignored too. If the limit is also under 100 ms,
    // nothing in this class ends the box.
    if (overCondition) this.listen(stageBus, UI_EVENT.HIDE_CALL_BACK_WAITBOX, () => this.over(false));
    if (timeOut >= TICK_MS) this.after(timeOut, () => this.over(true));
    // A missing condition gives undefined here, so the poll never ends such a box.
    this.every(TICK_MS, () => overCondition?.() && this.over(false));
  }

  private over(timedOut: boolean): void {
    this.release();
    // Wrapped because `closeAfter` takes a callback without arguments, while this one has to learn
    // whether time ran out.
    this.closeAfter(() => this.data.overCallBack?.(timedOut));
  }

  render() {
    return <Box text={this.data.content} masked={this.data.overCondition !== undefined} />;
  }
}
