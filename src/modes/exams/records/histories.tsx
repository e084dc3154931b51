/*
 * Record pages for both exam games are put together here from data, not from separate screens.
 * `SOURCES` gives the requests of each game, `HISTORIES` gives the title and columns of each kind
 * of record, and `paged` joins a request and columns into a table. One page shows a single kind
 * chosen by its caller; the other switches between purchases and exchanges with tabs. Both leave
 * the loading and drawing to `UITablePage`.
 */
import { dateFormat, formatSeconds } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { ADOPTED, CODE_EXCHANGED, ECheckersExamRank, gobangGroupWord } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { CodeRow, ExamRow, Listed, TriesOrderRow } from '#protocol/replies/exams.ts';
import { Tabs } from '#ui/kit/choice.tsx';
import { type LoadedPage, type PageReply, untilEmpty, untilShort } from '#ui/widgets/adaption-list.ts';
import { DCheckersExamineOrderList, DCheckersExamineRecord, DCheckersExchangeList } from '../services/checkers.ts';
import {
  CGoBangExamineCardExchangeRecord,
  CGoBangExamineOrderList,
  CGoBangExamineRecord,
  CGoBangSimulationRecords,
} from '../services/gobang.ts';
import { OrderDetail, orderStateText, type Table, type TableColumn, table, UITablePage, Verdict } from './table.tsx';

/**
 * Callers pass these to choose a page. They are not interchangeable with the tab values below: an
 * exchange history is 4 here and 2 there.
 */
export enum EExamHistor {
  UNKNOW = 0,
  EXAM_BUY = 1,
  EXAM_HISTORY = 2,
  EXAM_SIMULATION = 3,
  EXCHANGE_HISTORY = 4,
}

/**
 * `UNKNOW` is only the value before loading, and no tab carries it.
 */
enum EExamComHistor {
  UNKNOW = 0,
  EXAM_BUY = 1,
  EXCHANGE_HISTORY = 2,
}

export type HistoryKind = GameKind.gobang_exam | GameKind.checkers_exam;
type Request<Row> = (page: number, size: number) => Promise<PageReply<Listed<Row>>>;

const PAGE_SIZE = 20;
const RESIT = 1;

/**
 * A successful but empty reply lets a game without such records use the same table code, which
 * then shows its empty text and no error.
 */
export const noRecords = async () => ({ ok: true as const, data: null });

interface Sources {
  orders: Request<TriesOrderRow>;
  exams: Request<ExamRow>;
  mocks: Request<ExamRow>;
  codes: Request<CodeRow>;
  /**
   * Turns a rank into words without the closing 组, which the column adds.
   */
  groupWord(rank: number): string;
}

/**
 * The request methods are stored as bare references and called without their class, so they must
 * not depend on `this`. The `Record` type makes a new history kind supply all five entries.
 */
const SOURCES: Record<HistoryKind, Sources> = {
  [GameKind.gobang_exam]: {
    orders: CGoBangExamineOrderList.reqGoBangExamineOrderList,
    exams: CGoBangExamineRecord.reqGoBangExamineRecord,
    mocks: CGoBangSimulationRecords.reqGobangSimulationRecords,
    codes: CGoBangExamineCardExchangeRecord.reqGobangExamineCardExchangeRecord,
    groupWord: gobangGroupWord,
  },
  [GameKind.checkers_exam]: {
    orders: DCheckersExamineOrderList.reqCheckersExamineOrderList,
    exams: DCheckersExamineRecord.reqCheckersExamineRecord,
    mocks: noRecords,
    codes: DCheckersExchangeList.reqCheckersExchangeList,
    // Ranks other than `FIFTEEN` are shown one higher than they are stored, so 4 reads 5级.
    groupWord: (rank) => (rank === ECheckersExamRank.FIFTEEN ? '无等级' : `${rank + 1}级`),
  },
};

function paged<Row>(request: Request<Row>, columns: readonly TableColumn<Row>[], endLine = false): Table {
  const load = (page: number) => request(page, PAGE_SIZE);
  // The rule for the end is picked afresh for each loaded page: a total above 0 uses `untilShort`
  // with 20 rows, and otherwise `untilEmpty` decides. With a total of 45 the first applies, with 0
  // the second.
  const next = (page: LoadedPage<unknown, unknown>) => (page.total > 0 ? untilShort(PAGE_SIZE) : untilEmpty)(page);
  return table({ load, rows: (data) => data?.list, next, columns, endLine });
}

/**
 * It needs only `createTime` from a row, which is why orders, exams and codes can share it.
 */
const created = (head: string, pattern = 'yyyy/MM/dd HH:mm'): TableColumn<{ createTime: number }> => ({
  head,
  width: 1.25,
  cell: ({ createTime }) => dateFormat(createTime, pattern),
});

/**
 * The text is fixed and not worked out from the row, so the column fits rows of any type.
 */
const VALIDITY: TableColumn<unknown> = { head: '时效', width: 0.7, cell: () => '180天' };

/**
 * Both order tables share these columns. The detail cell spreads the whole order, from which
 * `OrderDetail` takes the status, the waiting time and the quantity.
 */
