/*
 * Shows one game's daily puzzles, their champion and the free tries left, with the rules laid over
 * the page on request. The day arrives as the screen's data and is replaced whenever a refresh
 * event comes in; each time the champion and a waiting award are asked for again. A tap on a
 * puzzle goes through `TryStarter`, while the champion's card leads to the solution or to the gift
 * dialog. Gifts received while the hall is open fly to the champion's avatar. A subclass supplies
 * a table with all that differs between the games.
 */
import { ChevronRight, CircleHelp, History, PenLine } from 'lucide-preact';
import { createRef } from 'preact';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { GAMES } from '#core/games.ts';
import { observable } from '#engine/observable.ts';
import { refusedInCourt } from '#halls/frame/entry.ts';
import { GiftArea } from '#play/gifts/gift-area.tsx';
import { DGiftInfo } from '#play/gifts/gift-info.ts';
import {
  type DailyChampion,
  type DailyDay,
  type DailyKind,
  type DayQuestion,
  QuestionState,
} from '#protocol/replies/daily.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button, IconButton, Tap } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Column, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { type BgmType, GAME_GROUPS, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { Numeral } from '../levels/numeral.tsx';
import { ChampionCard, NoChampion } from './champion.tsx';
import css from './daily.module.css';
import { DDaily, DDailyChampion, DDailyChampionSolution, DDailyCheckChampion } from './requests.ts';
import { SHORTAGE_OFFER, showHistory, showPlay, TryStarter } from './ways.ts';

/** How the champion is found, and what he gets, is the server's affair. */
const rulesOf = ({ maxFreeNum }: DailyDay) => [
  '每天更新题目。',
  `每天可免费做题${maxFreeNum}次，用完后每次需500金币；已解出的题目可免费重做。`,
  '今日冠军的解法可以观看，冠军可在这里领取奖励。',
];

/**
 * Looked up by a question's status. A status missing here is drawn as untried by `QuestionRow`.
 */
const MARKS = {
  [QuestionState.untried]: { tone: 'cinnabar', text: '未开始' },
  [QuestionState.started]: { tone: 'teal', text: '进行中' },
  [QuestionState.over]: { tone: 'gold', text: '已完成' },
} as const;

/**
 * Where each gift's flight begins, and also where it ends when the champion's avatar gives no
 * point.
 */
const GIFT_START = { x: 375, y: 667 };

/** What differs between the games' daily halls. */
export interface DailyHallTable {
  /**
   * Goes with the hall's requests, and also picks the screens, the layer group and the tint of the
   * list.
   */
  readonly kind: DailyKind;
  readonly music: BgmType;
  readonly showsAuthor: boolean;
  /** The way to offer a puzzle of one's own; without it there is no button. */
  readonly submit: ((hall: Screen<unknown>) => unknown) | undefined;
  /**
   * The field of the champion that holds the avatar's frame in this game.
   */
  readonly frameField: 'headBox' | 'avatarBox';
  /** A champion without an answer is not asked for his solution. */
  readonly needsAnswer: boolean;
  /**
   * When set, `give` asks `refusedInCourt` first and opens no gift dialog if that returns true.
   */
  readonly refusesGiftsInCourt: boolean;
  /**
   * Called with a non-empty answer only; `renderChampion` puts 0 for a missing one.
   */
  countSteps(answer: string): number;
}

interface QuestionRowProps {
  /**
   * Null stands for a place in the list without a puzzle. The row is still drawn, with no title
   * and the untried mark, and its tap says that no puzzle is set.
   */
  question: DayQuestion | null;
  index: number;
  showsAuthor: boolean;
  onTap: () => unknown;
}

function QuestionRow({ question, index, showsAuthor, onTap }: QuestionRowProps) {
  // The first fallback covers a null question or a missing status, the second a status that
  // `MARKS` does not know, so `mark` is always defined below.
  const mark = MARKS[question?.currentStatus ?? QuestionState.untried] ?? MARKS[QuestionState.untried];
  return (
    <Tap name="item_question" class={css.question} onTap={onTap}>
      <Numeral index={index} size={88} />
      <Column grow gap={4} class={css.who}>
        <Text name="label_topic_name" size="l" bold clip>
          {question?.showName}
        </Text>
        {showsAuthor && (
          <Text name="label_name" size="s" tone="soft" clip>{`该题由${question?.name || '枰老师'}提供`}</Text>
        )}
      </Column>
      <Tag name="img_tag" tone={mark.tone}>
        {mark.text}
      </Tag>
      <ChevronRight size={32} aria-hidden />
    </Tap>
  );
}

/** The day's puzzles of one game, and their champion. */
export abstract class DailyHall extends Screen<DailyDay> {
  protected abstract readonly table: DailyHallTable;
  /**
   * Undefined until loading completes, when `render` uses the screen's own data instead. A refresh
   * replaces this field and leaves that data as it was.
   */
  @observable private day: DailyDay | undefined = undefined;
  @observable private champion: DailyChampion | undefined = undefined;
  @observable private showsRules = false;
  private readonly gifts = new GiftArea(this);
  /**
   * Shared by the card, which attaches it, and the gift listener, which reads it. It is null while
   * no champion is drawn.
   */
  private readonly head = createRef<HTMLDivElement>();

  override bgmType(): BgmType {
    return this.table.music;
  }

