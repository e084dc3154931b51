/*
 * Shows a red packet that is either a plain notice, open from the start with the value it was
 * given, or a closed packet whose coin claims a bonus. A claim stores the amount, reloads the
 * player and turns the packet over to its open face. Taking the packet closes the screen and hands
 * on the callBack from the data, and a failed claim ends the same way once its tip is dismissed.
 */
import { observable } from '#engine/observable.ts';
import { DNewYearActive } from '#net/activities/new-year.ts';
import { isMissing } from '#net/http/failure.ts';
import { reloadPlayer } from '#net/pay/balance.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from './new-year.module.css';

/** For a packet that is only the notice of a reward. */
export interface RedPacketData {
  /**
   * True skips the coin and the claim and shows value at once.
   */
  isOpen?: boolean;
  tip?: string;
  value?: string;
  unit?: string;
  valueSize?: number;
  /**
   * Handed to closeAfter by take, so it is also used after a failed claim.
   */
  callBack?: () => unknown;
}

const TURN_MS = 300;
const VALUE_SIZE = 130;

export class UINewYearRedPacketDlg extends Screen<RedPacketData | undefined> {
  @observable private opened = false;
  @observable private value = '';
  @observable private angle = 0;
  /**
   * Blocks a second claim from the same showing. A failure leaves it set, because the tip that
   * follows leads only to take, which closes the dialog.
   */
  private claimed = false;

  /**
   * The screen may be shown without data; the defaults then give a closed packet with no value.
   */
  override onLoadCompleted({ isOpen = false, value = '' }: RedPacketData = {}): void {
    this.opened = isOpen;
    this.value = value;
    this.angle = 0;
    this.claimed = false;
  }

  private async open(): Promise<void> {
    if (this.claimed) return;
    // Set before the request is awaited, so a second tap in the meantime stops at the check above.
    this.claimed = true;
    const reply = await this.busy(uiloading.hearOut(DNewYearActive.reqBonus()));
    if (!reply.ok) {
      if (isMissing(reply)) reloadPlayer();
      // Both ways out of the tip use this, so the dialog behind it closes whichever one the player
      // takes.
      const take = () => this.take();
      const tip = reply.msg || '请求失败';
      return uicenter.showSystemTip({ tip, okTxt: '确定', onlyConfirm: true, okCall: take, backCall: take });
    }
    // The amount must be in place before the turn starts, as the open face appears halfway through
    // it.
    this.value = String(reply.data.bonus);
    reloadPlayer();
    this.tween({ to: 180, duration: TURN_MS, onUpdate: (angle) => this.turnTo(angle) });
  }

  /** The faces change while the packet stands edge-on. */
  private turnTo(angle: number): void {
    // From 90 on, 180 is taken off, so the open face starts at -90, also edge-on, and ends upright
    // at 0 and not mirrored. At 60 the closed face stands at 60; at 120 the open one stands at
    // -60.
    this.opened = angle >= 90;
    this.angle = this.opened ? angle - 180 : angle;
  }

  private take(): void {
    this.closeAfter(this.data?.callBack);
  }

  render() {
    const { tip, unit, valueSize = VALUE_SIZE } = this.data ?? {};
    return (
      <Scrim>
        <div
          class={css.packet}
          style={{ transform: `perspective(1600px) rotateY(${this.angle}deg)` }}
          role="dialog"
          aria-label="新春红包"
          data-open={this.opened}
        >
          <div class={css.flap}>
            <h2 class={css.greeting}>{this.opened ? '恭喜发财' : '新春红包'}</h2>
            <p data-name="label_tip">{tip}</p>
          </div>
          {this.opened ? (
            <>
              <p class={css.value} data-name="box_value">
                <b style={{ fontSize: `${valueSize}px` }}>{this.value}</b>
                {unit}
              </p>
              <Button name="btn_own" class={css.take} variant="gold" onTap={() => this.take()}>
                开心收下
              </Button>
            </>
          ) : (
            <>
              <Tap name="btn_open" class={css.coin} label="打开红包" onTap={() => this.open()}>
                开
              </Tap>
              <p class={css.wish}>棋开得胜 万事如意</p>
            </>
          )}
        </div>
      </Scrim>
    );
  }
}
