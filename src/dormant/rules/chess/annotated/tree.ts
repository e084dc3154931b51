import { Piece, type_of_piece } from '#rules/chess/piece.ts';
import { type ChessPGNMove, ChessPGNNode, ChessPGNUndoInfo } from '#rules/chess/replay.ts';
import { make_promotion_move } from '../bitboard/move.ts';
import type { SquarePosition } from '../bitboard/movegen-position.ts';
import { all_get_moves } from '../bitboard/offset-moves.ts';
import { NULL_MOVE_TEXT, stringToMove } from './move-match.ts';

/** @public */
export enum ChessGameState {
  ALIVE,
  WHITE_MATE,
  BLACK_MATE,
  WHITE_STALEMATE,
  BLACK_STALEMATE,
  DRAW_REP,
  DRAW_50,
  DRAW_NO_MATE,
  DRAW_AGREE,
  RESIGN_WHITE,
  RESIGN_BLACK,
}

export enum ChessPieceLanuageType {
  PT_ENGLISH,
  PT_LOCAL,
}

/** @public */
export class ChessPGNOptions {
  readonly view = {};
  readonly imp = {};
  readonly exp = { moveNrAfterNag: true, pieceType: ChessPieceLanuageType.PT_ENGLISH };
}

export class ChessPair<First, Second> {
  constructor(
    readonly first: First,
    readonly second: Second,
  ) {}
}

/** A tag's name and value. */
export type TagPair = ChessPair<string, string>;

/** Finds the move of each child that has none and drops those whose text names none. True when it dropped any. */
export function verifyChildren(node: ChessPGNNode, pos: SquarePosition): boolean {
  const moves = all_get_moves(pos);
  for (const child of node.children.filter(({ move }) => !move)) {
    child.move = stringToMove(pos, child.moveStr, moves);
    if (!child.move) continue;
    const { from, to, promoteTo } = child.move;
    child.ui = new ChessPGNUndoInfo();
    child.moveNum = make_promotion_move(from, to, type_of_piece(promoteTo ?? Piece.NO_PIECE));
  }
  const before = node.children.length;
  node.children = node.children.filter(({ move }) => move);
  return node.children.length < before;
}

const UNKNOWN = '?';

/** A game with variations; not the flat replay list of the same name. */
export class ChessPgnTree {
  event = UNKNOWN;
  site = UNKNOWN;
  round = UNKNOWN;
  white = UNKNOWN;
  black = UNKNOWN;
  date: string;
  tagPairs: TagPair[] = [];
  rootNode = new ChessPGNNode();
  currentNode = this.rootNode;
  startPos: SquarePosition;
  currentPos: SquarePosition;

  constructor(
    position: SquarePosition,
    private readonly today: () => Date,
  ) {
    const now = today();
    this.date = [now.getFullYear(), now.getMonth() + 1, now.getDate()].map((n) => String(n).padStart(2, '0')).join('.');
    this.startPos = position;
    this.currentPos = position;
  }

  reset(position: SquarePosition): void {
    Object.assign(this, new ChessPgnTree(position, this.today));
  }

  /** The moves that may follow; null for one not verified yet. */
  variations(): (ChessPGNMove | null)[] {
    return this.currentNode.children.filter(({ moveStr }) => moveStr !== NULL_MOVE_TEXT).map(({ move }) => move);
  }

  getClass(value: unknown): string {
    return Object.prototype.toString.call(value).slice('[object '.length, -1);
  }

  /** Copies records and lists all the way down and shares everything else. */
  deepCopy(value: unknown): unknown {
    if (Array.isArray(value)) return value.map((item) => this.deepCopy(item));
    if (!value || this.getClass(value) !== 'Object') return value;
    return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, this.deepCopy(item)]));
  }
}
