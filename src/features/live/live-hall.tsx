/*
 * Lists games to watch under two tabs, one for the app's own games and one for electronic boards.
 * Choosing a tab goes on to choose go, and choosing a kind logs an event and reloads the list. The
 * tab then decides which request is made, which kinds are offered and whether the list is paged.
 */
import { Search } from 'lucide-preact';
import { GAMES } from '#core/games.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, GameListType, PLAYABLE_KINDS, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { UISelectHeader } from '#ui/widgets/selectors.tsx';
import css from './live.module.css';
import { LiveList, PAGE_SIZE } from './live-list.tsx';

enum Tab {
  app = 0,
  electronicBoards = 1,
}

const APP_GAMES = 10;
const BOARD_KINDS = [GameKind.go, GameKind.cchess] as const;

export class UILiveHall extends LiveList {
  @observable private tab = Tab.app;

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    this.chooseTab(Tab.app);
  }

  private chooseTab(tab: Tab): void {
    // The tab is set first, because chooseKind picks its event by it and the reload picks its
    // request.
    this.tab = tab;
    calculate.sendEvent(tab === Tab.app ? 'watch_plpk' : 'watch_pk');
    // The board tab offers go and cchess alone, so a kind such as chess must not carry over from
    // the app tab.
    this.chooseKind(GameKind.go);
  }

  protected override chooseKind(kind: PlayableKind): void {
    // The base class stores the kind, which the reload below then asks for.
    super.chooseKind(kind);
    if (this.tab === Tab.app) calculate.sendEvent(`watch_${GAMES[kind].key}`);
    else calculate.sendEvent(kind === GameKind.go ? 'watch_pk_go' : 'watch_pk_cchess');
    this.list.reload();
  }

  protected get isPaged(): boolean {
    return this.tab === Tab.electronicBoards;
  }

  protected load(held: readonly GameRow[]) {
    if (this.tab === Tab.app) return LHttpAPI.reqGameList(GameListType.all, this.kind, APP_GAMES, 1);
    // The last row held marks where the next page begins; with no rows held the mark is undefined.
    return LHttpAPI.reqElecBoardList(held.at(-1)?.on, PAGE_SIZE, this.kind);
  }

  render() {
    const find = () => uicenter.show('LiveFind', UILayer.sceneTop);
    const header = (
      <>
        <div class={css.top}>
          <UISelectHeader
            name="box_select"
            items={['枰澜对局', '电子棋盘']}
            selectIdx={this.tab}
            onSelectItem={(tab) => this.chooseTab(tab)}
          />
        </div>
        {this.renderKinds(this.tab === Tab.app ? PLAYABLE_KINDS : BOARD_KINDS)}
      </>
    );
    return (
      <Page
        title="观战"
        header={header}
        actions={<IconButton name="btn_find" icon={Search} label="搜索" onTap={find} />}
        bare
      >
        {this.renderList('暂时没有可观看的对局')}
      </Page>
    );
  }
}