const PAYMENT: readonly TableColumn<TriesOrderRow>[] = [
  { head: '支付金额', cell: ({ orderAmount }) => `${orderAmount}元` },
  { head: '结果', cell: ({ status }) => orderStateText(status) },
  { head: '详情', width: 1.25, cell: (order) => <OrderDetail {...order} /> },
];

const EXCHANGES: readonly TableColumn<CodeRow>[] = [
  created('兑换时间', 'yyyy/MM/dd HH:mm:ss'),
  { head: '卡号', cell: ({ cardId }) => cardId },
  { head: '激活码', width: 1.3, cell: ({ cipher }) => cipher },
  { head: '结果', cell: ({ status }) => (status === CODE_EXCHANGED ? '兑换成功' : '兑换失败') },
  VALIDITY,
];

/**
 * For mock exams the headings break after the prefix, and the mark for a resit is left out even if
 * the row says it was one.
 */
function examColumns({ groupWord }: Sources, isMock: boolean): TableColumn<ExamRow>[] {
  const exam = isMock ? '模拟考核\n' : '考核';
  const result = ({ adopt, examineType }: ExamRow) => (
    <Verdict passed={adopt === ADOPTED}>
      {adopt === ADOPTED ? '成功' : '失败'}
      {!isMock && examineType === RESIT && '(补)'}
    </Verdict>
  );
  // The width comes after the spread, so 1.4 replaces the 1.25 set by `created`. `timeSpent` is in
  // milliseconds and is rounded down, so 125,900 counts as 125 seconds.
  return [
    { ...created(`${exam}开始时间`), width: 1.4 },
    { head: `${exam}用时`, cell: ({ timeSpent }) => formatSeconds(Math.floor(timeSpent / 1000)) },
    { head: `${exam}等级`, cell: ({ rank }) => `${groupWord(rank)}组` },
    { head: `${exam}分数`, cell: ({ score }) => score },
    { head: '结果', cell: result },
  ];
}

/**
 * `of` builds a table only when a page asks for it, and building sends no request. Columns that
 * name the group need the whole `sources`, for its `groupWord`.
 */
const HISTORIES: Record<EExamHistor, { title: string; of(sources: Sources): Table }> = {
  [EExamHistor.UNKNOW]: { title: '记录', of: () => paged(noRecords, []) },
  [EExamHistor.EXAM_BUY]: {
    title: '购买记录',
    of: ({ orders }) =>
      paged(orders, [created('日期'), { head: '购买考核段位', cell: ({ rank }) => `${rank}级` }, ...PAYMENT]),
  },
  [EExamHistor.EXAM_HISTORY]: { title: '考核记录', of: (sources) => paged(sources.exams, examColumns(sources, false)) },
  [EExamHistor.EXAM_SIMULATION]: {
    title: '模拟考核记录',
    of: (sources) => paged(sources.mocks, examColumns(sources, true)),
  },
  [EExamHistor.EXCHANGE_HISTORY]: { title: '兑换记录', of: ({ codes }) => paged(codes, EXCHANGES) },
};

export interface ExamHistoryData {
  gameType: HistoryKind;
  pageType: EExamHistor;
}

export class UIExamHistory extends UITablePage<ExamHistoryData> {
  protected get title(): string {
    return HISTORIES[this.data.pageType].title;
  }

  /**
   * Each read builds a new table, so this is meant to be read once per load, as `showTable` does,
   * and not from `render`.
   */
  protected get table(): Table {
    return HISTORIES[this.data.pageType].of(SOURCES[this.data.gameType]);
  }
}

const TABS = [
  { value: EExamComHistor.EXAM_BUY, label: '购买记录', name: 'tab_buy' },
  { value: EExamComHistor.EXCHANGE_HISTORY, label: '兑换记录', name: 'tab_exchange' },
];

export class UIExamBuyHistory extends UITablePage<HistoryKind> {
  protected readonly title = '购买与兑换';
  @observable private tab = EExamComHistor.UNKNOW;

  override onLoadCompleted(): void {
    // The tab is set first because `super.onLoadCompleted()` reads `table` at once. In the other
    // order, a tab left from an earlier load would decide the rows while the header showed
    // purchases.
    this.tab = EExamComHistor.EXAM_BUY;
    super.onLoadCompleted();
  }

  protected get table(): Table {
    const { orders, codes } = SOURCES[this.data];
    // Only the exchange tab is tested for; any other value gives the orders. Both lists ask for
    // the end line, unlike the single-kind page.
    if (this.tab === EExamComHistor.EXCHANGE_HISTORY) return paged(codes, EXCHANGES, true);
    return paged(orders, [created('日期'), ...PAYMENT, VALIDITY], true);
  }

  private choose(tab: EExamComHistor): void {
    // Tapping the tab already shown would otherwise throw away its rows and load them again.
    if (tab === this.tab) return;
    // `showTable` reads the new tab through `table`, so the assignment has to come first.
    this.tab = tab;
    this.showTable();
  }

  protected override header() {
    return <Tabs options={TABS} value={this.tab} onChange={(tab) => this.choose(tab)} />;
  }
}
