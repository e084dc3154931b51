/*
 * Shows the levels of one chapter as flags along a winding path and opens the one that is tapped.
 * The screen requests the chapter's levels and turns them into a stack of pages, placed by the
 * constants here. A tap goes through openLevel, which either starts the challenge or first shows a
 * waiting reward. Life is fetched on loading and again whenever the refresh event arrives.
 */
import { Dispatcher, UI_EVENT } from '#core/events.ts';
import { observable } from '#engine/observable.ts';
import { reqHpData } from '#modes/levels/life.tsx';
import { MapFrame } from '#modes/levels/map/frame.tsx';
import {
  type ChosenLevel,
  type DEndgameComData,
  type LevelCell,
  type MapScreen,
  PAGE_WIDTH,
  placesOf,
} from '#modes/levels/map/model.ts';
import { PageStack, type Stack, wholeChapter } from '#modes/levels/map/stack.tsx';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { PassType } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import { Failed, Loading } from '#ui/kit/status.tsx';
import { BgmType, UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { challenge, group, kind } from './challenge.ts';

const CELL_WIDTH = 210;
const SCROLL_MARGIN = 500;

/**
 * Turns a distance from the page's right edge into a left offset for the cell: right(32) is
 * PAGE_WIDTH - 32 - 210, so the cell ends 32 short of the edge.
 */
const right = (distance: number) => PAGE_WIDTH - distance - CELL_WIDTH;

/** A page winds through these twice. */
const LEFTS = [285, right(536), right(32), 69, right(122), 232, right(10), right(559), right(183), 63];
/**
 * Twenty heights to ten left offsets, so the offsets repeat after ten: the eleventh level stands
 * at left 285 again, at bottom 1610. The last, 3100, has to stay below the page height of 3250.
 */
const BOTTOMS = [
  95, 228, 435, 467, 658, 887, 1098, 1241, 1309, 1491, 1610, 1849, 2016, 2100, 2316, 2500, 2700, 2800, 2900, 3100,
];

/** The reward that waits on the current level is shown first. */
function openLevel({ code, level, isCurrent, pointInfo }: ChosenLevel, map: MapScreen): void {
  // Kept as a function because it has two uses: it runs at once when no reward waits, or is handed
  // to the dialog to run from there. The map's close goes along as a callback.
  const sureCallFun = () => challenge.open(map, levelCode(code, level), () => map.close());
  // A level without info counts as having no reward, since undefined is not 1 either.
  if (!isCurrent || pointInfo?.statusReward !== 1) {
    void sureCallFun();
    return;
  }
  const { rewardType: type, rewardCount: typeNum } = pointInfo;
  const data = { type, typeNum, text: String(level), middleBtnText: '开始闯关', sureCallFun };
  uicenter.show('EndgameIteminfo', UILayer.dialog, { data, group });
}

const UIEndgameItem: LevelCell = {
  width: CELL_WIDTH,
  look: 'flag',
  heads: 'none',
  glow: false,
  namesComing: true,
  caption: (level) => `${level}关`,
  open: openLevel,
};

/**
 * Pairs each height with its left offset by index; the fallback of 0 only satisfies the type, as
 * the remainder stays within the list.
 */
const SCENE: DEndgameComData = {
  type: kind,
  bigPointBgH: 3250,
  levelPosArr: placesOf(BOTTOMS.map((bottom, index) => [LEFTS[index % LEFTS.length] ?? 0, bottom])),
  itemRender: UIEndgameItem,
};

export class UIEndgameLevel extends Screen<{ bigPointCode: string }> {
  /**
   * One value for all three states, so a stack can never be held together with a loading or failed
   * mark.
   */
  @observable private stack: Stack | 'loading' | 'failed' = 'loading';

  override bgmType(): BgmType {
    return BgmType.cchess;
  }

  override onLoadCompleted(): void {
    this.listen(Dispatcher, UI_EVENT.REFRESH_COM_ENDGAME_HP, () => void reqHpData(kind));
    void this.reqList();
    void reqHpData(kind);
  }

  /**
   * Serves both the system's back action and the frame's back button.
   */
  override onBackPress(): void {
    this.closeAfter(() => uicenter.show('EndgameType', UILayer.sceneTop, { group }));
  }

  private async reqList(): Promise<void> {
    const { bigPointCode } = this.data;
    // Shows the loading sign again on a retry.
    this.stack = 'loading';
    const reply = await this.own(telling(LHttpAPI.reqCheckPointSamllList(bigPointCode, kind, PassType.NORMAL)));
    // An ok reply without data counts as failed too, because there would be no pages to draw.
    this.stack = reply.ok && reply.data ? wholeChapter(bigPointCode, reply.data, SCENE) : 'failed';
  }

  /**
   * The two words are dealt with first, which leaves a real stack for the last line.
   */
  private renderPages() {
    const { stack } = this;
    if (stack === 'loading') return <Loading />;
    if (stack === 'failed') return <Failed onRetry={() => this.reqList()} />;
    return <PageStack map={this} stack={stack} sceneData={SCENE} margin={SCROLL_MARGIN} />;
  }

  /**
   * The frame surrounds every state, so going back and opening the ranking work while the levels
   * load or after they fail.
   */
  render() {
    return (
      <MapFrame
        kind={kind}
        showsLife
        onBack={() => this.onBackPress()}
        onRank={() => uicenter.show('EndgameBigRank', UILayer.sceneTop, { data: this.data.bigPointCode, group })}
      >
        {this.renderPages()}
      </MapFrame>
    );
  }
}
