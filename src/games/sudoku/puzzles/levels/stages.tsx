/*
 * Sets up the two halls of sudoku levels, the ordinary ladder and the quick one, from one table
 * function fed with what differs between them. The ordinary hall also sums up the cleared quick
 * levels for its footer button, which leads to the quick hall. A level picked on either map is
 * opened by openLevel with the pass type of its ladder.
 */
import { Zap } from 'lucide-preact';
import { observable } from '#engine/observable.ts';
import { ClearedCount } from '#modes/levels/chapters.tsx';
import { ChapterHall, type ChapterTable } from '#modes/levels/hall.tsx';
import { type LevelCell, placesOf } from '#modes/levels/map/model.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { PointStatus } from '#protocol/replies/levels.ts';
import { Button } from '#ui/kit/button.tsx';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { openLevel } from './open.ts';

const kind = GameKind.sudoku;

const PLACES = placesOf([
  [268, 59],
  [544, 208],
  [385, 379],
  [99, 469],
  [141, 701],
  [395, 828],
  [447, 1054],
  [220, 1208],
  [101, 1443],
  [371, 1642],
]);

const VACANT = { pointStatus: PointStatus.locked, stopCount: 0, totalCount: 110 };

/**
 * What the two ladders may differ in. The omitted fields are the same for both or derived, and
 * tableOf fills them in.
 */
type Ladder = Omit<ChapterTable, 'kind' | 'slots' | 'countsInWords' | 'music' | 'challenge' | 'mapGroup' | 'scene'>;

const UISudokuEndgameItem = (passType: PassType): LevelCell => ({
  width: 96,
  look: 'tile',
  heads: 'upToThree',
  glow: true,
  namesComing: false,
  caption: String,
  // The map itself is passed as the screen that is kept busy during the request.
  open: ({ code, level, allNum }, map) => openLevel(map, { code, nowNum: level, allNum, passType }),
});

/**
 * The slots follow the names: seven for the ordinary ladder, three for the quick one. A stage
 * added to a ladder therefore needs only its name here.
 */
function tableOf(ladder: Ladder, bigPointBgH: number): ChapterTable {
  return {
    ...ladder,
    kind,
    slots: { count: ladder.names.length, vacant: VACANT },
    countsInWords: false,
    music: BgmType.sudoku,
    challenge: undefined,
    mapGroup: uiCreateGroup.sudoku,
    scene: { bigPointBgH, levelPosArr: PLACES, itemRender: UISudokuEndgameItem(ladder.passType) },
  };
}

const NORMAL: Ladder = {
  passType: PassType.NORMAL,
  title: '数独闯关',
  names: ['初识九宫', '小试身手', '渐入佳境', '抽丝剥茧', '融会贯通', '炉火纯青', '登峰造极'],
  showsProgress: true,
  closedAlike: false,
  map: 'ComEndgameLevel',
  show: (data) => uicenter.show('SudokuEndgameType', UILayer.sceneTop, { data }),
};

const QUICK: Ladder = {
  passType: PassType.QUICK,
  title: '快速闯关',
  names: ['疾风', '迅雷', '闪电'],
  showsProgress: 'whenOpen',
  tileName: 'btn',
  closedAlike: true,
  map: 'ComEndgameLoopLevel',
  show: (data) => uicenter.show('SudokuEndgameFast', UILayer.sceneTop, { data }),
};

export class UISudokuEndgameType extends ChapterHall {
  protected readonly table = tableOf(NORMAL, 1839);
  @observable private quickCount = 0;

  override onLoadCompleted(): void {
    super.onLoadCompleted();
    // Back to 0 before the request goes out, so that a failed one does not leave the count of an
    // earlier load standing.
    this.quickCount = 0;
    void this.countQuick();
  }

  private quickStages() {
    return this.busy(telling(LHttpAPI.reqCheckPointList(kind, PassType.QUICK)));
  }

  private async countQuick(): Promise<void> {
    const reply = await this.quickStages();
    // Number() keeps a count that comes as text from being joined on as text, and a missing one
    // adds 0: '12', 5 and undefined make 17.
    if (reply.ok)
      this.quickCount = (reply.data ?? []).reduce((sum, { stopCount }) => sum + (Number(stopCount) || 0), 0);
  }

  /**
   * Asks for the stages again, since countQuick keeps only their sum. A failed reply opens
   * nothing.
   */
  private async onFastClick(): Promise<void> {
    const reply = await this.quickStages();
    if (reply.ok) QUICK.show(reply.data);
  }

  protected override footer() {
    return (
      <Button name="btn_fast" variant="gold" icon={Zap} block onTap={() => this.onFastClick()}>
        快速闯关
        <ClearedCount name="label_pass7" count={this.quickCount} inWords={false} />
      </Button>
    );
  }
}

export class UISudokuEndgameFast extends ChapterHall {
  protected readonly table = tableOf(QUICK, 1840);
}
