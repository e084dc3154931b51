import { FString } from '#core/text/text.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { ToldResult } from '#net/http/failure.ts';
import { followBalances } from '#net/pay/balance.ts';
import { CMall } from '#net/pay/mall.ts';
import { GameKind } from '#protocol/kinds.ts';
import { DItemType } from '#protocol/replies/backpack.ts';
import {
  type DiamondPackage,
  type GoldPackage,
  type IngotPackage,
  type PropProduct,
  ShopCode,
} from '#protocol/replies/shop.ts';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { phoneOnly } from '#ui/phone-only.ts';
import { Screen } from '#ui/screen.ts';
import { UIProductSlide } from '#ui/widgets/slides.ts';
import { Purses } from '../parts.tsx';
import { ask } from '../question.ts';
import css from './mall.module.css';
import { BuyBox, CoinItem, DiamondItem, GemItem, HeaderItem, Showcase, Stocked, ToolItem } from './pages.tsx';
import { Shelf } from './shelf.ts';
import { TabRow } from './tab-row.tsx';
import { DIAMONDS, GOLD, INGOTS, MONEY_OF, type Money, PageType, TABS, type Tab, type TabKey } from './tabs.ts';

export interface MallData {
  gameType?: GameKind;
  tab?: TabKey;
}

const WHOLE_LIST = 10_000;

export class UIMall extends Screen<MallData | undefined> {
  @observable private type = PageType.GEM;
  /** The chosen cell of a grid. */
  @observable private cellIndex = 0;
  private readonly stoneSlides = new UIProductSlide(this, { showPager: false });
  private readonly boardSlides = new UIProductSlide(this, { showPager: false });
  private readonly shelves = {
    [PageType.GEM]: new Shelf(this, CMall.reqIngots),
    [PageType.DIAMOND]: new Shelf(this, CMall.reqDiamond),
    [PageType.COIN]: new Shelf(this, CMall.reqGold),
    [PageType.STONE]: this.propShelf(DItemType.PIECE, this.stoneSlides),
    [PageType.BOARD]: this.propShelf(DItemType.BOARD, this.boardSlides),
    [PageType.HEADER]: this.propShelf(DItemType.HEADERBOX),
    [PageType.TOOL]: this.propShelf(DItemType.UNKNOW),
  };

  override onLoadCompleted(data: MallData | undefined): void {
    followBalances(this);
    for (const shelf of Object.values(this.shelves)) shelf.clear();
    this.type = PageType.GEM;
    void this.shelves[PageType.GEM].load();
    this.checkScroll(data?.tab ?? 'gem');
  }

  /** Brings a tab to the front, if this shop has it. */
  checkScroll(key: TabKey): void {
    const type = this.tabs.find((tab) => tab.key === key)?.type;
    if (type === undefined || type === this.type) return;
    this.type = type;
    this.cellIndex = 0;
    if (type === PageType.HEADER || type === PageType.TOOL) this.shelves[type].clear();
    void this.shelves[type].load();
  }

  /** Chooses a head frame. */
  setHeaderSelect(index: number): void {
    this.cellIndex = index;
  }

  /** Chooses a prop. */
  setToolSelect(index: number): void {
    this.cellIndex = index;
  }

  private get tabs(): readonly Tab[] {
    if (this.data?.gameType !== GameKind.sudoku) return TABS;
    const tabs = TABS.filter(({ type }) => type !== PageType.STONE);
    return tabs.map((tab) => (tab.type === PageType.BOARD ? { ...tab, caption: '皮肤' } : tab));
  }

  private get slides(): UIProductSlide | undefined {
    if (this.type === PageType.STONE) return this.stoneSlides;
    return this.type === PageType.BOARD ? this.boardSlides : undefined;
  }

  /** The item page in front. */
  private get curContainer(): Shelf<PropProduct> | undefined {
    const { type } = this;
    return type === PageType.GEM || type === PageType.DIAMOND || type === PageType.COIN
      ? undefined
      : this.shelves[type];
  }

  private get chosen(): PropProduct | undefined {
    return this.curContainer?.rows?.[this.slides?.current ?? this.cellIndex];
  }

  private propShelf(propsType: DItemType, slides?: UIProductSlide): Shelf<PropProduct> {
    const request = async () => {
      const reply = await CMall.reqItems(propsType, this.data?.gameType, 1, WHOLE_LIST);
      return reply.ok ? { ...reply, data: reply.data.list } : reply;
    };
    // Drawn pages, since a bare address that fails to load would be left out and shift the others.
    const page = ({ bigPic }: PropProduct) => <Picture class={css.exhibit} src={bigPic} fit="contain" />;
    return new Shelf(this, request, (rows) => slides?.setImages(rows.map(page)));
  }

