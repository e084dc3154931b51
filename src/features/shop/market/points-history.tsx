/*
 * Lists the player's points records page by page, newest request first through the shared list
 * widget, with a wording and a sign chosen by the kind of record. Whoever opens the screen can
 * pass a callback that runs when it goes away.
 */
import { DPointsSystemStudentPointsList } from '#net/pay/points.ts';
import { type PointsRecord, PointsRecordType } from '#protocol/replies/coupons.ts';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { Entry } from '../bills/entry.tsx';

const PAGE_SIZE = 10;

function ScoreItem({ record: { type, productName, schoolName, issueNum, createTime } }: { record: PointsRecord }) {
  // The detail is the product for spending and returns, and the school for points handed out. An
  // issueNum of 50 reads -50 when spent and +50 for the other two kinds.
  const wording = {
    [PointsRecordType.spent]: { text: '购买商品', detail: productName, change: `-${issueNum}` },
    [PointsRecordType.issued]: { text: '积分发放', detail: schoolName, change: `+${issueNum}` },
    [PointsRecordType.returned]: { text: '购买商品退单返还', detail: productName, change: `+${issueNum}` },
  };
  return <Entry {...wording[type]} time={createTime} />;
}

export interface ScoreListData {
  /** Runs as it closes. */
  callBack?: () => unknown;
}

export class UIScoreList extends Screen<ScoreListData | undefined> {
  private readonly list = new AdaptionList(this, {
    load: (page) => DPointsSystemStudentPointsList.getPointsFindStudentPoint(page, PAGE_SIZE),
    // The reply is already the array of records, so nothing has to be unwrapped.
    rows: (records) => records,
  });

  override onLoadCompleted(): void {
    this.list.reload();
  }

  override onDisable(): void {
    // Both the data and its callback may be absent, as the mall opens this screen with neither.
    this.data?.callBack?.();
  }

  render() {
    return (
      <Page title="积分明细" backName="btn_close" bare>
        <PagedList list={this.list} end={ELoadType.END} empty="暂无积分记录">
          {(record) => <ScoreItem record={record} />}
        </PagedList>
      </Page>
    );
  }
}
