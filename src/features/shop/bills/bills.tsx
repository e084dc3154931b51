/*
 * Shows the player's purchases, orders, props and currency changes as tabs of one page. `tab`
 * wraps a list and its way of drawing rows into a `Tab`, so the screen handles lists with
 * different rows alike. `selectIdx` is at once the index into `tabs` and the value of the tab bar.
 * `choose` sets it and starts the loading, and `render` draws just the tab it points to.
 */
import type { ComponentChildren } from 'preact';
import { FString } from '#core/text/text.ts';
import { observable } from '#engine/observable.ts';
import { DBilling, DPropBill } from '#net/pay/goods.ts';
import { CMall } from '#net/pay/mall.ts';
import type { CurrencyBill, PropBill } from '#protocol/replies/bills.ts';
import { type ConsumeRecord, EPayType } from '#protocol/replies/shop.ts';
import { CURRENCIES } from '#ui/kit/badge.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, type ListSource, whole } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { MallSignAmbitusItem, ORDER_PAGES } from '../orders/row.tsx';
import { Entry } from './entry.tsx';
import { billText, propTexts } from './wording.ts';

const PAGE_SIZE = 20;

/**
 * A currency that is not listed here gives undefined, and its bills are drawn without an icon.
 */
const ICONS: Partial<Record<EPayType, keyof typeof CURRENCIES>> = {
  [EPayType.MONEY]: 'gold',
  [EPayType.INGOT]: 'ingot',
  [EPayType.DIAMOND]: 'diamond',
};

function MallSignMallItem({ record }: { record: ConsumeRecord }) {
  return <Entry text={record.productName} time={record.createTime} />;
}

function MallGiftMallItem({ bill }: { bill: PropBill }) {
  return <Entry {...propTexts(bill)} time={bill.createTime} />;
}

function MallMoneyMallItem({ bill }: { bill: CurrencyBill }) {
  const currency = ICONS[bill.currency];
  // If the formatted text is empty, the whole balance note is left out, not just the number.
  const surplus = FString.moneyTransStr(bill.surplus);
  return (
    <Entry
      icon={currency && CURRENCIES[currency].Icon}
      text={billText(bill)}
      time={bill.createTime}
      change={FString.moneyTransStr(bill.count)}
      aside={surplus && `余额 ${surplus}`}
    />
  );
}

/**
 * Names neither the row type nor the reply type of a list; that is what lets lists of different
 * kinds share one array.
 */
interface Tab {
  name: string;
  label: string;
  reload(): void;
  refresh(): unknown;
  draw(): ComponentChildren;
}

export class UIMallSign extends Screen {
  @observable private selectIdx = 0;
  /**
   * The order here is the order on the tab bar, and `onLoadCompleted` opens index 0. The arrow
   * functions read `selectIdx` when they run, not when the array is built, so a paid order reloads
   * the tab that is selected at that moment.
   */
  private readonly tabs: readonly Tab[] = [
    this.tab('box_mall', '消费', { load: () => CMall.reqMallSign(), rows: (rows) => rows, next: whole }, (record) => (
      <MallSignMallItem record={record} />
    )),
    this.tab('box_ambitus', '订单', ORDER_PAGES, (order) => (
      <MallSignAmbitusItem order={order} owner={this} onPaid={() => this.choose(this.selectIdx)} />
    )),
    this.tab(
      'box_gift',
      '道具',
      { load: (page) => DPropBill.reqGift(page, PAGE_SIZE), rows: (data) => data.list },
      (bill) => <MallGiftMallItem bill={bill} />,
    ),
    this.currencyTab('box_money', '金币', EPayType.MONEY),
    this.currencyTab('box_diamond', '钻石', EPayType.DIAMOND),
    this.currencyTab('box_ingot', '元宝', EPayType.INGOT),
  ];

  override onLoadCompleted(): void {
    // The index is looked up on each return, so it is the tab then in view that is refreshed.
    this.onReturn(() => this.tabs[this.selectIdx]?.refresh());
    this.choose(0);
  }

  /**
   * Reloads even when the index stays the same, which `onPaid` relies on. An index outside the
   * array loads nothing.
   */
  private choose(index: number): void {
    this.selectIdx = index;
    this.tabs[index]?.reload();
  }

  private tab<Row, Data>(
    name: string,
    label: string,
    source: ListSource<Row, Data>,
    row: (row: Row) => ComponentChildren,
  ): Tab {
    // Made once for each tab and kept in the closures below, so `draw`, `reload` and `refresh`
    // work on the same list.
    const list = new AdaptionList(this, source);
    // The key differs between tabs, so Preact builds a new `PagedList` on a switch and carries no
    // component state from one tab to the next. A source whose `next` is `whole` gets no end line.
    // The label completes the empty text, as in 暂无订单记录.
    const draw = () => (
      <PagedList key={name} list={list} end={source.next === whole ? false : ELoadType.END} empty={`暂无${label}记录`}>
        {row}
      </PagedList>
    );
    return { name, label, draw, reload: () => list.reload(), refresh: () => list.refresh() };
  }

  /**
   * Fixes the currency in the closure, so the list has to supply nothing but the page number.
   */
  private currencyTab(name: string, label: string, currency: EPayType): Tab {
    const load = (page: number) => DBilling.findBill(currency, page, PAGE_SIZE);
    return this.tab(name, label, { load, rows: (data) => data.list }, (bill) => <MallMoneyMallItem bill={bill} />);
  }

  render() {
    // The value of an option is its place in `tabs`: the props tab, third in the array, gets 2.
    const options = this.tabs.map(({ name, label }, value) => ({ name, label, value }));
    const header = (
      <Tabs name="panel_header" options={options} value={this.selectIdx} onChange={(index) => this.choose(index)} />
    );
    return (
      <Page title="账单" header={header} bare>
        {this.tabs[this.selectIdx]?.draw()}
      </Page>
    );
  }
}
