/*
 * Lists the goods a player owns for one game, tab by tab, and puts a tapped item to use. Choosing
 * a tab stores it and renews the list, whose loader reads the tab and the game's kind. Using an
 * item asks the server first and copies the result into DUser only on success. The purses above
 * the tabs show balances from DUser and lead to the shop.
 */
import { DVersion } from '#core/config/build.ts';
import { GAMES, gameOf } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import { calculate } from '#net/analytics/analytics.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { tellFailure } from '#net/http/failure.ts';
import { followBalances } from '#net/pay/balance.ts';
import { GameKind } from '#protocol/kinds.ts';
import { type BackpackItem, DItemType, EPackageType } from '#protocol/replies/backpack.ts';
import { CurrencyChip } from '#ui/kit/badge.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, whole } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { HallPanel } from '../hall-panel.ts';
import css from './backpack.module.css';
import { frameOf, isInUse, PackageItem } from './package-item.tsx';

const TABS = [
  { value: EPackageType.BOARD, name: 'btn_board', label: '棋盘' },
  { value: EPackageType.PIECE, name: 'btn_pieces', label: '棋子' },
  { value: EPackageType.ITEM, name: 'btn_items', label: '道具' },
  { value: EPackageType.DECORATE, name: 'btn_decorate', label: '装饰' },
];

/**
 * Each field names a balance in DUser, and each event is reported when its purse is tapped. The
 * constant assertion keeps the names literal, so they can index DUser with their types intact.
 */
const PURSES = [
  { name: 'box_coin', currency: 'gold', field: 'goldCoin', event: 'go_coin' },
  { name: 'box_gem', currency: 'ingot', field: 'gem', event: 'go_yuanbao' },
  { name: 'box_diamond', currency: 'diamond', field: 'diamondNum', event: 'go_diamond' },
] as const;

export abstract class BackpackPanel<Data = undefined> extends HallPanel<Data> {
  @observable private tab = EPackageType.BOARD;

  /**
   * The tab is read when loading starts, not when the list is made, so one list serves all the
   * tabs.
   */
  private readonly list = new AdaptionList<BackpackItem, readonly BackpackItem[] | null>(this, {
    load: () => LHttpAPI.getPlayerBackPack(this.kind, this.tab),
    rows: (items) => items,
    next: whole,
    silent: true,
  });

  /** The game whose goods the shop opens on. */
  protected get shopKind(): GameKind {
    return this.kind;
  }

  override onLoadCompleted(): void {
    followBalances(this);
    this.list.clearList();
    // The goods may have changed while another screen, such as the shop, lay on top.
    this.onReturn(() => this.list.refresh());
    this.showTab(EPackageType.BOARD);
  }

  /**
   * The tab must be set before renewing, or the list would load the goods of the previous one.
   */
  private showTab(tab: EPackageType): void {
    this.tab = tab;
    this.list.renew();
  }

  /**
   * Kits and items already in use ignore the tap. On failure the player is told and DUser stays as
   * it was.
   */
  private async use(item: BackpackItem): Promise<void> {
    if (isInUse(item) || item.props === DItemType.KIT) return;
    const reply = await this.busy(LHttpAPI.getPlayerBackPackUpdate(item.propsId));
    if (!reply.ok) return tellFailure(reply);
    // No reload is needed for a head frame, because isInUse() compares it with DUser.headBox.
    // Boards and pieces are judged by the status in the loaded item, so their list has to be
    // renewed.
    if (item.props === DItemType.HEADERBOX) {
      DUser.headBox = frameOf(item);
      uicenter.createWaitBox('头像框已更新');
    } else if (item.num && (item.props === DItemType.BOARD || item.props === DItemType.PIECE)) {
      // The skin belongs to the item's own game, which may differ from the panel's. The panel's
      // kind serves only when no game is found for the item's type.
      const { boardField, piecesField } = gameOf(item.type) ?? GAMES[this.kind];
      DUser[item.props === DItemType.BOARD ? boardField : piecesField] = item.num;
      this.list.renew();
    }
  }

  /**
   * All three purses open the same shop. They differ only in the event reported.
   */
  private openShop({ event }: (typeof PURSES)[number]): void {
    calculate.sendEvent(event);
    uicenter.show('Mall', UILayer.sceneTop, { data: { gameType: this.shopKind } });
  }

  render() {
    // Sudoku is offered no tab for pieces.
    const tabs = TABS.filter(({ value }) => value !== EPackageType.PIECE || this.kind !== GameKind.sudoku);
    const header = (
      <>
        {!DVersion.checkAndoridReview() && (
          <div class={css.purses}>
            {PURSES.map((purse) => (
              <CurrencyChip
                key={purse.name}
                {...purse}
                amount={DUser[purse.field]}
                onTap={() => this.openShop(purse)}
              />
            ))}
          </div>
        )}
        <Tabs options={tabs} value={this.tab} onChange={(tab) => tab !== this.tab && this.showTab(tab)} />
      </>
    );
    return (
      <Page title="背包" backName="btn_close" header={header} bare>
        <PagedList name="list_board" list={this.list} columns={2} gap={24} empty="这里还空着，去商城看看吧">
          {(item) => <PackageItem item={item} onTap={() => this.use(item)} />}
        </PagedList>
      </Page>
    );
  }
}
