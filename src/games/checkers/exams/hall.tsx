/*
 * Shows the draughts exam hall: the levels with their status, the tries left and the ways to the
 * side pages. What the server knows is held in `state`, given when the screen opens and fetched
 * again on EXAM_HALL_REFRESH. The play screen and the pay page's callback raise that event, so
 * neither needs a reference to the hall. A tap on a level passes the check of the examinee's
 * record and of the level's status, then leads back into a running exam or on to the announcement
 * of a new one.
 */
import { CirclePlay, ClipboardList, Headset, History, Mail, ReceiptText, ScrollText, Ticket } from 'lucide-preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { checkBindExamInfo } from '#modes/exams/examinee/binding.ts';
import { Errands, HallBanner, LevelCard, TriesLeft, tellIfClosed } from '#modes/exams/hall/parts.tsx';
import { orderedTries } from '#modes/exams/hall/tries-pay.tsx';
import { EExamCode } from '#modes/exams/records/exchange-code.tsx';
import { EExamHistor } from '#modes/exams/records/histories.tsx';
import {
  DCheckersExamInfo,
  DCheckersExamineExamine,
  DCheckersExamineOrder,
  DCheckersExamineTip,
} from '#modes/exams/services/checkers.ts';
import { CHECKERS_EXAM_RANKS, EXAM_RUNNING, LevelStatus } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DCheckersExamineInfo } from '#protocol/replies/exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { viewCertificate } from './dialogs.tsx';

const { sceneTop } = UILayer;
const group = uiCreateGroup.checkers;
/**
 * The two kinds are not interchangeable: codes, certificates and the examinee's record go by
 * `game`, while histories, purchases and the introduction go by `exam`.
 */
const game = GameKind.checkers;
const exam = GameKind.checkers_exam;
/**
 * Read by position alongside `CHECKERS_EXAM_RANKS`, and used only to build control names: position
 * 0 gives `img_fifteen`. A change in the order of the ranks must be repeated here.
 */
const LEVEL_WORDS = ['fifteen', 'fourteen', 'thirteen', 'twelve'];

/**
 * A status without an entry leaves the card without a badge. `open` and `noTries` look alike on
 * purpose of display only; a tap tells them apart.
 */
const STATUSES: Partial<Record<number, Parameters<typeof Tag>[0]>> = {
  [LevelStatus.locked]: { tone: 'muted', children: '未开启' },
  [LevelStatus.open]: { tone: 'gold', children: '待考核' },
  [LevelStatus.passed]: { tone: 'teal', children: '已通过' },
  [LevelStatus.retake]: { tone: 'cinnabar', children: '补考' },
  [LevelStatus.noTries]: { tone: 'gold', children: '待考核' },
};

const showCodes = (type: EExamCode) =>
  uicenter.show('UIExchangeCode', sceneTop, { data: { gametype: game, type }, group });
const showHistory = (pageType: EExamHistor) =>
  uicenter.show('ExamHistory', sceneTop, { data: { gameType: exam, pageType } });

/**
 * These entries need nothing from the hall's instance, so they are built once. The exchange entry
 * calls a method of the screen and is therefore made in `render`.
 */
const SIDE_SCREENS = [
  { name: 'btn_detailed', icon: ScrollText, label: '激活码明细', onTap: () => showCodes(EExamCode.CODE_DETAILED) },
  {
    name: 'btn_buy_history',
    icon: ReceiptText,
    label: '购买记录',
    onTap: () => uicenter.show('ExamBuyHistory', sceneTop, { data: exam }),
  },
  {
    name: 'btn_exchange_history',
    icon: History,
    label: '兑换记录',
    onTap: () => showHistory(EExamHistor.EXCHANGE_HISTORY),
  },
  {
    name: 'btn_play_history',
    icon: ClipboardList,
    label: '考核记录',
    onTap: () => showHistory(EExamHistor.EXAM_HISTORY),
  },
  {
    name: 'btn_apply_history',
    icon: Mail,
    label: '证书申请',
    onTap: () => uicenter.show('ApplyCertificateRecord', sceneTop, { data: game }),
  },
  {
    name: 'btn_exam_video',
    icon: CirclePlay,
    label: '考核介绍',
    onTap: () => uicenter.show('ExamViedo', UILayer.dialog, { data: exam }),
  },
  { name: 'btn_service', icon: Headset, label: '联系客服', onTap: () => showCodes(EExamCode.CODE_SERVICE) },
];

export class UICheckersExamHall extends Screen<DCheckersExamineInfo | null> {
  @observable private state: DCheckersExamineInfo | null = null;

  override onLoadCompleted(state: DCheckersExamineInfo | null): void {
    // May be null, in which case the levels are drawn as locked and a tap on them does nothing.
    this.state = state;
    this.listen(stageBus, EXAM_EVENT.EXAM_HALL_REFRESH, this.reqData);
  }

