/*
 * Picks the field of `DUser` that holds the rank to show beside a player for a game and a room
 * type.
 */
import { GAMES } from '#core/games.ts';
import { DUser } from '#core/user.ts';
import { GameKind, isPlayableKind, RoomType } from '#protocol/kinds.ts';

const POSITION_RANKS = {
  [GameKind.go]: 'goRank',
  [GameKind.cchess]: 'cnchessPositionRank',
  [GameKind.chess]: 'chessPositionRank',
  [GameKind.checkers]: 'checkersPositionRank',
  [GameKind.gobang]: 'gobangPositionRank',
  [GameKind.sudoku]: 'sudokuPositionRank',
} as const;

/** The user's rating rank in rated and competition board games, his position rank elsewhere. */
export function levelText(kind: GameKind, room: RoomType): string {
  if (!isPlayableKind(kind)) return '';
  // Sudoku uses its position rank in any room. Chess, for example, reads `rankField` in a `RANK`
  // room but `chessPositionRank` in a `FAST` one.
  const rated = kind !== GameKind.sudoku && (room === RoomType.RANK || room === RoomType.MATCH);
  return DUser[rated ? GAMES[kind].rankField : POSITION_RANKS[kind]];
}
