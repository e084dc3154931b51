/*
 * Runs the prize wheel: it shows eight slots, asks the server for a draw and turns the light to
 * the slot that was drawn. The server decides the prize before the wheel moves, so the turning is
 * display only. Control goes from draw to spinTo, which starts a timer on turn, and turn ends by
 * showing the prize and reloading the player. The field turning is set just while a spin runs, and
 * it blocks both a further draw and sharing.
 */
import { CircleHelp, ScrollText, Share2 } from 'lucide-preact';
import { DNetCfg } from '#core/config/config.ts';
import { wallTime } from '#core/time/timer.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import {
  claimSpin,
  DRouletteCount,
  DRouletteLuckdraw,
  DRouletteRecord,
  showRoulette,
} from '#net/activities/lottery.ts';
import { settling } from '#net/http/failure.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { type LotterySlot, SpinWay, type WonPrize } from '#protocol/replies/events.ts';
import { RewardPicture } from '#ui/art/rewards.tsx';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { opens } from '#ui/opens.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './roulette.module.css';
import { SLOTS, Spin, timeInterval } from './spin.ts';

/** The slots' rows and columns, clockwise round the button. */
const PLACES = ['1 / 1', '1 / 2', '1 / 3', '2 / 3', '3 / 3', '3 / 2', '3 / 1', '2 / 1'];

export class UIRoulette extends Screen<readonly LotterySlot[]> {
  static readonly showScene = showRoulette;

  /**
   * The server's count as last known, lowered locally by each draw.
   */
  @observable private spinNum = 0;
  @observable private turning: { spin: Spin; began: number; prize: WonPrize } | undefined;
  /** None is lit before the first spin. */
  @observable private currentNum: number | undefined;

  /** A spin that has gone is that of the latest prize. */
  private readonly luckDraw = settling(DRouletteLuckdraw.reqLotteryLuckdraw, {
    readAgain: async () => {
      // A spin was used if the server now has fewer than the screen: with 2 shown and 1 counted,
      // the latest prize is the answer. With 2 counted, the draw did not take place.
      const count = await DRouletteCount.reqLotteryCount();
      const prizes = await DRouletteRecord.reqLotteryRecord(1, 1);
      if (!count.ok || !prizes.ok) return { ok: false };
      const [latest] = prizes.data.list ?? [];
      // spinNum is left alone here, since draw lowers it once it gets this answer. Setting it as
      // well would count the spin twice.
      if (latest && count.data < this.spinNum) return { ok: true, answer: latest };
      this.spinNum = count.data;
      return { ok: true };
    },
  });

  override onLoadCompleted(): void {
    // Zero keeps the start button disabled until the count arrives.
    this.spinNum = 0;
    void this.askCount();
    // A spin that is granted late shows the wheel again while it turns.
    if (this.turning) this.every(timeInterval, this.turn);
    else this.currentNum = undefined;
  }

  /** A spin that is cut short has been paid all the same. */
  override onDisable(): void {
    // The player is normally reloaded when the light comes to rest, which a closed wheel never
    // reaches. Without a player id there is nobody to reload.
    if (this.turning && DUser.playerId) reloadPlayer();
    this.turning = undefined;
  }

  private async askCount(): Promise<void> {
    const reply = await DRouletteCount.reqLotteryCount();
    // On failure the count stays as it was.
    if (reply.ok) this.spinNum = reply.data;
  }

  private async draw(): Promise<void> {
    // Kept to tell, after the wait, whether the screen has been opened anew with other slots.
    const { data } = this;
    const drawn = this.luckDraw();
    void this.busy(drawn);
    // Not owned: the wheel may be shown again before the answer comes.
    const reply = await drawn;
    // An answer that finds the wheel closed starts no spin.
    if (!reply.ok || !this.isOpen) return;
    this.spinNum--;
    // Reopening has reset spinNum and asked for it afresh, so the lowered number may be wrong,
    // such as 0 turned into -1. The server's count replaces it.
    if (data !== this.data) void this.askCount();
    this.spinTo(reply.data);
  }

  private spinTo(prize: WonPrize): void {
    // Each spin sets out from where the last one stopped, and the first from slot 0.
    const from = this.currentNum ?? 0;
    // Looks only at the slots on the wheel and takes the last of several with the same prizeNo. If
    // none matches, the index is -1 and the light returns to its starting slot.
    const slot = this.data.slice(0, SLOTS).findLastIndex(({ prizeNo }) => prizeNo === prize.prizeNo);
    this.turning = { spin: new Spin(from, slot < 0 ? from : slot), began: wallTime(), prize };
    this.currentNum = from;
    this.every(timeInterval, this.turn);
  }

  private turn(): void {
    // A tick that comes after onDisable has dropped the spin does nothing.
    if (!this.turning) return;
    const { spin, began, prize } = this.turning;
    // The end is seen one tick after the light has settled, so the final slot is drawn before the
    // popup covers it.
    if (spin.ended) {
      this.clearTimer(this.turn);
      this.turning = undefined;
      uicenter.show('RouletteGetItem', UILayer.sceneTop, { data: prize });
      reloadPlayer();
    }
    // Progress follows the clock rather than the number of ticks, so late or missed ticks do not
    // make the spin longer.
    spin.advanceTo(wallTime() - began);
    this.currentNum = spin.currentNum;
  }

  private share(): void {
    const [first] = this.data;
    // The activity's id is taken from a slot, so without slots there is nothing to claim a spin
    // for.
    if (!first) return;
    const data = {
      url: DNetCfg.getRouletteShareUrl(DUser.playerId),
      title: '【枰澜平台】枰澜智力运动线上考级',
      desc: '围棋、象棋、国际象棋、国际跳棋、五子棋线上等级证书等你来领取！',
      shareBtnCallFun: async () => {
        uicenter.removeUI('ShareBottom');
        // The count is asked for again only when the claim has given a result. It is not raised
        // locally.
        if (await this.own(claimSpin(first.activityId, SpinWay.share))) await this.askCount();
      },
    };
    uicenter.show('ShareBottom', UILayer.guideMask, { data });
  }

  render() {
    const rules = <IconButton name="btn_rule" icon={CircleHelp} label="活动规则" onTap={opens('RouletteRule')} />;
    return (
      <Page tone="teal" title="抽奖" backName="btn_close" actions={rules} bodyClass={css.body}>
        <h2 class={css.title}>幸运大转盘</h2>
        <div class={css.wheel}>
          {PLACES.map((gridArea, slot) => (
            <div
              key={gridArea}
              class={cx(css.slot, slot === this.currentNum && css.lit)}
              style={{ gridArea }}
              data-name={`box_item${slot}`}
              aria-current={slot === this.currentNum}
            >
              <RewardPicture class={css.picture} skin={this.data[slot]?.picture ?? ''} />
              <Text clip>{this.data[slot]?.prizeName}</Text>
            </div>
          ))}
          <Tap
            name="btn_start"
            class={css.start}
            disabled={this.turning !== undefined || this.spinNum < 1}
            onTap={() => this.draw()}
          >
            抽奖
          </Tap>
        </div>
        <Text name="label_count" size="l" center>
          您的抽奖次数为：{this.spinNum}次
        </Text>
        <Line gap={24}>
          <Button name="btn_history" variant="light" icon={ScrollText} onTap={opens('RouletteHistory')}>
            中奖记录
          </Button>
          <Button
            name="btn_share"
            variant="gold"
            icon={Share2}
            disabled={this.turning !== undefined}
            onTap={() => this.share()}
          >
            分享得次数
          </Button>
        </Line>
      </Page>
    );
  }
}
