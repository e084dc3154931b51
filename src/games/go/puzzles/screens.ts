/*
 * Ties the puzzle screens' names to their classes and to the data that each takes. The type part
 * extends the registry's `Screens` interface, and the call at the end does the registering at run
 * time. That call runs on import, so this module has to be loaded before one of these names is
 * shown.
 */
import type { DCEatEnd } from '#protocol/go-capture.ts';
import type { EatChapter } from '#protocol/replies/go-puzzles.ts';
import type { DEndgameType } from '#protocol/replies/levels.ts';
import { registerScreens } from '#ui/registry.ts';
import { type EatGameData, UIEatGame } from './capture/game.tsx';
import { UIEatOver } from './capture/over.tsx';
import { UIEatPassHall, UIEatPassSmall } from './capture/pages.tsx';
import { type EatRankData, UIEatRank } from './capture/rank.tsx';
import { UIGoEndgameHall } from './levels/chapters.ts';
import { type GoLevelData, type GoLevelResult, UIGoEndgameGame } from './levels/game.tsx';
import { UIGoEndgameOver } from './levels/over.tsx';
import { UIGoSolveGame } from './solve/contest.tsx';
import { UIGoSolveType } from './solve/entry.tsx';
import { UIGoSolveLibList } from './solve/library.tsx';
import { type QuestionData, UIGoSolveQuestion } from './solve/question.tsx';

/**
 * Merges into the registry's own interface and leaves nothing at run time. A name marked
 * `undefined` takes no data.
 */
declare module '#ui/registry.ts' {
  interface Screens {
    GoEndgameHall: readonly DEndgameType[];
    GoEndgameGame: GoLevelData;
    GoEndgameOver: GoLevelResult;
    EatPassHall: undefined;
    EatPassSmall: EatChapter;
    EatRank: EatRankData;
    EatGame: EatGameData;
    EatOver: DCEatEnd;
    GoSolveType: undefined;
    /**
     * May be opened with or without an index.
     */
    GoSolveLibList: { index: number } | undefined;
    GoSolveGame: undefined;
    GoSolveQuestion: QuestionData;
  }
}

// The keys repeat those declared above; a new screen needs an entry in both places.
registerScreens({
  GoEndgameHall: UIGoEndgameHall,
  GoEndgameGame: UIGoEndgameGame,
  GoEndgameOver: UIGoEndgameOver,
  EatPassHall: UIEatPassHall,
  EatPassSmall: UIEatPassSmall,
  EatRank: UIEatRank,
  EatGame: UIEatGame,
  EatOver: UIEatOver,
  GoSolveType: UIGoSolveType,
  GoSolveLibList: UIGoSolveLibList,
  GoSolveGame: UIGoSolveGame,
  GoSolveQuestion: UIGoSolveQuestion,
});
