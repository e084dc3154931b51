/*
 * Searches competitions by name and offers the player's recent searches until the first one is
 * made. What is typed and what was searched are held apart: typing changes nothing but the input,
 * while a search sets the text that the feed's request reads and then reloads the feed. The recent
 * searches live in the local cache and are copied into an observable list when the screen loads.
 */
import { Trash2 } from 'lucide-preact';
import { DCache } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { IconButton, Tap } from '#ui/kit/button.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { DMatch } from '../records.ts';
import { SearchBar } from '../search-bar.tsx';
import { matchFeed } from './feed.ts';
import { CompetitionItem, FeedView } from './feed-view.tsx';
import css from './lists.module.css';

const KEPT_SEARCHES = 5;
const LONGEST_SHOWN = 20;

/**
 * The player's id is part of the key, so accounts on one device keep separate histories. It is
 * worked out at each use and so follows a change of player.
 */
const historyKey = () => `CACHE_HISTORY${DUser.playerId}`;

/** Newest first. */
function storedHistory(): string[] {
  // The cache may hold nothing or something of another shape: anything but an array counts as no
  // history, and entries that are not strings are dropped.
  const stored = DCache.getLocalDataByJson(historyKey());
  return Array.isArray(stored) ? stored.filter((text) => typeof text === 'string') : [];
}

/**
 * A text already held keeps its place and is not moved to the front. A new one goes first, and
 * when five are held the oldest falls out.
 */
function remember(text: string): void {
  const history = storedHistory();
  if (!history.includes(text)) DCache.setLocalDataByJson(historyKey(), [text, ...history].slice(0, KEPT_SEARCHES));
}

/**
 * Shortens only what is displayed: 20 characters appear whole, 21 become the first 20 and three
 * dots. The tap handler still searches for the full text.
 */
function UIHistoryItem({ text, onTap }: { text: string; onTap: () => unknown }) {
  return (
    <Tap name="label_history" class={css.chip} onTap={onTap}>
      {text.length > LONGEST_SHOWN ? `${text.slice(0, LONGEST_SHOWN)}...` : text}
    </Tap>
  );
}

export class UICompetitionSearch extends Screen {
  @observable private typed = '';
  /** Unset until the first search. */
  @observable private searchText: string | undefined;
  @observable private historyList: readonly string[] = [];
  private readonly feed = matchFeed(this, {
    request: (older) => DMatch.reqSearchMatches(this.searchText ?? '', older),
    cursor: 'num',
    pauseMs: 2000,
    eager: true,
  });

  override onLoadCompleted(): void {
    this.typed = '';
    // Going back to undefined is what brings the history into view again, since an empty string
    // already counts as a search.
    this.searchText = undefined;
    this.historyList = storedHistory();
    this.feed.clearList();
    this.onReturn(() => this.feed.refresh());
  }

  /**
   * An empty input is neither reported nor remembered, but it is still searched, with an empty
   * string as the name.
   */
  private submit(): void {
    if (this.typed) {
      calculate.sendEvent('event_search');
      remember(this.typed);
    }
    this.search(this.typed);
  }

  /**
   * The text has to be set before the reload, because the feed's request takes it from the field.
   * Tapping a history entry comes here directly and skips the event and the storing.
   */
  private search(text: string): void {
    this.searchText = text;
    this.feed.reload();
  }

  /**
   * Nothing is erased until the player confirms. Both copies are then emptied: the cache for later
   * showings, and the observable list so that the open screen changes at once.
   */
  private clearHistory(): void {
    const okCall = () => {
      DCache.setLocalDataByJson(historyKey(), []);
      uicenter.createWaitBox('删除成功');
      this.historyList = [];
    };
    uicenter.showSystemTip({ tip: '确定清除搜索历史？', okTxt: '确定', cancelTxt: '取消', okCall });
  }

  private history() {
    return (
      <section class={css.history} data-name="box_history">
        <Line justify="space-between">
          <Text bold>搜索历史</Text>
          <IconButton
            name="btn_delete"
            icon={Trash2}
            size={34}
            label="清除搜索历史"
            onTap={() => this.clearHistory()}
          />
        </Line>
        <Line gap={16} wrap>
          {this.historyList.map((text) => (
            <UIHistoryItem key={text} text={text} onTap={() => this.search(text)} />
          ))}
        </Line>
        {this.historyList.length === 0 && <Empty>还没有搜索记录</Empty>}
      </section>
    );
  }

  render() {
    const header = (
      <SearchBar
        label="赛事名称"
        value={this.typed}
        onInput={(text) => (this.typed = text)}
        onSearch={() => this.submit()}
        iconSearches
      />
    );
    return (
      <Page title="搜索赛事" bare header={header}>
        {this.searchText === undefined ? (
          this.history()
        ) : (
          <FeedView feed={this.feed} screen={this} Item={CompetitionItem} empty="没有找到相关赛事" />
        )}
      </Page>
    );
  }
}
