/*
 * Shows the standings of a competition, by player for each round and group, and by team where the
 * rule asks for it. The round choice drives everything: each change picks or creates the
 * individual table for its key and reloads the team list if that is on view. Individual tables are
 * kept until the next load, while the single team list is fetched anew. Pages carry a version of
 * the standings, which each table compares to notice that the ranking has changed between
 * requests.
 */
import { ChevronLeft, ChevronRight } from 'lucide-preact';
import { createRef } from 'preact';
import { Dispatcher, MATCH_EVENT } from '#core/events.ts';
import { DUser } from '#core/user.ts';
import { clamp } from '#core/util/clamp.ts';
import { observable } from '#engine/observable.ts';
import { PUZZLE_MODE, ROUND_ENDED, TEAM_RANKING } from '#protocol/competitions.ts';
import type { RankQuery } from '#protocol/endpoints/tournament.ts';
import type { DMatchRankTitle, DMatchRule, TeamRow } from '#protocol/replies/competitions.ts';
import { IconButton } from '#ui/kit/button.tsx';
import { Tabs } from '#ui/kit/choice.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { ELoadType } from '#ui/widgets/list-bottom-end.tsx';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import parts from '../parts.module.css';
import { RoundBar } from '../parts.tsx';
import { type DMatchPlayer, DMatchRankMore } from '../records.ts';
import { KeptLists } from './kept-lists.ts';
import { cellWidth, UICompetitionRankItem, UICompetitionRankTeamItem, UIDynamic_Comp } from './rank-table.tsx';
import css from './results.module.css';
import { isCut, RoundChoice, untilCut } from './round-choice.tsx';

const BY_SEX = 1;
const TABLES = [
  { value: false, label: '个人榜', name: 'btn_one' },
  { value: true, label: '团体榜', name: 'btn_team' },
];

/** The individual table of one round and group. */
interface Table {
  list: AdaptionList<DMatchPlayer, DMatchRankMore>;
  /** The last page's word on the whole table. It changes only together with the rows. */
  titles: readonly DMatchRankTitle[];
  /**
   * True when the last page brought the player's own row, which is listed first and highlighted.
   */
  hasOwn: boolean;
  /**
   * The version of the last page received, sent back when asking for the next one.
   */
  version: number;
}

export class UICompetitionRank extends QuietScreen<DMatchRule> {
  @observable private choice: RoundChoice | undefined;
  @observable private showsTeams = false;
  /**
   * Pixels the table is shifted to the left, never below 0. Header and rows move by the same value
   * through a CSS variable.
   */
  @observable private curScrollValue = 0;
  /** What a first page is asked with; the server has one version for a round, whatever the group. */
  private timeVersion = 0;
  private readonly frame = createRef<HTMLDivElement>();
  private readonly tables = new KeptLists<Table>();
  private readonly teams = new AdaptionList<TeamRow, TeamRow[] | undefined>(this, {
    load: (_, held) => this.reqDMatchRankTeamRound(held),
    rows: (rows) => rows,
    silent: true,
  });

  /**
   * Before a choice exists, round and group are undefined and the rank type is 0. The type comes
   * from the first head title, and sex is sent only for the type BY_SEX.
   */
  private get query(): RankQuery {
    const { selectRing: rotation, selectGroup: group, head } = this.choice ?? {};
    const rankType = head?.headTitles[0]?.rankType ?? 0;
    return {
      competitionCode: this.data.competitionCode,
      rotation,
      group,
      rankType,
      sex: rankType === BY_SEX ? 1 : undefined,
    };
  }

  override onLoadCompleted({ competitionCode: code, rule }: DMatchRule): void {
    this.showsTeams = false;
    // Tables of an earlier showing must go before the new choice reports its first change, or a
    // matching key would bring old standings back.
    this.tables.reset();
    this.teams.clearList();
    const choice: RoundChoice = new RoundChoice(this, {
      code,
      // A running round has no standings yet.
      startRound: ({ currentRound }) => Math.max(1, rule?.status === ROUND_ENDED ? currentRound : currentRound - 1),
      // A new round starts with no known version and from the first column, while a change of
      // group keeps both. This must come before the table is shown, because showing a new one
      // sends a request that reads the version. As for the starting round: with round 4 running it
      // is 3, with round 4 ended it is 4, and it is never below 1.
      onChange: (what) => {
        if (what === 'round') {
          this.timeVersion = 0;
          this.curScrollValue = 0;
        }
        this.tables.show(choice.key, () => this.newTable());
        if (this.showsTeams) this.teams.reload();
      },
    });
    // The choice is stored before it loads, because query reads it from this field when the first
    // table is made.
    this.choice = choice;
    void choice.load();
  }

