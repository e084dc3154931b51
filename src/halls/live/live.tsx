/*
 * Lists the running games passed in as the screen's data and opens one for watching when it is
 * tapped. Nothing is fetched for the list here, so it stays as it was when the screen was opened.
 */
import { CGameMgr } from '#play/router.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { Page } from '#ui/kit/page.tsx';
import { Empty } from '#ui/kit/status.tsx';
import { HallPanel } from '../hall-panel.ts';
import { WatchFightItem } from './live-item.tsx';
import { getMatching } from './running-match.ts';

/** The running games that the hall has just fetched. */
export abstract class LivePanel extends HallPanel<readonly GameRow[]> {
  private watchGame({ id }: GameRow): void {
    // Watching is handed over as a callback, because `getMatching` may lead the player back to an
    // arranged game instead. A row without an id does nothing.
    if (id) void getMatching(this, () => CGameMgr.startWatch(id, this.kind));
  }

  render() {
    return (
      <Page title="观战">
        {this.data.map((game) => (
          <WatchFightItem key={game.id} kind={this.kind} game={game} onTap={() => this.watchGame(game)} />
        ))}
        {this.data.length === 0 && <Empty>暂时没有可观看的对局</Empty>}
      </Page>
    );
  }
}
