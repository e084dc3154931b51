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
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType, UIListBottomEnd } from '#ui/widgets/list-bottom-end.tsx';
import { type PullEnd, PullPanel } from '#ui/widgets/pull-panel.tsx';
import css from '../cards.module.css';
import { UICardSaveTicket } from '../invoices/saved-details.tsx';
import { CardThumb, cardName, Yuan } from '../parts.tsx';
import { DCardOrderList } from '../requests.ts';
import { openOrder } from './navigation.ts';

type Tab = 'paid' | 'all' | 'invoice';

const PAGE_SIZE = 10;
const PULL_REST_MS = 3000;
const TABS: Option<Tab>[] = [
  { value: 'paid', name: 'tab_paid', label: '已支付' },
  { value: 'all', name: 'tab_all', label: '全部订单' },
  { value: 'invoice', name: 'tab_invoice', label: '开票信息' },
];
const STATES: Partial<Record<CardOrderStatus, string>> = {
  [CardOrderStatus.waiting]: '待支付',
  [CardOrderStatus.paid]: '已支付',
  [CardOrderStatus.cancelled]: '订单取消',
  [CardOrderStatus.timedOut]: '订单超时',
};

function CardOrderListItem({ order }: { order: DCardOrderListItem }) {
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
  private resting = false;
  private readonly invoice = new UICardSaveTicket(this);
  private readonly list: AdaptionList<DCardOrderListItem, ReplyOf<'getLearnCardList'>> = new AdaptionList(this, {
    load: (page) => {
      const status = this.tab === 'paid' ? CardOrderStatus.paid : undefined;
      // Counted by the rows, so that a pull which brought nothing skips no page.
      const next = page === 1 ? 1 : Math.ceil(this.list.bindDatas.length / PAGE_SIZE) + 1;
      return DCardOrderList.reqList(this.data.type, status, next, PAGE_SIZE);
    },
    rows: (data) => data?.list,
  });

  override onLoadCompleted(): void {
    this.resting = false;
    this.tellFailuresOf(this.list);
    this.invoice.restart();
    this.select('paid');
  }

  private select(tab: Tab): void {
    this.tab = tab;
    if (tab !== 'invoice') this.list.reload();
  }

  private pull(end: PullEnd): void {
    if (this.resting) return;
    this.resting = true;
    this.after(PULL_REST_MS, () => (this.resting = false));
    if (end === 'newest') this.list.renew();
    else this.list.askAgain();
  }

  private renderStatus() {
    const { loading, failure, bindDatas } = this.list;
    if (loading) return <UIListBottomEnd type={ELoadType.LOADING} />;
    if (bindDatas.length > 0) return null;
    return failure ? <Failed onRetry={() => this.list.reload()} /> : <Empty>暂无订单～</Empty>;
  }

  render() {
    const { tab, invoice } = this;
    const complain = () => uicenter.show('Complain', UILayer.sceneTop, { data: '学习卡' });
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
    return (
      <Page {...frame} bare>
        <PullPanel key={tab} name="panel_orders" onPull={(end) => this.pull(end)}>
          {this.list.bindDatas.map((order, index) => (
            <CardOrderListItem key={index} order={order} />
          ))}
          {this.renderStatus()}
        </PullPanel>
      </Page>
    );
  }
}
