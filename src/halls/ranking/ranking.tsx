/*
 * Draws a ranking with its tabs, a switch between all players and friends, and a line about the
 * player's own place. A tab or the switch goes through `showRanking`, which stores the choice and
 * reloads the list; `load` then reads the choice back from the fields. Each page that arrives
 * feeds the rows and, through the subclass's `readOwnPlace`, the `standing` shown above them.
 */
import { ArrowLeftRight } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { RANKING_LENGTH, type RankedPlayer, type RankingPage, RankType } from '#protocol/replies/standing.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Row, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { HallPanel } from '../hall-panel.ts';
import { type OwnPlace, type OwnPlaceReader, ownPlaceText } from './own-place.ts';
import css from './ranking.module.css';

const PAGE_SIZE = 10;

export interface RankingTab {
  name: string;
  label: string;
  rankType: RankType;
  /** 0 adults, 1 young players. */
  state?: number;
}

export const LADDER_TABS: readonly [RankingTab, ...RankingTab[]] = [
  { name: 'btn_rank', label: '棋力榜', rankType: RankType.ability },
  { name: 'btn_points', label: '积分榜', rankType: RankType.points },
];

/** `place` counts from 1. */
export function RankItem({ player, place, scored }: { player: RankedPlayer; place: number; scored?: boolean }) {
  // A scored row without a `totalScore` shows 0.
  const { avatar, nickName, rank, totalScore = 0 } = player;
  const leading = (
    <>
      <Medal place={place} />
      <Avatar src={avatar} nickName={nickName} />
    </>
  );
  return (
    <Row card name="rank_item" leading={leading} title={nickName} detail={rank}>
      {scored && (
        <Text name="label_score" size="xl" tone="teal" bold>
          {Math.floor(totalScore)}
        </Text>
      )}
    </Row>
  );
}

export abstract class RankingPanel<Data = undefined> extends HallPanel<Data> {
  protected abstract readonly readOwnPlace: OwnPlaceReader;
  /** A single tab is not drawn. */
  protected readonly tabs = LADDER_TABS;
  protected readonly showsScore: boolean = true;
  /**
   * Gives `render` a tab to draw with before `onLoadCompleted` chooses the first of `tabs`, which
   * a subclass may have replaced.
   */
  @observable private tab = LADDER_TABS[0];
  @observable private friendsOnly = false;
  @observable private standing: OwnPlace | undefined;

  private readonly list = new AdaptionList<RankedPlayer, RankingPage | null>(this, {
    load: (_, held) => {
      // The default steps in only for undefined, so a tab whose `state` is 0 keeps it and is not
      // given the `ageGroup`.
      const { rankType, state = this.ageGroup } = this.tab;
      const friend = Number(this.friendsOnly);
      // The count of rows held tells the request how far the list has come: with 20 rows shown it
      // carries 20, and a page size of 10.
      return LHttpAPI.rank_API(this.kind, rankType, friend, held.length, PAGE_SIZE, state);
    },
    // The readers take the page apart, so a null one is handed over as an empty object. The
    // present standing goes in as `held`, and the reader decides what of it survives.
    onPage: (page, isFirst) => (this.standing = this.readOwnPlace(page ?? {}, this.standing, isFirst)),
    rows: (page) => page?.top100,
    readsNothing: true,
    // Drops whatever a page brings beyond the full length of a ranking.
    arrange: (rows) => rows.slice(0, RANKING_LENGTH),
    next({ rows, total }) {
      // Nothing at all means an empty ranking, and a full one has no further page, so neither asks
      // again.
      if (total === 0 || total === RANKING_LENGTH) return 'end';
      // After an empty page a pull asks for it again.
      return rows.length > 0 ? 'more' : 'rest';
    },
  });

  /** The `state` of the tabs that name none. */
  protected get ageGroup(): number | undefined {
    return undefined;
  }

  /**
   * Only `render` reads this, while opening takes `tabs[0]`. An override has to keep that tab, or
   * the chosen one would not be among those drawn.
   */
  protected get shownTabs(): readonly RankingTab[] {
    return this.tabs;
  }

  override onLoadCompleted(): void {
    // Without a standing the next reply counts as the first since opening, which `firstOwnRow`
    // depends on. A change of tab or the friends switch leaves it alone for that reason.
    this.standing = undefined;
    this.showRanking(this.tabs[0], false);
  }

  private showRanking(tab: RankingTab, friendsOnly: boolean): void {
    // Both fields are set before the reload, because `load` takes its request from them.
    this.tab = tab;
    this.friendsOnly = friendsOnly;
    this.list.reload();
  }

  render() {
    const { shownTabs: tabs, tab, friendsOnly, list } = this;
    // Each option carries the tab object itself as its value, so the chosen tab is recognised by
    // identity. Choosing it again does not reload, and another tab keeps the friends switch as it
    // is.
    const header = tabs.length > 1 && (
      <Tabs
        options={tabs.map((value) => ({ ...value, value }))}
        value={tab}
        onChange={(chosen) => chosen !== tab && this.showRanking(chosen, friendsOnly)}
      />
    );
    // The button names the list now shown, not the one a tap leads to. The closing line of the
    // list appears only when the ranking has its full length.
    return (
      <Page title="排行榜" backName="btn_close" header={header} bare>
        <div class={css.standing}>
          <span data-name="label_my_rank">{ownPlaceText(this.standing)}</span>
          <Button
            name="label_friends_rank"
            variant="link"
            small
            icon={ArrowLeftRight}
            onTap={() => this.showRanking(tab, !friendsOnly)}
          >
            {friendsOnly ? '好友排行' : '总排行'}
          </Button>
        </div>
        <PagedList
          name="panel_rank"
          list={list}
          gap={16}
          empty="暂无排名"
          end={list.bindDatas.length >= RANKING_LENGTH ? ELoadType.RANKEND : false}
        >
          {(player, index) => <RankItem player={player} place={index + 1} scored={this.showsScore} />}
        </PagedList>
      </Page>
    );
  }
}
