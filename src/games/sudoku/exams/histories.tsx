/*
 * Shows the player's exam records as a paged table, in one of seven kinds. A button built by
 * showsHistory opens the screen with a kind as its data, and the screen looks up the title and the
 * table for it in HISTORIES. Each entry joins a request with its columns through underList or
 * bare, depending on whether the reply wraps its rows. Mock answer records can also be opened
 * again: their button loads the saved answers and starts the game with them.
 */
import { ComSystemFun } from '#core/text/names.ts';
import { dateFormat, formatSeconds } from '#core/time/time.ts';
import {
  OrderDetail,
  orderStateText,
  type Table,
  type TableColumn,
  table,
  UITablePage,
  Verdict,
} from '#modes/exams/records/table.tsx';
import { ADOPTED } from '#protocol/exams.ts';
import type { Listed } from '#protocol/replies/exams.ts';
import type { MockRow } from '#protocol/replies/sudoku-exams.ts';
import { AuditStatus, ExamOutcome } from '#protocol/sudoku-exams.ts';
import { Button } from '#ui/kit/button.tsx';
import { UILayer } from '#ui/layers.ts';
import type { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type PageReply, untilShort } from '#ui/widgets/adaption-list.ts';
import css from './exams.module.css';
import { ExamType, showExam } from './play/opening.ts';
import { examRankName, levelRankName } from './ranks.tsx';
import {
  ESudoExamineList,
  ESudoExamineOrderList,
  ESudoExamineRecord,
  ESudoExamLevelOrderList,
  ESudoExamLevelRecord,
  ESudoSimulationAnswerRecord,
  ESudoSimulationAnswerRecordDetail,
  ESudoSimulationBuyRecord,
} from './requests.ts';

export enum ESudoExamHistor {
  UNKNOW = 0,
  BUY = 1,
  HISTORY = 2,
  EXAM_BUY = 3,
  EXAM_HISTORY = 4,
  EXAMINE_HISTORY = 5,
  EXAM_LEVEL_BUY = 6,
  EXAM_LEVEL_HISTORY = 7,
}

/**
 * Without UNKNOW, the HISTORIES record must have an entry for each remaining kind, or it does not
 * compile. That is why the screen can look up its kind without a fallback.
 */
export type SudokuHistory = Exclude<ESudoExamHistor, ESudoExamHistor.UNKNOW>;
type Request<Data> = (page: number, size: number) => Promise<PageReply<Data>>;

const PAGE_SIZE = 20;
const TO_MINUTE = 'yyyy/MM/dd HH:mm';
const TO_SECOND = 'yyyy/MM/dd HH:mm:ss';
/**
 * The paging rule has to know the same page size that underList and bare ask for, so all three use
 * PAGE_SIZE.
 */
const PAGING = { next: untilShort(PAGE_SIZE), endLine: false };

/**
 * Returns a tap handler; nothing opens until that handler is called.
 */
export const showsHistory = (data: SudokuHistory) => () => uicenter.show('SudoExamHistory', UILayer.sceneTop, { data });

/**
 * For replies that carry their rows in list. A null reply gives no rows instead of throwing.
 * NoInfer makes the request alone decide the row type, so a column that reads a field the rows
 * lack is a type error.
 */
function underList<Row>(request: Request<Listed<Row>>, columns: readonly TableColumn<NoInfer<Row>>[]): Table {
  return table({ ...PAGING, load: (page) => request(page, PAGE_SIZE), rows: (data) => data?.list, columns });
}

/**
 * For replies that are the array of rows itself, or null.
 */
function bare<Row>(request: Request<readonly Row[] | null>, columns: readonly TableColumn<NoInfer<Row>>[]): Table {
  return table({ ...PAGING, load: (page) => request(page, PAGE_SIZE), rows: (data) => data, columns });
}

/**
 * Both patterns have a single space, between date and time. Replacing it with a line break puts
 * the time under the date, so the narrow column holds both.
 */
const created = (head: string, pattern: string): TableColumn<{ createTime: number }> => ({
  head,
  width: 1.15,
  cell: ({ createTime }) => dateFormat(createTime, pattern).replace(' ', '\n'),
});

const PAYMENT: readonly TableColumn<{ orderAmount: number; status: number }>[] = [
  { head: '支付金额', cell: ({ orderAmount }) => `${orderAmount}元` },
  { head: '结果', cell: ({ status }) => orderStateText(status) },
];

const FAILED = <Verdict passed={false}>失败</Verdict>;
/**
 * Takes milliseconds and drops the started second: 61,900 becomes 61 s.
 */
const duration = (ms: number) => formatSeconds(Math.floor(ms / 1000));

/**
 * Only the known failure gets the styled verdict. A status outside the three named ones falls
 * through to plain 失败 text.
 */
function mockResult({ status }: MockRow) {
  if (status === ExamOutcome.failed) return FAILED;
  if (status === ExamOutcome.pending) return '答题中';
  return status === ExamOutcome.passed ? '成功' : '失败';
}

function auditResult({ status }: { status: number }) {
  if (status === AuditStatus.refused) return FAILED;
  if (status === AuditStatus.waiting) return '审核中';
  return status === AuditStatus.passed ? '通过' : '失败';
}

/**
 * Whatever is neither failed nor passed reads as a result still to come, unlike the two functions
 * above, which end in 失败.
 */
