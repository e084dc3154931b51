/*
 * Sets up gobang's level mode for the shared chapter and map screens, almost wholly as data. The
 * hall lists the chapters and names the map; a tap on a map cell goes through `challenge.open`
 * with the level's code, and the challenge's `play` callback then shows the level screen. The same
 * `challenge` object is used by the result screen, so both work on one challenge.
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

const kind = GameKind.gobang;

export const challenge = new Challenge({
  kind,
  placeText: '五子棋闯关正在进行中！',
  play: (data) => uicenter.show('GoBangEndGame', UILayer.sceneTop, { data, group: uiCreateGroup.gobang }),
});

const UIGoBangEndgameItem: LevelCell = {
  width: 96,
  look: 'stone',
  heads: 'upToThree',
  glow: false,
  namesComing: false,
  caption: String,
  // The code is put together from the chapter's code and the level, and the map is passed along to
  // the challenge.
  open: ({ code, level }, map) => challenge.open(map, levelCode(code, level)),
};

export class UIGoBangEndgameHall extends ChapterHall {
  /**
   * Inside the arrow the bare name means the imported function, not this static field, so the call
   * does not recurse.
   */
  static readonly reqHpData = () => reqHpData(kind);

  /**
   * `slots.count` equals the number of `names`; a change to one needs the other. The vacant entry
   * is a locked chapter that nobody has cleared.
   */
  protected readonly table: ChapterTable = {
    kind,
    passType: PassType.NORMAL,
    title: '五子棋闯关',
    names: ['初学连珠', '四三取胜', '步步为先', '连环攻势', '深谋远虑', '五子宗师'],
    slots: { count: 6, vacant: { pointStatus: PointStatus.locked, stopCount: 0 } },
    showsProgress: false,
    closedAlike: true,
    countsInWords: false,
    music: BgmType.gobang,
    challenge,
    map: 'ComEndgameLoopLevel',
    mapGroup: uiCreateGroup.sudoku,
    scene: {
      bigPointBgH: 2944,
      levelPosArr: placesOf([
        [425, 264],
        [172, 529],
        [183, 857],
        [478, 1072],
        [338, 1355],
        [149, 1660],
        [473, 1922],
        [347, 2219],
        [119, 2422],
        [213, 2770],
      ]),
      itemRender: UIGoBangEndgameItem,
    },
    show: (data) => uicenter.show('GoBangEndgameHall', UILayer.sceneTop, { data }),
  };
}
