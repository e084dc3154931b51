/*
 * Shows one competition and keeps its status button, facts, round tabs and broadcast lines up to
 * date while the page is open. Loading creates a `PlayerStatus`, which from then on holds the rule
 * and the player's state; socket messages and bus events make it ask again, and the observable
 * fields redraw the page. A changed rule refills the round tabs and fetches the broadcast. The
 * button passes the same `PlayerStatus` to `onSign`, and `hold` reads its state to decide what the
 * page is waiting for.
 */
import { Award, BookOpenText, ChartNoAxesColumn, Headset, type LucideIcon, Swords, UserRound } from 'lucide-preact';
import { DVersion } from '#core/config/build.ts';
import { Dispatcher, MATCH_EVENT, stageBus, UI_EVENT } from '#core/events.ts';
import { FNative } from '#core/native/native.ts';
import { GameUtils } from '#core/text/game-text.ts';
import { formatTime1 } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { telling } from '#net/http/failure.ts';
import { hear } from '#net/socket/hear.ts';
import { DMatchState, EVENT_PLATFORM, FeeType, PUZZLE_MODE } from '#protocol/competitions.ts';
import { GameKind, RoomType } from '#protocol/kinds.ts';
import { GameOp } from '#protocol/operations.ts';
import type { DMatchRotation, DMatchRule } from '#protocol/replies/competitions.ts';
import { backPress } from '#ui/exit-guard.ts';
import { Button, IconButton } from '#ui/kit/button.tsx';
import { Card } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Hold, UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import type { ScreenName } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ScrollingLine } from '#ui/widgets/long-content.tsx';
import { InfoRow } from '#ui/widgets/order.tsx';
import { UISliderSelect } from '#ui/widgets/selectors.tsx';
import { api, DMatchAdvisoryDetail, DMatchBroad } from '../api.ts';
import { periodText, RoundBar, recordsIn, roundTabs, ShareButton } from '../parts.tsx';
import { UICompetitionNotice } from '../texts/notice.tsx';
import { UIBarrage } from './barrage.tsx';
import css from './detail.module.css';
import { joinRuleOf } from './enter.ts';
import { onSign } from './sign-up.ts';
import { PlayerStatus } from './status.ts';

const { sceneTop } = UILayer;
/**
 * `unknown` is for a player whose state has not arrived; the button is disabled at that time.
 */
const BUTTON_LOOKS = { go: 'primary', wait: 'gold', unknown: 'secondary' } as const;

/**
 * A fee of 0 or none at all is free whatever its type. Otherwise 30 reads ¥30 for `FeeType.money`
 * and 30金币 for any other type.
 */
function feeText({ registrationFee, feeType }: DMatchRule): string {
  if (!registrationFee) return '免费';
  return feeType === FeeType.money ? `¥${registrationFee}` : `${registrationFee}金币`;
}

interface PlayPeriod {
  enableStartTime?: string | null;
  enableEndTime?: string | null;
}

/**
 * Periods lacking a start or an end are left out, and the rest stand one to a line. With none left
 * the result is an empty string, on which `RoundInfo` drops the whole row.
 */
function playPeriods(text: string | undefined): string {
  return recordsIn<PlayPeriod>(text)
    .flatMap(({ enableStartTime: start, enableEndTime: end }) =>
      start && end ? `${formatTime1(start)} - ${formatTime1(end)}` : [],
    )
    .join('\n');
}

function RoundInfo({ rule, round }: { rule: DMatchRule; round: DMatchRotation }) {
  // Only go names a board, so a size of 19 puts 棋盘：19路 on a line of its own before the rules of
  // play.
  const board = rule.type === GameKind.go ? `棋盘：${round.boardSize}路\n` : '';
  const periods = playPeriods(round.enableTimeParts);
  return (
    <Card name="box_ring" title={`赛程信息(${round.title})`} class={css.facts}>
      <InfoRow label={round.title}>{periodText(round.startAt, round.endAt)}</InfoRow>
      <InfoRow name="label_rule" label="对局规则">
        {board + GameUtils.getMatchDesc(joinRuleOf(rule, round), rule.type, RoomType.MATCH)}
      </InfoRow>
      {periods && (
        <InfoRow name="box_time_parts" label="对局时段">
          {periods}
        </InfoRow>
      )}
    </Card>
  );
}

/**
 * A join answer settles the choice of difficulty, so its screen goes. It need not be open.
 */
const onJoin = () => uicenter.closeIfOpen('CompetitionSelectDifficulty');

/** A component of its own, so that the countdown redraws nothing else. */
function StatusButton({ player }: { player: PlayerStatus }) {
  // Both values are read here and not in the page's `render`, which ties their changes to this
  // component alone.
  const { look, text } = player;
  const tap = () => player.screen.oneAtATime(() => onSign(player));
  return (
    <Button
      name="btn_bottom"
      class={css.status}
      block
      variant={BUTTON_LOOKS[look ?? 'unknown']}
      disabled={!look}
      label={text ? undefined : '赛事状态'}
      onTap={tap}
    >
      <span data-name="label_status">{text}</span>
    </Button>
  );
}

