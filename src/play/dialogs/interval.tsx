/*
 * Shows how the first game of a match ended, with the seconds left until the second. Title, result
 * and description come from the screen's data, and only the countdown changes by itself. No
 * callback is given to `start`, so running out of time triggers nothing here.
 */
import { Countdown, wallTime } from '#core/time/timer.ts';
import { Button } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import type { IntervalData } from '../online/dialogs.ts';
import css from './result.module.css';
import { ResultAnimation } from './result.tsx';

/** Between the two games of a match. It stays at 0: the arrival of game 2 closes it. */
export class UIGameInterval extends Screen<IntervalData> {
  private readonly countdown = new Countdown(this, wallTime);

  override onLoadCompleted({ cdt }: IntervalData): void {
    this.countdown.start(cdt);
  }

  /**
   * `isInVain()` is asked again in each render, so the close button appears once a render finds it
   * true. Until then the dialog offers no button.
   */
  render() {
    const { title, result, showDesc } = this.data;
    const { secondsLeft } = this.countdown;
    return (
      <Scrim class={css.scrim}>
        <div class={css.plaque} data-name="box_result">
          <ResultAnimation result={result} />
        </div>
        <div class={css.card} role="dialog" aria-label="局间休息" data-name="box_over">
          <p class={css.score} data-name="label_tittle">
            {title}
          </p>
          <p class={css.message}>第一局 {showDesc}</p>
          <b class={css.countdown} data-name="clip_time">
            {secondsLeft}s
          </b>
          <p data-name="label_result">距第二局开始还有{secondsLeft}秒</p>
          {this.data.isInVain() && (
            <Button name="btn_close" onTap={() => this.close()}>
              关闭
            </Button>
          )}
        </div>
      </Scrim>
    );
  }
}
