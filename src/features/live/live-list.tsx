/*
 * Shared base of the screens that list games. It keeps the chosen kind and a list that calls the
 * subclass's load for its pages, drops repeated games by id and picks the paging rule. Subclasses
 * supply load and isPaged and place the tabs and the list in their own page.
 */
import { GAMES } from '#core/games.ts';
import { firstOfEach } from '#core/util/distinct.ts';
import { observable } from '#engine/observable.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { Tabs } from '#ui/kit/choice.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, type PageReply, restingWhenShort, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { UILiveHallListItem } from './list-item.tsx';
import css from './live.module.css';

export const PAGE_SIZE = 20;

/** Games to watch, under a choice of their kind. */
export abstract class LiveList extends Screen {
  @observable protected kind: PlayableKind = GameKind.go;
  /**
   * The callbacks read isPaged and load through this when they run. This field is set up before a
   * subclass's own fields have values, so reading isPaged here directly would give undefined.
   */
  protected readonly list = new AdaptionList<GameRow, GameRow[]>(this, {
    load: (page, held) => this.busy(this.load(held, page)),
    rows: (rows) => rows,
    // A game that begins meanwhile pushes others onto the next page.
    arrange: (rows) => firstOfEach(rows, ({ id }) => id),
    // An empty page takes the short-page rule even where the screen is not paged.
    next: (page) => (this.isPaged || page.total === 0 ? restingWhenShort(PAGE_SIZE) : whole)(page),
  });

  protected abstract readonly isPaged: boolean;

  protected abstract load(held: readonly GameRow[], page: number): Promise<PageReply<GameRow[]>>;

  override onLoadCompleted(): void {
    this.kind = GameKind.go;
    this.list.clearList();
  }

  /**
   * Just notes the kind; a subclass that wants new rows at once overrides this and reloads.
   */
  protected chooseKind(kind: PlayableKind): void {
    this.kind = kind;
  }

  protected renderKinds(kinds: readonly PlayableKind[]) {
    const options = kinds.map((value) => ({ value, label: GAMES[value].name }));
    return (
      <Tabs
        name="box_gameSelect"
        class={css.kinds}
        options={options}
        value={this.kind}
        onChange={(kind) => this.chooseKind(kind)}
      />
    );
  }

  protected renderList(empty: string) {
    return (
      <PagedList list={this.list} empty={empty}>
        {(game) => <UILiveHallListItem game={game} />}
      </PagedList>
    );
  }
}
