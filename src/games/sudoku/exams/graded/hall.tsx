/*
 * Shows the pink rank exams and leads a tap to the right next step: go back to a running exam,
 * wait, pay, or read the tips before the start. Each reply passes through one method that replaces
 * the data, restarts the age stopwatch and the countdown, and clears the held rank, so these
 * belong to the same moment. A tap first checks the entry, then asks the server for a running
 * exam, and only without one goes by the entry's own state. Payment and the refresh event lead
 * back to a new fetch.
 */
import { ClipboardList, ReceiptText } from 'lucide-preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { formatSeconds } from '#core/time/time.ts';
import { Countdown, stopwatch, wallTime } from '#core/time/timer.ts';
import { observable } from '#engine/observable.ts';
import { Apart } from '#engine/view.tsx';
import { Errands, HallBanner, LevelCard } from '#modes/exams/hall/parts.tsx';
import { EXAM_RUNNING } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { EPayType } from '#protocol/replies/shop.ts';
import type { DSudoExamineRankState, DSudoExamineRunning, GradedInfo } from '#protocol/replies/sudoku-exams.ts';
import { GradedState, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ESudoExamHistor, showsHistory } from '../histories.tsx';
import { ExamType, showExam } from '../play/opening.ts';
import { examRankName } from '../ranks.tsx';
import {
  ESudoExamineExamine,
  ESudoExamineInfo,
  ESudoExamineOrder,
  ESudoExamineOrderDetail,
  ESudoExaminePlayerRank,
  ESudoExamineTip,
} from '../requests.ts';
import { viewCertificate } from './certificate.tsx';

const { sceneTop } = UILayer;
const group = uiCreateGroup.sudoku;
/** An exam with less time left is not worth going back to. */
const LAST_MS = 5000;
const NO_RANK = 30;

const HISTORIES = [
  { name: 'btn_buy_history', icon: ReceiptText, label: '购买记录', onTap: showsHistory(ESudoExamHistor.EXAM_BUY) },
  {
    name: 'btn_exam_history',
    icon: ClipboardList,
    label: '考核记录',
    onTap: showsHistory(ESudoExamHistor.EXAM_HISTORY),
  },
];

/**
 * Milliseconds until the exam opens. A missing entry, a missing time and a negative one all count
 * as no wait.
 */
const waitOf = (entry: DSudoExamineRankState | undefined) => Math.max(0, entry?.activeTime ?? 0);

/** The graded exams of the three pink ranks. */
export class UISudoExamHall extends Screen<GradedInfo> {
  /**
   * The latest reply alone. Taps and the countdown go by it, while the cards are drawn from
   * `drawn`.
   */
  @observable private info: GradedInfo = {};
  /** A rank that a refresh leaves out keeps its looks, though it takes no tap. */
  @observable private drawn: GradedInfo = {};
  /** A rank without a step, such as 30, stands for none. */
  @observable private heldRank = NO_RANK;
  private readonly countdown = new Countdown(this, wallTime);
  /** Of what the hall shows. */
  private age = stopwatch();

  /** Only the last of the ranks that are not open yet counts down. */
  private get countingRank(): number | undefined {
    // If the second and the third rank both wait, the third is chosen and the second shows dashes.
    return PINK_RANKS.findLast((rank) => waitOf(this.info[rank]) > 0);
  }

  override onLoadCompleted(info: GradedInfo): void {
    // Emptied first because `take` merges into what is there; a refresh relies on that merge and
    // so does not empty it.
    this.drawn = {};
    this.take(info);
    void this.reqHeldRank();
    this.listen(stageBus, EXAM_EVENT.EXAM_HALL_REFRESH, this.refresh);
  }

  private take(info: GradedInfo): void {
    this.info = info;
    this.drawn = { ...this.drawn, ...info };
    this.age = stopwatch();
    this.heldRank = NO_RANK;
    // Whole seconds, rounded down: 4999 ms starts at 4. With no waiting rank the lookup falls to
    // key 0, and a missing entry gives 0.
    this.countdown.start(Math.floor(waitOf(this.info[this.countingRank ?? 0]) / 1000));
  }

  private async refresh(): Promise<void> {
    const reply = await this.own(ESudoExamineInfo.reqSudokuExamineInfo());
    if (reply.ok && reply.data) this.take(reply.data);
    await this.reqHeldRank();
  }

  private async reqHeldRank(): Promise<void> {
    const reply = await this.own(ESudoExaminePlayerRank.reqSudokuExaminePlayerRank());
    // Checked after the reply, so a rank is not shown while the countdown still runs; the banner
    // then keeps its dash.
    if (reply.ok && reply.data && this.countdown.isOver) this.heldRank = reply.data;
  }

  /**
   * The order of the checks matters. A passed rank and an unopened one are answered without a
   * request. An unpaid entry counts as unopened only if its time is not a number, so a time of 0
   * goes on.
   */
  private async onRankTap(rank: number): Promise<void> {
    const entry = this.info[rank];
    if (!entry) return;
    if (entry.state === GradedState.passed) return uicenter.createWaitBox('你已通过考核，无需重复考核');
    if (entry.state === GradedState.unpaid && typeof entry.activeTime !== 'number')
      return uicenter.createSelectorBox2({ content: '考核未开启！', isSingle: true });
    // Comes before paying or waiting, so that an exam under way is taken up again instead of a
    // second one being entered.
    const running = await this.own(ESudoExamineExamine.reqSudokuExamineExamine());
    if (running.ok) await (running.data ? this.rejoin(rank, running.data) : this.enter(rank, entry));
  }

