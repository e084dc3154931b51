/*
 * Ranks the players of one daily puzzle, which is either given at opening or chosen with the
 * difficulty tabs. Both ways lead to `rank`, which notes the puzzle in `ranked` and reloads the
 * list. The list's `load` reads `ranked` for each page, so it has to be set before the reload. The
 * reply to the first page also brings the player's own place, shown above the rows.
 */
import { formatSeconds } from '#core/time/time.ts';
import { observable } from '#engine/observable.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import { DAILY_DIFFICULTIES, type DSudokuDailyRankItem } from '#protocol/replies/sudoku-daily.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList, neverEnding } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './daily.module.css';
import { type DayPuzzles, DIFFICULTY_NAMES } from './day.ts';
import { DSudokuDailyRank, PAGE_SIZE } from './requests.ts';

/**
 * The names count from 0 while the difficulties count from 1, so difficulty 1 is `btn_tab0`.
 */
const TABS = DAILY_DIFFICULTIES.map((value) => ({
  value,
  label: DIFFICULTY_NAMES[value],
  name: `btn_tab${value - 1}`,
}));

/** One puzzle, or a day's puzzles to choose from. */
export interface DailyRankData {
  /**
   * Goes with `questionNo`. A puzzle chosen from a tab is ranked by its own `useTime` instead.
   */
  day: string;
  /**
   * Leaving it out is what brings up the tabs and starts with difficulty 1.
   */
  questionNo?: Id;
  /**
   * Looked up by difficulty, and only when `questionNo` is left out. A difficulty without an entry
   * is told of as not set.
   */
  arrData?: DayPuzzles;
}

function UISudokuDailyRankItem({ place, avatar, nickName, answerNum, timeSpent }: DSudokuDailyRankItem) {
  return (
    <div class={cx(css.rankRow, css.rankCard)} data-name="item_rank">
      <Medal place={place} />
      <Avatar src={avatar} nickName={nickName} size={68} />
      <Text clip>{nickName}</Text>
      <Text clip>{answerNum}</Text>
      <Text clip>{formatSeconds(timeSpent)}</Text>
    </div>
  );
}

export class UISudokuDailyRank extends Screen<DailyRankData> {
  @observable private difficulty = 1;
  /**
   * Undefined until the first page has arrived, and drawn as a dash; '暂无' once that page came
   * without a place for the player.
   */
  @observable private ownPlace: number | '暂无' | undefined = undefined;
  private ranked: { day: string; questionNo: Id } = { day: '', questionNo: '' };

  private readonly list = new AdaptionList(this, {
    load: (page) => {
      const { day, questionNo } = this.ranked;
      return DSudokuDailyRank.getDailyRank(page, PAGE_SIZE, day, questionNo);
    },
    onPage: (data, isFirst) => {
      // Later pages leave the place as the first one set it, so scrolling down cannot overwrite
      // it.
      if (isFirst) this.ownPlace = data?.place?.place ?? '暂无';
    },
    rows: (data) => data?.pageInfo?.list,
    readsNothing: true,
    next: neverEnding(PAGE_SIZE),
  });

  override onLoadCompleted({ day, questionNo }: DailyRankData): void {
    if (questionNo === undefined) this.choose(1);
    else this.rank(day, questionNo);
  }

  private choose(difficulty: number): void {
    // Without `arrData` this is undefined too, and each tab then counts as not set.
    const puzzle = this.data.arrData?.[difficulty];
    this.difficulty = difficulty;
    if (puzzle) {
      this.rank(puzzle.useTime, puzzle.questionNo);
    } else {
      // The tab has already moved, so the place and the rows of the puzzle before must go, or they
      // would stand under the wrong difficulty.
      this.ownPlace = undefined;
      this.list.clearList();
      // So that a pull does not ask for the puzzle ranked before.
      this.list.next = 'end';
      uicenter.createWaitBox('该题目未布置');
    }
  }

  private rank(day: string, questionNo: Id): void {
    this.ranked = { day, questionNo };
    // Takes away the former puzzle's place while the new first page is on its way.
    this.ownPlace = undefined;
    this.list.reload();
  }

  render() {
    // A screen opened for one given puzzle gets `false` here, which draws no header.
    const tabs = this.data.questionNo === undefined && (
      <Tabs name="box_tabs" label="难度" options={TABS} value={this.difficulty} onChange={(to) => this.choose(to)} />
    );
    return (
      <Page title="每日五题排行" backName="btn_cancel" header={tabs} bare>
        <Text name="label_my_rank" class={css.ownPlace} bold center clip>
          我的排名:{this.ownPlace ?? '—'}
        </Text>
        <div class={cx(css.rankRow, css.rankHead)}>
          <span>名次</span>
          <span>头像</span>
          <span>昵称</span>
          <span>答题数</span>
          <span>用时</span>
        </div>
        <PagedList name="list_rank" list={this.list} gap={12} empty="还没有人上榜" end={ELoadType.LOADED}>
          {(row) => <UISudokuDailyRankItem {...row} />}
        </PagedList>
      </Page>
    );
  }
}
