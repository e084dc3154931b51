/*
 * Shows how a capture level ended and how many lives remain. Going on closes this screen and sends
 * the end to the game screen beneath, which picks the level, while going back closes both.
 */
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { formatSeconds } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { CAPTURE_PASSED, type DCEatEnd } from '#protocol/go-capture.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { PuzzleResult } from '../result.tsx';
import { LifeCount } from './life.tsx';
import { UIEatPassHall } from './pages.tsx';

export class UIEatOver extends Screen<DCEatEnd> {
  /** Worked out once, since the server's count is about to come with the loss taken off. */
  @observable private lives = 0;

  /**
   * A failure with 3 lives shows 2, and one with 0 stays at 0. The request for the server's count
   * follows afterwards.
   */
  override onLoadCompleted({ result }: DCEatEnd): void {
    const isWin = result === CAPTURE_PASSED;
    this.lives = isWin ? DUser.eatHp : Math.max(0, DUser.eatHp - 1);
    if (!isWin) void UIEatPassHall.reqHpData();
  }

  override onBackPress(): void {
    uicenter.removeUI('EatGame');
    this.close();
  }

  private onNextClick(): void {
    // The game screen is still open below and hears the event.
    this.close();
    stageBus.event(EXAM_EVENT.EXAM_OVER_NEXT, this.data);
  }

  render() {
    const { result, captureNum, passTime, score, lastSmallCode } = this.data;
    // A win without a `lastSmallCode` has no level to go on to, so the next button gets no
    // handler. After a failure it is there for another try.
    const isWin = result === CAPTURE_PASSED;
    return (
      <PuzzleResult
        isWin={isWin}
        lines={{
          label_num: isWin && `吃子数: ${captureNum}`,
          label_time: isWin && `时间: ${formatSeconds(Math.floor(passTime / 1000))}`,
          label_score: isWin && `积分: ${score}`,
        }}
        onNext={!isWin || lastSmallCode ? () => this.onNextClick() : undefined}
        onBack={() => this.onBackPress()}
      >
        <LifeCount count={this.lives} />
      </PuzzleResult>
    );
  }
}
