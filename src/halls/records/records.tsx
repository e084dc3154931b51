/*
 * Lists a player's recent games and his collected ones under two tabs, each with a paged list of
 * its own. Opening empties both lists and shows the first tab; choosing a tab asks its list for
 * more, and a request goes back in time from the last row held. Rows are turned into views by the
 * subclass's `reader`, and a tap leads through `open` to `replay`, which a subclass may override.
 */
import { DUser } from '#core/user.ts';
import { firstOfEach } from '#core/util/distinct.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { CGameMgr } from '#play/router.ts';
import { GameListType } from '#protocol/kinds.ts';
import type { FavouriteRow, GameRow } from '#protocol/replies/game-lists.ts';
import { Tabs } from '#ui/kit/choice.tsx';
import { Page } from '#ui/kit/page.tsx';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, type PageReply } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { HallPanel } from '../hall-panel.ts';
import { ManualItem } from './record-item.tsx';
import type { RecordReader } from './record-view.ts';

const PAGE_SIZE = 10;
/**
 * The `state` of a row that stands for a bye, which gets a notice instead of a replay.
 */
const BYE = 1;

type RecordsTab = 'current' | 'collect';

/**
 * Each `value` is also the key of its list in `lists`.
 */
const TABS = [
  { value: 'current', name: 'label_current_fight', label: '最近对局' },
  { value: 'collect', name: 'label_collect', label: '我的收藏' },
] as const;

export abstract class RecordsPanel<Data = undefined> extends HallPanel<Data> {
  protected abstract readonly reader: RecordReader;
  @observable private tab: RecordsTab = 'current';

  /**
   * Built while the base class is initialised, before a subclass has set fields such as `kind`.
   * The requests therefore read `this.kind` inside their functions, at the time they are sent.
   */
  private readonly lists = {
    current: this.pagedByTime<GameRow>((older) =>
      LHttpAPI.reqGameList(GameListType.myHistory, this.kind, PAGE_SIZE, undefined, older),
    ),
    collect: this.pagedByTime<FavouriteRow>((older) => {
      // The id is encoded because it goes into the query as plain text.
      const suffix = `&book_kind=4&pid=${encodeURIComponent(DUser.playerId)}`;
      return LHttpAPI.reqGameList(GameListType.chessbook, this.kind, PAGE_SIZE, undefined, older, {}, suffix);
    }),
  };

  override onLoadCompleted(): void {
    // Both are emptied, not just the one about to show, or the other tab would go on from the rows
    // of an earlier opening.
    for (const list of Object.values(this.lists)) list.clearList();
    this.showTab('current');
  }

  protected replay(gameId: string): void {
    CGameMgr.startWatch(gameId, this.kind);
  }

  /**
   * A row needs an `id` to be told from the others and a `crt` to mark where the next page starts.
   */
  private pagedByTime<Row extends { id: string | number; crt: number }>(
    ask: (older: number | undefined) => Promise<PageReply<readonly Row[] | null>>,
  ) {
    const list = new AdaptionList<Row, readonly Row[] | null>(this, {
      // With no rows held this is undefined, and the request sets no time limit. If the last row
      // has `crt` 91, it asks for what is older than 91.
      load: (_, held) => ask(held.at(-1)?.crt),
      rows: (page) => page,
      // Pages may overlap, and a row that comes again keeps its first position.
      arrange: (rows) => firstOfEach(rows, ({ id }) => id),
      next({ rows, added }) {
        // Only an empty page proves that nothing older is left. A page of rows already held adds
        // none and would lead to the same request, so the list rests instead of asking on.
        if (rows.length === 0) return 'end';
        return added > 0 ? 'more' : 'rest';
      },
    });
    return list;
  }

  /** A tab keeps its rows, and each choice of it brings its next page. */
  private showTab(tab: RecordsTab): void {
    this.tab = tab;
    this.lists[tab].askAgain();
  }

  /**
   * The bye is tested first, so it gives its notice even when the row has an id. A row with
   * neither does nothing.
   */
  private open(gameId: string | undefined, state: number | undefined): void {
    if (state === BYE) uicenter.createWaitBox('比赛轮空');
    else if (gameId) this.replay(gameId);
  }

  /**
   * The `key` gives each tab a list component of its own rather than one reused with other rows.
   * Titles fall through empty strings as well as missing ones. A collected row is replayed by its
   * `gameId`, while its `id` only tells it apart within the list.
   */
  render() {
    const { kind, reader, lists, tab } = this;
    const header = <Tabs<RecordsTab> options={TABS} value={tab} onChange={(chosen) => this.showTab(chosen)} />;
    return (
      <Page title="对局记录" backName="btn_close" header={header} bare>
        {tab === 'current' ? (
          <PagedList key={tab} name="list_current_fight" list={lists.current} end={ELoadType.END} empty="暂无对局记录">
            {(row) => (
              <ManualItem
                kind={kind}
                title={row.gameName || row.tt}
                view={reader.history(row)}
                onTap={() => this.open(row.id, row.state)}
              />
            )}
          </PagedList>
        ) : (
          <PagedList key={tab} name="list_collect" list={lists.collect} end={ELoadType.END} empty="暂无收藏的对局">
            {(row) => (
              <ManualItem
                kind={kind}
                title={row.gameName || row.tt || row.event}
                view={reader.favourite(row)}
                onTap={() => this.open(row.gameId, row.state)}
              />
            )}
          </PagedList>
        )}
      </Page>
    );
  }
}
