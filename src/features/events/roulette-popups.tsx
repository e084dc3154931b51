/*
 * Holds the small popups around the prize wheel: a won prize, a granted spin and the rules. What a
 * winner has to do is worked out in one place, collectingOf, for both the popup and the history
 * list. The popup for a granted spin leads to the wheel by button or by countdown, whichever comes
 * first.
 */
import { Ticket } from 'lucide-preact';
import { FNative } from '#core/native/native.ts';
import { appTime, Countdown } from '#core/time/timer.ts';
import { claimSpin, showRoulette } from '#net/activities/lottery.ts';
import { LotteryPrizeType, type WonPrize } from '#protocol/replies/events.ts';
import { Button } from '#ui/kit/button.tsx';
import { Question } from '#ui/kit/dialog.tsx';
import { Line } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { Prize, PrizePicture } from '#ui/popups/rewards.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './roulette.module.css';

/**
 * Counted in seconds, while the countdown's own step below is given as 1000 ms.
 */
const COUNTDOWN_SECONDS = 3;

const RULES = [
  '活动时间：2022年7月17日 00:00:00 至 2022年9月2日 24:00:00',
  '获得方式：',
  '1.玩家在报名棋王赛后获得一次抽奖次数',
  '2.玩家分享链接 ',
  '',
  '抽奖规则：',
  '1.玩家在报名棋王赛后可获得一次抽奖机会',
  '2.玩家分享链接可获得一次（仅一次）',
  '3.获得抽奖次数即可参与抽奖，虚拟奖品将会即时发放到枰澜账号，',
  '实物奖品将在活动结束后统一发放。如登记信息错误或是不登记，视为放弃奖励。',
].join('\n');

interface Action {
  label: string;
  run: () => unknown;
}

/** What the winner still has to do for a prize, if anything. */
export function collectingOf(prize: WonPrize): Action | undefined {
  // A link wins over the type: a prize with a url opens it even if it is of the delivered kind.
  // Without a url, only delivered prizes need an address, and the rest give undefined.
  const { url, type } = prize;
  if (url) return { label: '立即领取', run: () => FNative.openWeb(url) };
  if (type !== LotteryPrizeType.delivered) return undefined;
  // The whole prize is handed over, as the form needs its ids and any details saved before.
  return { label: '填写信息', run: () => uicenter.show('RouletteInfo', UILayer.sceneTop, { data: prize }) };
}

function Buttons({ action, onClose }: { action?: Action; onClose: () => void }) {
  // Closes first and runs the action second, so that what the action opens does not appear beneath
  // or get closed along with this popup.
  const act = () => {
    onClose();
    action?.run();
  };
  return (
    <Line gap={32}>
      {action && (
        <Button name="btn_action" class={css.answer} onTap={act}>
          {action.label}
        </Button>
      )}
      <Button name="btn_close" class={css.answer} variant="light" onTap={onClose}>
        关闭
      </Button>
    </Line>
  );
}

export class UIRouletteGetItem extends Screen<WonPrize> {
  /**
   * Without an action only the close button is drawn.
   */
  render() {
    const { type, smallPicture, prizeName } = this.data;
    return (
      <Prize
        label={type === LotteryPrizeType.voucher ? '好礼相赠' : '恭喜中奖'}
        prize={<PrizePicture skin={smallPicture} />}
      >
        <p data-name="label_name">{prizeName}</p>
        <Buttons action={collectingOf(this.data)} onClose={() => this.close()} />
      </Prize>
    );
  }
}

/** Announces a spin, and leads on to the wheel by itself. */
export class UIRouletteGetCount extends Screen {
  /**
   * Lets the screen be opened by claiming a spin, in the way UIRoulette names showRoulette.
   */
  static readonly showScene = claimSpin;

  private readonly countdown = new Countdown(this, appTime, 1000);

  override onLoadCompleted(): void {
    // Running out does the same as the button: close, then show the wheel. The result is not
    // awaited, hence the void.
    this.countdown.start(COUNTDOWN_SECONDS, () => {
      this.close();
      void showRoulette();
    });
  }

  render() {
    return (
      <Prize label="恭喜获得" prize={<Ticket class={css.ticket} size={240} strokeWidth={1} aria-hidden />}>
        <p data-name="label_name">抽奖X1</p>
        <Buttons
          action={{ label: `去抽奖(${this.countdown.secondsLeft}s)`, run: showRoulette }}
          onClose={() => this.close()}
        />
      </Prize>
    );
  }
}

export class UIRouletteRule extends Screen {
  render() {
    return (
      <Question wide title="活动规则" agree={{ name: 'btn_ok', onTap: () => this.close() }}>
        <p class={css.rules}>{RULES}</p>
      </Question>
    );
  }
}
