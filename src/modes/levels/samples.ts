/*
 * Opens the screens of the level modes with ready-made data, one function for each screen name.
 * The three maps share a builder for their data, while the rest pass small literals. Two exported
 * helpers work differently: they ask the server for chapters or a level and hand these to a
 * callback.
 */
import { LHttpAPI } from '#net/http/api.ts';
import { nothing } from '#play/dialogs/sample-answers.ts';
import { GameKind, PassType, type PlayableKind } from '#protocol/kinds.ts';
import { levelCode } from '#protocol/level-code.ts';
import { type DEndgameGame, type DEndgameType, LevelRewardType, PointStatus } from '#protocol/replies/levels.ts';
import { UILayer } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { type EndlessMapData, placesOf } from './map/model.ts';
import type { LevelResultData } from './result.tsx';
import { MESSAGE_NOTICE } from './rewards.tsx';

export const SAMPLE_CHAPTER = 'A';

/**
 * A win with a non-zero time and rank, so `TimeAndRank` draws both lines, and with a next level,
 * so the main button leads on to level 2.
 */
export const SAMPLE_PASS: LevelResultData = {
  bigPointCode: SAMPLE_CHAPTER,
  smallPointCode: '1',
  isWin: true,
  nextLevel: 2,
  passTime: 42,
  rank: 6,
};

/**
 * A failed request is dropped silently: `use` is not called, so nothing opens.
 */
export async function withChapters(kind: PlayableKind, use: (chapters: readonly DEndgameType[]) => unknown) {
  const reply = await LHttpAPI.reqCheckPointList(kind, PassType.NORMAL);
  if (reply.ok) use(reply.data);
}

/**
 * Asks for level 1 of the sample chapter and, as above, calls `use` only on success.
 */
export async function withFirstLevel(kind: PlayableKind, use: (level: DEndgameGame) => unknown) {
  const reply = await LHttpAPI.reqCheckPointInfo(levelCode(SAMPLE_CHAPTER, 1), kind, PassType.NORMAL);
  if (reply.ok) use(reply.data);
}

/**
 * `totalCount` goes into the scene data alone; the chapter in `typeData` keeps its own count of
 * 30.
 */
function sampleMap(type: PlayableKind, totalCount?: number): EndlessMapData {
  const smallPoints = Array.from({ length: 10 }, (_, index) => ({ smallPointCode: String(index + 1) }));
  const playerList = ['听雨', '半山居士'].map((nickName) => ({
    nickName,
    playerId: '',
    avatar: '',
    currentPoint: 'A4',
  }));
  // The player's level is given twice, as the number 3 and as the code 'A3', and the two should be
  // changed together. The places zigzag between 170 and 480 in steps of 220: the tenth has index 9
  // and stands at 80 + 220 * 9 = 2060, still within the background's height of 2200.
  return {
    endGameLevel: { currentPoint: 3, smallPoints, playerList, page: 1 },
    typeData: { bigPointCode: 'A', pointStatus: PointStatus.open, currentPoint: 'A3', totalCount: 30, stopCount: 0 },
    passType: PassType.NORMAL,
    sceneData: {
      type,
      totalCount,
      bigPointBgH: 2200,
      levelPosArr: placesOf(smallPoints.map((_, index) => [index % 2 ? 480 : 170, 80 + 220 * index])),
      itemRender: {
        width: 96,
        look: 'stone',
        caption: String,
        heads: 'firstThree',
        glow: true,
        namesComing: false,
        open: nothing,
      },
    },
  };
}

const { sceneTop, dialog } = UILayer;

export const samples: Samples = {
  // The only map that is given a `totalCount` for its scene.
  ComEndgameLoopLevel: () => uicenter.show('ComEndgameLoopLevel', sceneTop, { data: sampleMap(GameKind.chess, 35) }),
  ComEndgameLevel: () => uicenter.show('ComEndgameLevel', sceneTop, { data: sampleMap(GameKind.go) }),
  ComEndgameFastLevel: () => uicenter.show('ComEndgameFastLevel', sceneTop, { data: sampleMap(GameKind.sudoku) }),
  ComEndgameBigRank: () =>
    uicenter.show('ComEndgameBigRank', sceneTop, { data: { gameType: GameKind.chess, bigPointCode: SAMPLE_CHAPTER } }),
  ComEndgameHpBuyItem: () => uicenter.show('ComEndgameHpBuyItem', dialog, { data: { type: GameKind.chess } }),
  ComEndgameShopBuyItem: () => uicenter.show('ComEndgameShopBuyItem', dialog, { data: { type: GameKind.go } }),
  // Opens the same class as the sample above, which is registered under both names. Its data may
  // be empty.
  EndgameShopBuyItem: () => uicenter.show('EndgameShopBuyItem', dialog, { data: {} }),
  EndgameIteminfo: () =>
    uicenter.show('EndgameIteminfo', dialog, {
      data: { type: LevelRewardType.hintBags, typeNum: 2, text: '5', middleBtnText: '开始闯关' },
    }),
  // As a message notice it shows `text` and ignores the 2 in `typeNum`. With only a middle text,
  // it has a single button.
  EndgameTips: () =>
    uicenter.show('EndgameTips', dialog, {
      data: { type: MESSAGE_NOTICE, typeNum: 2, title: '分享成功！', text: '明天再来吧', middleBtnText: '确定' },
    }),
};
