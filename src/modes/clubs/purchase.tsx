/*
 * The dialog in which gold buys a club more tables for a number of days. The two choices and the
 * daily fee give the price, and paying sends a socket request and waits for the answer that bears
 * its id. A refusal is shown and leaves the dialog open, while a success reloads the player and
 * closes it. If no answer comes, the gold balance is used to find out whether the payment went
 * through.
 */
import { Coins } from 'lucide-preact';
import { CLUB_EVENT, Dispatcher } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { readBalance, reloadPlayer } from '#net/pay/balance.ts';
import { answerTo } from '#net/socket/said.ts';
import { CSocket } from '#net/socket/socket.ts';
import { GameRespCode } from '#protocol/codes.ts';
import { GameOp } from '#protocol/operations.ts';
import { TABLE_OFFERS } from '#protocol/replies/clubs.ts';
import { uiloading } from '#ui/busy-lock.ts';
import { Button } from '#ui/kit/button.tsx';
import { RadioGroup } from '#ui/kit/choice.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { uicenter } from '#ui/uicenter.ts';
import type { ClubContext } from './api.ts';
import { TableArt } from './art.tsx';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { tellRefusal } from './messages.ts';

export interface TablePurchase extends ClubContext {
  /** Gold for one table for one day. */
  fee: number;
}

/**
 * Each day count in TABLE_OFFERS.days needs an entry here, or its choice has no label.
 */
const DAY_LABELS = { 7: '七天', 30: '三十天' };
const COUNTS = TABLE_OFFERS.counts.map((value) => ({ value, label: `${value}张`, name: `btn_count${value}` }));
const DAYS = TABLE_OFFERS.days.map((value) => ({ value, label: DAY_LABELS[value], name: `btn_days${value}` }));

export class UIClubGift extends ClubScreen<TablePurchase> {
  @observable private count = 0;
  @observable private days = 0;

  override onLoadCompleted(): void {
    // Destructuring takes the first offer of each list, so each opening starts from the same
    // choice and the price is not 0 for want of one.
    [this.count] = TABLE_OFFERS.counts;
    [this.days] = TABLE_OFFERS.days;
  }

  /**
   * Worked out anew from the current choice: 2 tables for 7 days at a fee of 10 cost 2 * 7 * 10 =
   * 140 gold.
   */
  private get price(): number {
    return this.count * this.days * this.data.fee;
  }

  /** The tables may have been paid for while the answer was lost with the socket. */
  private async findLostAnswer(): Promise<void> {
    // The price goes along so that the balance can be judged against what this purchase would have
    // cost.
    const { ok, paid } = await this.own(readBalance('goldCoin', this.price));
    uicenter.createWaitBox(paid ? '购买成功' : '网络不稳定，请以当前显示为准');
    // Sent whatever the balance says, since the tables may have changed in either case.
    Dispatcher.event(CLUB_EVENT.CLUB_REFRESH_SET);
    // The dialog stays open in one case: the balance was read and shows no payment, so the player
    // can try again. With ok false the outcome remains unknown, and it closes.
    if (paid || !ok) this.close();
  }

  private async onPayClick(): Promise<void> {
    const { roomId, gameType } = this.data;
    // The returned id ties the wait below to this very request, so that another purchase's answer
    // is not taken for it.
    const requestId = CSocket.reqClubBuyDesk(roomId, this.count, this.days, gameType, String(roomId));
    const answer = await this.busy(uiloading.hearOut(answerTo(GameOp.CLUB_BUY_DESK, requestId)));
    // No answer is not a refusal: the server may have taken the gold already.
    if (!answer) return this.findLostAnswer();
    if (answer.code !== GameRespCode.SUCCESS) return tellRefusal(answer);
    // The purchase has spent gold, so the player's data held here is out of date.
    reloadPlayer();
    this.closeAfter(() => uicenter.createWaitBox('购买成功'));
  }

  render() {
    const { count, days, data } = this;
    const pay = (
      <Button name="btn_pay" onTap={() => this.oneAtATime(() => this.onPayClick())}>
        支付
      </Button>
    );
    return (
      <Dialog wide title="添置棋桌" onClose={() => this.close()} actions={pay}>
        <Column gap={24}>
          <Column align="center" gap={8}>
            <TableArt kind={data.gameType} inUse width={260} />
            <Text bold>棋社对局台</Text>
          </Column>
          <Line>
            <Text>台数：</Text>
            <RadioGroup<number>
              class={css.wide}
              label="台数"
              options={COUNTS}
              value={count}
              onChange={(value) => (this.count = value)}
            />
          </Line>
          <Line>
            <Text>时限：</Text>
            <RadioGroup<number>
              class={css.wide}
              label="时限"
              options={DAYS}
              value={days}
              onChange={(value) => (this.days = value)}
            />
          </Line>
          <p class={css.price} data-name="label_price">
            <Coins size={48} aria-label="金币" />x{this.price}
          </p>
        </Column>
      </Dialog>
    );
  }
}