  /**
   * Pages are asked for by the number of rows held and the id of the last one; with no rows both
   * are undefined, which asks for the first page.
   */
  private reqDMatchRankTeamRound(held: readonly TeamRow[]) {
    return DMatchRankMore.getMatchTeamRankList({
      ...this.query,
      timeVersion: 0,
      older: held.length || undefined,
      playerId: held.at(-1)?.p,
    });
  }

  private newTable(): Table {
    // The query is fixed when the table is made. A kept table thus goes on asking for its own
    // round and group even after another has been chosen.
    const { query } = this;
    let timeVersion = 0;
    const reqDMatchRankRound = (held: readonly DMatchPlayer[]) => {
      // The player's own row is put on top in addition to the ranked rows, so it must not count
      // towards the offset: 51 held rows with his own first give 50.
      const older = held.length > 0 ? held.length - Number(held[0]?.p === DUser.playerId) : undefined;
      // A first page uses the version known for the round, later pages that of this table. It is
      // remembered outside the function so that onPage can compare the answer with what was asked.
      timeVersion = held.length > 0 ? table.version : this.timeVersion;
      return DMatchRankMore.getMatchRankList({ ...query, timeVersion, older, playerId: held.at(-1)?.p });
    };
    const list = new AdaptionList<DMatchPlayer, DMatchRankMore>(this, {
      load: (_, held) => reqDMatchRankRound(held),
      onPage: (page) => this.takePage(table, page, timeVersion),
      rows: ({ mrank, scoreList }, isFirst) => (mrank && isFirst ? [mrank, ...scoreList] : scoreList),
      next: untilCut(this.data),
    });
    // The callbacks above refer to this constant before it is set, so the list must not load until
    // newTable has returned. KeptLists reloads it only after that.
    const table: Table = { list, titles: [], hasOwn: false, version: 0 };
    return table;
  }

  /**
   * Takes in what a page says about the whole table. If a version was sent and another came back,
   * say 7 asked and 8 answered, the rows held belong to old standings and are emptied, and the
   * player is told. Asking with 0 never counts as a change.
   */
  private takePage(table: Table, { mrank, rankTitles, timeVersion = 0 }: DMatchRankMore, asked: number): void {
    const isRenewed = asked !== 0 && asked !== timeVersion;
    if (isRenewed) {
      table.list.refreshDatas([]);
      table.list.setPos();
      uicenter.createWaitBox('排行榜已更新');
    }
    // A page without titles leaves the earlier ones in place, so the columns do not vanish.
    if (rankTitles?.length) table.titles = rankTitles;
    table.version = timeVersion;
    // An answer may arrive after the player has moved on to another round; only the table on view
    // may set the version that first pages are asked with.
    if (table === this.tables.shown) this.timeVersion = timeVersion;
    table.hasOwn = !!mrank;
  }

  private refreshRankTypeShow(teams: boolean): void {
    if (teams === this.showsTeams) return;
    this.showsTeams = teams;
    // The team list is fetched at each switch to it, as it may belong to a round left since.
    // Without a table no round is chosen yet, and the round's change will load it instead.
    if (teams && this.tables.shown) this.teams.reload();
  }

  /**
   * Moves by whole widths of the frame and stops at both ends: 10 columns of 150 in a frame of 750
   * allow a shift from 0 to 750. A table narrower than its frame does not move.
   */
  private moveSideways(pages: number, columns: number): void {
    const width = this.frame.current?.clientWidth ?? 0;
    this.curScrollValue = clamp(this.curScrollValue + pages * width, 0, Math.max(0, columns * cellWidth() - width));
  }

