/*
 * Shows one player's capture scores in a dialog: a total on top and a paged table under it.
 * Opening the screen puts the total back to a placeholder, reloads the list and asks for the
 * total, so the two replies arrive independently. Both requests carry the same `bigCode`, while
 * `eatType` picks nothing but the wording.
 */
import { formatSeconds } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { EatScoreRow } from '#protocol/replies/go-puzzles.ts';
import { Dialog } from '#ui/kit/dialog.tsx';
import { Text } from '#ui/kit/layout.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './capture.module.css';
import { DEatGoCaptureScore, DEatGoCaptureScoreList } from './requests.ts';

/**
 * Rows asked for with each page request.
 */
const PAGE_SIZE = 20;

/** @public */
export enum EEatPassItem {
  None = 0,
  Big = 1,
  Small = 2,
}

export interface EatRankData {
  eatType: EEatPassItem;
  /** Empty for the list of chapters. */
  bigCode: string;
}

/**
 * The heads stand in the order in which `EatRankItem` gives its cells; change both together.
 */
const OF_CHAPTERS = { title: '总积分', prefix: '总积分：', heads: ['关卡', '总吃子数', '总时间', '总积分'] };
const OF_LEVELS = { title: '我的积分', prefix: '我的积分：', heads: ['关卡', '吃子数', '时间', '积分'] };

/**
 * Heads and rows share this, so they get the same columns. Only the first cell, the title, goes
 * unclipped.
 */
function Cells({ name, cells }: { name: string; cells: readonly (string | number)[] }) {
  return (
    <div class={css.scoreRow} data-name={name}>
      {cells.map((cell, index) => (
        <Text key={index} size="s" clip={index > 0}>
          {cell}
        </Text>
      ))}
    </div>
  );
}

function EatRankItem({ title, captureNum, passTime, score }: EatScoreRow) {
  return <Cells name="item_score" cells={[title, captureNum, formatSeconds(passTime), score]} />;
}

export class UIEatRank extends Screen<EatRankData> {
  /**
   * Holds '--' until the total arrives, and keeps it when the request fails.
   */
  @observable private score = '--';
  private readonly list = new AdaptionList(this, {
    load: (page) => this.load(page),
    rows: ({ list }: { list: readonly EatScoreRow[] }) => list,
  });

  override onLoadCompleted(): void {
    this.score = '--';
    this.list.reload();
    void this.loadScore();
  }

  private load(page: number) {
    return DEatGoCaptureScoreList.reqGoCaptureScoreList(this.data.bigCode, page, PAGE_SIZE);
  }

  private async loadScore(): Promise<void> {
    const reply = await this.own(DEatGoCaptureScore.reqGoCaptureScore(this.data.bigCode));
    // A good reply without data counts as 0, which differs from the '--' of a failure.
    if (reply.ok) this.score = String(reply.data ?? 0);
  }

  render() {
    // `None` gets the level wording too, since only `Big` is tested for.
    const { title, prefix, heads } = this.data.eatType === EEatPassItem.Big ? OF_CHAPTERS : OF_LEVELS;
    return (
      <Dialog title={title} onClose={() => this.close()}>
        <div class={css.scores}>
          <Text name="label_score" size="l" tone="cinnabar" bold center clip>
            {prefix + this.score}
          </Text>
          <Cells name="box_heads" cells={heads} />
          <PagedList list={this.list} flush gap={0} end={false} empty="还没有过关记录">
            {(row) => <EatRankItem {...row} />}
          </PagedList>
        </div>
      </Dialog>
    );
  }
}
