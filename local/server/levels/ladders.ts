/*
 * Gathers the level ladders of all games and finds chapters in them. Most ladders are built from a
 * puzzle bank with the same time limit, while go and sudoku bring their own. Callers pass a game
 * and a code to `place`, and get back the chapter together with its ladder, since the ladder holds
 * the rules on lives and rewards.
 */
import { GameKind, PassType, type PlayableKind } from '#protocol/kinds.ts';
import { LevelRewardType } from '#protocol/replies/levels.ts';
import { Service } from '../context.ts';
import type { PuzzleBank } from '../puzzles/bank.ts';
import { cchessBank } from '../puzzles/cchess/bank.ts';
import { checkersBank } from '../puzzles/checkers/bank.ts';
import { chessBank } from '../puzzles/chess/bank.ts';
import { gobangBank } from '../puzzles/gobang/bank.ts';
import { refuse } from '../reply.ts';
import { GO } from './go.ts';
import { chapterCode, chaptersOf, type Ladder, type LadderChapter, type Reward } from './ladder.ts';
import { sudokuLadders } from './sudoku.ts';

const LEVEL_SECONDS = 600;

/**
 * Level 5 earns two hint bags, level 10 gives 500 gold, level 15 bags again; level 7 earns
 * nothing.
 */
function everyFifth(level: number): Reward | undefined {
  if (level % 5 !== 0) return undefined;
  return level % 10 === 0 ? { type: LevelRewardType.gold, count: 500 } : { type: LevelRewardType.hintBags, count: 2 };
}

/**
 * The last chapter has size 0: it is listed, but `place` won't find it. Its code is the letter
 * after the bank's last chapter.
 */
const CCHESS: Ladder = {
  kind: GameKind.cchess,
  passType: PassType.NORMAL,
  hasLife: true,
  chapters: [
    ...chaptersOf(cchessBank, LEVEL_SECONDS),
    { code: chapterCode(cchessBank.chapters.length), title: '登峰造极', size: 0, level: () => undefined },
  ],
  reward: everyFifth,
};

const plainLadder = (kind: PlayableKind, bank: PuzzleBank): Ladder => ({
  kind,
  passType: PassType.NORMAL,
  hasLife: true,
  chapters: chaptersOf(bank, LEVEL_SECONDS),
  reward: () => undefined,
});

/** A chapter, with the ladder that it belongs to. */
export interface Place {
  readonly ladder: Ladder;
  readonly chapter: LadderChapter;
}

/** Every game's levels. */
export class Ladders extends Service {
  private readonly all: readonly Ladder[] = [
    CCHESS,
    plainLadder(GameKind.chess, chessBank),
    plainLadder(GameKind.gobang, gobangBank),
    plainLadder(GameKind.checkers, checkersBank),
    GO,
    ...sudokuLadders(this.ctx),
  ];

  /**
   * A list, because one game may have several ladders, told apart by their pass type.
   */
  of(kind: GameKind): Ladder[] {
    return this.all.filter((ladder) => ladder.kind === kind);
  }

  /** The code is a chapter's, or that of one of its levels. */
  place(kind: GameKind, code: string): Place {
    const places = this.of(kind).flatMap((ladder) => ladder.chapters.map((chapter) => ({ ladder, chapter })));
    // Only the first character is compared, so `A` and `A12` both lead to chapter A. An empty code
    // matches nothing and is refused.
    return places.find(({ chapter }) => chapter.code === code[0] && chapter.size > 0) ?? refuse('关卡不存在');
  }
}
