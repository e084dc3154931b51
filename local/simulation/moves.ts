/*
 * Chooses a random move for a game and expresses it as the taps that play it. Each entry of
 * `anyMove` rebuilds the position from the record's text `b`, collects the moves or free points,
 * and lets `pick` choose one. The choice depends only on the record and on `random`, so a
 * repeatable `random` gives repeatable moves. The helpers that rebuild positions are exported for
 * use on their own.
 */
import { pointName } from '#play/stones/position.ts';
import { type GameRecord, isSmallBoard } from '#protocol/game.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import { iccs2Move, move2Iccs, START_FEN } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { LOCAL_TO_SERVER_POS64 } from '#rules/checkers/geometry.ts';
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { playThrough } from '#rules/chess/record.ts';
import { playOn, readGoRecord, startBoard } from '#rules/go/replay.ts';
import type { Random } from '#rules/opponent.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { range } from '#rules/range.ts';
import { colorToSign, StoneColor, type StonePoint } from '#rules/stones/model.ts';

// Any move that the rules allow, as the taps of a player.

/** The board's points by their names, then the control that confirms the move, if it needs one. */
export interface Taps {
  points: readonly string[];
  confirm?: string;
}

type Tapper = (record: GameRecord, random: Random) => Taps;

/** Stones are played near the centre, where they meet. */
const STONE_FIELD = { from: 5, width: 6 };

/**
 * `random` must return at least 0 and less than 1: with four choices, 0.99 gives index 3, but 1
 * would give index 4 and throw. An empty list throws as well.
 */
export function pick<T>(choices: readonly T[], random: Random): T {
  const choice = choices[Math.floor(random() * choices.length)];
  if (choice === undefined) throw new Error('There is nothing to choose from');
  return choice;
}

export function cchessPosition(text = ''): F_CCPos {
  // The record holds only moves, so they are replayed one after another from the standard opening
  // position.
  const position = new F_CCPos(START_FEN);
  for (const move of readPgnRecord(text).moves) position.makeMove(iccs2Move(move));
  return position;
}

export const chessGame = (text = '') => playThrough(readPgnRecord(text).moves);

export function goBoard(text = '') {
  const record = readGoRecord(text);
  return playOn(startBoard(record), record.plays);
}

/**
 * The 36 points whose x and y run from 5 to 10. Index 7, for example, gives x = 5 + 1 and y = 5 +
 * 1, the point (6, 6).
 */
const stonePoints = range(STONE_FIELD.width ** 2).map((index) => ({
  x: STONE_FIELD.from + (index % STONE_FIELD.width),
  y: STONE_FIELD.from + Math.floor(index / STONE_FIELD.width),
}));

/**
 * Keeps the points where a stone of this colour would neither land on another, nor be suicide, nor
 * break the ko rule. The order of `points` is kept.
 */
export function allowedGoPoints(board: ReturnType<typeof goBoard>, color: StoneColor, points: readonly StonePoint[]) {
  return points.filter(({ x, y }) => {
    const { overwrite, suicide, ko } = board.analyzeMove(colorToSign(color), [x, y]);
    return !overwrite && !suicide && !ko;
  });
}

/**
 * A stone needs one tap on its point and then always the confirming button.
 */
const stone = (point: StonePoint, size: number): Taps => ({
  points: [pointName(point, size)],
  confirm: 'btn_pad_confirm',
});

export const anyMove: Record<Exclude<PlayableKind, GameKind.sudoku>, Tapper> = {
  // The notation joins both squares with a hyphen, as in `H2-E2`, so splitting it gives the two
  // taps.
  [GameKind.cchess]: ({ b }, random) => ({
    points: move2Iccs(pick(cchessPosition(b).playableMoves(), random)).split('-'),
  }),

  [GameKind.chess]({ b }, random) {
    const moves = chessGame(b).moves({ verbose: true });
    const { from, to, san } = pick(moves, random);
    // An equals sign in the notation marks a promotion, as in `e8=Q`. The tap is then on the
    // queen, whichever promotion was picked.
    return { points: [from, to], confirm: san.includes('=') ? 'btn_queen' : undefined };
  },

  [GameKind.checkers](record, random) {
    // On a small board the squares are tapped by the names in `LOCAL_TO_SERVER_POS64`. On other
    // boards, or where that map has no name, the square's own number serves.
    const is64 = isSmallBoard(record);
    const moves = FCheckersPlayControl.startData(record.b ?? '', { is64 }).getMoves();
    const { from, to } = pick(moves, random);
    // Several moves can share their first and last square and differ in the way between. The two
    // taps do not settle which is meant, so the move then needs confirming.
    const routes = moves.filter((move) => move.from.square === from.square && move.to.square === to.square);
    return {
      // The only move of a position is played by picking its piece up.
      points: (moves.length > 1 ? [from, to] : [from]).map(
        ({ square }) => (is64 && LOCAL_TO_SERVER_POS64.get(square)) || `${square}`,
      ),
      confirm: routes.length > 1 ? 'btn_confirm' : undefined,
    };
  },

  /** Near the centre while there is room. */
  [GameKind.go]({ b, stp = 0 }, random) {
    const board = goBoard(b);
    const size = board.width;
    const points = range(size ** 2).map((index) => ({ x: index % size, y: Math.floor(index / size) }));
    // `stp` tells whose turn it is: an even number, or none, means black and an odd one white.
    // With 3, the remainder is 1 and white plays.
    const allowed = allowedGoPoints(board, stp % 2 ? StoneColor.WHITE : StoneColor.BLACK, points);
    // Once none of the 36 central points is allowed, the choice falls back to the whole board.
    const near = allowed.filter((point) => stonePoints.some(({ x, y }) => x === point.x && y === point.y));
    return stone(pick(near.length > 0 ? near : allowed, random), size);
  },

  [GameKind.gobang]({ b = '' }, random) {
    const { plays, size } = readGoRecord(b);
    // Only the 36 central points are considered, with no fallback to the rest of the board: when
    // all of them are taken, `pick` throws.
    const free = stonePoints.filter(({ x, y }) => !plays.some(({ pt }) => pt.x === x && pt.y === y));
    return stone(pick(free, random), size);
  },
};
