/*
 * Shows the user's education orders as cards in two columns, loaded page by page. Each card takes
 * its texts from `cardOf` and its heading from the order's kind, and its button opens the order's
 * detail whether or not it can be paid. While the screen is open, an ORDER_CHANGED event updates
 * the matching rows in place, without loading the list again.
 */
import { Dispatcher, TEACH_LIVE_EVENT } from '#core/events.ts';
import { timeText } from '#core/time/time.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { DEducationOrder as Order } from '#protocol/replies/course-orders.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Button } from '#ui/kit/button.tsx';
import { Card, Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, pageAfter } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { LandscapeScreen } from '../landscape.ts';
import { GamePlate } from '../parts.tsx';
import { DEducationOrder } from './api.ts';
import { isCourse, kindOf, typeOf } from './kinds.ts';
import css from './orders.module.css';
import { cardOf } from './statement.ts';

const PAGE_SIZE = 20;
const EVERY_KIND = 0;
const GATE_MS = 3000;
/**
 * Course orders for other games show the product name without a plate.
 */
const PICTURED_GAMES: readonly PlayableKind[] = [GameKind.go, GameKind.cchess, GameKind.chess];

function UIEducationOrderItem({ order }: { order: Order }) {
  const heading = kindOf(typeOf(order))?.heading;
  const game = isCourse(typeOf(order)) && PICTURED_GAMES.find((kind) => kind === order.type);
  // `payable` decides the tone, the button's name, its look and its text together, so these cannot
  // disagree.
  const { status, amount, payable } = cardOf(order);
  const open = () => uicenter.show('EducationOrderDeatail', UILayer.sceneTop, { data: order });
  return (
    <Card name="UIEducationOrderItem" class={css.card}>
      <Line gap={10} class={css.kind}>
        {heading && <heading.Icon size={30} aria-hidden />}
        {heading?.title}
        <Text name="label_status" class={css.status} tone={payable ? 'cinnabar' : 'soft'} bold>
          {status}
        </Text>
      </Line>
      <Line gap={12}>
        {game && <GamePlate kind={game} size={44} />}
        <Text bold clip>
          {order.productName}
        </Text>
      </Line>
      <Line gap={16}>
        <Column grow>
          <Text size="s" tone="soft">
            {timeText(order.createTime)}
          </Text>
          <Text name="label_amount" size="s" clip>
            {amount}
          </Text>
        </Column>
        <Button name={payable ? 'btn_pay' : 'btn_view'} variant={payable ? 'primary' : 'secondary'} small onTap={open}>
          {payable ? '去支付' : '查看'}
        </Button>
      </Line>
    </Card>
  );
}

export class UIEducationOrder extends LandscapeScreen {
  private readonly list = new AdaptionList<Order, ReplyOf<'getEducationOrderList'>>(this, {
    // The page size goes both into the request and into `pageAfter`, which works out the next page
    // from the rows held. The two must stay equal, or pages would overlap or leave gaps.
    load: (_, held) => DEducationOrder.getEducationOrderList(PAGE_SIZE, pageAfter(held, PAGE_SIZE), EVERY_KIND),
    rows: (data) => data?.list,
    // An empty page shows the end line, but a further pull asks again.
    next: ({ rows }) => (rows.length > 0 ? 'more' : 'rest'),
    gateMs: GATE_MS,
  });

  override onLoadCompleted(): void {
    this.listen(Dispatcher, TEACH_LIVE_EVENT.ORDER_CHANGED, this.onOrderChanged);
    this.list.reload();
  }

  /**
   * Only the three statuses are taken from the event; name, price and time stay as loaded. A
   * status that the event leaves out becomes undefined on the row, so the sender has to supply all
   * that apply.
   */
  private onOrderChanged({ orderNo, courseOrLiveOrderStatus, integralStatus, expressStatus }: Order): void {
    const changed = { courseOrLiveOrderStatus, integralStatus, expressStatus };
    for (const order of this.list.bindDatas)
      if (order.orderNo === orderNo) this.list.replace(order, { ...order, ...changed });
  }

  render() {
    return (
      <Page title="订单记录" bare>
        <PagedList name="panel_orders" list={this.list} columns={2} end={ELoadType.END} empty="暂无订单">
          {(order) => <UIEducationOrderItem order={order} />}
        </PagedList>
      </Page>
    );
  }
}
