/*
 * Draws the champion's place in a daily hall and the dialog that hands out the champion's prize.
 * The card and its vacant counterpart keep no state: the hall passes in what it has loaded and
 * hears of taps through the callbacks. The dialog is a screen of its own, opened with the award
 * and the game it was won in. Its one button claims the award and then closes the dialog.
 */
import { Crown, Eye, Gift } from 'lucide-preact';
import type { Ref } from 'preact';
import { formatSeconds } from '#core/time/time.ts';
import type { ChampionAward, DailyChampion, DailyKind } from '#protocol/replies/daily.ts';
import { Button } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Avatar, Picture } from '#ui/kit/picture.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import css from './daily.module.css';
import { DDailyReceiveAward } from './requests.ts';

interface ChampionCardProps {
  champion: DailyChampion;
  frame: string | undefined;
  /**
   * Counted by the hall from the champion's answer, and 0 when there is no answer to count.
   */
  steps: number;
  /**
   * Points at the element around the avatar, from which the hall works out where a flying gift
   * lands.
   */
  headRef: Ref<HTMLDivElement>;
  onLook: () => unknown;
  onGift: () => unknown;
}

export function ChampionCard({ champion, frame, steps, headRef, onLook, onGift }: ChampionCardProps) {
  return (
    <section class={css.champion} data-name="view_winer">
      <h2 data-name="img_winer_title">
        <Crown size={40} aria-hidden />
        今日冠军
      </h2>
      <Line gap={28}>
        <div ref={headRef}>
          <Avatar
            name="view_bottom_header"
            src={champion.avatar}
            nickName={champion.nickName}
            frame={frame}
            size={116}
          />
        </div>
        <Column grow gap={4} class={css.who}>
          <Text name="label_name" size="xl" bold clip>
            {champion.nickName}
          </Text>
          <Text clip>
            步数 <b data-name="label_step">{steps}</b> · 用时{' '}
            <b data-name="label_time">{formatSeconds(champion.timeSpent)}</b>
          </Text>
        </Column>
      </Line>
      <div class={css.pair}>
        <Button name="img_look" variant="teal" small icon={Eye} onTap={onLook}>
          冠军解法
        </Button>
        <Button name="img_good" variant="secondary" small icon={Gift} onTap={onGift}>
          送礼点赞
        </Button>
      </div>
    </section>
  );
}

export function NoChampion() {
  return (
    <div class={css.vacant}>
      <Empty name="label_empty">今日冠军虚位以待</Empty>
    </div>
  );
}

export interface WinnerData extends ChampionAward {
  /**
   * Added by the hall to the award it received. `claim` sends it back to say which game's award is
   * taken.
   */
  type: DailyKind;
}

export class UIDailyWinner extends Screen<WinnerData | undefined> {
  /**
   * Without data nothing is requested. The reply is not looked at, so the dialog closes after a
   * failure as well, and the hall asks about a waiting award again at its next refresh.
   */
  private async claim(): Promise<void> {
    if (this.data) await this.busy(DDailyReceiveAward.reqDailyReceiveAward(this.data.type));
    this.close();
  }

  render() {
    // May be undefined, in which case both texts stay blank. With a `num` of 1000 the prize line
    // reads 奖励X1000.
    const award = this.data;
    const claim = (
      <Button name="img_receive" onTap={() => this.oneAtATime(() => this.claim())}>
        领取
      </Button>
    );
    return (
      <Dialog title="冠军奖励" actions={claim}>
        <div class={css.award}>
          <p data-name="label_title">{award && `恭喜你在【${award.content}】获得冠军`}</p>
          <Picture name="img_award" class={css.prize} src={award?.pic} fit="contain" fallback={<Crown size={140} />} />
          <Text name="label_prize" size="xl" tone="cinnabar" bold clip>
            {award && `奖励X${award.num}`}
          </Text>
        </div>
      </Dialog>
    );
  }
}
