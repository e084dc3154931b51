/*
 * The entry screen for level exams: a timetable of exams, the player's account and the errands
 * around it. Loading starts four independent requests, for the timetable, rules, binding and
 * account, and the refresh event repeats the first and the last. Exams, authentication and
 * certificates are open only to a player bound as an examinee; others are sent to the contact form
 * first. The account is one shared object that the exam detail also changes, so its number of
 * tries can change without a reload here.
 */
import { Award, BadgeCheck, ClipboardList, ReceiptText, Ticket } from 'lucide-preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { dateFormat } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import { showExamContact } from '#modes/exams/examinee/binding.ts';
import { Errands, HallBanner, TriesLeft } from '#modes/exams/hall/parts.tsx';
import { DExamBindInfo } from '#modes/exams/services/shared.ts';
import { telling } from '#net/http/failure.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DSudoExamLevelInfo, LevelRules } from '#protocol/replies/sudoku-exams.ts';
import type { ReplyOf } from '#protocol/replies.ts';
import { Attendance, AuditStatus, ESudoExamLevelStage as Stage } from '#protocol/sudoku-exams.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, pageAfter } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from '../exams.module.css';
import { ESudoExamHistor, showsHistory } from '../histories.tsx';
import { ExamType, showExam } from '../play/opening.ts';
import { levelBelt, levelRankName } from '../ranks.tsx';
import {
  CSudoAuthNewNotice,
  CSudoAuthNewNoticeRead,
  CSudoExamineCertificateList,
  DSudoExamLevelDetail,
  DSudoExamList,
  ESudoLevelRuleImg,
} from '../requests.ts';
import { LevelAccount } from './account.ts';
import { buyTries } from './pay.ts';

const { sceneTop } = UILayer;
const group = uiCreateGroup.sudoku;
const game = GameKind.sudoku;
const PAGE_SIZE = 20;

/** A stage in which the player cannot act has a `refusal`. */
const STAGES: Partial<Record<Stage, { label: string; refusal?: string }>> = {
  [Stage.Unable]: { label: '未开始', refusal: '无法报名' },
  [Stage.Pre]: { label: '预报名' },
  [Stage.Registered]: { label: '已报名', refusal: '已报名' },
  [Stage.RegisteredOver]: { label: '报名结束', refusal: '报名已结束' },
  [Stage.Ready]: { label: '进场中' },
  [Stage.Exam]: { label: '考级中' },
  [Stage.End]: { label: '已结束', refusal: '已结束' },
};

/**
 * A stage missing from the table gives an empty label that is not marked active. Active means that
 * the stage has no refusal, so the player can still do something.
 */
function SudoExamLevelHallItem({ exam, onTap }: { exam: DSudoExamLevelInfo; onTap(): unknown }) {
  const stage = STAGES[exam.stage];
  return (
    <div class={cx(css.belted, css.cell)} data-belt={levelBelt(exam.rank)}>
      <Tap name="btn_exam" class={css.entry} onTap={onTap}>
        <span>
          <Text size="l" bold clip>
            {exam.name}
          </Text>
          <Text size="s">考级时间：{dateFormat(exam.startAt, 'yyyy-MM-dd HH:mm')}</Text>
          {exam.fee === 0 ? <Tag>免费</Tag> : <Tag tone="gold">消耗1次考级次数</Tag>}
        </span>
        <b class={css.stage} data-name="label_stage" data-active={stage && !stage.refusal}>
          {stage?.label}
        </b>
      </Tap>
    </div>
  );
}

export class UISudoExamLevelHall extends Screen {
  @observable private userInfo: LevelAccount | undefined = undefined;
  @observable private ruleData: LevelRules | undefined = undefined;
  /**
   * Not observable, because render does not use it; only the tap handlers ask for it.
   */
  private isBindExam = false;
  /**
   * The page to ask for is worked out from the rows already held, so the request and pageAfter
   * must use the same size.
   */
  private readonly list = new AdaptionList<DSudoExamLevelInfo, ReplyOf<'reqSudokuExamList'>>(this, {
    load: (_, held) => DSudoExamList.reqSudokuExamList(pageAfter(held, PAGE_SIZE), PAGE_SIZE),
    rows: (data) => data?.list,
  });

