/*
 * Shows an endless chapter by drawing the few pages that `EndlessPages` holds and shifting them as
 * one box. Drags and wheel turns go to `EndlessPages`, which moves `y` or fetches and swaps pages;
 * the change comes back through its observable fields. The screen supplies the loader, passes on
 * refresh events and ties the life of the pages to its own. Games other than sudoku also have
 * their life points read at the start and on each refresh.
 */
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind } from '#protocol/kinds.ts';
import { Screen } from '#ui/screen.ts';
import { useDrag } from '#ui/widgets/drag.ts';
import { reqHpData } from '../life.tsx';
import { EndlessPages, PAGE_SIZE } from './endless.ts';
import { leaveMap, MapFrame, mapControls } from './frame.tsx';
import css from './map.module.css';
import type { EndlessMapData } from './model.ts';
import { pageData, UIComEndgameLevelArr } from './page.tsx';

/** Only this is redrawn while the map moves. */
function DraggedBox({ pages, children }: { pages: EndlessPages; children: ComponentChildren }) {
  const box = useRef<HTMLDivElement>(null);
  // `y` is the offset of the last accepted move and `disY` the last movement tried, both counted
  // within one press.
  const press = useRef({ y: 0, disY: 0 });
  useDrag(box, {
    start: () => (press.current = { y: 0, disY: 0 }),
    move({ y }) {
      const disY = y - press.current.y;
      // A refused move leaves `y` alone, so the next step is measured from the last accepted
      // offset: accepted at 40 and refused at 70, a return to 50 is tried as 10. `disY` is kept
      // even then, because a release against the edge must still tell which way to fetch.
      if (disY !== 0) press.current = { y: pages.drag(disY) ? y : press.current.y, disY };
    },
    // After a tap `disY` is 0, which turns no page but does ask again if nothing is drawn.
    end: () => void pages.letGo(press.current.disY),
  });
  return (
    <div
      ref={box}
      class={css.dragged}
      data-name="box_content"
      data-dragged
      onWheel={({ deltaY }) => pages.roll(-deltaY)}
    >
      <div style={{ translate: `0 ${pages.y}px` }}>{children}</div>
    </div>
  );
}

/** The map of a chapter of any length, of which it holds three pages at most. */
export class UIComEndgameLoopLevel extends Screen<EndlessMapData> {
  @observable private pages: EndlessPages | undefined = undefined;

  /**
   * Also decides where the back button goes: at the foot when there is no life bar.
   */
  private get showsLife(): boolean {
    return this.data.sceneData.type !== GameKind.sudoku;
  }

  override onLoadCompleted({ endGameLevel, typeData, sceneData, passType }: EndlessMapData): void {
    // A failed reply becomes undefined, which `EndlessPages` does not cache, so the page can be
    // asked for again.
    const pages = new EndlessPages(sceneData, async (page) => {
      const { bigPointCode } = typeData;
      const reply = await LHttpAPI.reqCheckPointSamllList(bigPointCode, sceneData.type, passType, page, PAGE_SIZE);
      return reply.ok ? reply.data : undefined;
    });
    this.pages = pages;
    // The pages own their requests separately from the screen, so they have to be released along
    // with it.
    this.onRelease(() => pages.release());
    this.listen(Dispatcher, UI_EVENT.REFRESH_COM_ENDGAME_HP, this.onRefreshHp);
    this.listen(Dispatcher, UI_EVENT.REFRESH_COM_ENDGAME_LEVEL, (level) => {
      this.onRefreshHp();
      void pages.refresh(level);
    });
    this.onRefreshHp();
    // The first page is already in the data, so only its neighbours are requested.
    void pages.open(endGameLevel);
  }

  override onBackPress(): void {
    void leaveMap(this);
  }

  private onRefreshHp(): void {
    if (this.showsLife) void reqHpData(this.data.sceneData.type);
  }

  private renderPages({ drawn, middlePageNum, nowNum }: EndlessPages) {
    const { typeData, sceneData } = this.data;
    // A lower page lies over the one above, into which its highest heads may reach.
    const fromTop = [...drawn].sort(([a], [b]) => b - a);
    // Tops are relative to the middle page: with middle 5 and a height of 2000, page 6 lies at
    // -2000 and page 4 at 2000. When 6 becomes the middle its top grows by 2000 and `y` shrinks by
    // as much, so nothing jumps. `nowNum` comes from the map, not from each page's reply, so that
    // cached pages agree on the current level.
    return fromTop.map(([page, levels]) => (
      <div key={page} class={css.slot} style={{ top: `${(middlePageNum - page) * sceneData.bigPointBgH}px` }}>
        <UIComEndgameLevelArr
          map={this}
          endgameData={{ ...pageData(typeData.bigPointCode, page - 1, levels), nowNum }}
          sceneData={sceneData}
        />
      </div>
    ));
  }

  render() {
    const { pages, showsLife } = this;
    return (
      <MapFrame {...mapControls(this)} showsLife={showsLife} backAtFoot={!showsLife}>
        {pages && <DraggedBox pages={pages}>{this.renderPages(pages)}</DraggedBox>}
      </MapFrame>
    );
  }
}
