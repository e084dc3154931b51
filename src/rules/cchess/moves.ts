/*
 * Answers three questions about a mailbox board by reading its squares, without writing to them:
 * whether a king is attacked, whether one given move fits its piece, and which moves a side has.
 * The last two spell out the same piece rules separately, so a change to one must be matched in
 * the other. Attack detection and generation share two ray helpers for rooks and cannons. The
 * generator holds its side and mode in fields during a run, and its results last until the next
 * run overwrites them.
 */
import {
  ADVISOR_DELTA,
  ADVISOR_SPAN,
  AWAY_HALF,
  BISHOP_PIN,
  BISHOP_SPAN,
  BOARD_SQUARES,
  DST,
  HOME_HALF,
  IN_BOARD,
  IN_FORT,
  KING_DELTA,
  KING_SPAN,
  KNIGHT_CHECK_DELTA,
  KNIGHT_DELTA,
  KNIGHT_PIN,
  MOVE,
  OPP_SIDE_TAG,
  PIECE_ADVISOR,
  PIECE_BISHOP,
  PIECE_CANNON,
  PIECE_KING,
  PIECE_KNIGHT,
  PIECE_PAWN,
  PIECE_ROOK,
  SAME_FILE,
  SAME_HALF,
  SAME_RANK,
  SIDE_TAG,
  SQUARE_FORWARD,
  SRC,
} from './geometry.ts';
import { MVV_LVA } from './values.ts';

/**
 * Indexed by piece type, king first; handed to MVV_LVA as the capturing piece's figure.
 */
const ATTACKER_VALUE = [5, 1, 1, 1, 4, 4, 2];
/** Enough for any board that a FEN can describe. */
const MAX_MOVES = 512;

/** The first square beyond `from` that holds a piece or lies off the board. */
function slide(squares: Uint8Array, from: number, step: number): number {
  let sq = from + step;
  while (IN_BOARD(sq) && squares[sq] === 0) sq += step;
  return sq;
}

/** The square a cannon hits over `screen`; off the board when there is no screen or nothing behind it. */
function beyond(squares: Uint8Array, screen: number, step: number): number {
  return IN_BOARD(screen) ? slide(squares, screen, step) : screen;
}

/** Looks outward from the king, which is cheaper than listing the other side's moves. */
export function kingAttacked(squares: Uint8Array, king: number, side: number): boolean {
  const enemy = OPP_SIDE_TAG(side);
  const pawn = enemy + PIECE_PAWN;
  // The sideways tests need no river check: a king in its fort is on its own half, where an enemy
  // pawn beside it has already crossed.
  if (squares[SQUARE_FORWARD(king, side)] === pawn || squares[king - 1] === pawn || squares[king + 1] === pawn)
    return true;
  const knight = enemy + PIECE_KNIGHT;
  for (let i = 0; i < 4; i++) {
    const jumps = KNIGHT_CHECK_DELTA[i];
    // A knight's leg lies next to the knight, so seen from the king it is a diagonal neighbour.
    // For a king on 199, leg 182 serves knights on 166 and 181.
    if (jumps && squares[king + (ADVISOR_DELTA[i] ?? 0)] === 0) {
      if (squares[king + jumps[0]] === knight || squares[king + jumps[1]] === knight) return true;
    }
    const step = KING_DELTA[i] ?? 0;
    const first = slide(squares, king, step);
    // An enemy king on an open line counts as an attacker, which is how the ban on facing kings is
    // enforced.
    if (squares[first] === enemy + PIECE_ROOK || squares[first] === enemy + PIECE_KING) return true;
    if (squares[beyond(squares, first, step)] === enemy + PIECE_CANNON) return true;
  }
  return false;
}

