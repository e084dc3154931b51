/*
 * Shows the halls for the graded exam and the simulation, and decides what a tap on a group leads
 * to. Both check the examinee first, then ask whether an exam is already running: a running one is
 * resumed, one in its last moments is turned away, and otherwise a tip is fetched and announced on
 * the ready screen. The graded hall also works from a status per group and sells or exchanges
 * tries, while the simulation hall only has a list of permitted groups.
 */
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { HallBanner, LevelCard, TriesLeft, tell, tellIfClosed } from '#modes/exams/hall/parts.tsx';
import { EExamHistor } from '#modes/exams/records/histories.tsx';
import { CGoBangExamineExamine, CGoBangExamineInfo, CGoBangExamineTip } from '#modes/exams/services/gobang.ts';
import { tellFailure } from '#net/http/failure.ts';
import {
  EGoBangExamRank,
  EXAM_RUNNING,
  GOBANG_EXAM_RANKS,
  type GobangExamKind,
  gobangGroupWord,
  LevelStatus,
  NO_TRIES,
} from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DGoBangExamineInfo, GobangExamTip, RunningExam } from '#protocol/replies/exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { buyTries, group, isExaminee, viewCertificate } from './errands.ts';

const { sceneTop } = UILayer;
/** With less time left, a running exam is as good as over. */
const LAST_MOMENTS_MS = 3000;

const NOT_SAT = { tone: 'muted', children: '待考核' } as const;
/**
 * The three statuses without a result share one badge. A status missing from this table gets no
 * tag, which is why the map is partial.
 */
const BADGES: Partial<Record<number, Parameters<typeof Tag>[0]>> = {
  [LevelStatus.locked]: NOT_SAT,
  [LevelStatus.open]: NOT_SAT,
  [LevelStatus.noTries]: NOT_SAT,
  [LevelStatus.passed]: { tone: 'teal', children: '已通过' },
  [LevelStatus.retake]: { tone: 'cinnabar', children: '补考' },
};

const refreshHall = () => stageBus.event(EXAM_EVENT.EXAM_HALL_REFRESH);

/**
 * A missing examineTime falls back to 3000, which is not below the limit, so such an exam can
 * still be resumed. With 2999 left it counts as ending, with 3000 it does not.
 */
const isEnding = ({ state, examineTime = LAST_MOMENTS_MS }: RunningExam) =>
  state === EXAM_RUNNING && examineTime < LAST_MOMENTS_MS;

function resume(rank: number, examType: GobangExamKind): void {
  // isReload tells the exam screen that it joins an exam under way; the ready screen passes false
  // for a fresh start.
  uicenter.show('GoBangExamGame', sceneTop, { data: { rank, isReload: true, examType }, group });
}

function announce({ rank, time, num, rule }: GobangExamTip, examType: GobangExamKind): void {
  uicenter.show('GoBangExamReady', sceneTop, { data: { rank, time, num, rule, examType }, group });
}

function groupCard(rank: EGoBangExamRank) {
  return {
    name: `box_level${rank + 1}`,
    seal: rank === EGoBangExamRank.TEN ? '定' : rank + 1,
    title: `${gobangGroupWord(rank)}组`,
  };
}

function HistoryButton({ name, pageType }: { name: string; pageType: EExamHistor }) {
  const show = () => uicenter.show('ExamHistory', sceneTop, { data: { gameType: GameKind.gobang_exam, pageType } });
  return (
    <Button name={name} variant="link" small onTap={show}>
      考核记录
    </Button>
  );
}

export class UIGoBangExamHall extends Screen<DGoBangExamineInfo> {
  @observable private state: DGoBangExamineInfo = { count: 0 };

  override onLoadCompleted(state: DGoBangExamineInfo): void {
    // The data passed on opening are shown first, and later refreshes replace them through
    // reqData.
    this.state = state;
    this.listen(stageBus, EXAM_EVENT.EXAM_HALL_REFRESH, this.reqData);
  }

  private async reqData(): Promise<void> {
    const reply = await this.own(CGoBangExamineInfo.reqGoBangExamineInfo());
    // A failed or empty reply leaves the last known state on screen.
    if (reply.ok && reply.data) this.state = reply.data;
  }

  private statusOf(rank: number): number | undefined {
    // Gives undefined both when no levels have arrived and when the rank is not among them. A tap
    // then does nothing, while the card is drawn as locked.
    return this.state.data?.find((level) => level.rank === rank)?.status;
  }

  private async onTypeClick(rank: number): Promise<void> {
    const status = this.statusOf(rank);
    if (status === undefined) return;
    if (status === LevelStatus.noTries) return this.offerTries();
    // Only open and retake go further. Any other status, a passed one included, ends here before a
    // request is made.
    if (status !== LevelStatus.open && status !== LevelStatus.retake) return tellIfClosed(status);
    if (!(await isExaminee(this))) return;
    const running = await this.busy(CGoBangExamineExamine.reqGoBangExamineExamine());
    if (!running.ok || !running.data) return;
    // An exam that is not running at all also takes this way, with false, and joinGame then
    // fetches the tip for a new one.
    if (!isEnding(running.data)) return this.joinGame(rank, running.data.state === EXAM_RUNNING);
    // The exam is about to close, so the hall is reloaded and the player is asked to wait for the
    // marking.
    refreshHall();
    uicenter.createWaitBox('考核时间已经到！正在批卷请稍后再试！');
  }

