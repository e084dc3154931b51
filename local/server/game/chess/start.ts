/*
 * Turns a game record into the position after its last move, from which a new game can begin. It
 * refuses a record with an illegal start or move, or one whose game is already decided.
 */
import { letterRows } from '#rules/chess/fen.ts';
import { judge } from '#rules/chess/judge.ts';
import { opposite_color } from '#rules/chess/piece.ts';
import type { Position } from '#rules/chess/position.ts';
import { playThrough, startOf } from '#rules/chess/record.ts';
import type { PgnRecord } from '#rules/pgn/parser.ts';
import { refuse } from '../../reply.ts';

const MOST_PIECES = 16;

/** One king a side, no pawn on an end rank, and no king that can be taken at once. */
function isLegal(position: Position): boolean {
  const rows = letterRows(position);
  const count = (pieces: RegExp) => rows.join('').match(pieces)?.length ?? 0;
  return (
    [/K/g, /k/g].every((king) => count(king) === 1) &&
    [/[A-Z]/g, /[a-z]/g].every((side) => count(side) <= MOST_PIECES) &&
    !/p/i.test(`${rows[0]}${rows[7]}`) &&
    !position.inCheck(opposite_color(position.side))
  );
}

export function lastPosition({ fen, moves }: PgnRecord): string {
  const game = playThrough([], startOf(fen));
  // The start is checked before the moves, since playing them changes the same `game`; the first
  // illegal one stops the replay.
  if (!isLegal(game.position) || !moves.every((san) => game.move(san))) refuse('该棋谱的局面不合法');
  if (judge(game)) refuse('该棋谱的对局已经结束');
  return game.fen();
}
