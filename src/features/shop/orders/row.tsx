/*
 * Supplies the order history with its pages and draws one order as a card, with a pay button while
 * it is waiting. Tapping that button first reads the order again, then takes one of three ways:
 * the money payment screen, a freight payment, or a direct payment in feathers. The list learns of
 * a change through onPaid or through the refresh event on stageBus.
 */
import { useMemo } from 'preact/hooks';
import { stageBus, UI_EVENT } from '#core/events.ts';
import { timeText } from '#core/time/time.ts';
import { stopwatch } from '#core/time/timer.ts';
import type { Owner } from '#engine/owner.ts';
import { CMall } from '#net/pay/mall.ts';
import { ExpressStatus, FEATHER_PAY_TYPE, type MarketOrder, OrderStatus } from '#protocol/replies/market.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { Card, Line, Text } from '#ui/kit/layout.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { ListSource } from '#ui/widgets/adaption-list.ts';
import { GoodsLine, Price } from '../parts.tsx';
import { freightSuffix, withGold } from '../texts.ts';
import { featherShortage, payFeathers, payFreight } from './feathers.ts';
import css from './orders.module.css';
import { readPayment } from './payment-state.ts';

const PAGE_SIZE = 20;

export const ORDER_PAGES: ListSource<MarketOrder, ReplyOf<'reqMallAmbitusSign'>> = {
  load: (page) => CMall.reqMallAmbitusSign(page, PAGE_SIZE),
  rows: (data) => data.list,
};

/**
 * A status without an entry has no text of its own; a waiting order shows the pay button in that
 * place.
 */
const STATUS_TEXTS: Partial<Record<OrderStatus, string>> = {
  [OrderStatus.paid]: '已支付',
  [OrderStatus.cancelled]: '订单取消',
  [OrderStatus.timedOut]: '订单超时',
  [OrderStatus.failed]: '订单失败',
};
const EXPRESS_TEXTS = { [ExpressStatus.waiting]: '待发货', [ExpressStatus.dispatched]: '已发货' };

interface OrderRowProps {
  order: MarketOrder;
  owner: Owner;
  /** It turns out to be paid, here in the list. */
  onPaid: () => unknown;
}

export function MallSignAmbitusItem({ order, owner, onPaid }: OrderRowProps) {
  const { orderNo, orderAmount, status, expressStatus, freight = 0 } = order;
  // `expire` is the time that was left when the order was fetched. A new order object starts a new
  // stopwatch, so age() tells how long this data has been on hand.
  const age = useMemo(stopwatch, [order]);
  const inFeathers = order.payType === FEATHER_PAY_TYPE;
  const price = withGold(orderAmount, order.orderGoldCoin);

  const pay = async () => {
    // On a slow line the list may still show what it was.
    if ('answer' in (await uicenter.lockWhile(owner, readPayment(orderNo)))) return onPaid();
    // With an expire of 900000, a tap 60000 ms after the row was first drawn passes on 840000. A
    // missing expire counts as 0, so the result can be negative.
    const expire = (order.expire ?? 0) - age();
    const shortage = featherShortage(order.supportRMB);
    const refresh = () => stageBus.event(UI_EVENT.REFRESH_AMBITUS_HISTORY);
    // Money orders move to their own screen. A feather order with freight goes to payFreight,
    // which gets `refresh` to report back; one without freight is settled here, and only a truthy
    // result calls onPaid.
    if (!inFeathers)
      uicenter.show('MallPay', UILayer.sceneTop, { data: { orderNo, expire, money: orderAmount, price } });
    else if (freight > 0) payFreight({ orderNo, expire, freight }, shortage, refresh);
    else if (await uicenter.lockWhile(owner, payFeathers(orderNo, shortage))) onPaid();
  };

  // In the foot of the card, an expressStatus that is set and has a text wins over the order's
  // status. With none set, the label falls back to STATUS_TEXTS, so a paid order reads 已支付.
  return (
    <Card name="item_order" class={css.order}>
      <Tap name="img_bg" onTap={() => uicenter.show('SignDetail', UILayer.sceneTop, { data: { orderNo } })}>
        <GoodsLine
          img={order.img}
          title={order.productName}
          spec={timeText(order.createTime)}
          count={`X${order.quantity}`}
        >
          <Price name="label_price" feathers={inFeathers}>
            {price + freightSuffix(order.expressfreightStatus)}
          </Price>
        </GoodsLine>
      </Tap>
      <Line class={css.foot} justify="space-between">
        <Text name="label_phone" size="s" tone="soft" clip>
          售后服务：{order.afterSaleMobile}
        </Text>
        {status === OrderStatus.waiting ? (
          <Button name="btn_pay" small onTap={() => owner.oneAtATime(pay)}>
            去支付
          </Button>
        ) : (
          <Text name="label_status" bold tone={expressStatus ? 'teal' : 'soft'}>
            {(expressStatus && EXPRESS_TEXTS[expressStatus]) || STATUS_TEXTS[status]}
          </Text>
        )}
      </Line>
    </Card>
  );
}