  private async joinGame(rank: number, isRunning: boolean): Promise<void> {
    if (isRunning) return resume(rank, GameKind.gobang_exam);
    const tip = await this.busy(CGoBangExamineTip.reqGoBangExamineTip(rank));
    // The tries can run out after the hall was loaded, so the reply code is checked as well and
    // leads to the same offer as the noTries status.
    if (!tip.ok) return tip.code === NO_TRIES ? this.offerTries() : tellFailure(tip);
    if (tip.data) announce(tip.data, GameKind.gobang_exam);
  }

  /**
   * Neither choice is a plain refusal: refuseText labels buying and agreeText labels exchanging. A
   * purchase gets refreshHall as its callback, so that the new count can be loaded.
   */
  private offerTries(): void {
    uicenter.createSelectorBox2({
      content: '当前无考核次数，\n请先购买/兑换考核次数',
      refuseText: '购买',
      agreeText: '兑换',
      leftCallBack: () => buyTries(this, refreshHall),
      rightCallBack: () => this.exchange(),
    });
  }

  private async exchange(): Promise<void> {
    // The dialog gets the hall's current state, and it opens only after the examinee check has
    // passed.
    if (await isExaminee(this)) uicenter.show('GoBangeExamNum', sceneTop, { data: this.state, group });
  }

  private level(rank: EGoBangExamRank) {
    // A rank without a status is treated as locked, so its card is dimmed and carries the muted
    // badge. The tap handler stays on, because onTypeClick decides what to say.
    const status = this.statusOf(rank) ?? LevelStatus.locked;
    const badge = BADGES[status];
    return (
      <LevelCard
        key={rank}
        {...groupCard(rank)}
        detail={`通过后获得${rank}级证书`}
        badge={badge && <Tag name={`img_type_level${rank + 1}`} {...badge} />}
        isDim={status === LevelStatus.locked}
        onTap={() => this.onTypeClick(rank)}
        certificate={
          status === LevelStatus.passed && {
            name: `btn_find_level${rank + 1}`,
            onTap: () => viewCertificate(this, rank),
          }
        }
      />
    );
  }

  render() {
    return (
      <Page title="等级考核" actions={<HistoryButton name="btn_play_history" pageType={EExamHistor.EXAM_HISTORY} />}>
        <HallBanner game={GameKind.gobang} title="五子棋等级考核">
          <TriesLeft count={this.state.count} />
        </HallBanner>
        {GOBANG_EXAM_RANKS.map((rank) => this.level(rank))}
      </Page>
    );
  }
}

/** Its data are the groups that the player may sit. */
export class UIGoBangsimulationHall extends QuietScreen<readonly number[] | null> {
  private async onLevelClick(rank: number): Promise<void> {
    // Null means that no list of groups is known, so taps are ignored without a message and each
    // card is dimmed.
    if (!this.data) return;
    if (!this.data.includes(rank)) return tell('请先参加10级组考核后 再来参加本次模拟考核');
    if (!(await isExaminee(this))) return;
    const running = await this.busy(CGoBangExamineExamine.reqCheckersSimulationExamine());
    if (!running.ok || !running.data) return;
    // Unlike the graded hall, this one has no statuses to reload, so the message alone is enough.
    if (isEnding(running.data)) return uicenter.createWaitBox('模拟考核时间已经到！正在批卷请稍后再试！');
    if (running.data.state === EXAM_RUNNING) return resume(rank, GameKind.gobang_simulation);
    const tip = await this.busy(CGoBangExamineTip.reqGoBangSimulationTip(rank));
    if (tip.ok && tip.data) announce(tip.data, GameKind.gobang_simulation);
  }

  render() {
    const invite = (
      <Button
        name="btn_invite_code"
        variant="secondary"
        onTap={() => uicenter.show('GoBangExamInviteCode', sceneTop, { group })}
      >
        输入邀请码
      </Button>
    );
    const history = <HistoryButton name="btn_exam_history" pageType={EExamHistor.EXAM_SIMULATION} />;
    return (
      <Page title="模拟考核" actions={history} footer={invite}>
        <HallBanner game={GameKind.gobang} title="五子棋模拟考核">
          题型与正式考核相同
        </HallBanner>
        {GOBANG_EXAM_RANKS.map((rank) => (
          <LevelCard
            key={rank}
            {...groupCard(rank)}
            detail="习题与实战"
            isDim={!this.data?.includes(rank)}
            onTap={() => this.onLevelClick(rank)}
          />
        ))}
      </Page>
    );
  }
}