  override onLoadCompleted(): void {
    // Data from an earlier opening is dropped first, so the header shows dashes until the new
    // account arrives. None of the requests waits for another.
    this.userInfo = undefined;
    this.ruleData = undefined;
    this.list.reload();
    void this.reqRules();
    void this.checkBinding();
    void this.reqAccount();
    this.listen(Dispatcher, UI_EVENT.REFRESH_SUDO_EXAM_LEVEL_HALL, this.reqInfo);
  }

  /**
   * Called after a purchase and by the refresh event. The rules and the binding are not asked for
   * again.
   */
  private reqInfo(): void {
    void this.reqAccount();
    this.list.reload();
  }

  private async reqAccount(): Promise<void> {
    const reply = await this.own(CSudoAuthNewNotice.getSudoAuthNewNotice());
    // A success puts a new object in place, and a detail that is already open keeps the old one.
    // On failure the last known account stays.
    if (reply.ok && reply.data) this.userInfo = new LevelAccount(reply.data);
  }

  private async reqRules(): Promise<void> {
    const reply = await this.own(ESudoLevelRuleImg.reqSudoLevelRuleImg());
    if (reply.ok && reply.data) this.ruleData = reply.data;
  }

  private async checkBinding(): Promise<void> {
    // Until the reply is in, the player counts as not bound, so a tap made during the check leads
    // to the contact form. A success without data also means not bound.
    this.isBindExam = false;
    const reply = await this.busy(telling(DExamBindInfo.reqBindInfo({ type: game })));
    this.isBindExam = reply.ok && Boolean(reply.data);
  }

  getBindExam(): boolean {
    return this.isBindExam;
  }

  goExamContact(): void {
    // After saving, the server is asked again instead of simply setting the flag, so the hall goes
    // by what was really stored.
    showExamContact(this, game, { onSaved: () => this.checkBinding() });
  }

  /** Anyone else gets the contact form, and then taps again. */
  private isExaminee(): boolean {
    if (!this.getBindExam()) this.goExamContact();
    return this.getBindExam();
  }

  /** The row may be minutes old, so the fresh detail decides. */
  private async onExamTap({ examId, rank, area }: DSudoExamLevelInfo): Promise<void> {
    if (!this.isExaminee()) return;
    const reply = await this.busy(DSudoExamLevelDetail.reqSudokuExamLevelDetail(examId));
    if (!reply.ok || !reply.data) return;
    const { stage, absent } = reply.data;
    // A finished attempt outranks the stage: the player is told so even while the exam is still
    // running for others. Only then does the stage's own refusal count.
    const refusal = absent === Attendance.finished ? '你已考核完毕' : STAGES[stage]?.refusal;
    if (refusal) return uicenter.createWaitBox(refusal);
    if (stage === Stage.Pre) {
      // The account goes along as the same object, so tries bought or spent in the detail show up
      // in this header.
      const data = { examList: reply.data, userInfo: this.userInfo, examArea: area };
      return uicenter.show('UISudoExamLevelInfo', sceneTop, { data });
    }
    // Registered, ended and similar stages have been refused above. This stops a stage that the
    // table does not know from opening the game.
    if (stage !== Stage.Ready && stage !== Stage.Exam) return;
    // Entry needs a registration as well as the right stage. The exam id becomes the code that the
    // game is opened with.
    if (absent === Attendance.unregistered) uicenter.createWaitBox('未报名');
    else showExam({ levelRank: rank, isReload: false, type: ExamType.level, code: examId });
  }