  /**
   * The competition's mode decides which record screen opens; both get the same data, with the
   * round chosen here as the starting one.
   */
  private openRecord({ p: playerId }: DMatchPlayer): void {
    const { competitionCode: competitionId, rotations, mode } = this.data;
    const data = { competitionId, playerId, currentRound: this.choice?.selectRing ?? 1, rotations };
    uicenter.show(
      mode === PUZZLE_MODE ? 'CompetitionSudokuPlayerRecord' : 'CompetitionPlayerRecord',
      UILayer.sceneTop,
      { data },
    );
  }

  private onBackClick(): void {
    Dispatcher.dispatch(MATCH_EVENT.REFRESH_BARRAGE);
    this.close();
  }

  /**
   * The list is keyed by round and group, so a change of either mounts a fresh one instead of
   * reusing the old one's state for other rows.
   */
  private individuals({ list, titles, hasOwn }: Table) {
    return (
      <div ref={this.frame} class={css.table} style={{ '--shift': `${-this.curScrollValue}px` }}>
        {titles.length > 0 && (
          <div class={css.header} data-name="box_tableHeader">
            <UIDynamic_Comp cells={['排名', ...titles.map(({ c }) => c)]} />
          </div>
        )}
        <PagedList
          key={this.choice?.key}
          list={list}
          name="panel_list"
          flush
          gap={0}
          empty="暂无排名"
          end={isCut(this.data, list.bindDatas.length) ? ELoadType.RANKSHOWEND : ELoadType.END}
        >
          {(row, index) => (
            <UICompetitionRankItem
              row={row}
              titles={titles}
              own={hasOwn && index === 0}
              onTap={() => this.openRecord(row)}
            />
          )}
        </PagedList>
      </div>
    );
  }

  /**
   * The captions must stay in the order of the cells in UICompetitionRankTeamItem, since nothing
   * else links the two.
   */
  private teamTable() {
    return (
      <div class={css.table} data-name="box_team">
        <div class={cx(css.header, css.teams)}>
          {['排名', '团体', '人数', '总分', '完赛时间'].map((caption) => (
            <span key={caption}>{caption}</span>
          ))}
        </div>
        <PagedList list={this.teams} name="panel_team_list" flush gap={0} empty="暂无团体排名" end={false}>
          {(row) => <UICompetitionRankTeamItem row={row} />}
        </PagedList>
      </div>
    );
  }

  private controls(choice: RoundChoice) {
    const { shown } = this.tables;
    // The place column is not among the titles, hence the extra 1. The sideways buttons appear
    // only with the individual table, as the team table has fixed columns.
    const move = (pages: number) => () => this.moveSideways(pages, 1 + (shown?.titles.length ?? 0));
    return (
      <div class={parts.controls}>
        {this.data.rankDisplay === TEAM_RANKING && (
          <Tabs
            variant="pills"
            name="box_select_team"
            options={TABLES}
            value={this.showsTeams}
            onChange={(teams) => this.refreshRankTypeShow(teams)}
          />
        )}
        <RoundBar of={choice.bar} />
        {shown && (
          <Line gap={8}>
            {choice.groupSelect()}
            <Text name="tip" size="s" tone="soft" class={parts.grow}>
              {this.data.showLayout !== 1 && '排名随对局结果更新'}
            </Text>
            {!this.showsTeams && (
              <>
                <IconButton name="btn_left" icon={ChevronLeft} label="前面几列" onTap={move(-1)} />
                <IconButton name="btn_right" icon={ChevronRight} label="后面几列" onTap={move(1)} />
              </>
            )}
          </Line>
        )}
      </div>
    );
  }

  render() {
    // Until a table is shown the choice supplies a placeholder, and before there is a choice the
    // page stays empty.
    const { choice } = this;
    const { shown } = this.tables;
    return (
      <Page title="赛事排名" bare onBack={() => this.onBackClick()} header={choice && this.controls(choice)}>
        {!shown && choice?.placeholder('比赛开始后公布排名')}
        {shown && (this.showsTeams ? this.teamTable() : this.individuals(shown))}
      </Page>
    );
  }
}
