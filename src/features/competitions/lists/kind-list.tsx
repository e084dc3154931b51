/*
 * Lists the competitions of the game kind passed as the screen's data, or those of the player,
 * through a single feed that is reloaded at each load and refreshed on return.
 */
import { gameName } from '#core/games.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Page } from '#ui/kit/page.tsx';
import { QuietScreen } from '#ui/quiet-screen.ts';
import { DMatch } from '../records.ts';
import { matchFeed } from './feed.ts';
import { FeedView } from './feed-view.tsx';

/** The competitions of one game, or the player's own. */
export class UICompetitionList extends QuietScreen<GameKind> {
  /**
   * The request reads the kind when it is called, not when the field is set up, so it follows the
   * data of the current showing.
   */
  private readonly feed = matchFeed(this, {
    request: (older) =>
      this.data === GameKind.mine ? DMatch.reqMyMatches(older) : DMatch.reqMatches(this.data, older),
    cursor: 'num',
    pauseMs: 3000,
    silent: true,
  });

  override onLoadCompleted(): void {
    this.onReturn(() => this.feed.refresh());
    this.feed.reload();
  }

  render() {
    return (
      <Page title={`${gameName(this.data, '我的')}赛事`} bare>
        <FeedView feed={this.feed} screen={this} />
      </Page>
    );
  }
}
