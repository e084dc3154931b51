/*
 * Shows seven days of prizes and lets the player collect today's by its tile or by the button
 * below. The data the screen opens with seeds signNumber and signed, which alone decide the lit
 * tile and the ticks, while prizes are read from that data itself. Both taps lead to sign, which
 * limits their rate, sends the claim and then moves the two fields on from the reply. To recover a
 * lost answer, readAgain compares the server's state with the fields as they stood before the
 * claim.
 */
import { Check } from 'lucide-preact';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { getNumFromCnnum } from '#core/text/numerals.ts';
import { wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { DDailSignInfo } from '#net/activities/sign-in.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { settling } from '#net/http/failure.ts';
import type { DailyPrize, DailySignState } from '#protocol/replies/events.ts';
import { Animation } from '#ui/anim/animation.tsx';
import { SkeAnimPath } from '#ui/anim/skeletons.tsx';
import { RewardPicture } from '#ui/art/rewards.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import { celebrate } from './claim-reward.tsx';
import css from './daily-sign.module.css';

const DAYS = [1, 2, 3, 4, 5, 6, 7];
const TAP_GAP_MS = 1000;

export class UIDailySign extends Screen<DailySignState> {
  @observable private signNumber = 0;
  @observable private signed = false;
  /**
   * Left unobserved because nothing drawn depends on it.
   */
  private lastTap = 0;
  private readonly claim = settling(DDailSignInfo.reqSign, { readAgain: () => this.readAgain() });

  override onLoadCompleted({ state, signNumber }: DailySignState): void {
    this.signNumber = signNumber;
    this.signed = state !== 0;
    // Loading counts as a tap: after loading at 5000, a tap at 5600 is ignored and one at 6000
    // goes through.
    this.lastTap = wallTime();
  }

  /** The day that has been signed meanwhile is the lost answer. */
  private async readAgain(): Promise<{ ok: boolean } | { ok: true; answer: DailyPrize }> {
    const reply = await DDailSignInfo.req();
    if (!reply.ok) return { ok: false };
    const { state, signNumber, luckDrawDTOS } = reply.data;
    // Only a step from unsigned to signed points to this claim. If the screen already stood as
    // signed, the prize found would belong to an earlier one.
    const answer = this.signed || state === 0 ? undefined : luckDrawDTOS.find(({ day }) => day === signNumber);
    return answer ? { ok: true, answer } : { ok: true };
  }

  /** Whether today is signed already is for the server to say. */
  private async sign(): Promise<void> {
    if (wallTime() - this.lastTap < TAP_GAP_MS) return;
    this.lastTap = wallTime();
    const reply = await this.busy(this.claim());
    if (!reply.ok) return;
    const { day, pictureUrl, name } = reply.data;
    calculate.sendEvent('home_check_button');
    celebrate({ rewardImg: pictureUrl, rewardName: name, blackCall: () => this.close() });
    // With signNumber 3 and a reply for day 4, tiles 1 to 4 get ticks, and signed keeps tile 5
    // from lighting up.
    this.signNumber = day;
    this.signed = true;
    stageBus.event(UI_EVENT.HALL_SIGN);
  }

  private renderDay(day: number) {
    const prize = this.data.luckDrawDTOS.find((one) => one.day === day);
    // signNumber counts the days done, so 3 lights tile 4 while today is unsigned. Without the
    // check on signed, tomorrow's tile could be tapped.
    const today = !this.signed && day === this.signNumber + 1;
    return (
      <Tap
        key={day}
        name={`box_day${day}`}
        class={css.day}
        selected={today}
        disabled={!today}
        onTap={() => this.sign()}
      >
        <b>第{getNumFromCnnum(day)}天</b>
        <RewardPicture class={css.prize} skin={prize?.pictureUrl ?? ''} />
        <Text clip>{prize?.name}</Text>
        {today && (
          <span class={css.stars}>
            <Animation of={day === DAYS.length ? SkeAnimPath.hall_sign_item_7 : SkeAnimPath.hall_sign_item} loop />
          </span>
        )}
        {day <= this.signNumber && <Check class={css.tick} size={44} strokeWidth={3} aria-label="已签到" />}
      </Tap>
    );
  }

  render() {
    const button = (
      <Button name="btn_sign" variant={this.signed ? 'secondary' : 'primary'} onTap={() => this.sign()}>
        {this.signed ? '已签到' : '签到'}
      </Button>
    );
    return (
      <Dialog wide title={<span class={css.title}>每日签到</span>} onClose={() => this.close()} actions={button}>
        <div class={css.days}>{DAYS.map((day) => this.renderDay(day))}</div>
      </Dialog>
    );
  }
}