  private async rejoin(rank: number, { examineTime, state }: DSudoExamineRunning): Promise<void> {
    // 4999 ms is too late and 5000 is still enough. Without a time the check is skipped and the
    // state decides.
    if (examineTime !== undefined && examineTime < LAST_MS) {
      stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);
      uicenter.createWaitBox('考核时间已经到！');
    } else if (state === EXAM_RUNNING) showExam({ rank, isReload: true, type: ExamType.graded });
    else await this.start(rank);
  }

  private async enter(rank: number, entry: DSudoExamineRankState): Promise<void> {
    // The wait has been running since the reply: once it is over the exam is open, without a refresh.
    const time = Math.ceil((waitOf(entry) - this.age()) / 1000);
    const isPaid = entry.state === GradedState.paid;
    // Any state other than paid and unpaid ends here without a message.
    if (!isPaid && entry.state !== GradedState.unpaid) return;
    if (time <= 0) return isPaid ? this.start(rank) : this.buy(rank, entry, true);
    // The wait differs by payment: a paid rank refreshes the hall from the callback, an unpaid one
    // can order from it. That order passes `false`, so paying does not lead straight to the start.
    const data = isPaid
      ? { type: 1, time, callfun: () => this.refresh() }
      : { type: 0, time, rank, callfun: () => this.buy(rank, entry, false) };
    uicenter.show('ExamCountTime', sceneTop, { data, group });
  }

  /**
   * An entry that already has an order number has that order looked up; otherwise a new order is
   * made. The amount follows the same choice: `orderAmount` for the old order, `price` for the new
   * one.
   */
  private async buy(rank: number, { orderNo }: DSudoExamineRankState, isOpen: boolean): Promise<void> {
    const reply = orderNo
      ? await this.own(ESudoExamineOrderDetail.reqSudokuExamineOrderDetail(orderNo))
      : await this.own(ESudoExamineOrder.reqSudokuExamineOrder(rank));
    if (!reply.ok || !reply.data) return;
    const { orderNo: code, orderAmount, price } = reply.data;
    const payCall = () => {
      // The payment may end after the hall has closed, and then nothing is fetched or opened from
      // here.
      if (!this.isOpen) return;
      void this.refresh();
      if (isOpen) void this.start(rank);
    };
    const data = { text: `考核需支付${orderNo ? orderAmount : price}元`, payType: EPayType.RMB, code, payCall };
    uicenter.show('SudoExamPay', sceneTop, { data, group });
  }

  /**
   * Opens the tips and not the exam itself. Without a tip nothing is shown.
   */
  private async start(rank: number): Promise<void> {
    const tip = await this.own(ESudoExamineTip.reqSudokuExamineTip(rank));
    if (tip.ok && tip.data) uicenter.show('SudoExamTimeTips', sceneTop, { data: tip.data, group });
  }

  private badge(rank: number, slot: number) {
    const entry = this.drawn[rank];
    const isPassed = entry?.state === GradedState.passed;
    if (waitOf(entry) > 0) {
      const time = () => {
        const { secondsLeft } = this.countdown;
        // The time appears only after the first tick. A wait of 65000 ms starts at 65, so dashes
        // stand until 64 is reached.
        const isCounting = rank === this.countingRank && secondsLeft < Math.floor(waitOf(entry) / 1000);
        return isCounting ? formatSeconds(secondsLeft, true) : '--:--';
      };
      return (
        <Tag name={`label_time${slot}`} tone="cinnabar">
          <Apart draw={time} />
        </Tag>
      );
    }
    return (
      <Tag name={`img_state${slot}`} tone={isPassed ? 'teal' : 'gold'}>
        {isPassed ? '已通过' : '待考核'}
      </Tag>
    );
  }

  render() {
    return (
      <Page title="数独考核">
        <HallBanner game={GameKind.sudoku} title="粉段考核">
          <Text name="img_user_rank" bold>
            当前段位：{this.heldRank % 10 > 0 ? examRankName(this.heldRank) : '—'}
          </Text>
        </HallBanner>
        {PINK_RANKS.map((rank, slot) => (
          <LevelCard
            key={rank}
            name={`btn_type${slot}`}
            seal={slot + 1}
            title={examRankName(rank)}
            detail="通过后获得段位证书"
            badge={this.badge(rank, slot)}
            onTap={() => this.oneAtATime(() => this.onRankTap(rank))}
            certificate={
              this.drawn[rank]?.state === GradedState.passed && {
                name: `btn_certificate${slot}`,
                // Nothing is passed to run before showing, so the hall stays open under the
                // certificate.
                onTap: () => viewCertificate(this, rank),
              }
            }
          />
        ))}
        <Errands of={HISTORIES} columns={HISTORIES.length} />
      </Page>
    );
  }
}
