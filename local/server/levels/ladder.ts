import type { PassType, PlayableKind } from '#protocol/kinds.ts';
import type { DEndgameGame, LevelRewardType } from '#protocol/replies/levels.ts';
import type { PuzzleBank } from '../puzzles/bank.ts';

export interface Reward {
  readonly type: LevelRewardType.gold | LevelRewardType.hintBags;
  readonly count: number;
}

type OwnFields = 'stepLimit' | 'reachLimit' | 'gobangRule' | 'errorNumber' | 'startStep' | 'helpBook';

export interface Level {
  readonly title: string;
  readonly seconds: number;
  readonly fields: Pick<DEndgameGame, 'chessBook' | 'playerColor' | OwnFields>;
  /** Whether that answer passes the level. */
  wins(answer: string): boolean;
}

export interface LadderChapter {
  /** One character, which no other chapter of the game has, whatever its pass type. */
  readonly code: string;
  readonly title: string;
  /** 0 for a chapter that is announced but closed. */
  readonly size: number;
  /** From 1. Only asked for when the level is played, so it may be made then. */
  level(number: number): Level | undefined;
}

/** What a game brings to the level challenge. */
export interface Ladder {
  readonly kind: PlayableKind;
  readonly passType: PassType;
  /** Its levels cost a life point each, and can be resumed. */
  readonly hasLife: boolean;
  readonly chapters: readonly LadderChapter[];
  /** How many times longer than over a short endgame the house players take. */
  readonly housePace?: number;
  /** What the first pass of that level of any chapter earns. */
  reward(level: number): Reward | undefined;
}

export const chapterCode = (index: number): string => String.fromCharCode('A'.charCodeAt(0) + index);

export function chaptersOf(bank: PuzzleBank, seconds: number): LadderChapter[] {
  return bank.chapters.map(({ title, levels }, index) => ({
    code: chapterCode(index),
    title,
    size: levels.length,
    level(number) {
      const puzzle = levels[number - 1];
      if (!puzzle) return undefined;
      return { title: puzzle.title, seconds, fields: puzzle.fields, wins: (text) => puzzle.judge(text) !== undefined };
    },
  }));
}