  private async onAuthTap(): Promise<void> {
    const { userInfo } = this;
    // The account is checked first, so a tap before it has loaded does nothing and does not bring
    // up the contact form.
    if (!userInfo || !this.isExaminee()) return;
    const { record } = userInfo;
    // Without an audit there is no result to show, so the player goes straight to a first claim.
    if (!record.auditId) return uicenter.show('SudoExamLevelAuth', sceneTop);
    // Reports the audit as read. If that fails, nothing opens and notice stays as it was, so the
    // next tap tries again.
    const reply = await this.own(CSudoAuthNewNoticeRead.getSudoAuthNewNoticeRead(record.auditId));
    if (!reply.ok) return;
    // A refused audit with notice 0 shows its state; the next tap finds notice 1 and opens a new
    // claim. A waiting audit shows its state each time, so no second claim is made meanwhile.
    if (userInfo.notice && record.auditStatus !== AuditStatus.waiting) uicenter.show('SudoExamLevelAuth', sceneTop);
    else uicenter.show('SudoExamLevelAuthState', sceneTop, { data: record });
    // Must come after the choice above, which depends on the old value. It also takes the badge
    // off the button.
    userInfo.notice = 1;
  }

  private async onCertificatesTap(): Promise<void> {
    if (!this.isExaminee()) return;
    const reply = await this.own(CSudoExamineCertificateList.reqSudoExamCertificateList());
    // An empty array passes this check, so a player without certificates still gets the screen,
    // with its own empty notice.
    if (reply.ok && reply.data) uicenter.show('SudoExamLevelCertificateList', sceneTop, { data: reply.data, group });
  }

  private header() {
    // Two different gaps are told apart: an account without a rank reads 无等级, and an account not
    // yet loaded reads as a dash.
    const { rank, area } = this.userInfo?.record ?? {};
    const held = rank ? levelRankName({ rank, area }, '带') : '无等级';
    // Exactly 0 means unread. An undefined notice, or no account at all, gives no badge.
    const badge = this.userInfo?.notice === 0;
    // A hasty second tap would find the result read, and cover it with a new form.
    const authenticate = () => this.oneAtATime(() => this.onAuthTap());
    const errands = [
      { name: 'btn_buy', icon: Ticket, label: '购买次数', onTap: () => buyTries(this, () => this.reqInfo()) },
      { name: 'btn_auth', icon: BadgeCheck, label: '段位认证', badge, onTap: authenticate },
      { name: 'btn_certificates', icon: Award, label: '我的证书', onTap: () => this.onCertificatesTap() },
      {
        name: 'btn_buy_history',
        icon: ReceiptText,
        label: '购买记录',
        onTap: showsHistory(ESudoExamHistor.EXAM_LEVEL_BUY),
      },
      {
        name: 'btn_exam_history',
        icon: ClipboardList,
        label: '考级记录',
        onTap: showsHistory(ESudoExamHistor.EXAM_LEVEL_HISTORY),
      },
    ];
    // The column count follows the number of errands, so adding one keeps them all in a single
    // row.
    return (
      <Column class={css.errands} gap={20}>
        <HallBanner game={game} title="数独段位考级">
          <Column gap={0}>
            <Text name="label_rank" bold>
              当前段位：{this.userInfo ? held : '-'}
            </Text>
            <TriesLeft count={this.userInfo?.num} />
          </Column>
        </HallBanner>
        <Errands of={errands} columns={errands.length} />
      </Column>
    );
  }

  render() {
    // The rules link appears only once the rules have loaded and are marked for display. A failed
    // request simply leaves it out.
    const { ruleData: data } = this;
    const rules = data?.display ? (
      <Button
        name="btn_rule"
        variant="link"
        small
        onTap={() => uicenter.show('UISudoExamLevelRule', sceneTop, { data, group })}
      >
        考级规则
      </Button>
    ) : undefined;
    return (
      <Page title="数独考级" actions={rules} header={this.header()} bare>
        <PagedList name="list_exams" list={this.list} empty="暂无考级安排">
          {(exam) => <SudoExamLevelHallItem exam={exam} onTap={() => this.onExamTap(exam)} />}
        </PagedList>
      </Page>
    );
  }
}
