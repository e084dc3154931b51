/*
 * Shows the chapters of the endgame puzzles and leads into the map of the chosen one. Loading
 * starts three independent requests: the player's life, the chapter list and the offer to go on
 * with a running level. Only the chapter list feeds this screen's own state, and the page is drawn
 * again from it.
 */
import { observable } from '#engine/observable.ts';
import { type ChapterLook, ChapterPage } from '#modes/levels/chapters.tsx';
import { reqHpData } from '#modes/levels/life.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import type { ToldResult } from '#net/http/failure.ts';
import { telling } from '#net/http/failure.ts';
import { PassType } from '#protocol/kinds.ts';
import type { DEndgameType } from '#protocol/replies/levels.ts';
import { Failed, Loading } from '#ui/kit/status.tsx';
import { BgmType } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { challenge, kind, showMap } from './challenge.ts';

const LOOK: ChapterLook = {
  kind,
  title: '残局闯关',
  names: ['初出茅庐', '渐入佳境', '运筹帷幄', '炉火纯青', '登峰造极'],
  slots: undefined,
  showsProgress: false,
  closedAlike: false,
  countsInWords: false,
};

/** Here each screen closes as it opens the next, and asks for its own data. */
export class UIEndgameType extends Screen {
  /**
   * Undefined stands for loading, so the page needs no separate flag.
   */
  @observable private reply: ToldResult<readonly DEndgameType[]> | undefined = undefined;

  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  override onLoadCompleted(): void {
    void reqHpData(kind);
    void this.reqList();
    void challenge.offerRunningLevel(this, () => this.close());
  }

  private async reqList(): Promise<void> {
    // Dropping the old reply first brings the loading sign back when the player retries after a
    // failure.
    this.reply = undefined;
    this.reply = await this.own(telling(LHttpAPI.reqCheckPointList(kind, PassType.NORMAL)));
  }

  /**
   * An ok reply without data gives an empty list and no status, while a failed one gives an empty
   * list with a retry button.
   */
  render() {
    const { reply } = this;
    return (
      <ChapterPage
        look={LOOK}
        chapters={(reply?.ok && reply.data) || []}
        status={!reply ? <Loading /> : reply.ok ? undefined : <Failed onRetry={() => this.reqList()} />}
        onEnter={({ bigPointCode }) => this.closeAfter(() => showMap(bigPointCode))}
      />
    );
  }
}
