/*
 * Leads from the chapters of capture Go to the levels of one chapter and on to the game. Both
 * screens share the frame `EatPage` and reload their lists when a hall refresh is announced. Lives
 * are kept in `DUser`, where `reqHpData` writes them for these screens, the game and the result
 * alike. The level list fetches enough pages at first to reach the player's current level, and
 * then scrolls to the first locked one.
 */
import { Lock, Trophy } from 'lucide-preact';
import { type ComponentChildren, createRef } from 'preact';
import { EXAM_EVENT, stageBus } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { CSystemMessageMgr } from '#net/messages/system-tips.ts';
import type { EatChapter, EatLevel } from '#protocol/replies/go-puzzles.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, pageAfter } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './capture.module.css';
import { LifeRow } from './life.tsx';
import { type EatRankData, EEatPassItem } from './rank.tsx';
import { DEatGoBigList, DEatGoCaptureHealth, DEatGoSmallList } from './requests.ts';

/**
 * Used for requests and for scrolling, so both must count pages in the same size.
 */
const PAGE_SIZE = 20;
const SCROLL_DELAY = 50;

/**
 * Only the value 1 means open.
 */
const isOpen = ({ open }: { open: number }) => open === 1;

function EatPage({ title, scores, children }: { title: string; scores: EatRankData; children: ComponentChildren }) {
  const showScores = () => uicenter.show('EatRank', UILayer.sceneTop, { data: scores });
  const actions = <IconButton name="btn_rank" icon={Trophy} label="积分" onTap={showScores} />;
  return (
    <Page tone="teal" bare title={title} actions={actions} header={<LifeRow />}>
      {children}
    </Page>
  );
}

/** A stone in atari, between three of the other colour. */
function Atari({ number }: { number: number }) {
  return (
    <svg class={css.atari} viewBox="-110 -110 220 220" aria-hidden="true">
      <path d="M-110 0h220M0-110v220M-110-72h220M-110 72h220M-72-110v220M72-110v220" />
      <circle cx="-72" r="33" />
      <circle cx="72" r="33" />
      <circle cy="-72" r="33" />
      <circle r="36" class={css.prey} />
      <text y="16">{number}</text>
    </svg>
  );
}

/**
 * A locked chapter can't be tapped and shows 0 as its progress. For an open one the progress is
 * capped: a `stopPoint` of 25 with 20 levels reads 20/20.
 */
function EatPassItem({ chapter, number }: { chapter: EatChapter; number: number }) {
  const { stopPoint, pointCount } = chapter;
  const open = () => uicenter.show('EatPassSmall', UILayer.sceneTop, { data: chapter });
  return (
    <Tap name={`btn_chapter${number}`} class={css.chapter} disabled={!isOpen(chapter)} onTap={open}>
      <Atari number={number} />
      <b>{`第${number}章`}</b>
      <span data-name="label_progress">
        {!isOpen(chapter) && <Lock size={26} aria-label="未解锁" />}
        {`${Math.min(isOpen(chapter) ? stopPoint : 0, pointCount)}/${pointCount}`}
      </span>
    </Tap>
  );
}

/**
 * A locked level can still be tapped, unlike a locked chapter. `play` decides what happens then.
 */
function EatPassSmallItem({ level, number, onTap }: { level: EatLevel; number: number; onTap: () => unknown }) {
  return (
    <Tap name={`btn_level${number}`} class={css.level} onTap={onTap}>
      <b data-open={isOpen(level)}>
        {number}
        {!isOpen(level) && <Lock size={26} aria-label="未解锁" />}
      </b>
    </Tap>
  );
}

export class UIEatPassHall extends Screen {
  static async reqHpData(): Promise<void> {
    const reply = await DEatGoCaptureHealth.reqGoCaptureHealth();
    // A failed or empty reply keeps the lives that were known before.
    if (!reply.ok || !reply.data) return;
    DUser.eatHp = reply.data.currentHealth;
    DUser.eatMaxHp = reply.data.maxHealth;
  }

  private readonly list = new AdaptionList(this, {
    load: DEatGoBigList.reqBigList,
    rows: (chapters: readonly EatChapter[]) => chapters,
    next: () => 'again',
  });

