/*
 * Holds two paged lists of past events: what happened to the player in the clubs of one game, and
 * the games played in one club. Both screens work alike: a list is built with the screen, its load
 * callback reads the screen's data when called, and onLoadCompleted starts the first load. The
 * rows are drawn by small components, and the wording of a club event comes from historySentence.
 */
import { dateTimeText } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { firstOfEach } from '#core/util/distinct.ts';
import { CGameMgr } from '#play/router.ts';
import { GameKind } from '#protocol/kinds.ts';
import type { ClubKind, DClubGameRecord, DClubHistory } from '#protocol/replies/clubs.ts';
import { Tap } from '#ui/kit/button.tsx';
import { cx } from '#ui/kit/classes.ts';
import { Page } from '#ui/kit/page.tsx';
import { AdaptionList } from '#ui/widgets/adaption-list.ts';
import { PagedList } from '#ui/widgets/paged-list.tsx';
import { type ClubContext, DClubApi, PAGE_SIZE } from './api.ts';
import { ClubScreen } from './club-screen.tsx';
import css from './clubs.module.css';
import { historySentence } from './history-text.ts';

function ClubHistoryItem({ event }: { event: DClubHistory }) {
  // The player's id decides whether the sentence speaks of him as 'you'.
  const runs = historySentence(event, DUser.playerId);
  // Plain runs become text and accents become bold elements, so nothing in a title or nickname is
  // read as markup. The position can be the key, as runs don't move within a sentence.
  return (
    <p class={css.event}>
      {runs.map((run, index) => (typeof run === 'string' ? run : <b key={index}>{run.accent}</b>))}
    </p>
  );
}

/** The player's own story in the clubs of one game. */
export class UIClubHistory extends ClubScreen<ClubKind> {
  private readonly events = new AdaptionList(this, {
    load: (page) => DClubApi.reqRoomRecord(this.data, page, PAGE_SIZE),
    rows: (data) => data.list,
  });

  override onLoadCompleted(): void {
    this.events.reload();
  }

  render() {
    return (
      <Page title="棋社记录" bare>
        <PagedList list={this.events} empty="暂无记录～">
          {(event) => <ClubHistoryItem event={event} />}
        </PagedList>
      </Page>
    );
  }
}

/**
 * The cells must keep the order of the titles in UIClubGameHistory. A row without a game id can be
 * tapped but opens nothing, and a missing player is shown as '/'.
 */
function ClubGameHistoryItem({ game }: { game: DClubGameRecord }) {
  return (
    <Tap
      name="row_game"
      class={cx(css.cells, css.games)}
      onTap={() => game.gameId && CGameMgr.startWatch(game.gameId, game.type)}
    >
      <time>{dateTimeText(game.startAt)}</time>
      <span>{game.playerWhite || '/'}</span>
      <span>{game.playerBlack || '/'}</span>
      <span>{game.deskId}</span>
      <b>{game.resultStr}</b>
    </Tap>
  );
}

export class UIClubGameHistory extends ClubScreen<ClubContext> {
  /**
   * With 20 rows to a page, one newly finished game turns the 20th row into the 21st, so it
   * arrives again with page 2 and the second copy is dropped. A row without an id is its own key,
   * so such rows are not merged with each other.
   */
  private readonly games = new AdaptionList(this, {
    load: (page) => DClubApi.reqGameRecord(this.data.roomId, page, PAGE_SIZE),
    rows: (data) => data.list,
    // A game that ends meanwhile pushes others onto the next page.
    arrange: (rows) => firstOfEach(rows, (game) => game.gameId ?? game),
  });

  override onLoadCompleted(): void {
    this.games.reload();
  }

  render() {
    // The second column shows playerWhite, who has the red pieces in Chinese chess. The titles are
    // also the keys, so no two may be equal.
    const titles = ['对局时间', this.data.gameType === GameKind.cchess ? '执红' : '执白', '执黑', '桌号', '结果'];
    return (
      <Page title="对局记录" bare>
        <div class={cx(css.columns, css.games)}>
          {titles.map((title) => (
            <span key={title}>{title}</span>
          ))}
        </div>
        <PagedList list={this.games} empty="暂无对局～" gap={12}>
          {(game) => <ClubGameHistoryItem game={game} />}
        </PagedList>
      </Page>
    );
  }
}