  private async reqData(): Promise<void> {
    const reply = await this.own(DCheckersExamInfo.reqCheckersExamineInfo());
    // A failed refresh keeps the last known state on show instead of emptying the hall.
    if (reply.ok) this.state = reply.data;
  }

  private async onTypeClick(position: number, rank: number): Promise<void> {
    const { count, data } = this.state ?? {};
    // Statuses are matched by position, so the server's list has to follow the order of
    // `CHECKERS_EXAM_RANKS`. Position 2 is the third rank drawn.
    const status = data?.[position]?.status;
    // Without a status there is nothing to enter, so the tap ends before the record is even looked
    // up.
    if (status === undefined || !(await checkBindExamInfo(this, game))) return;
    if (status === LevelStatus.noTries) return uicenter.createWaitBox('请购买考核次数!');
    // An open level with no tries left, or with an unknown count, leads to the code page rather
    // than to the exam.
    if (status === LevelStatus.open && !count) return showCodes(EExamCode.CODE_TIP);
    // By here only `open` and `retake` may go on; a locked or passed level, like any status not
    // handled above, is answered with a message.
    if (status !== LevelStatus.open && status !== LevelStatus.retake) return tellIfClosed(status);
    const running = await this.busy(DCheckersExamineExamine.reqCheckersExamineExamine());
    // The server's word on a running exam decides between rejoining and starting anew, so the
    // stored `state` is not relied on for it.
    if (running.ok && running.data) await this.joinGame(rank, running.data.state === EXAM_RUNNING);
  }

  /**
   * A running exam skips the announcement and opens the play screen at once. A new one needs the
   * tip first, because that reply is the announcement page's whole data; if it fails or is empty,
   * no page opens.
   */
  private async joinGame(rank: number, isReload: boolean): Promise<void> {
    if (isReload) return uicenter.show('CheckersExamGame', sceneTop, { data: { rank, isReload }, group });
    const tip = await this.busy(DCheckersExamineTip.reqCheckersExamineTip(rank));
    if (tip.ok && tip.data) uicenter.show('CheckersExamReady', sceneTop, { data: tip.data, group });
  }

  /**
   * The order has to exist before the pay page opens, since payment and confirmation both go by
   * its code. The callback raises the event the hall listens to, so the count is fetched from the
   * server and not added up here.
   */
  private async buyTries(): Promise<void> {
    const order = await this.busy(DCheckersExamineOrder.reqCheckersExamineOrder());
    if (!order.ok || !order.data) return;
    const data = orderedTries(order.data, () => stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH));
    uicenter.show('CheckersExamPay', sceneTop, { data, group });
  }

  /**
   * When the check fails, the tap ends here. After filling in the record, the examinee taps again
   * to reach the code page.
   */
  private async exchange(): Promise<void> {
    if (await checkBindExamInfo(this, game)) showCodes(EExamCode.CODE_EXCHANGE);
  }

  /**
   * Without data the level falls back to locked, which dims the card. Passing swaps the hint about
   * the certificate for a button that opens it. At position 1 the controls are named
   * `label_fourteen_type` and `btn_find_fourteen`.
   */
  private level(rank: number, position: number) {
    const word = LEVEL_WORDS[position];
    const status = this.state?.data?.[position]?.status ?? LevelStatus.locked;
    const badge = STATUSES[status];
    const isPassed = status === LevelStatus.passed;
    return (
      <LevelCard
        key={rank}
        name={`img_${word}`}
        seal={rank}
        title={`${rank}级考核`}
        detail={!isPassed && <span data-name={`label_tip_${word}`}>通过后获得{rank}级证书</span>}
        badge={badge && <Tag name={`label_${word}_type`} {...badge} />}
        isDim={status === LevelStatus.locked}
        onTap={() => this.onTypeClick(position, rank)}
        certificate={isPassed && { name: `btn_find_${word}`, onTap: () => viewCertificate(this, rank) }}
      />
    );
  }

  render() {
    const buy = (
      <Button name="btn_exbuy" variant="link" small onTap={() => this.buyTries()}>
        购买次数
      </Button>
    );
    const exchange = { name: 'btn_exchange', icon: Ticket, label: '兑换次数', onTap: () => this.exchange() };
    return (
      <Page title="国际跳棋考级" actions={buy}>
        <HallBanner game={game} title="国际跳棋考核">
          <TriesLeft count={this.state?.count} />
        </HallBanner>
        {CHECKERS_EXAM_RANKS.map((rank, position) => this.level(rank, position))}
        <Errands of={[exchange, ...SIDE_SCREENS]} />
      </Page>
    );
  }
}
