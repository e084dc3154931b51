/*
 * The two dialogs for ending a go game by counting: one asks the player to agree to a count, the
 * other shows the counted result for approval. The first only supplies its texts and music to the
 * shared offer. In the second, both buttons and the optional countdown lead to `answer`, which
 * closes the dialog and passes the decision on through the `answer` function in its data.
 */
import { Countdown, wallTime } from '#core/time/timer.ts';
import { AutoRefusal, UIOffer } from '#play/dialogs/offer.tsx';
import { OFFER_WAIT_TIME } from '#play/online/offers.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind } from '#protocol/kinds.ts';
import { HeadGameTag } from '#ui/art/head-tag.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { GoDataMgr } from '../labels.ts';
import type { CountData } from '../online/counting.ts';
import css from './game.module.css';

export class UICountingApply extends UIOffer {
  protected readonly title = '数子申请';
  protected readonly question = '申请数子结束对局，您是否同意？';

  override bgmType(): BgmType {
    return BgmType.go;
  }
}

/**
 * Shows both sides' figures and waits for a yes or no. The timed form also displays the countdown.
 */
export class UIConfirmCounting extends Screen<CountData> {
  private readonly countdown = new Countdown(this, wallTime);

  /**
   * Without `timed` no countdown starts and the dialog waits as long as the player likes. With it,
   * running out of time counts as a refusal.
   */
  override onLoadCompleted({ timed }: CountData): void {
    if (timed) this.countdown.start(OFFER_WAIT_TIME, () => this.answer(false));
  }

  override bgmType(): BgmType {
    return BgmType.go;
  }

  /**
   * Left empty on purpose, so the back key cannot close the dialog without an answer.
   */
  override onBackPress(): void {}

  /**
   * The seconds left are read when the callback runs and go along with the decision, whichever it
   * is.
   */
  private answer(agreed: boolean): void {
    this.closeAfter(() => this.data.answer(agreed, this.countdown.secondsLeft));
  }

  render() {
    const { msg, names, captureInfo, timed } = this.data;
    const sides = [
      { key: 'top', color: ServerColor.Black, name: names.black, figures: `${msg.b}目 提${captureInfo.white}子` },
      { key: 'bottom', color: ServerColor.White, name: names.white, figures: `${msg.w}目 提${captureInfo.black}子` },
    ];
    // When `getResultLeading` gives an empty text for `msg.r`, the line for an even match stands
    // in its place.
    return (
      <Scrim clear>
        <div class={css.count} role="dialog" aria-label="数子结果">
          <div>
            <h2>数子结果</h2>
            {sides.map(({ key, color, name, figures }) => (
              <p key={key} class={css.counted} data-name={`label_${key}`}>
                <HeadGameTag kind={GameKind.go} color={color} />
                <span>{name}</span>
                <b>{figures}</b>
              </p>
            ))}
          </div>
          <div>
            <p class={css.lead} data-name="label_result">
              {GoDataMgr.getResultLeading(msg.r) || '棋逢对手'}
            </p>
            {timed && <AutoRefusal of={this.countdown} />}
            <div class={css.answers}>
              <Button name="btn_refuse" variant="secondary" onTap={() => this.answer(false)}>
                不同意
              </Button>
              <Button name="btn_agree" onTap={() => this.answer(true)}>
                同意
              </Button>
            </div>
          </div>
        </div>
      </Scrim>
    );
  }
}
