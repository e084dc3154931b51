/*
 * Maps screen names to functions that open the screens with sample data. The daily samples and the
 * quick hall fetch theirs first, while the results are filled with a generated puzzle and made-up
 * figures. If the questions or the quick stages cannot be fetched, nothing opens.
 */
import { SAMPLE_CHAPTER, withChapters, withFirstLevel } from '#modes/levels/samples.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { GameKind, PassType } from '#protocol/kinds.ts';
import type { DSudokuDailyQuestion } from '#protocol/replies/sudoku-daily.ts';
import { seededRandom } from '#rules/opponent.ts';
import { Difficulty, generatePuzzle } from '#rules/sudoku/generator.ts';
import { gridOf } from '#rules/sudoku/grid.ts';
import { UILayer, uiCreateGroup } from '#ui/layers.ts';
import type { Samples } from '#ui/registry.ts';
import { uicenter } from '#ui/uicenter.ts';
import { openDailyGame } from './daily/day.ts';

const kind = GameKind.sudoku;
const { sceneTop, dialog } = UILayer;
/**
 * Serves two samples: the level is opened with it, and its result takes allNum as maxLevel.
 */
const level = { code: SAMPLE_CHAPTER, nowNum: 1, allNum: 110, passType: PassType.NORMAL };

/**
 * Calls back only if the reply has a first question, so the samples need no check of their own. An
 * empty list counts like a failed reply.
 */
async function withToday(use: (easiest: DSudokuDailyQuestion, all: readonly DSudokuDailyQuestion[]) => unknown) {
  const reply = await LHttpAPI.getDailyTest();
  if (reply.ok && reply.data?.[0]) use(reply.data[0], reply.data);
}

/**
 * The random source starts from seed 1 at each call, so the board is the same every time. The
 * solution serves as the submitted answer, which makes the grid a full and correct one. The time
 * of 263 seconds is 4 minutes 23.
 */
function solved() {
  const { puzzle, solution } = generatePuzzle(gridOf(), Difficulty.Easy, seededRandom(1));
  return { pgn: puzzle, submitAnswer: solution, isWin: true, timeSpent: 263, rank: 6 };
}

export const samples: Samples = {
  SudokuDailyTest: () => withToday((_, data) => uicenter.show('SudokuDailyTest', sceneTop, { data })),
  SudokuDailyGame: () => withToday((puzzle) => openDailyGame([1, { 1: puzzle }])),
  SudokuDailyGameOver: () =>
    withToday((gameInfo) => {
      // The same question stands under 2 as well, so that the result of difficulty 1 has one to
      // lead on to.
      const gameArr = { 1: gameInfo, 2: gameInfo };
      const data = { ...solved(), awardNum: 2, levelName: gameInfo.questionName, gameInfo, gameArr, curLevel: 1 };
      uicenter.show('SudokuDailyGameOver', sceneTop, { data });
    }),
  SudokuDailyRank: () =>
    withToday((puzzle) =>
      uicenter.show('SudokuDailyRank', sceneTop, { data: { day: puzzle.useTime, arrData: { 1: puzzle } } }),
    ),
  SudokuEndgameType: () => withChapters(kind, (data) => uicenter.show('SudokuEndgameType', sceneTop, { data })),
  async SudokuEndgameFast() {
    const reply = await LHttpAPI.reqCheckPointList(kind, PassType.QUICK);
    if (reply.ok) uicenter.show('SudokuEndgameFast', sceneTop, { data: reply.data });
  },
  SudokuEndgameGame: () =>
    withFirstLevel(kind, (dendGame) =>
      uicenter.show('SudokuEndgameGame', sceneTop, { data: { ...level, dendGame }, group: uiCreateGroup.sudoku }),
    ),
  SudokuEndgameOver: () => {
    const names = { bigPointCode: SAMPLE_CHAPTER, bigName: '初识九宫', levelNum: 1, levelName: '启程·1' };
    // With level 1 won, 2 next and a maxLevel of 110, the card shows its button for the next
    // level.
    const data = { ...solved(), ...names, nextLevel: 2, maxLevel: level.allNum, passType: level.passType };
    uicenter.show('SudokuEndgameOver', sceneTop, { data });
  },
  SudokuEndgameShopBuyItem: () => uicenter.show('SudokuEndgameShopBuyItem', dialog, { data: {} }),
  SudokuEndgameSmallRank: () =>
    uicenter.show('SudokuEndgameSmallRank', sceneTop, { data: { bigPointCode: SAMPLE_CHAPTER, smallCode: '1' } }),
  SudokuEndgameBigRank: () => uicenter.show('SudokuEndgameBigRank', sceneTop, { data: SAMPLE_CHAPTER }),
};