function levelResult({ result }: { result: number }) {
  if (result === ExamOutcome.failed) return FAILED;
  return result === ExamOutcome.passed ? <Verdict passed>成功</Verdict> : '结果未出';
}

/**
 * Loads the answers given in one record and opens the mock exam with them. If the request fails or
 * brings no answers, nothing opens. The row's level is passed on as the rank.
 */
async function review(page: Screen<unknown>, { recordId, level: rank }: MockRow): Promise<void> {
  const reply = await page.busy(ESudoSimulationAnswerRecordDetail.reqSudokuSimulationAnswerRecordDetail(recordId));
  if (reply.ok && reply.data)
    showExam({ rank, isRestart: true, answerSequence: reply.data, isReload: false, type: ExamType.mock });
}

/**
 * The table builders receive the screen because a row's button may have to send a request on its
 * behalf. Only the mock answer records use it.
 */
const HISTORIES: Record<SudokuHistory, { title: string; table(page: Screen<unknown>): Table }> = {
  [ESudoExamHistor.BUY]: {
    title: '购买记录',
    // A mock suite is named by its level and its suite number together. The price is followed by
    // the name of the currency it was paid in.
    table: () =>
      underList(ESudoSimulationBuyRecord.reqSudokuSimulationBuyRecord, [
        created('日期', TO_MINUTE),
        { head: '购买模拟题段位', width: 1.3, cell: ({ level, suiteNo }) => examRankName(level, suiteNo) },
        { head: '支付金额', cell: ({ price, buyType }) => `${price}${ComSystemFun.getBuyTypeName(buyType)}` },
      ]),
  },
  [ESudoExamHistor.HISTORY]: {
    title: '答题记录',
    // timeSpent is taken as seconds here and only rounded down. Passing it to duration, as the
    // level history does with its own timeSpent, would divide it by 1000.
    table: (page) =>
      underList(ESudoSimulationAnswerRecord.reqSudokuSimulationAnswerRecord, [
        created('时间', TO_SECOND),
        { head: '用时', width: 0.85, cell: ({ timeSpent }) => formatSeconds(Math.floor(timeSpent)) },
        { head: '等级', width: 1.25, cell: ({ level, suiteNo }) => examRankName(level, suiteNo) },
        { head: '结果', width: 0.7, cell: mockResult },
        {
          head: '',
          width: 0.7,
          // The whole row goes to review, which needs both its record id and its level.
          cell: (row) => (
            <Button name="btn_look" class={css.look} variant="link" block onTap={() => review(page, row)}>
              查看
            </Button>
          ),
        },
      ]),
  },
  [ESudoExamHistor.EXAM_BUY]: {
    title: '购买记录',
    table: () =>
      bare(ESudoExamineOrderList.reqSudokuExamineOrderList, [
        created('日期', TO_MINUTE),
        { head: '购买考核段位', cell: ({ rank }) => examRankName(rank) },
        ...PAYMENT,
      ]),
  },
  [ESudoExamHistor.EXAM_HISTORY]: {
    title: '考核记录',
    // examineTime is in milliseconds, so it goes through duration. Any adopt value other than
    // ADOPTED counts as failed.
    table: () =>
      bare(ESudoExamineRecord.reqSudokuExamineRecord, [
        created('考核开始时间', TO_MINUTE),
        { head: '考核用时', cell: ({ examineTime }) => duration(examineTime) },
        { head: '考核等级', cell: ({ rank }) => examRankName(rank) },
        { head: '结果', cell: ({ adopt }) => (adopt === ADOPTED ? '成功' : FAILED) },
      ]),
  },
  [ESudoExamHistor.EXAMINE_HISTORY]: {
    title: '审核记录',
    // Empty or absent remarks show a dash, so the cell is never blank.
    table: () =>
      bare(ESudoExamineList.reqSudoExamineList, [
        created('时间', TO_SECOND),
        { head: '段位', width: 0.8, cell: ({ level }) => examRankName(level) },
        { head: '结果', width: 0.8, cell: auditResult },
        { head: '备注', width: 1.4, cell: ({ remarks }) => remarks || '——' },
      ]),
  },
  [ESudoExamHistor.EXAM_LEVEL_BUY]: {
    title: '购买记录',
    table: () =>
      underList(ESudoExamLevelOrderList.reqSudoExamLevelOrderList, [
        created('日期', TO_MINUTE),
        ...PAYMENT,
        { head: '详情', cell: ({ status, waittime }) => <OrderDetail status={status} waitTime={waittime} /> },
      ]),
  },
  [ESudoExamHistor.EXAM_LEVEL_HISTORY]: {
    title: '考级记录',
    // These rows have startTime and no createTime, so the shared date column does not fit, and its
    // formatting is repeated here.
    table: () =>
      underList(ESudoExamLevelRecord.reqSudoExamLevelRecord, [
        { head: '日期', width: 1.15, cell: ({ startTime }) => dateFormat(startTime, TO_MINUTE).replace(' ', '\n') },
        { head: '考级段位', cell: (row) => levelRankName(row) },
        { head: '考级用时', cell: ({ timeSpent }) => duration(timeSpent) },
        { head: '结果', cell: levelResult },
      ]),
  },
};

export class UISudoExamHistory extends UITablePage<SudokuHistory> {
  protected get title(): string {
    return HISTORIES[this.data].title;
  }

  /**
   * Hands over this screen, so that the busy state of a review belongs to the page whose button
   * was tapped.
   */
  protected get table(): Table {
    return HISTORIES[this.data].table(this);
  }
}
