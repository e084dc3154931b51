/*
 * Reads the level tables once, as the module loads, and turns them into ladders: one for each game
 * and scale. A score is then looked up either as a level's name or as its place on the ladder. The
 * name lookup takes the last level whose start has been reached, so a ladder must run from the
 * lowest level to the highest.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { Player, Rating } from './player.ts';

export interface Level {
  name: string;
  /** The score from which it holds. */
  from: number;
}

/**
 * The tables name their columns in two ways; `ladder` tells them apart by the key `level`.
 */
type Row = { level: string; score: string } | { levelName: string; levelScore: string };

/** The tables that the app ships and shows, so that a level here is the level explained there. */
function shipped(name: string) {
  // The path starts from this source file, so the working directory does not matter. A missing or
  // broken table throws while the module loads.
  return JSON.parse(readFileSync(join(import.meta.dirname, `../../../public/cfg/${name}.json`), 'utf8'));
}

/**
 * Joins the lists in the order given, so the one with the lower levels must come first. A score
 * such as `≥1200` becomes 1200; text that is no number would become NaN, and such a level would
 * never be reached.
 */
function ladder(...lists: Row[][]): Level[] {
  return lists
    .flat()
    .map((row) =>
      'level' in row
        ? { name: row.level, from: Number(row.score) }
        : { name: row.levelName, from: Number(row.levelScore.replace('≥', '')) },
    );
}

function twoLadders(name: string): Record<keyof Rating, Level[]> {
  const { ability, score } = shipped(name);
  return { ability: ladder(ability.left, ability.right), position: ladder(score) };
}

const go = ladder(shipped('scoreRule').left, shipped('scoreRule').right);
const sudoku = ladder(shipped('sudokuScoreRule').score);

export const LADDERS: Record<PlayableKind, Record<keyof Rating, readonly Level[]>> = {
  [GameKind.go]: { ability: go, position: go },
  [GameKind.cchess]: { ability: ladder(shipped('cchessLevel')), position: ladder(shipped('integralLevel')) },
  [GameKind.chess]: twoLadders('chessScoreRule'),
  [GameKind.checkers]: twoLadders('checkersScoreRule'),
  [GameKind.gobang]: twoLadders('gobangScoreRule'),
  [GameKind.sudoku]: { ability: sudoku, position: sudoku },
};

/**
 * With starts at 0, 100 and 200, a score of 150 gives the second level. A score below the first
 * start still gives the first level, and an empty ladder gives an empty text.
 */
export function levelName(kind: PlayableKind, scale: keyof Rating, score: number): string {
  const levels = LADDERS[kind][scale];
  return (levels.findLast((level) => score >= level.from) ?? levels[0])?.name ?? '';
}

export function levelOf(player: Player, kind: PlayableKind, scale: keyof Rating = 'ability'): string {
  return levelName(kind, scale, player.ratings[kind][scale]);
}

/** Every level text of a player, under the keys that replies use. */
export function rankFields(player: Player) {
  // Sudoku is read by `position`, and its second text adds the score itself in brackets.
  const sudokuRank = levelOf(player, GameKind.sudoku, 'position');
  return {
    rank: levelOf(player, GameKind.go),
    cnChessRank: levelOf(player, GameKind.cchess),
    cnchessPositionRank: levelOf(player, GameKind.cchess, 'position'),
    chessRank: levelOf(player, GameKind.chess),
    chessPositionRank: levelOf(player, GameKind.chess, 'position'),
    checkersRank: levelOf(player, GameKind.checkers),
    checkersPositionRank: levelOf(player, GameKind.checkers, 'position'),
    gobangRank: levelOf(player, GameKind.gobang),
    gobangPositionRank: levelOf(player, GameKind.gobang, 'position'),
    sudokuRank,
    sudokuPositionRank: `${sudokuRank}(${player.ratings[GameKind.sudoku].position})`,
  };
}

/** The player's place on the ladder of quick games, from 0. */
export function levelIndex({ ratings }: Player, kind: PlayableKind): number {
  // Counts the starts already reached, less one: with 0, 100 and 200, a score of 150 gives 1. A
  // score below the first start would give -1, so it is raised to 0.
  return Math.max(0, LADDERS[kind].position.filter(({ from }) => from <= ratings[kind].position).length - 1);
}
