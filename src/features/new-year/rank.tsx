/*
 * Shows one new year ranking of one game as a board over a scrim; a tap on the scrim or the close
 * button ends it. Loading the screen reloads the list, which requests pages from DNewYearRank and
 * passes their rows through listedRows before PagedList draws them. The ranking number and the
 * game come from the screen's data and steer the request, the title and the motto.
 */
import { X } from 'lucide-preact';
import { gameName } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { DNewYearRank } from '#net/activities/new-year.ts';
import type { GameKind } from '#protocol/kinds.ts';
import type { DNewYearRankItem } from '#protocol/replies/new-year.ts';
import { Medal } from '#ui/kit/badge.tsx';
import { IconButton } from '#ui/kit/button.tsx';
import { Scrim } from '#ui/kit/dialog.tsx';
import { Line, Text } from '#ui/kit/layout.tsx';
import { Avatar } from '#ui/kit/picture.tsx';
import { Screen } from '#ui/screen.ts';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import css from './new-year.module.css';
import { listedRows, winRateText } from './rank-rows.ts';

export interface RankData {
  /** Which of the hall's three rankings, from 1. */
  since: number;
  /**
   * Goes out with each page request and also gives the board its title.
   */
  type: GameKind;
}

const PAGE_SIZE = 10;
/**
 * Read at since - 1: since 1 gives the first motto and since 3 the last. A number outside 1 to 3
 * would leave the line blank.
 */
const MOTTOES = ['争夺新春十强', '争夺新春三十强', '争夺新春五十强'];

function UINewYearRankItem({ row }: { row: DNewYearRankItem }) {
  // listedRows drops rows without a rank, so the empty string for the medal only covers what the
  // type still allows.
  return (
    <div class={css.row} data-name="rank_item" data-own={row.playerId === DUser.playerId}>
      <Medal place={row.rank ?? ''} />
      <Line class={css.player} gap={14}>
        <Avatar src={row.avatar} nickName={row.nickName} size={60} />
        <Text clip>{row.nickName}</Text>
      </Line>
      <span>{row.winCount}</span>
      <span>{winRateText(row.winRate)}</span>
    </div>
  );
}

export class UINewYearRank extends Screen<RankData> {
  /**
   * A reply goes through these steps: load asks for a page of ten, rows takes the list out of the
   * reply, and arrange drops repeats and unranked rows. The player's own id is passed along
   * because it alone may stand twice.
   */
  private readonly list = new AdaptionList(this, {
    load: (page) => this.busy(DNewYearRank.reqData(page, this.data.since, PAGE_SIZE, this.data.type)),
    rows: ({ list }) => list,
    arrange: (rows) => listedRows(rows, DUser.playerId),
    // A page of repeats is not the end.
    next: ({ rows }) => (rows.length > 0 ? 'more' : 'end'),
  });

  override onLoadCompleted(): void {
    // load reads this.data when it runs, not when the list is built, so a reload uses the ranking
    // and game in force at that moment.
    this.list.reload();
  }

  render() {
    const title = `${gameName(this.data.type)}新春榜`;
    return (
      <Scrim onTap={() => this.close()}>
        <div class={css.board} role="dialog" aria-label={title}>
          <h2 class={css.greeting}>{title}</h2>
          <IconButton name="btn_close" class={css.close} icon={X} size={38} label="关闭" onTap={() => this.close()} />
          <div class={css.heads} data-name="box_title">
            {['排名', '昵称', '胜场', '胜率'].map((head) => (
              <span key={head}>{head}</span>
            ))}
          </div>
          <PagedList list={this.list} name="list_rank" class={css.list} empty="暂无排名" gap={0} flush>
            {(row) => <UINewYearRankItem row={row} />}
          </PagedList>
          <p class={css.motto}>{MOTTOES[this.data.since - 1]}</p>
        </div>
      </Scrim>
    );
  }
}
