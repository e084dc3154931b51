/*
 * Shows one advertisement until it is skipped, followed or timed out. The countdown drives both
 * the closing and the number on the skip button.
 */
import { FNative } from '#core/native/native.ts';
import { appTime, Countdown } from '#core/time/timer.ts';
import type { Advertisement } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { Screen } from '#ui/screen.ts';
import css from './splash.module.css';

const COUNTDOWN_SECONDS = 3;

export class UIOpenAdvertising extends Screen<Advertisement> {
  private readonly countdown = new Countdown(this, appTime, 1000);

  override onLoadCompleted({ cover }: Advertisement): void {
    // Closes one second after the countdown from 3 has run out. Without a cover no countdown
    // starts, and the screen waits for the skip button.
    if (cover) this.countdown.start(COUNTDOWN_SECONDS, () => this.after(1000, this.close));
  }

  private follow(): void {
    // Without a link a tap on the picture does nothing, not even close it.
    if (!this.data.link) return;
    // Not awaited: counting the click must not hold up the page.
    void LHttpAPI.openClick();
    FNative.openWeb(this.data.link);
    this.close();
  }

  render() {
    const remaining = this.data.cover ? this.countdown.secondsLeft : 0;
    return (
      <div class={css.advert}>
        <button type="button" data-name="img_advertising" class={css.cover} onClick={() => this.follow()}>
          {this.data.cover && <img src={this.data.cover} alt={this.data.title ?? '广告'} />}
        </button>
        <button type="button" data-name="box_btn" class={css.skip} onClick={() => this.close()}>
          <span data-name="label_font">{remaining > 0 ? `跳过：${remaining}` : '跳过'}</span>
        </button>
      </div>
    );
  }
}
