/*
 * Draws a feed of competitions as cells in a panel that can be pulled, with a foot telling how the
 * loading stands. The feed owns the entries and the loading state; this code reads them and passes
 * pulls, retries and requests for more back to it. A tap on a cell opens a series directly, while
 * a single competition has its rule fetched first. Screens can put in their own cell, text for an
 * empty list and content above the cells.
 */
import type { ComponentChildren, FunctionComponent } from 'preact';
import { gameName } from '#core/games.ts';
import { FString } from '#core/text/text.ts';
import type { Owner } from '#engine/owner.ts';
import { askRule, openCompetition, openSeries } from '#halls/common/competitions.ts';
import { SERIES } from '#protocol/competitions.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Picture } from '#ui/kit/picture.tsx';
import { Empty, Failed, Loading } from '#ui/kit/status.tsx';
import { ELoadType, UIListBottomEnd } from '#ui/widgets/list-bottom-end.tsx';
import { PullPanel } from '#ui/widgets/pull-panel.tsx';
import type { DMatch } from '../records.ts';
import { stateRow } from '../states.ts';
import type { MatchFeed } from './feed.ts';
import css from './lists.module.css';

function dayText(time: number): string {
  // The day is in the device's time zone, and months count from 0, hence the + 1. The year is left
  // out; the cell writes it once, before the first day, so a span from 30 December 2024 to 2
  // January 2025 reads 2024年12月30日-1月2日.
  const date = new Date(time);
  return `${date.getMonth() + 1}月${date.getDate()}日`;
}

async function open(entry: DMatch, screen: Owner): Promise<void> {
  // A series needs no rule, so its entry is handed on as it is. For a competition nothing opens
  // unless askRule succeeds.
  if (entry.matchType === SERIES) return openSeries(entry.competitionCode, entry);
  const rule = await askRule(entry.competitionCode, screen);
  if (rule.ok) openCompetition(rule.data);
}

interface ItemProps {
  entry: DMatch;
  screen: Owner;
}

function UICompetitionItem({ entry, screen, tagged = true }: ItemProps & { tagged?: boolean }) {
  const { title, startAt, endAt, listUrl, status, statusText, type } = entry;
  const isSeries = entry.matchType === SERIES;
  // An empty tag is not drawn at all, so a game without a name leaves the cover bare.
  const tag = isSeries ? '系列赛' : gameName(type);
  // Opening may have to wait for the rule, so the tap goes through the screen's oneAtATime rather
  // than calling open directly.
  return (
    <Tap name="item_competition" class={css.cell} onTap={() => screen.oneAtATime(() => open(entry, screen))}>
      <Picture name="img_cover" class={css.cover} src={listUrl} />
      {tagged && tag && (
        <span class={css.tag} data-name="img_tag">
          {tag}
        </span>
      )}
      <span class={css.caption}>
        <b data-name="label_name">{FString.omitLongStr(title, 32, 33)}</b>
        <small data-name="label_time">
          比赛时间：{new Date(startAt).getFullYear()}年{dayText(startAt)}-{dayText(endAt)}
        </small>
        <span class={css.status} data-name="label_status" data-colour={isSeries ? 'green' : stateRow(status).cell}>
          {isSeries ? '点击进入' : statusText || '查看'}
        </span>
      </span>
    </Tap>
  );
}

/** What a search finds has no tag. */
export const CompetitionItem = (props: ItemProps) => <UICompetitionItem {...props} tagged={false} />;

function Foot({ feed, empty }: { feed: MatchFeed; empty: string }) {
  const { bindDatas, loading, failure, next } = feed;
  const load = () => feed.refreshLoading();
  // Without entries the foot fills in for the whole list. Loading is tested before failure, so a
  // retry shows progress and not the old error, and the empty text appears only when neither
  // holds.
  if (bindDatas.length === 0) {
    if (loading) return <Loading />;
    return failure ? <Failed onRetry={load} /> : <Empty name="box_empty">{empty}</Empty>;
  }
  if (loading) return <UIListBottomEnd type={ELoadType.LOADING} />;
  // With entries held, reaching the end hides the button even if a failure is recorded. Otherwise
  // the same button loads more or retries, and just its text differs.
  if (next === 'end') return <UIListBottomEnd type={ELoadType.END} />;
  return (
    <Tap name="btn_more" class={css.more} onTap={load}>
      {failure ? '加载失败，点击重试' : '上拉加载更多'}
    </Tap>
  );
}

interface FeedViewProps {
  feed: MatchFeed;
  screen: Owner;
  Item?: FunctionComponent<ItemProps>;
  empty?: string;
  /** Scrolls above the cells. */
  children?: ComponentChildren;
}

/**
 * The feed gets the element around the cells through its box ref. With display: contents that
 * element makes no box of its own, so the cells are laid out as if they stood directly in the
 * panel. Cells are keyed by position: after a reload, the cell at a given place is reused for
 * whichever entry now stands there, so a custom Item should not keep state that belongs to one
 * entry.
 */
export function FeedView({ feed, screen, Item = UICompetitionItem, empty = '暂无赛事～', children }: FeedViewProps) {
  return (
    <PullPanel name="panel_scroll" onPull={(end) => feed.pull(end)}>
      {children}
      <div ref={feed.box} style={{ display: 'contents' }}>
        {feed.bindDatas.map((entry, index) => (
          <Item key={index} entry={entry} screen={screen} />
        ))}
      </div>
      <Foot feed={feed} empty={empty} />
    </PullPanel>
  );
}
