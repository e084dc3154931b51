/*
 * Lists the mock suites of one rank and starts, sells or repeats them. The hall calls fetchSuites
 * before it opens the screen, and the screen calls it again on every refresh. A tap runs through
 * onSuiteTap, which may ask the server for a running exam and then either starts the suite or
 * opens the pay dialog. After a purchase that dialog calls refresh through payCall, and so the
 * tags and the buy status come up to date.
 */
import { RotateCcw } from 'lucide-preact';
import { Dispatcher, EXAM_EVENT } from '#core/events.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { observable } from '#engine/observable.ts';
import { HallBanner } from '#modes/exams/hall/parts.tsx';
import { reloadPlayer } from '#net/pay/balance.ts';
import { EXAM_RUNNING } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DSudoSimulationSuiteInfo as Suite } from '#protocol/replies/sudoku-exams.ts';
import { BuyStatus } from '#protocol/sudoku-exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../exams.module.css';
import { ExamType, showExam } from '../play/opening.ts';
import { examBelt, examRankName, Medallion } from '../ranks.tsx';
import { ESudoSimulationExamin, ESudoSimulationSuite } from '../requests.ts';

/**
 * At most this many suites are drawn; further ones in the reply do not appear.
 */
const SLOTS = 3;
const ANSWERED = 1;

/** Gives a rank's suites only if it has any, and otherwise says so. */
export async function fetchSuites(rank: number): Promise<readonly Suite[] | undefined> {
  // Callers get undefined both for a failed request and for an empty list, but only the empty list
  // brings up the message here.
  const reply = await ESudoSimulationSuite.reqSudokuSimulationSuite(rank);
  if (!reply.ok || !reply.data) return undefined;
  if (reply.data.length > 0) return reply.data;
  uicenter.createWaitBox('题目数据未配置，请联系管理员。');
  return undefined;
}

/**
 * A missing price reads as 0. A price of 5 gives 5, then the currency's name, then 解锁.
 */
const unlockText = ({ price = 0, buyType }: Suite) => `${price}${ComSystemFun.getBuyTypeName(buyType)}解锁`;

/**
 * isReload is false, so the exam screen begins a new attempt and does not reconnect.
 */
function start({ level, suiteCode }: Suite): void {
  showExam({ rank: level, isReload: false, type: ExamType.mock, code: suiteCode });
}

function offerRedo(suite: Suite): void {
  const content = '你已做过该套模拟题\n是否重做？';
  uicenter.createSelectorBox2({ content, refuseText: '取消', rightCallBack: () => start(suite) });
}

/** The suites of one rank. */
export class UISimulationRankType extends Screen<readonly Suite[]> {
  @observable private suites: readonly Suite[] = [];

  /**
   * Read from the first suite, as the screen is given no rank of its own. It is 0 until the suites
   * are set, so refresh relies on a list that is not empty, which fetchSuites ensures.
   */
  private get rank(): number {
    return this.suites[0]?.level ?? 0;
  }

  override onLoadCompleted(suites: readonly Suite[]): void {
    this.suites = suites;
    this.listen(Dispatcher, EXAM_EVENT.SIMULATION_LIST_REFRESH, this.refresh);
  }

  /**
   * The result tells the pay dialog whether the list could be read: on false, the old suites stay
   * on show.
   */
  private async refresh(): Promise<boolean> {
    const suites = await this.own(fetchSuites(this.rank));
    if (!suites) return false;
    // A purchase may have changed the balance, so the player is loaded again along with the
    // suites.
    reloadPlayer();
    this.suites = suites;
    return true;
  }

  private async onSuiteTap(suite: Suite): Promise<void> {
    // An answered suite goes to the redo question before anything is asked of the server or the
    // buy status is looked at.
    if (suite.answerRecord === ANSWERED) return offerRedo(suite);
    const running = await this.own(ESudoSimulationExamin.reqSudokuSimulationExamin());
    if (!running.ok || !running.data) return;
    const { buyStatus, buyType: payType, suiteCode: code } = suite;
    // A running exam starts without a look at the buy status; otherwise only a bought suite does.
    if (running.data.state === EXAM_RUNNING || buyStatus === BuyStatus.bought) start(suite);
    else if (buyStatus === BuyStatus.barred) uicenter.createWaitBox('无购买资格！');
    else if (buyStatus === BuyStatus.forSale) {
      // payCall hands on the promise of refresh, because the dialog compares its result with
      // false.
      const data = { text: `需支付${unlockText(suite)}`, payType, code, payCall: () => this.refresh() };
      uicenter.show('SudoExamPay', UILayer.sceneTop, { data, group: uiCreateGroup.sudoku });
    }
  }

  private slot(suite: Suite, slot: number) {
    const belt = examBelt(suite.level);
    // No price, or a price of 0, reads as free; otherwise a bought suite says so, and false lets
    // the price show instead. This is only the label: onSuiteTap goes by buyStatus.
    const owned = !suite.price ? '免费' : suite.buyStatus === BuyStatus.bought && '已购买';
    return (
      <div key={slot} class={cx(css.belted, css.suite)} data-belt={belt}>
        <Tap name={`btn_type${slot}`} onTap={() => this.oneAtATime(() => this.onSuiteTap(suite))}>
          <Medallion belt={belt}>{slot + 1}</Medallion>
          <Column gap={12} align="start">
            <Text size="xl" bold>
              第{ComSystemFun.getNumFromCnnum(slot + 1)}套
            </Text>
            <Tag name={`label_type${slot}`} tone={owned ? 'teal' : 'gold'}>
              {owned || unlockText(suite)}
            </Tag>
          </Column>
        </Tap>
        {suite.answerRecord === ANSWERED && (
          <Button
            name={`btn_type_replay${slot}`}
            variant="secondary"
            small
            icon={RotateCcw}
            onTap={() => offerRedo(suite)}
          >
            重做
          </Button>
        )}
      </div>
    );
  }

  render() {
    return (
      <Page title="数独模拟题">
        <HallBanner game={GameKind.sudoku} title={examRankName(this.rank)}>
          <Text bold>限时作答，交卷后可以复盘</Text>
        </HallBanner>
        {this.suites.slice(0, SLOTS).map((suite, slot) => this.slot(suite, slot))}
      </Page>
    );
  }
}