  override onLoadCompleted(): void {
    // The game screen sends this event through `refreshHall`, so progress made there shows up
    // here.
    this.listen(stageBus, EXAM_EVENT.EXAM_HALL_REFRESH, () => this.list.reload());
    this.list.reload();
    void UIEatPassHall.reqHpData();
  }

  render() {
    return (
      <EatPage title="吃子赛" scores={{ eatType: EEatPassItem.Big, bigCode: '' }}>
        <PagedList list={this.list} columns={2} gap={54} end={false} empty="暂无关卡">
          {(chapter, index) => <EatPassItem chapter={chapter} number={index + 1} />}
        </PagedList>
      </EatPage>
    );
  }
}

export class UIEatPassSmall extends Screen<EatChapter> {
  /** How many pages the first request covers. */
  private firstPages = 1;
  private readonly panel = createRef<HTMLDivElement>();
  private readonly list = new AdaptionList<EatLevel, { list: readonly EatLevel[] }>(this, {
    // An empty list is filled by one large request, and later loads add a single page each. With
    // `firstPages` 3 the first request is page 1 with a size of 60.
    load: (_, held) =>
      held.length > 0 ? this.load(pageAfter(held, PAGE_SIZE), PAGE_SIZE) : this.load(1, this.firstPages * PAGE_SIZE),
    rows: ({ list }) => list,
  });

  override onLoadCompleted({ currentPoint }: EatChapter): void {
    const { list } = this;
    // A `currentPoint` of 45 gives 3 pages. Zero or a missing value counts as level 1 and gives 1
    // page.
    this.reload(Math.ceil((currentPoint || 1) / PAGE_SIZE));
    // A refresh asks for no fewer pages than the load before it, so levels reached by scrolling
    // are not cut off.
    this.listen(stageBus, EXAM_EVENT.EXAM_HALL_REFRESH, () =>
      this.reload(Math.max(this.firstPages, pageAfter(list.bindDatas, PAGE_SIZE))),
    );
    // Scrolls only when the count of loaded pages becomes 1, which is after a first load and not
    // when further pages are added.
    this.watch(
      () => list.pagesLoaded,
      (count) => count === 1 && this.after(SCROLL_DELAY, this.scrollToLevel),
    );
    void UIEatPassHall.reqHpData();
  }

  private reload(pages: number): void {
    // Set before the reload, because `load` reads it as soon as the list is empty.
    this.firstPages = pages;
    this.list.reload();
  }

  private load(page: number, size: number) {
    return DEatGoSmallList.reqGoCapturePointList(this.data.bigCode, page, size);
  }

  /**
   * The lives are tested again after the request, since the reply may have changed them. With none
   * left the player gets a tip, even on a locked level. With lives left, a tap on a locked level
   * does nothing.
   */
  private async play(level: EatLevel): Promise<void> {
    // Midnight may have given them back.
    if (DUser.eatHp <= 0) await this.busy(UIEatPassHall.reqHpData());
    // His own game has begun meanwhile.
    if (uicenter.isCovered(this)) return;
    if (DUser.eatHp <= 0) CSystemMessageMgr.showSystemTip('今日生命值不足，请明日再来');
    else if (isOpen(level)) uicenter.show('EatGame', UILayer.sceneTop, { data: level, group: uiCreateGroup.go });
  }

  private scrollToLevel(): void {
    const levels = this.list.bindDatas;
    const locked = levels.findIndex((level) => !isOpen(level));
    // With no locked level the search gives -1, and the end of the list is taken instead.
    const nNowJoinPass = locked < 0 ? levels.length : locked;
    // One page is taken to be as high as the panel. A first locked level at index 45 scrolls down
    // by 2 panel heights, and a panel that isn't mounted gives 0.
    this.list.setPos(Math.floor(nNowJoinPass / PAGE_SIZE) * (this.panel.current?.offsetHeight ?? 0));
  }

  render() {
    return (
      <EatPage title="选择关卡" scores={{ eatType: EEatPassItem.Small, bigCode: this.data.bigCode }}>
        <div ref={this.panel} class={css.panel}>
          <PagedList list={this.list} columns={3} gap={50} end={false} empty="暂无关卡">
            {(level, index) => <EatPassSmallItem level={level} number={index + 1} onTap={() => this.play(level)} />}
          </PagedList>
        </div>
      </EatPage>
    );
  }
}