  /** `lacking` says what each refusal for want of money asks for. */
  private offer(
    question: string,
    buy: () => Promise<ToldResult>,
    lacking: Readonly<Record<number, Money>>,
    onBought?: () => void,
  ): void {
    const exchange = async () => {
      const reply = await this.busy(buy());
      const short = reply.ok ? undefined : lacking[reply.code];
      if (reply.ok) onBought?.();
      else if (short) ask(short.tip, () => this.checkScroll(short.tab), short.okTxt);
    };
    ask(question, () => this.oneAtATime(exchange));
  }

  private buyItem(shelf: Shelf<PropProduct>, { productId, productName, price, buyType }: PropProduct): void {
    const money = MONEY_OF[buyType];
    const markOwned = () => {
      if (shelf === this.shelves[PageType.TOOL]) return;
      shelf.rows = shelf.rows?.map((row) => (row.productId === productId ? { ...row, buyFlag: 1 } : row));
    };
    const question = `确认${price}${money?.label ?? ''}购买${productName}？`;
    const lacking = {
      [ShopCode.shortOfGold]: GOLD,
      [ShopCode.shortOfCurrency]: money === DIAMONDS ? DIAMONDS : INGOTS,
    };
    this.offer(question, () => CMall.buyItem(productId), lacking, markOwned);
  }

  private exchange({ name }: { name: string }, price: number, money: Money, buy: () => Promise<ToldResult>): void {
    this.offer(`是否${price}${money.label}购买${name}？`, buy, { [ShopCode.shortOfCurrency]: money });
  }

  private buyIngots({ name, price, ingotId }: IngotPackage): void {
    ask(`是否${price}元购买${name}？`, () => phoneOnly(() => CMall.buyIngots(ingotId)));
  }

  private packages() {
    const { shelves, type } = this;
    if (type === PageType.DIAMOND) {
      const buy = (row: DiamondPackage) =>
        this.exchange(row, row.ingotCount, INGOTS, () => CMall.buyDiamond(row.diamondId));
      return <Stocked of={shelves[type]}>{(rows) => rows.map((row) => <DiamondItem of={row} onBuy={buy} />)}</Stocked>;
    }
    if (type === PageType.COIN) {
      const buy = (row: GoldPackage) => this.exchange(row, row.diamondCount, DIAMONDS, () => CMall.buyGold(row.coinId));
      return <Stocked of={shelves[type]}>{(rows) => rows.map((row) => <CoinItem of={row} onBuy={buy} />)}</Stocked>;
    }
    const buy = (row: IngotPackage) => this.buyIngots(row);
    return (
      <Stocked of={shelves[PageType.GEM]}>{(rows) => rows.map((row) => <GemItem of={row} onBuy={buy} />)}</Stocked>
    );
  }

  render() {
    const { tabs, type, curContainer: shelf, chosen, slides } = this;
    const header = (
      <>
        <Purses>
          <CurrencyChip name="label_diamond" currency="diamond" amount={FString.moneyTransStr(DUser.diamondNum)} />
        </Purses>
        <TabRow tabs={tabs} chosen={type} onChoose={({ key }) => this.checkScroll(key)} />
      </>
    );
    const footer = shelf && chosen && <BuyBox product={chosen} onBuy={() => this.buyItem(shelf, chosen)} />;
    const cell = (product: PropProduct, index: number) => {
      const common = { key: index, product, selected: product === chosen };
      return type === PageType.HEADER ? (
        <HeaderItem {...common} onTap={() => this.setHeaderSelect(index)} />
      ) : (
        <ToolItem {...common} onTap={() => this.setToolSelect(index)} />
      );
    };
    const items = (rows: readonly PropProduct[]) =>
      slides ? <Showcase slides={slides} chosen={chosen} /> : <div class={css.grid}>{rows.map(cell)}</div>;
    return (
      <Page title="商城" header={header} footer={footer} bodyClass={css.body}>
        <h2 class={css.heading} data-name="label_page_title">
          {chosen?.productName ?? tabs.find((tab) => tab.type === type)?.title}
        </h2>
        {shelf ? <Stocked of={shelf}>{items}</Stocked> : this.packages()}
      </Page>
    );
  }
}