/**
 * Screens that may lie above the page while `isInFront` still counts it as the one in front. A
 * further prompt of this sort that is no overlay has to be listed here, or `hold` falls to `none`
 * while it is open.
 */
const ASKED_HERE: readonly ScreenName[] = [
  'CompetitionNotice',
  'UICompetitionCnf',
  'CompetitionSelectDifficulty',
  'UICommonWaitBox',
];

export class UICompetitionDetail extends QuietScreen<DMatchRule> {
  @observable private player: PlayerStatus | undefined;
  @observable private promotion = '';
  @observable private barrageArr: readonly string[] = [];
  private readonly ringSelect = new UISliderSelect<number>();

  /**
   * Before loading there is no player yet, and the data the screen was opened with serves instead.
   * Afterwards the player's rule wins, as it can be newer than that data.
   */
  private get rule(): DMatchRule {
    return this.player?.rule ?? this.data;
  }

  /**
   * Both conditions are needed. It decides between the sudoku record screens and the general ones.
   */
  private get isPuzzle(): boolean {
    return this.rule.mode === PUZZLE_MODE && this.rule.type === GameKind.sudoku;
  }

  /**
   * The same screen can be opened again for another competition. Everything that belongs to the
   * previous one is therefore replaced or cleared before the first request, so that a failed
   * answer cannot leave old content standing.
   */
  override onLoadCompleted(rule: DMatchRule): void {
    const player = new PlayerStatus(this, rule);
    const refresh = () => void player.setBottomBtn();
    this.player = player;
    this.promotion = '';
    this.barrageArr = [];

    for (const op of [GameOp.JOIN_MATCH, GameOp.JOIN_MATCH_ARRANGE] as const) hear(this, op, onJoin);
    hear(this, GameOp.MATCH_STATUS, refresh);
    // An end without content does not count and triggers no request.
    hear(this, GameOp.GAME_END, (end) => end && refresh());
    this.listen(stageBus, MATCH_EVENT.REFRESH_STATUS, refresh);
    this.listen(stageBus, UI_EVENT.NET_RECOVER, refresh);
    this.listen(stageBus, UI_EVENT.UI_BACK_GROUND, refresh);
    this.listen(Dispatcher, MATCH_EVENT.REFRESH_BARRAGE, () => void this.askBroadcast());

    void UICompetitionNotice.openNotice(rule.competitionCode, this);
    // Runs for each new rule of this player. The tabs must follow its rounds, and the broadcast
    // can change together with the rule.
    this.watch(
      () => player.rule,
      ({ rotations, rule: round }) => {
        // Without a current round no number is passed on for the selection.
        this.ringSelect.refreshView(roundTabs(rotations), round?.rotation);
        void this.askBroadcast();
      },
    );
    void player.reqVekuMatch();
    refresh();
  }

  /** He has this page before him, also beneath what it asks of him. */
  get isInFront(): boolean {
    // Looks from the top down for the first screen that is neither an overlay nor one of
    // `ASKED_HERE`, and compares it with this one. Any other screen on top therefore takes the
    // page out of the front.
    return uicenter.open.findLast(({ name, screen }) => !screen.overlay && !ASKED_HERE.includes(name))?.screen === this;
  }

  /** His round has begun here, or it is not known yet whether it has. A queue waits longer than another's round. */
  override get hold(): Hold {
    // An unknown state is treated as `START`, so the page holds from the beginning and lets go
    // once an answer says otherwise.
    const state = this.player?.matchStatus?.s ?? DMatchState.START;
    // Only an explicit 0 counts as not arranged; a missing value or a missing player counts as
    // arranged.
    const isArranged = this.player?.rule.showLayout !== 0;
    // A game in progress holds in either case, while one that can merely be started holds only if
    // it is arranged.
    const mayBegin = state === DMatchState.AGAINSTING || (state === DMatchState.START && isArranged);
    return mayBegin && this.isInFront ? Hold.search : Hold.none;
  }

  override onBackPress(): void {
    backPress();
  }

  private async askBroadcast(): Promise<void> {
    // Without this switch nothing is asked and what is shown stays. The same holds for a failed
    // reply, whereas a successful one that lacks a field empties that field.
    if (this.rule.derail !== 1) return;
    const reply = await this.own(DMatchBroad.req(this.rule.competitionCode));
    if (!reply.ok) return;
    this.promotion = reply.data?.promotionContent ?? '';
    this.barrageArr = reply.data?.broadcastList ?? [];
  }

