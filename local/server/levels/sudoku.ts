/*
 * Builds the two sudoku ladders, a normal and a quick one, from short tables of stages. Each stage
 * becomes a chapter whose levels are generated on request from a seed, so no puzzle is stored and
 * the same level comes out the same each time. A stage supplies the time limit and the difficulty
 * curve.
 */
import { GameKind, PassType } from '#protocol/kinds.ts';
import { LevelRewardType } from '#protocol/replies/levels.ts';
import { seededRandom } from '#rules/opponent.ts';
import { type Grade, generatePuzzle, gradeAt } from '#rules/sudoku/generator.ts';
import { gridOf } from '#rules/sudoku/grid.ts';
import type { Context } from '../context.ts';
import { movesSolve } from '../puzzles/sudoku.ts';
import { Secrets } from '../secrets.ts';
import { chapterCode, type Ladder, type LadderChapter, type Reward } from './ladder.ts';

const LEVELS = 110;
const ERRORS = 3;

interface Stage {
  title: string;
  minutes: number;
  /** Of the level that lies that far into the stage, from 0 to 1. */
  grade(along: number): Grade;
}

const NORMAL_TITLES = ['初识九宫', '小试身手', '渐入佳境', '抽丝剥茧', '融会贯通', '炉火纯青', '登峰造极'];

const NORMAL = NORMAL_TITLES.map(
  (title, index): Stage => ({
    title,
    minutes: 10 + 5 * index,
    // The stages join up: the first starts at 0, each ends at the grade where the next begins, and
    // the last ends at 7 / 7 = 1.
    grade: (along) => gradeAt((index + along) / NORMAL_TITLES.length),
  }),
);

/** Few blanks and little time. */
const QUICK = ['疾风', '迅雷', '闪电'].map(
  (title, index): Stage => ({
    title,
    minutes: 2 + index,
    // The share rises from 0.12 at the start of the first stage to 0.42 at the end of the third.
    grade: (along) => ({ blanks: 0.12 + 0.1 * (index + along), guesses: 0 }),
  }),
);

/** One for every ten levels. */
const LEVEL_TITLES = ['启程', '问径', '过溪', '穿林', '拾级', '听松', '望岳', '攀岩', '踏云', '摘星', '凌顶'];

/**
 * Level 7 earns nothing, level 10 two hint bags and level 20 the gold.
 */
function everyTenth(level: number): Reward | undefined {
  if (level % 10 !== 0) return undefined;
  return level % 20 === 0 ? { type: LevelRewardType.gold, count: 1000 } : { type: LevelRewardType.hintBags, count: 2 };
}

function chapterOf(ctx: Context, { title, minutes, grade }: Stage, index: number): LadderChapter {
  return {
    code: chapterCode(index),
    title,
    size: LEVELS,
    level(number) {
      // Level 15 of the chapter with index 2 gets seed 2015. Seeds stay distinct as long as a
      // chapter has fewer than 1000 levels.
      const random = seededRandom(1000 * index + number);
      const { puzzle, solution } = generatePuzzle(gridOf(), grade((number - 1) / (LEVELS - 1)), random);
      const helpBook = ctx.service(Secrets).sealAnswer(solution);
      return {
        title: `${LEVEL_TITLES[Math.floor((number - 1) / 10)]}·${((number - 1) % 10) + 1}`,
        seconds: 60 * minutes,
        fields: { chessBook: puzzle, helpBook, errorNumber: ERRORS, playerColor: 0 },
        wins: (moves) => movesSolve(puzzle, moves),
      };
    },
  };
}

export function sudokuLadders(ctx: Context): Ladder[] {
  // The index runs on through both lists, so the quick chapters get 7 to 9 and share no code or
  // seed with the normal ones. Adding a normal stage would shift them and change their puzzles.
  const chapters = [...NORMAL, ...QUICK].map((stage, index) => chapterOf(ctx, stage, index));
  const shared = { kind: GameKind.sudoku, hasLife: false, reward: everyTenth } as const;
  return [
    { ...shared, passType: PassType.NORMAL, housePace: 3, chapters: chapters.slice(0, NORMAL.length) },
    { ...shared, passType: PassType.QUICK, housePace: 0.65, chapters: chapters.slice(NORMAL.length) },
  ];
}
