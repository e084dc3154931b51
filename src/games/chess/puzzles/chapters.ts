/*
 * Sets up the chess endgame chapters: the challenge that starts a level, the cell that stands for
 * a level on the map, and the hall with its chapter names and map layout. Opening a cell turns its
 * chapter code and level into one level code for the challenge, whose play callback then shows the
 * game screen.
 */
import { Challenge } from '#modes/levels/challenge.ts';
import { ChapterHall, type ChapterTable } from '#modes/levels/hall.tsx';
import { reqHpData } from '#modes/levels/life.tsx';
import { type LevelCell, placesOf } from '#modes/levels/map/model.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import { BgmType, UILayer, uiCreateGroup } from '#ui/layers.ts';
import { uicenter } from '#ui/uicenter.ts';

const kind = GameKind.chess;
const group = uiCreateGroup.chess;

export const challenge = new Challenge({
  kind,
  placeText: '国际象棋闯关正在进行中！',
  play: (data) => uicenter.show('UIChessEndgameGame', UILayer.sceneTop, { data, group }),
});

const UIChessEndgameItem: LevelCell = {
  width: 96,
  look: 'tile',
  heads: 'firstThree',
  glow: true,
  namesComing: false,
  caption: String,
  open: ({ code, level }, map) => challenge.open(map, levelCode(code, level)),
};

export class UIChessEndgameHall extends ChapterHall {
  /**
   * A function and not a stored result, so each call asks again.
   */
  static readonly reqHpData = () => reqHpData(kind);

  /**
   * The ten places run down the map in order, from 104 to 2439 in the second coordinate, which
   * stays within the height of 2658.
   */
  protected readonly table: ChapterTable = {
    kind,
    passType: PassType.NORMAL,
    title: '残局闯关',
    names: ['初识王城', '战术入门', '攻王组合', '大师之路'],
    slots: undefined,
    showsProgress: false,
    closedAlike: false,
    countsInWords: false,
    music: BgmType.chess,
    challenge,
    map: 'ComEndgameLoopLevel',
    mapGroup: group,
    scene: {
      bigPointBgH: 2658,
      levelPosArr: placesOf([
        [388, 104],
        [202, 448],
        [423, 733],
        [49, 942],
        [475, 1112],
        [394, 1425],
        [214, 1788],
        [461, 2052],
        [50, 2273],
        [471, 2439],
      ]),
      itemRender: UIChessEndgameItem,
    },
    show: (data) => uicenter.show('ChessEndgameHall', UILayer.sceneTop, { data }),
  };
}