  private async openRanking(): Promise<void> {
    const { rule: data } = this;
    // Competitions of this one type have their ranking on a web page, whose address must be
    // fetched first. The others have a screen of their own.
    if (data.competitionType !== EVENT_PLATFORM.competitionType) {
      uicenter.show(this.player?.isPartnerMatch ? 'UIVekuRank' : 'CompetitionRank', sceneTop, { data });
      return;
    }
    const reply = await this.own(api.reqPlatformRanking(data.competitionCode));
    if (!reply.ok) return;
    // Only the first page is used. An empty list means that there are no results yet, which is
    // told; a failed request ends silently before this point.
    const [page] = reply.data ?? [];
    if (page) FNative.openWeb(page.mobile_url);
    else uicenter.createWaitBox('暂无成绩');
  }

  private openOwnRecord(): void {
    // The inner `rule` is the current round of the competition, not the rule of the whole. It is
    // missing as long as no round is set up.
    const { rule, competitionCode: competitionId, rotations } = this.rule;
    if (!rule) {
      uicenter.createWaitBox('轮次尚未配置,暂无记录');
      return;
    }
    const data = { currentRound: rule.rotation, competitionId, playerId: DUser.playerId, rotations };
    uicenter.show(this.isPuzzle ? 'CompetitionSudokuPlayerRecord' : 'CompetitionPlayerRecord', sceneTop, { data });
  }

  private async openConsult(): Promise<void> {
    const reply = await this.own(telling(DMatchAdvisoryDetail.req(this.rule.competitionCode)));
    if (!reply.ok) return;
    // Success without data means that no contacts have been published, which differs from the
    // failure that has already returned above.
    if (reply.data) uicenter.show('CompetitionConsult', sceneTop, { data: reply.data });
    else uicenter.createWaitBox('该赛事暂未公布咨询方式');
  }

  private links() {
    const { rule: data } = this;
    const code = { data: data.competitionCode };
    const records = this.isPuzzle ? 'CompetitionSudokuRecord' : 'CompetitionRecord';
    const links: [string, string, LucideIcon, () => unknown][] = [
      ['btn_compIntroduce', '赛事说明', BookOpenText, () => uicenter.show('CompetitionInstructions', sceneTop, code)],
      ['btn_compGameRecord', '对阵记录', Swords, () => uicenter.show(records, sceneTop, { data })],
      ['btn_rank', '赛事排名', ChartNoAxesColumn, () => this.openRanking()],
      ['btn_rival', '我的战绩', UserRound, () => this.openOwnRecord()],
      ['btn_consult', '赛事咨询', Headset, () => this.openConsult()],
      ['btn_certificate', '获奖证书', Award, () => uicenter.show('CompetitionCertificate', sceneTop, code)],
    ];
    return (
      <Card class={css.links}>
        {links.map(([name, label, icon, onTap]) => (
          <IconButton key={name} name={name} icon={icon} label={label} captioned onTap={onTap} />
        ))}
      </Card>
    );
  }

  render() {
    const { rule, player } = this;
    const rounds = rule.rotations ?? [];
    // The selection counts from 1 and the list from 0: round 2 is `rounds[1]`. With nothing
    // selected the index is -1, which yields undefined, and the card of the round is left out.
    // This relies on the rounds being listed in the order of their numbers.
    const round = rounds[(this.ringSelect.selected ?? 0) - 1]?.rotation;
    // In the partner edition the page shows neither a back button nor a share button. `false`
    // takes the back button away, while undefined leaves the behaviour to `Page`.
    const inPartnerEdition = DVersion.checkIsVeku();
    return (
      <Page
        // Another competition begins at its top.
        key={rule.competitionCode}
        title="赛事详情"
        onBack={inPartnerEdition ? false : undefined}
        actions={!inPartnerEdition && <ShareButton url={rule.templateUrl ?? ''} title={rule.title} />}
        footer={player && <StatusButton player={player} />}
      >
        <div class={css.banner}>
          <Picture name="img_banner" class={css.picture} src={rule.headUrl} />
          <UIBarrage lines={this.barrageArr} />
        </div>
        <Card class={css.facts}>
          <ScrollingLine
            name="label_name"
            class={css.name}
            text={this.promotion ? `${rule.title}   ${this.promotion}` : rule.title}
          />
          <InfoRow name="label_fee" label="报名费用">
            <b class={css.fee}>{feeText(rule)}</b>
          </InfoRow>
          <InfoRow label="报名时间">{rule.signStartAt ? periodText(rule.signStartAt, rule.signEndAt) : '无'}</InfoRow>
          <InfoRow label="比赛时间">{rule.startAt ? periodText(rule.startAt, rule.endAt) : '无'}</InfoRow>
          <InfoRow label="比赛轮数">{rounds.length > 0 ? `${rounds.length}轮` : '未知'}</InfoRow>
        </Card>
        {this.links()}
        <RoundBar of={this.ringSelect} />
        {round && <RoundInfo rule={rule} round={round} />}
      </Page>
    );
  }
}
