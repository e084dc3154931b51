/*
 * Shows a partner two paged lists: income entries, which can be limited to a range of days, and
 * messages about withdrawals. Both use an AdaptionList that fetches pages of PAGE_SIZE and that
 * PagedList draws. In the income list, picking days changes only the header; the query button
 * copies the range and reloads. The message list also stores the total it received, which the
 * partner hall compares with later totals to decide on its badge.
 */
import { DCache } from '#core/storage/cache.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { timeText } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { type IncomeEntry, IncomeType, type WithdrawalMessage, WithdrawalStatus } from '#protocol/replies/partners.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { EAnimType, UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, untilShort } from '#ui/widgets/adaption-list.ts';
import { ScrollingLine } from '#ui/widgets/long-content.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DateRange } from './date-range.ts';
import css from './partner.module.css';
import { DPromotionDetail, DPromotionWithdrawMessage, PAGE_SIZE, SEEN_MESSAGE_COUNT } from './requests.ts';

/**
 * Completes the sentence that starts with the amount applied for. The Record type makes the
 * compiler ask for a text when a status is added.
 */
const FATES: Record<WithdrawalStatus, string> = {
  [WithdrawalStatus.applied]: '到我的钱包',
  [WithdrawalStatus.credited]: '已入账',
  [WithdrawalStatus.refused]: '到我的钱包被拒绝;',
};

function Time({ of: time }: { of: number }) {
  return (
    <Text size="s" tone="soft">
      {timeText(time)}
    </Text>
  );
}

/**
 * Builds one sentence from the phone number, the game and the card: a purchase has its verb before
 * the game, a refund has it after the card. A refund shows its own time, or the payment time if
 * refundTime is missing or 0.
 */
function PromotionDetailItem({ entry }: { entry: IncomeEntry }) {
  const isRefund = entry.type === IncomeType.refund;
  return (
    <Card name="item_income" class={css.entry}>
      <Text tone={isRefund ? 'cinnabar' : undefined}>
        {entry.payPlayerMobile}
        {entry.type === IncomeType.purchase && '购买'}
        {ComSystemFun.getTypeStrFromGameKing(entry.chessType)}
        {ComSystemFun.getCardStrFromCardType(entry.cardType)}
        {isRefund && '退款'}成功
      </Text>
      <Time of={(isRefund && entry.refundTime) || entry.payTime} />
    </Card>
  );
}

export class UIPromotionDetail extends QuietScreen {
  /**
   * What the header shows. It takes effect on the list only through query.
   */
  @observable private range = new DateRange();
  /** Later pages keep to the range of the first, whatever has been picked since. */
  private queried: [start: number | null, end: number | null] = [null, null];
  private readonly list = new AdaptionList(this, {
    // Reads queried on every call, and two nulls ask for no limits. untilShort is given the same
    // PAGE_SIZE, and the two must stay equal for a short page to mark the end.
    load: (page) => DPromotionDetail.getPromotionDetail(...this.queried, page, PAGE_SIZE),
    rows: (data) => data.list,
    next: untilShort(PAGE_SIZE),
  });

  /**
   * Both ranges are cleared before the reload, because load reads queried and would otherwise ask
   * for the days of the previous visit.
   */
  override onLoadCompleted(): void {
    this.range = new DateRange();
    this.queried = [null, null];
    this.list.reload();
  }

  private pick(side: 'start' | 'end'): void {
    // A refused day brings up the reason and leaves the range as it was, since choose assigns only
    // a day that passes its checks.
    const callback = (day: string) => {
      const complaint = this.range.choose(side, day);
      if (complaint) uicenter.createWaitBox(complaint);
    };
    uicenter.show('ScrollViewBirthday', UILayer.dialog, { anim: EAnimType.bottom, data: { callback } });
  }

  /**
   * Needs both ends and asks for the start first if neither is set. Without them the list keeps
   * its present rows.
   */
  private query(): void {
    const { start, end } = this.range;
    if (!start || !end) {
      uicenter.createWaitBox(start ? '请选择结束时间' : '请选择开始时间');
      return;
    }
    uicenter.createWaitBox('已查询');
    // Set before the reload, which reads it. The times are in milliseconds, from midnight of the
    // first day to 23:59:59 of the last, so a single day can be queried.
    this.queried = [start.time, end.time];
    this.list.reload();
  }

  render() {
    const header = (
      <Line class={css.range}>
        <Tap name="btn_start" class={css.day} onTap={() => this.pick('start')}>
          {this.range.start?.text ?? '选择开始时间'}
        </Tap>
        至
        <Tap name="btn_end" class={css.day} onTap={() => this.pick('end')}>
          {this.range.end?.text ?? '选择结束时间'}
        </Tap>
        <Button name="btn_query" small onTap={() => this.query()}>
          查询
        </Button>
      </Line>
    );
    return (
      <Page title="收益明细" header={header} bare>
        <PagedList list={this.list} empty="暂无收益明细" gap={16}>
          {(entry) => <PromotionDetailItem entry={entry} />}
        </PagedList>
      </Page>
    );
  }
}

/**
 * The reason appears only for a refused withdrawal that came with one, even if another status
 * carries a des.
 */
function PromotionMessageItem({
  message: { createTime, withdrawAmount, status, des },
}: {
  message: WithdrawalMessage;
}) {
  return (
    <Card name="item_message" class={css.entry}>
      <Text bold>
        申请提现{withdrawAmount}元{FATES[status]}
      </Text>
      {status === WithdrawalStatus.refused && des && <ScrollingLine class={css.reason} text={`原因：${des}`} />}
      <Time of={createTime} />
    </Card>
  );
}

export class UIPromotionMessage extends QuietScreen {
  private readonly list = new AdaptionList(this, {
    load: (page) => DPromotionWithdrawMessage.reqPromotionWithdrawMessage(page, PAGE_SIZE),
    // Stores the server's total and not the number of rows loaded. After a total of 12 the hall
    // shows its badge from 13 on, even if the player never scrolled past the first page.
    onPage: ({ total }) => DCache.setNativeDataByString(SEEN_MESSAGE_COUNT, String(total)),
    rows: ({ list }) => list,
    next: untilShort(PAGE_SIZE),
  });

  override onLoadCompleted(): void {
    this.list.reload();
  }

  render() {
    return (
      <Page title="通知" bare>
        <PagedList list={this.list} empty="暂无通知" gap={16}>
          {(message) => <PromotionMessageItem message={message} />}
        </PagedList>
      </Page>
    );
  }
}
