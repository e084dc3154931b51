/*
 * Lists the daily puzzles a player has tried in one game, on one tab for the solved and one for
 * the failed. The chosen tab is the only state besides the paged list, whose loader reads it at
 * each request, so changing tabs means setting the status and then reloading. Each row can be
 * played again through `TryStarter`, on terms that depend on how that try ended. A subclass
 * supplies the game.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { type DailyHistoryRow, type DailyKind, TryStatus } from '#protocol/replies/daily.ts';
import { Tag } from '#ui/kit/badge.tsx';
import { Button } from '#ui/kit/button.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, restingWhenShort } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { DDaily } from './requests.ts';
import { PRICE_OFFER, TryStarter } from './ways.ts';

/**
 * Used for the request and for `restingWhenShort` alike. The two must agree, or a full page could
 * be taken for a short one.
 */
const PAGE_SIZE = 20;

const TABS = [
  { value: TryStatus.solved, name: 'btn_win', label: '已解出' },
  { value: TryStatus.failed, name: 'btn_lose', label: '未解出' },
];

function Outcome({ status }: { status: TryStatus }) {
  const isSolved = status === TryStatus.solved;
  return (
    <Tag name="label_result" tone={isSolved ? 'teal' : 'cinnabar'}>
      {isSolved ? '成功' : '失败'}
    </Tag>
  );
}

/** The puzzles that the player has tried, to be played again. */
export abstract class DailyHistory extends Screen {
  protected abstract readonly kind: DailyKind;
  @observable private status = TryStatus.solved;
  private readonly list = new AdaptionList(this, {
    // Status and kind are read inside the function, at the time of a load. `kind` belongs to the
    // subclass and is not yet set while this field is being initialised.
    load: (page) => DDaily.reqDailyList(this.status, page, PAGE_SIZE, this.kind),
    rows: (data) => data?.list,
    next: restingWhenShort(PAGE_SIZE),
  });

  override onLoadCompleted(): void {
    this.listen(Dispatcher, UI_EVENT.REFRESH_DAILY_ERR, () => {
      // A submitted try raises this event. A player on the failed tab is then taken to the solved
      // one, which loads afresh.
      if (this.status === TryStatus.failed) this.choose(TryStatus.solved);
    });
    this.choose(TryStatus.solved);
  }

  private choose(status: TryStatus): void {
    // Must come before the reload, since the loader reads this field.
    this.status = status;
    this.list.reload();
  }

  private replay(row: DailyHistoryRow): Promise<void> {
    const starter = new TryStarter(this, this.kind);
    // A solved puzzle starts without a check of the free tries. A failed one is checked first, and
    // may lead to the offer to buy a try.
    return row.status === TryStatus.solved ? starter.startSolved(row) : starter.checkAndStart(row, PRICE_OFFER);
  }

  render() {
    const tabs = <Tabs options={TABS} value={this.status} onChange={(status) => this.choose(status)} />;
    return (
      <Page title="做题记录" backName="btn_close" header={tabs} bare>
        <PagedList list={this.list} empty="暂无做题记录">
          {(row) => (
            <Row name="item_try" card title={row.showName} detail={<Outcome status={row.status} />}>
              <Button name="btn_replay" variant="secondary" small onTap={() => this.replay(row)}>
                重做
              </Button>
            </Row>
          )}
        </PagedList>
      </Page>
    );
  }
}
