/*
 * Sets up the shared chapter hall for the Go endgame levels. The class adds no behaviour, just the
 * table that its base class works from. Control leaves the table through two functions: `open`
 * starts a chosen level, and `show` brings up this hall with its chapters.
 */
import { ChapterHall, type ChapterTable } from '#modes/levels/hall.tsx';
import { placesOf } from '#modes/levels/map/model.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { PointStatus } from '#protocol/replies/levels.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';
import { playLevel } from './game.tsx';

export class UIGoEndgameHall extends ChapterHall {
  /**
   * Four names stand against a slot count of 4, so another chapter touches both.
   */
  protected readonly table: ChapterTable = {
    kind: GameKind.go,
    passType: PassType.NORMAL,
    title: '残局闯关',
    names: ['初识死活', '眼位要点', '手筋妙用', '生死玄机'],
    slots: { count: 4, vacant: { pointStatus: PointStatus.coming } },
    showsProgress: true,
    closedAlike: false,
    countsInWords: true,
    music: BgmType.go,
    challenge: undefined,
    map: 'ComEndgameLevel',
    mapGroup: uiCreateGroup.go,
    scene: {
      bigPointBgH: 2679,
      levelPosArr: placesOf([
        [430, 214],
        [45, 414],
        [439, 675],
        [121, 890],
        [440, 1146],
        [36, 1388],
        [433, 1589],
        [43, 1848],
        [397, 2101],
        [72, 2245],
      ]),
      closeSceneName: 'GoEndgameHall',
      itemRender: {
        width: 245,
        look: 'tile',
        heads: 'upToThree',
        glow: true,
        namesComing: false,
        caption: (level) => `第${level}关`,
        // `code` stays the chapter's; the game screen joins it with `nowNum` to get the level's
        // own code.
        open: ({ code, level, allNum }) => playLevel({ code, nowNum: level, allNum }),
      },
    },
    show: (data) => uicenter.show('GoEndgameHall', UILayer.sceneTop, { data }),
  };
}
