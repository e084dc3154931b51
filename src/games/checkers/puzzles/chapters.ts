/*
 * Describes the chapters of draughts endgames to the shared level screens: the hall, the map of
 * each chapter and the cells on it. A cell that is opened goes through the challenge, which shows
 * the endgame screen with the level's data. The result screen uses the same challenge object, so
 * both ways into a level agree.
 */
import { Challenge } from '#modes/levels/challenge.ts';
import { ChapterHall, type ChapterTable } from '#modes/levels/hall.tsx';
import { reqHpData } from '#modes/levels/life.tsx';
import { type LevelCell, placesOf } from '#modes/levels/map/model.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import { PointStatus } from '#protocol/replies/levels.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.checkers;

export const challenge = new Challenge({
  kind,
  placeText: '国际跳棋闯关正在进行中！',
  play: (data) => uicenter.show('CheckersEndGame', UILayer.sceneTop, { data, group: uiCreateGroup.checkers }),
});

const UICheckersEndgameItem: LevelCell = {
  width: 96,
  look: 'tile',
  heads: 'firstThree',
  glow: false,
  namesComing: false,
  caption: (level) => `第${level}关`,
  // The chapter's code and the level number together make the level's code. The challenge also
  // gets the map from which the level was opened.
  open: ({ code, level }, map) => challenge.open(map, levelCode(code, level)),
};

export class UICheckersEndgameHall extends ChapterHall {
  static readonly reqHpData = () => reqHpData(kind);

  /**
   * The slot count equals the number of names, and a slot without a chapter of its own is shown
   * locked with no stops. The ten positions run down the map to y 2139, within its height of 2300.
   */
  protected readonly table: ChapterTable = {
    kind,
    passType: PassType.NORMAL,
    title: '残局闯关',
    names: ['初识跳吃', '弃子引入', '连环打击', '搭桥借力', '深算远谋', '百格大师'],
    slots: { count: 6, vacant: { pointStatus: PointStatus.locked, stopCount: 0 } },
    showsProgress: false,
    closedAlike: true,
    countsInWords: false,
    music: BgmType.checkers,
    challenge,
    map: 'ComEndgameLoopLevel',
    mapGroup: uiCreateGroup.sudoku,
    scene: {
      bigPointBgH: 2300,
      levelPosArr: placesOf([
        [499, 141],
        [35, 336],
        [528, 634],
        [242, 821],
        [500, 1205],
        [24, 1269],
        [387, 1547],
        [90, 1811],
        [528, 2002],
        [71, 2139],
      ]),
      itemRender: UICheckersEndgameItem,
    },
    show: (data) => uicenter.show('CheckersEndgameHall', UILayer.sceneTop, { data }),
  };
}
