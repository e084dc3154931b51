/*
 * Shows the ranks of the sudoku mock exams and decides what a tap on one leads to: the certificate
 * upload, a message, or the list of its suites. The permits passed in on load fill the observable
 * list that render draws, and also give a chain of audit notices. SIMULATION_HALL_REFRESH on
 * stageBus makes the hall read the permits again, which redraws the tiles. The upload dialog
 * opened from here sends that event once it is done.
 */
import { ClipboardList, FileCheck, ReceiptText } from 'lucide-preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { ComSystemFun } from '#core/text/names.ts';
import { observable } from '#engine/observable.ts';
import { Errands } from '#modes/exams/hall/parts.tsx';
import type { DSudoSimulationPermit } from '#protocol/replies/sudoku-exams.ts';
import { Permit, PINK_RANKS } from '#protocol/sudoku-exams.ts';
import { ESudoExamRank } from '#protocol/sudoku-kinds.ts';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import css from '../exams.module.css';
import { ESudoExamHistor, showsHistory } from '../histories.tsx';
import { examBelt, examRankName, Medallion, stepNumeral } from '../ranks.tsx';
import { ESudoSimulationLevelPermit } from '../requests.ts';
import { fetchSuites } from './suites.tsx';

/**
 * The pause between a tap on one notice and the opening of the next.
 */
const NEXT_NOTICE_MS = 30;

const HISTORIES = [
  { name: 'btn_buy_history', icon: ReceiptText, label: '购买记录', onTap: showsHistory(ESudoExamHistor.BUY) },
  { name: 'btn_play_history', icon: ClipboardList, label: '答题记录', onTap: showsHistory(ESudoExamHistor.HISTORY) },
  {
    name: 'btn_examine_history',
    icon: FileCheck,
    label: '审核记录',
    onTap: showsHistory(ESudoExamHistor.EXAMINE_HISTORY),
  },
];

/** The refused audits, then the passed ones. */
function noticesOf(permits: readonly DSudoSimulationPermit[]): string[] {
  // Entries are left out by position, not by level: as many from the start as there are pink
  // ranks. The list must therefore begin with those.
  const news = permits.slice(PINK_RANKS.length).filter(({ hasTip }) => hasTip);
  const ranks = (result: Permit) =>
    news.filter(({ permit }) => permit === result).map(({ level }) => examRankName(level));
  // With two refusals and one pass that carry a tip, this gives three notices, and the pass comes
  // last.
  return [
    ...ranks(Permit.none).map((rank) => `很抱歉\n您申请的${rank}模拟题审核未通过\n可以前往审核记录查看详细原因`),
    ...ranks(Permit.passed).map((rank) => `恭喜您\n您申请的${rank}模拟题审核已通过\n可以前往获取模拟题`),
  ];
}

function UISimulationHallItem({ rank, onTap }: { rank: number; onTap(): unknown }) {
  const belt = examBelt(rank);
  return (
    <div class={cx(css.belted, css.cell)} data-belt={belt}>
      <Tap name={`btn_rank${rank}`} class={css.tile} onTap={onTap}>
        <Medallion belt={belt}>{stepNumeral(rank)}</Medallion>
        {examRankName(rank)}
      </Tap>
    </div>
  );
}

export class UISimulationHall extends Screen<readonly DSudoSimulationPermit[]> {
  @observable private permits: readonly DSudoSimulationPermit[] = [];

  override onLoadCompleted(permits: readonly DSudoSimulationPermit[]): void {
    // Notices are built from this first list only. A later refresh replaces the tiles without
    // announcing anything.
    this.permits = permits;
    this.listen(stageBus, EXAM_EVENT.SIMULATION_HALL_REFRESH, this.refresh);
    this.announce(noticesOf(permits));
  }

  /** Each notice's button leads to the next; its close mark ends the chain. */
  private announce([content, ...rest]: readonly string[]): void {
    const rightCallBack = () => this.after(NEXT_NOTICE_MS, () => this.announce(rest));
    // An empty list has no content, so nothing opens and the chain ends by itself.
    if (content) uicenter.createSelectorBox2({ content, isSingle: true, rightCallBack });
  }

  private async refresh(): Promise<void> {
    const reply = await this.own(ESudoSimulationLevelPermit.reqSudokuSimulationLevelPermit());
    // A failed or empty reply leaves the old tiles in place.
    if (reply.ok && reply.data) this.permits = reply.data;
  }

  /**
   * The order of the checks matters. An audited rank without a permit goes straight to the upload,
   * a waiting one asks before it replaces the earlier application, and only then is any other
   * state short of passed turned away. Ranks that need no audit fall through to their suites
   * unless they are waiting.
   */
  private async onRankTap({ level: rank, permit }: DSudoSimulationPermit): Promise<void> {
    // Pink ranks and those that sort before YELLOW_1 are open without a certificate.
    const needsAudit = !PINK_RANKS.includes(rank) && rank >= ESudoExamRank.YELLOW_1;
    const upload = () =>
      uicenter.show('SudoExamRank', UILayer.sceneTop, { data: { rank }, group: uiCreateGroup.sudoku });
    if (needsAudit && permit === Permit.none) return upload();
    if (permit === Permit.waiting) {
      const content = '您已提交审核，请耐心等待。\n\n注意：重新上传审核后，之前的审核将撤销。';
      return uicenter.createSelectorBox2({ content, refuseText: '取消', agreeText: '重新上传', rightCallBack: upload });
    }
    if (needsAudit && permit !== Permit.passed)
      return uicenter.createWaitBox(`请先完成${examRankName(ComSystemFun.getUpRankStr(rank))}模拟题`);
    // fetchSuites reports an empty rank itself, so nothing more is said here when it gives
    // undefined.
    const data = await this.own(fetchSuites(rank));
    if (data) uicenter.show('SimulationRankType', UILayer.sceneTop, { data });
  }

  render() {
    const header = (
      <div class={css.errands}>
        <Errands of={HISTORIES} columns={HISTORIES.length} />
      </div>
    );
    return (
      <Page title="数独模拟题" header={header}>
        <div class={css.tiles} data-name="list_data">
          {this.permits.map((entry) => (
            <UISimulationHallItem key={entry.level} rank={entry.level} onTap={() => this.onRankTap(entry)} />
          ))}
        </div>
      </Page>
    );
  }
}