  override onLoadCompleted(day: DailyDay): void {
    // Dispatched after a try has been submitted, and when the server refuses to start a puzzle,
    // for instance one from an earlier day.
    this.listen(Dispatcher, UI_EVENT.REFRESH_DAILY_HALL, () => void this.reload());
    DGiftInfo.addReceive(this, (gift) => {
      // The avatar is looked up when the gift arrives, not when the listener is added, because the
      // champion may have been loaded or replaced in between.
      this.gifts.fly(gift, GIFT_START, this.gifts.pointIn(this.head.current) ?? GIFT_START);
    });
    this.setUp(day);
  }

  private async reload(): Promise<void> {
    const reply = await this.own(DDaily.reqDailyDay(this.table.kind));
    // A failed reply leaves the earlier day, champion and rules box on the screen.
    if (reply.ok) this.setUp(reply.data);
  }

  /**
   * Used for the first day and for each later one. The two requests are not awaited, so they run
   * side by side and may finish in either order; neither depends on the other.
   */
  private setUp(day: DailyDay): void {
    this.day = day;
    this.showsRules = false;
    void this.loadChampion();
    void this.checkAward();
  }

  private async loadChampion(): Promise<void> {
    // Cleared before the request, so that the vacant notice shows meanwhile and a failure does not
    // leave the former champion standing.
    this.champion = undefined;
    const reply = await this.own(DDailyChampion.reqDailyChampion(this.table.kind));
    if (reply.ok) this.champion = reply.data ?? undefined;
  }

  private async checkAward(): Promise<void> {
    // Renamed because the award dialog expects the game under `type`.
    const { kind: type } = this.table;
    const reply = await this.own(DDailyCheckChampion.reqDailyCheckChampion(type));
    // A failure passes in silence here, and a good reply without data opens nothing.
    if (reply.ok && reply.data) uicenter.show('DailyWinner', UILayer.sceneTop, { data: { ...reply.data, type } });
  }

  /**
   * A null question has no id to check or start, so the player is just told that none is set.
   */
  private start(question: DayQuestion | null): void {
    if (question) void new TryStarter(this, this.table.kind).checkAndStart(question, SHORTAGE_OFFER);
    else uicenter.createWaitBox('未布置题目');
  }

  private async look({ id, nickName, submitAnswer }: DailyChampion): Promise<void> {
    const { kind, needsAnswer } = this.table;
    // Checked before the request, so a champion whose answer is still missing costs no call to the
    // server.
    if (needsAnswer && !submitAnswer) return uicenter.createWaitBox('正在整理棋谱请稍后再试');
    const reply = await this.busy(DDailyChampionSolution.reqDailyChampionSolution(id, kind));
    // `isOb` makes the play screen show the answer instead of starting a try. The name is passed
    // along for the line under the board.
    if (reply.ok) showPlay(kind, { ...reply.data, isOb: true, submitAnswerName: nickName });
  }

  private give({ playerId }: DailyChampion): void {
    const { kind: type, refusesGiftsInCourt } = this.table;
    // The order matters: `refusedInCourt` is not called at all for a game whose table does not ask
    // for it.
    if (refusesGiftsInCourt && refusedInCourt()) return;
    uicenter.show('UIGiftGive', UILayer.dialog, { data: { type, playerId }, group: GAME_GROUPS[type] });
  }

  private renderChampion() {
    // Reads both fields once, so the callbacks below act on the champion that was drawn, even if
    // another is loaded later.
    const { champion, table } = this;
    if (!champion) return <NoChampion />;
    return (
      <ChampionCard
        champion={champion}
        frame={champion[table.frameField]}
        steps={champion.submitAnswer ? table.countSteps(champion.submitAnswer) : 0}
        headRef={this.head}
        onLook={() => this.look(champion)}
        onGift={() => this.give(champion)}
      />
    );
  }

  render() {
    const { kind, showsAuthor, submit } = this.table;
    const day = this.day ?? this.data;
    const { dailyQuestions, freeNum, maxFreeNum } = day;
    // A missing list counts as an empty one and brings up the notice instead of rows.
    const questions = dailyQuestions ?? [];
    // Given to the backdrop and to the box itself, so a tap on either closes the rules.
    const hideRules = () => (this.showsRules = false);
    const footer = (
      <>
        <Button name="btn_err" variant="light" icon={History} onTap={() => showHistory(kind)}>
          做题记录
        </Button>
        {submit && (
          <Button name="btn_issue" variant="gold" icon={PenLine} onTap={() => submit(this)}>
            我要出题
          </Button>
        )}
      </>
    );
    const help = (
      <IconButton name="img_help" icon={CircleHelp} label="规则说明" onTap={() => (this.showsRules = true)} />
    );
    return (
      <>
        <Page tone="teal" title="每日一题" actions={help} footer={footer}>
          {this.renderChampion()}
          <Text name="label_free_num" class={css.allowance} clip>{`剩余免费做题次数：${freeNum}/${maxFreeNum}`}</Text>
          <div class={css.questions} style={{ '--tint': `var(--${GAMES[kind].key})` }} data-name="list_data">
            {questions.length === 0 && <Empty>今日暂无题目</Empty>}
            {questions.map((question, index) => (
              <QuestionRow key={index} {...{ question, index, showsAuthor }} onTap={() => this.start(question)} />
            ))}
          </div>
        </Page>
        {this.gifts.render()}
        {this.showsRules && (
          <Scrim onTap={hideRules}>
            <Tap name="box_hp_tips" class={css.rules} onTap={hideRules}>
              <b>规则说明</b>
              {rulesOf(day).map((rule) => (
                <span key={rule}>{rule}</span>
              ))}
            </Tap>
          </Scrim>
        )}
      </>
    );
  }
}
