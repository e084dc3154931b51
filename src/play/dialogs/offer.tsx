/*
 * Puts another player's offer to the user and passes back a yes or a no. The base class holds the
 * countdown and the layout, while the subclasses supply the words. Both buttons and the end of the
 * countdown lead to the same private `answer`, which closes the dialog along with the reply.
 */
import { Countdown, wallTime } from '#core/time/timer.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import type { OfferData } from '../online/dialogs.ts';
import { OFFER_WAIT_TIME } from '../online/offers.ts';
import css from './dialogs.module.css';

/**
 * Takes the countdown itself and not a number, so `secondsLeft` is read in this component's own
 * render.
 */
export function AutoRefusal({ of: countdown }: { of: Countdown }) {
  return (
    <p class={css.timeLeft}>
      <b data-name="clip_time_left">{countdown.secondsLeft}</b> 秒后自动拒绝
    </p>
  );
}

/** The other player's offer. It is always answered: the back key does nothing, and silence refuses. */
export abstract class UIOffer extends Screen<OfferData> {
  protected abstract readonly title: string;
  /** Follows his name. */
  protected abstract readonly question: string;
  private readonly countdown = new Countdown(this, wallTime);

  override onLoadCompleted(data: OfferData): void {
    this.closeIfSettled(data);
    // Silence takes the same path as the refuse button, with `false` as the answer.
    this.countdown.start(OFFER_WAIT_TIME, () => this.answer(false));
  }

  override onBackPress(): void {}

  private answer(agreed: boolean): void {
    this.closeAfter(() => this.data.answer(agreed));
  }

  render() {
    return (
      <Question
        title={this.title}
        refuse={{ text: '拒绝', onTap: () => this.answer(false) }}
        agree={{ text: '同意', onTap: () => this.answer(true) }}
      >
        <b class={css.asker} data-name="label_apply_name">
          {this.data.name}
        </b>
        <p data-name="label_warning">{this.question}</p>
        <AutoRefusal of={this.countdown} />
      </Question>
    );
  }
}

export class UIDrawOffer extends UIOffer {
  protected readonly title = '求和申请';
  protected readonly question = '向您发起求和申请，您是否同意？';
}

export class UIAgainApply extends UIOffer {
  protected readonly title = '再来一局';
  protected readonly question = '邀请您再来一局，您是否同意？';

  /**
   * Go's music plays whatever the offer's `gameKind` is, as the data is not consulted.
   */
  override bgmType(): BgmType {
    return BgmType.go;
  }
}
