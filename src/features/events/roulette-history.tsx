/*
 * Lists the prizes a player has won, page by page, each with a button if something is left to do
 * for it. The rows take that action from collectingOf, the same source the winning popup uses.
 * Saving an address in UIRouletteInfo dispatches the refresh event, on which the list loads anew.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { dateTimeText } from '#core/time/time.ts';
import { DRouletteRecord } from '#net/activities/lottery.ts';
import type { WonPrize } from '#protocol/replies/events.ts';
import { Button } from '#ui/kit/button.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { collectingOf } from './roulette-popups.tsx';

const PAGE_SIZE = 20;

function HistoryItem({ prize }: { prize: WonPrize }) {
  // Undefined means nothing is left to do, and the row then says the prize has been credited
  // instead of showing a button.
  const action = collectingOf(prize);
  const time = dateTimeText(prize.createTime);
  return (
    <Row card name="history_item" title={prize.prizeName} detail={time} value={action ? undefined : '已发放到账号'}>
      {action && (
        <Button name="btn_action" variant="secondary" small onTap={action.run}>
          {action.label}
        </Button>
      )}
    </Row>
  );
}

export class UIRouletteHistory extends Screen {
  private readonly list = new AdaptionList(this, {
    load: (page) => DRouletteRecord.reqLotteryRecord(page, PAGE_SIZE),
    rows: ({ list }) => list,
  });

  override onLoadCompleted(): void {
    this.list.reload();
    // Keeps the rows in step with an address saved in a dialog opened from here.
    this.listen(Dispatcher, UI_EVENT.REFRESH_ROULETTE_HISTORY, () => this.list.reload());
  }

  render() {
    return (
      <Page title="中奖记录" backName="btn_ok" bare>
        <PagedList list={this.list} empty="还没有中奖记录">
          {(prize) => <HistoryItem prize={prize} />}
        </PagedList>
      </Page>
    );
  }
}