/** Whether a move obeys its piece's rule, whatever it does to the mover's king. */
export function obeysPieceRule(squares: Uint8Array, side: number, mv: number): boolean {
  const src = SRC(mv);
  const dst = DST(mv);
  const piece = squares[src] ?? 0;
  const target = squares[dst] ?? 0;
  const own = SIDE_TAG(side);
  // The side tags 8 and 16 are separate bits, so one mask tests ownership and an empty square, 0,
  // fails it.
  if (!IN_BOARD(dst) || !(piece & own) || target & own) return false;
  switch (piece - own) {
    case PIECE_KING:
      return IN_FORT(dst) && KING_SPAN(src, dst);
    case PIECE_ADVISOR:
      return IN_FORT(dst) && ADVISOR_SPAN(src, dst);
    case PIECE_BISHOP:
      return SAME_HALF(src, dst) && BISHOP_SPAN(src, dst) && squares[BISHOP_PIN(src, dst)] === 0;
    case PIECE_KNIGHT:
      // For a wrong-shaped jump KNIGHT_PIN gives `src`, which holds the knight itself, so the test
      // fails.
      return squares[KNIGHT_PIN(src, dst)] === 0;
    case PIECE_PAWN:
      return (AWAY_HALF(dst, side) && Math.abs(dst - src) === 1) || dst === SQUARE_FORWARD(src, side);
    default: {
      if (!SAME_RANK(src, dst) && !SAME_FILE(src, dst)) return false;
      // `src` and `dst` differ here, since an own piece on `dst` was refused above; the step is
      // therefore not 0 and the loop ends.
      const step = Math.sign(dst - src) * (SAME_RANK(src, dst) ? 1 : 16);
      let screens = 0;
      for (let sq = src + step; sq !== dst; sq += step) if (squares[sq] !== 0) screens++;
      // Only a capturing cannon needs exactly one piece between; a rook, or a cannon moving to an
      // empty square, needs none.
      return screens === (piece - own === PIECE_CANNON && target !== 0 ? 1 : 0);
    }
  }
}

/** A reusable buffer of the moves on one board. The moves may leave the mover's king in check. */
export class MoveList {
  readonly mvs = new Int32Array(MAX_MOVES);
  /** Sort values, in step with the moves; generating captures fills in their worth. */
  readonly vls = new Int32Array(MAX_MOVES);
  length = 0;
  private side = 0;
  private capturesOnly = false;

  constructor(private readonly squares: Uint8Array) {}

  /**
   * Without `capturesOnly` the sort values are left over from earlier runs, so the caller must
   * fill them before sorting.
   */
  generate(side: number, capturesOnly = false, sources = BOARD_SQUARES): void {
    this.length = 0;
    this.side = side;
    this.capturesOnly = capturesOnly;
    const own = SIDE_TAG(side);
    for (let i = 0; i < sources.length; i++) {
      const src = sources[i] ?? 0;
      const piece = this.squares[src] ?? 0;
      if (piece & own) this.addMovesOf(src, piece - own);
    }
  }

  private addMovesOf(src: number, type: number): void {
    const { squares, side } = this;
    if (type === PIECE_PAWN) {
      this.add(src, SQUARE_FORWARD(src, side), type);
      if (!AWAY_HALF(src, side)) return;
      this.add(src, src - 1, type);
      this.add(src, src + 1, type);
      return;
    }
    const steps = type === PIECE_ADVISOR || type === PIECE_BISHOP ? ADVISOR_DELTA : KING_DELTA;
    for (let i = 0; i < 4; i++) {
      const step = steps[i] ?? 0;
      let next = src + step;
      if (type === PIECE_KING || type === PIECE_ADVISOR) {
        if (IN_FORT(next)) this.add(src, next, type);
      } else if (type === PIECE_BISHOP) {
        // `next` is the bishop's midpoint, and testing its half is enough to stop a river
        // crossing: from 133 red's step of -17 gives 116, already on the far half.
        if (HOME_HALF(next, side) && squares[next] === 0) this.add(src, next + step, type);
      } else if (type === PIECE_KNIGHT) {
        const jumps = KNIGHT_DELTA[i];
        if (!jumps || squares[next] !== 0) continue;
        this.add(src, src + jumps[0], type);
        this.add(src, src + jumps[1], type);
      } else {
        for (; IN_BOARD(next) && squares[next] === 0; next += step) this.add(src, next, type);
        // `next` is now the first blocker or off the board: a rook's last target, but a cannon's
        // screen.
        this.add(src, type === PIECE_ROOK ? next : beyond(squares, next, step), type);
      }
    }
  }

  private add(src: number, dst: number, type: number): void {
    const target = this.squares[dst] ?? 0;
    if (this.capturesOnly) {
      // This path has no board test, so it relies on off-board squares holding no piece code.
      if (!(target & OPP_SIDE_TAG(this.side))) return;
      this.vls[this.length] = MVV_LVA(target, ATTACKER_VALUE[type] ?? 0);
    } else if (!IN_BOARD(dst) || target & SIDE_TAG(this.side)) return;
    this.mvs[this.length++] = MOVE(src, dst);
  }
}
