/*
 * Puts an invitation to the player and turns his answer into one of the two callbacks in the data.
 * Agreeing runs okCall, while the refuse button, the back key and the end of the countdown all
 * meet in refuse(), which runs cancelCall.
 */
import { Countdown, wallTime } from '#core/time/timer.ts';
import type { Settlement, SystemTipOptions } from '#ui/dialogs/options.ts';
import { Question } from '#ui/kit/dialog.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';

const ANSWER_SECONDS = 30;

export type InviteTipData = Settlement & Pick<SystemTipOptions, 'tip' | 'okCall' | 'cancelCall'>;

/** An invitation to a desk. Silence refuses it. */
export class UISudoSeatInviteTip extends QuietScreen<InviteTipData> {
  private readonly countdown = new Countdown(this, wallTime);

  override onLoadCompleted(data: InviteTipData): void {
    this.closeIfSettled(data);
    // Nobody has to tap: after 30 seconds the callback refuses. The refuse button reads
    // secondsLeft from this same countdown.
    this.countdown.start(ANSWER_SECONDS, () => this.refuse());
  }

  override onBackPress(): void {
    this.refuse();
  }

  private refuse(): void {
    this.closeAfter(this.data.cancelCall);
  }

  render() {
    return (
      <Question
        title="对局邀请"
        refuse={{ text: `拒绝(${this.countdown.secondsLeft})`, onTap: () => this.refuse() }}
        agree={{ text: '同意', onTap: () => this.closeAfter(this.data.okCall) }}
      >
        {this.data.tip}
      </Question>
    );
  }
}
