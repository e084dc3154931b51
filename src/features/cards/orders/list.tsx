/*
 * Lists the user's orders for one kind of card, under tabs for paid orders, all orders and saved
 * invoice details. The chosen tab steers everything: select() stores it and reloads, and the
 * list's loader reads it back to choose the status filter. The invoice tab loads no orders and
 * draws the embedded UICardSaveTicket in the same page frame. Tapping an order opens its detail,
 * and coming back refreshes the list.
 */
import { timeText } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { type CardKind, CardOrderStatus, type DCardOrderListItem } from '#protocol/replies/cards.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Button, Tap } from '#ui/kit/button.tsx';
import { type Option, Tabs } from '#ui/kit/choice.tsx';
import { Column, Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty, Failed } from '#ui/kit/status.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { pageAfter } from '#ui/widgets/adaption-list.ts';
import { ELoadType, UIListBottomEnd } from '#ui/widgets/list-bottom-end.tsx';
import { PullPanel } from '#ui/widgets/pull-panel.tsx';
import { PulledList } from '#ui/widgets/pulled-list.ts';
import css from '../cards.module.css';
import { UICardSaveTicket } from '../invoices/saved-details.tsx';
import { CardThumb, cardName, Yuan } from '../parts.tsx';
import { DCardOrderList } from '../requests.ts';
import { openOrder } from './navigation.ts';

type Tab = 'paid' | 'all' | 'invoice';

/**
 * Used both to work out the next page and as the size requested, so the two must stay equal or
 * pages would overlap or skip orders.
 */
const PAGE_SIZE = 10;
const TABS: Option<Tab>[] = [
  { value: 'paid', name: 'tab_paid', label: '已支付' },
  { value: 'all', name: 'tab_all', label: '全部订单' },
  { value: 'invoice', name: 'tab_invoice', label: '开票信息' },
];
/**
 * A status with no entry here leaves the state label of its row empty.
 */
const STATES: Partial<Record<CardOrderStatus, string>> = {
  [CardOrderStatus.waiting]: '待支付',
  [CardOrderStatus.paid]: '已支付',
  [CardOrderStatus.cancelled]: '订单取消',
  [CardOrderStatus.timedOut]: '订单超时',
};

function CardOrderListItem({ order }: { order: DCardOrderListItem }) {
  // Decides the row's colour, its amount caption and the pay mark. The mark is plain text: a tap
  // anywhere on the row opens the detail, where payment starts.
  const waiting = order.status === CardOrderStatus.waiting;
  return (
    <Tap name="item_order" class={css.order} onTap={() => openOrder(order.orderNo)}>
      <Line gap={24}>
        <CardThumb kind={order.type} />
        <Column grow gap={8}>
          <Text bold>{cardName(order.type)}</Text>
          <Text size="s" tone="soft">
            {timeText(order.createTime)}
          </Text>
        </Column>
        <Column class={css.whole} gap={8} align="end">
          <Text name="label_state" tone={waiting ? 'cinnabar' : 'teal'}>
            {STATES[order.status]}
          </Text>
          <Text tone="soft" clip>
            X{order.quantity}
          </Text>
        </Column>
      </Line>
      <Line justify="end">
        {waiting ? '需支付:' : '支付:'}
        <Yuan>{order.orderAmount}</Yuan>
        {waiting && <span class={css.payMark}>去支付</span>}
      </Line>
    </Tap>
  );
}

export class UICardOrderList extends QuietScreen<{ type: CardKind }> {
  @observable private tab: Tab = 'paid';
  /**
   * Held for the life of the screen and drawn through its own render(), so switching tabs does not
   * create it again.
   */
  private readonly invoice = new UICardSaveTicket(this);
  /**
   * Holds the loaded rows and the loading and failure state that renderStatus() reads.
   */
  private readonly list = new PulledList<DCardOrderListItem, ReplyOf<'getLearnCardList'>>(this, {
    load: (_, held) => {
      // Undefined asks for orders with no status filter, which is what the tab for all orders
      // needs.
      const status = this.tab === 'paid' ? CardOrderStatus.paid : undefined;
      return DCardOrderList.reqList(this.data.type, status, pageAfter(held, PAGE_SIZE), PAGE_SIZE);
    },
    // A reply without data or without a list counts as zero rows, so the code that draws them
    // needs no null check.
    rows: (data) => data?.list ?? [],
    pauseMs: 3000,
  });

  override onLoadCompleted(): void {
    // An order may be paid or expire while its detail is open, so the rows are fetched again on
    // return.
    this.onReturn(() => this.list.refresh());
    this.invoice.restart();
    // Sets the starting tab and also triggers the first load, so no separate request is needed
    // here.
    this.select('paid');
  }

  private select(tab: Tab): void {
    // The tab must be set before the reload, because the loader reads this.tab to build its
    // request.
    this.tab = tab;
    if (tab !== 'invoice') this.list.reload();
  }

  private renderStatus() {
    const { loading, failure, bindDatas } = this.list;
    // The order of these checks matters: an empty list that is still loading must not be reported
    // as having no orders.
    if (loading) return <UIListBottomEnd type={ELoadType.LOADING} />;
    // With rows on screen nothing is added below them, even after a failure; the retry view is for
    // an empty list.
    if (bindDatas.length > 0) return null;
    return failure ? <Failed onRetry={() => this.list.reload()} /> : <Empty>暂无订单～</Empty>;
  }

  render() {
    const { tab, invoice } = this;
    const complain = () => uicenter.show('Complain', UILayer.sceneTop, { data: '学习卡' });
    // Shared by both branches below, so the title, tabs and complaint button stay the same
    // whichever tab is open.
    const frame = {
      title: '我的订单',
      header: <Tabs options={TABS} value={tab} onChange={(chosen) => this.select(chosen)} />,
      actions: (
        <Button name="btn_complain" variant="link" small onTap={complain}>
          申诉
        </Button>
      ),
    };
    if (tab === 'invoice') return <Page {...frame}>{invoice.render()}</Page>;
    // The panel is keyed by tab, so changing between paid and all orders mounts a new one instead
    // of carrying over the old panel's scroll position.
    return (
      <Page {...frame} bare>
        <PullPanel key={tab} name="panel_orders" onPull={(end) => this.list.pull(end)}>
          <div ref={this.list.box} style={{ display: 'contents' }}>
            {this.list.bindDatas.map((order, index) => (
              <CardOrderListItem key={index} order={order} />
            ))}
          </div>
          {this.renderStatus()}
        </PullPanel>
      </Page>
    );
  }
}
