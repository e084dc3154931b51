/*
 * Lists the player's orders and lets a row start payment of one that is still waiting.
 */
import { stageBus, UI_EVENT } from '#core/events.ts';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { MallSignAmbitusItem, ORDER_PAGES } from './row.tsx';

export class UIExchangeHistory extends Screen {
  private readonly list = new AdaptionList(this, ORDER_PAGES);

  override onLoadCompleted(): void {
    // A row hands its freight payment a callback that fires this event, as that payment does not
    // report through onPaid.
    this.listen(stageBus, UI_EVENT.REFRESH_AMBITUS_HISTORY, () => this.list.reload());
    // Rows open MallPay without a result callback, so this refresh is what picks up its effect.
    this.onReturn(() => this.list.refresh());
    this.list.reload();
  }

  render() {
    return (
      <Page title="兑换记录" bare>
        <PagedList list={this.list} end={ELoadType.END} empty="暂无兑换记录">
          {(order) => <MallSignAmbitusItem order={order} owner={this} onPaid={() => this.list.reload()} />}
        </PagedList>
      </Page>
    );
  }
}
