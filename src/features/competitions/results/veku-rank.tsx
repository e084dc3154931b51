/*
 * Shows a ranking fetched page by page for the selected round. Opening the screen sets the round,
 * fills the round bar and starts the list; choosing another round sets it again and reloads. The
 * list's load function reads the round and the screen's data at the time of each request, so
 * selectRing must be set before reload is called.
 */
import { observable } from '#engine/observable.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { DMatchRule, VekuRankRow } from '#protocol/replies/competitions.ts';
import { cx } from '#ui/kit/classes.ts';
import { Page } from '#ui/kit/page.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList, untilShort } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { UISliderSelect } from '#ui/widgets/selectors.tsx';
import { zoneOf } from '../api.ts';
import parts from '../parts.module.css';
import { RoundBar, roundTabs } from '../parts.tsx';
import { DMatch } from '../records.ts';
import css from './results.module.css';

/**
 * Serves both as the size asked for and as the measure of a short page, so the two cannot drift
 * apart. A page of 19 rows ends the list, while one of 20 lets it go on.
 */
const PAGE_SIZE = 20;

function VeKuRankItem({ row }: { row: VekuRankRow }) {
  return (
    <div class={cx(css.rankRow, css.partner)} data-name="item_rank">
      <span data-name="label_rank">{row.rank}</span>
      <span data-name="label_name">{row.nickName}</span>
      <span data-name="label_num">{row.rankValue1}</span>
      <span>{row.rankValue2}</span>
    </div>
  );
}

/** The ranking that the partner platform keeps. */
export class UIVekuRank extends Screen<DMatchRule> {
  @observable private selectRing: number | undefined;
  private readonly ringSelect = new UISliderSelect<number>(
    (round) => round !== this.selectRing && this.showRound(round),
  );
  private readonly list = new AdaptionList(this, {
    load: (page) => DMatch.reqVekuRank(this.selectRing, zoneOf(this.data.type), page, PAGE_SIZE),
    rows: (rows) => rows,
    next: untilShort(PAGE_SIZE),
  });

  override onLoadCompleted({ rule, rotations }: DMatchRule): void {
    // Cleared before anything else, so rows from an earlier showing do not remain when no reload
    // follows.
    this.list.clearList();
    this.selectRing = rule?.rotation;
    this.ringSelect.refreshView(roundTabs(rotations), this.selectRing);
    // With neither a rule nor any rotations there is no round to ask about, so no request goes out
    // and the list stays empty.
    if (rule || rotations?.length) this.list.reload();
  }

  private showRound(round: number): void {
    this.selectRing = round;
    this.list.reload();
  }

  /**
   * The last caption depends on the round: 胜率 for checkers in round 1, and 积分 in every other case.
   * It reads the observable selectRing, so it follows the bar.
   */
  render() {
    const header = (
      <div class={parts.controls}>
        <RoundBar of={this.ringSelect} />
      </div>
    );
    return (
      <Page title="赛事排名" bare header={header}>
        <div class={css.table}>
          <div class={cx(css.header, css.partner)}>
            <span>排名</span>
            <span>昵称</span>
            <span>局数</span>
            <span data-name="label_score">
              {this.selectRing === 1 && this.data.type === GameKind.checkers ? '胜率' : '积分'}
            </span>
          </div>
          <PagedList list={this.list} name="panel_list" flush gap={0} empty="暂无排名">
            {(row) => <VeKuRankItem row={row} />}
          </PagedList>
        </div>
      </Page>
    );
  }
}
