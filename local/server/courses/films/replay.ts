/*
 * Gives the five board games one common interface for replaying a film. Each function wraps a
 * rules engine, or for gobang a plain list of moves, and keeps it in a closure, so every call to a
 * REPLAYS entry starts an independent game. Moves come in the game's own notation, while results
 * are spots counted in cells from the top left, which is what the drawing needs.
 */
import { GameKind } from '#protocol/kinds.ts';
import { iccs2Move } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import { BOARD100 } from '#rules/checkers/geometry.ts';
import { CK_PIECE } from '#rules/checkers/model.ts';
import { FCGame } from '#rules/chess/game.ts';
import { GoGame } from '#rules/go/game.ts';
import { GoColor } from '#rules/go/model.ts';
import { findFive } from '#rules/gobang/judge.ts';
import { type BoardKind, words } from './scripts.ts';

/** Counted from the top left. */
export interface Spot {
  x: number;
  y: number;
}

/** `sign` is a FEN letter; a stone or a draughtsman is P or p, a king K or k. Capitals are white, or red. */
export type Piece = Spot & { sign: string };

/** A film's game, under the real rules. */
export interface Replay {
  /** Where the move ends, or nothing if it is illegal. */
  play(move: string): Spot | undefined;
  pieces(): Piece[];
  spotOf(name: string): Spot;
  isWon(): boolean;
}

/** Go is shown on nine lines, and gobang by the nine in the middle. */
export const LINES = 9;
/**
 * The real board has three more lines on each side, and the foul and win checks need points on
 * that full board.
 */
const GOBANG_MARGIN = 3;

/**
 * The top argument is the number of the highest row, as rows count upwards and y downwards. With
 * 9, e5 becomes x 4, y 4; chess passes 8, so e8 lands on y 0.
 */
const named = (name: string, top: number): Spot => ({
  x: name.toLowerCase().charCodeAt(0) - 'a'.charCodeAt(0),
  y: top - Number(name.slice(1)),
});

export function stoneOf(move: string, margin = 0) {
  const { x, y } = named(move.slice(1), LINES);
  return { color: move.startsWith('B') ? GoColor.BLACK : GoColor.WHITE, pt: { x: x + margin, y: y + margin } };
}

export const gobangStoneOf = (move: string) => stoneOf(move, GOBANG_MARGIN);

function fenPieces(fen: string): Piece[] {
  const [rows = ''] = words(fen);
  // Each digit becomes that many spaces, so a letter's index is its column: 5ppp puts pawns at x
  // 5, 6 and 7. The spaces are dropped only after the positions are taken.
  return rows
    .replace(/\d/g, (count) => ' '.repeat(Number(count)))
    .split('/')
    .flatMap((row, y) => [...row].map((sign, x) => ({ x, y, sign })))
    .filter(({ sign }) => sign !== ' ');
}

function go(start: string): Replay {
  // The arrow around stoneOf is needed, since map would otherwise pass the index as its margin.
  const game = new GoGame(
    LINES,
    0,
    words(start).map((move) => stoneOf(move)),
  );
  return {
    play(move) {
      const stone = stoneOf(move);
      // Asked first so that an illegal move, such as retaking a ko at once, leaves the board
      // untouched.
      if (!game.allows(stone)) return undefined;
      game.play(stone);
      return stone.pt;
    },
    pieces: () =>
      game.board.signMap.flatMap((row, y) =>
        row.flatMap((sign, x) => (sign ? { x, y, sign: sign > 0 ? 'p' : 'P' } : [])),
      ),
    spotOf: (name) => named(name, LINES),
    isWon: () => false,
  };
}

function gobang(start: string): Replay {
  const moves = words(start);
  return {
    play(move) {
      // Only an occupied point is refused, whichever colour holds it; forbidden points and the
      // order of turns are not checked here.
      if (moves.some((made) => made.slice(1) === move.slice(1))) return undefined;
      moves.push(move);
      // Without the margin, because this spot is for the nine lines drawn; isWon uses the full
      // board's points instead.
      return stoneOf(move).pt;
    },
    pieces: () => moves.map((move) => ({ ...stoneOf(move).pt, sign: move.startsWith('B') ? 'p' : 'P' })),
    spotOf: (name) => named(name, LINES),
    isWon: () => findFive(moves.map(gobangStoneOf)) !== undefined,
  };
}

function cchess(start: string): Replay {
  const position = new F_CCPos(start);
  return {
    // The last two characters are the target, so B5-E5 gives E5. Rows here run from 0 to 9, which
    // makes 9 the top.
    play: (move) => (position.tryMove(iccs2Move(move)) ? named(move.slice(-2), 9) : undefined),
    pieces: () => fenPieces(position.toFen()),
    spotOf: (name) => named(name, 9),
    isWon: () => position.isMate(),
  };
}

function chess(start: string): Replay {
  const game = new FCGame(start);
  return {
    play(move) {
      const made = game.move(move);
      return made ? named(made.to, 8) : undefined;
    },
    pieces: () => fenPieces(game.fen()),
    spotOf: (name) => named(name, 8),
    isWon: () => game.in_checkmate(),
  };
}

function checkers(start: string): Replay {
  const game = FCKGame.start({ fen: start });
  const spotOf = (square: string | number): Spot => {
    const { row, column } = BOARD100.placeOf(Number(square));
    return { x: column, y: row };
  };
  return {
    // Strips everything up to the last separator, so 37x28x19x8 ends on square 8.
    play: (move) => game.play(move) && spotOf(move.replace(/.*\D/, '')),
    pieces: () => game.getPieces().map(({ square, piece }) => ({ ...spotOf(square), sign: DRAUGHTSMEN[piece] ?? '' })),
    spotOf,
    isWon: () => game.getCKMoves().length === 0,
  };
}

const DRAUGHTSMEN: Partial<Record<CK_PIECE, string>> = {
  [CK_PIECE.WP]: 'P',
  [CK_PIECE.WK]: 'K',
  [CK_PIECE.BP]: 'p',
  [CK_PIECE.BK]: 'k',
};

export const REPLAYS: Record<BoardKind, (start: string) => Replay> = {
  [GameKind.go]: go,
  [GameKind.gobang]: gobang,
  [GameKind.cchess]: cchess,
  [GameKind.chess]: chess,
  [GameKind.checkers]: checkers,
};
