/*
 * Shows the competition hall: three tabs of competitions, each with its own feed, below a row of
 * buttons that open the list of one game or the player's own entries. The index of the chosen tab
 * is the shared state, and the feed on view is looked up from it whenever it is needed. Loading
 * the screen, choosing a tab and returning from another screen all act on that one feed, while the
 * other feeds keep what they hold.
 */
import { Search, Trophy } from 'lucide-preact';
import { MATCH_EVENT, stageBus } from '#core/events.ts';
import { GAMES } from '#core/games.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { GameKind, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import { Emblem } from '#ui/art/emblems.tsx';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISelectHeader } from '#ui/widgets/selectors.tsx';
import { DMatch } from '../records.ts';
import { type MatchFeed, matchFeed } from './feed.ts';
import { FeedView } from './feed-view.tsx';
import css from './lists.module.css';

/**
 * The position in this array ties a tab together: showIndex picks the title, the analytics event
 * and the feed built from the same entry, so reordering is harmless only while all of them come
 * from here.
 */
const TABS = [
  { title: '推荐赛事', event: 'event_recommend_event', request: DMatch.reqRecommendMatches, cursor: 'count' },
  { title: '官方赛事', event: 'event_the_official_event', request: DMatch.reqAllMatches, cursor: 'num' },
  { title: '合作赛事', event: 'event_cooperative_game', request: DMatch.reqCoorMatches, cursor: 'num' },
] as const;

function onOperationClick(kind: PlayableKind | GameKind.mine): void {
  // The player's own list is not a playable kind and is given a fixed event name instead of one
  // built from GAMES.
  calculate.sendEvent(kind === GameKind.mine ? 'event_my event' : `event_${GAMES[kind].key}`);
  uicenter.show('CompetitionList', UILayer.sceneTop, { data: kind });
}

function onSeachClick(): void {
  uicenter.show('CompetitionSearch', UILayer.sceneTop);
}

function Operations() {
  return (
    <nav class={css.operations} data-name="box_operation" aria-label="赛事分类">
      {PLAYABLE_KINDS.map((kind) => {
        // The key does three jobs: list key, part of the button's name, and name of the CSS
        // variable that colours the icon, so each kind needs a variable called after its key.
        const { key, name } = GAMES[kind];
        return (
          <Tap key={key} name={`btn_${key}`} class={css.operation} onTap={() => onOperationClick(kind)}>
            <span style={{ background: `var(--${key})` }}>
              <Emblem kind={kind} size={68} />
            </span>
            {name}
          </Tap>
        );
      })}
      <Tap name="btn_comp" class={css.mine} onTap={() => onOperationClick(GameKind.mine)}>
        <Trophy size={56} strokeWidth={1.6} aria-hidden />
        我的赛事
      </Tap>
    </nav>
  );
}

export class UICompetitionHall extends QuietScreen {
  @observable private showIndex = 0;
  private readonly feeds = TABS.map(({ request, cursor }) =>
    matchFeed(this, { request, cursor, pauseMs: 2000, eager: true, keeps: true }),
  );

  private get feed(): MatchFeed | undefined {
    return this.feeds[this.showIndex];
  }

  override onLoadCompleted(): void {
    this.showIndex = 0;
    // Every feed is emptied, not just the first, so that no tab starts with rows from an earlier
    // showing. Only the first tab is then renewed; the others wait until they are selected.
    for (const feed of this.feeds) feed.clearList();
    this.listen(stageBus, MATCH_EVENT.REFRESH_STATUS, (code, entered) => this.refreshCompetitonStatus(code, entered));
    // The feed is looked up at the moment of return, so the tab chosen by then is refreshed and
    // not the one shown at load.
    this.onReturn(() => this.feed?.refresh());
    this.feed?.renew();
  }

  /**
   * Marks a competition as being played once the player has entered it. Only the rows of the shown
   * tab are searched; with a falsy entered flag, or a code that is not among them, nothing
   * changes. The record is altered in place, so the same rows are handed back to the feed to make
   * it show the new text.
   */
  private refreshCompetitonStatus(code: string | undefined, entered: boolean | undefined): void {
    const { feed } = this;
    const entry = entered && feed?.bindDatas.find(({ competitionCode }) => competitionCode === code);
    if (!feed || !entry) return;
    entry.statusText = '比赛中';
    feed.refreshDatas(feed.bindDatas);
  }

  private select(index: number): void {
    // The index must change first, because the feed getter reads it and renew has to reach the
    // newly chosen tab.
    this.showIndex = index;
    const event = TABS[index]?.event;
    if (event) calculate.sendEvent(event);
    this.feed?.renew();
  }

  render() {
    return (
      <Page
        title="赛事"
        bare
        actions={<IconButton name="btn_search" icon={Search} size={40} label="搜索赛事" onTap={onSeachClick} />}
      >
        {this.feed && (
          <FeedView feed={this.feed} screen={this}>
            <Operations />
            <UISelectHeader
              name="box_select"
              items={TABS.map(({ title }) => title)}
              selectIdx={this.showIndex}
              onSelectItem={(index) => this.select(index)}
            />
          </FeedView>
        )}
      </Page>
    );
  }
}
