import { BITS, type PrettyMove, swap_color } from './constants.ts';
import type { ChessSquarePair } from './model.ts';
import { Piece, PieceType } from './piece.ts';
import { NATIVE_SQUARES } from './squares.ts';

/** Piece codes by colour letter and piece letter; "e" is an empty square. */
export const NATIVE_PIECE_TYPE: Readonly<Record<'w' | 'b', Readonly<Record<string, Piece>>>> & { readonly e: Piece } = {
  w: { p: Piece.WP, n: Piece.WN, b: Piece.WB, r: Piece.WR, q: Piece.WQ, k: Piece.WK },
  b: { p: Piece.BP, n: Piece.BN, b: Piece.BB, r: Piece.BR, q: Piece.BQ, k: Piece.BK },
  e: Piece.EMPTY,
};

export const NATIVE_PIECE_NAME: Readonly<Record<number, string>> = {
  [PieceType.PAWN]: 'p',
  [PieceType.KNIGHT]: 'n',
  [PieceType.BISHOP]: 'b',
  [PieceType.ROOK]: 'r',
  [PieceType.QUEEN]: 'q',
  [PieceType.KING]: 'k',
  [Piece.EMPTY]: 'e',
};

/** A move between native squares. */
export class ChessPGNMove {
  constructor(
    readonly from: number,
    readonly to: number,
    readonly promoteTo: Piece | null = null,
  ) {}

  equals(other: ChessPGNMove): boolean {
    return this.from === other.from && this.to === other.to && this.promoteTo === other.promoteTo;
  }
}

/** What a board needs, besides the move, to play it and take it back. */
export class ChessPGNUndoInfo {
  capturedPiece: Piece | null = null;
  /** The square of the pawn taken en passant. */
  epSquare: number | null = null;
  /** The castling rook's move. */
  castleMask: ChessSquarePair | null = null;
}

/** One move of a replay list or of a game tree; a root has none. */
export class ChessPGNNode {
  /** SAN; "--" is a null move. */
  moveStr = '';
  moveStrLocal = '';
  /** The packed move, once a game tree has verified the node. */
  moveNum = -1;
  move: ChessPGNMove | null = null;
  ui: ChessPGNUndoInfo | null = null;
  playerAction = '';
  parent: ChessPGNNode | null = null;
  children: ChessPGNNode[] = [];
  defaultChild = 0;
  nag = 0;
  preComment = '';
  postComment = '';
  /** The move gives check. */
  isGeneral = false;

  /** The number of ancestors. */
  get index(): number {
    return this.parent ? this.parent.index + 1 : 0;
  }

  addChild(node: ChessPGNNode): ChessPGNNode {
    node.parent = this;
    this.children.push(node);
    return node;
  }
}

export function replayNode(move: ChessPGNMove, undo: ChessPGNUndoInfo, isGeneral: boolean): ChessPGNNode {
  return Object.assign(new ChessPGNNode(), { move, ui: undo, isGeneral });
}

function castlingRook(flags: number, kingTo: number): ChessSquarePair | null {
  if (flags & BITS.KSIDE_CASTLE) return { first: kingTo + 1, second: kingTo - 1 };
  return flags & BITS.QSIDE_CASTLE ? { first: kingTo - 2, second: kingTo + 1 } : null;
}

export function chessReplayNode(move: PrettyMove): ChessPGNNode {
  const { flags, color } = move;
  const from = NATIVE_SQUARES[move.from];
  const to = NATIVE_SQUARES[move.to];
  if (from === undefined || to === undefined) return new ChessPGNNode();
  const undo = {
    capturedPiece: flags & BITS.CAPTURE ? (NATIVE_PIECE_TYPE[swap_color(color)][move.captured] ?? null) : null,
    epSquare: flags & BITS.EP_CAPTURE ? (from & 56) | (to & 7) : null,
    castleMask: castlingRook(flags, to),
  };
  const promotion = flags & BITS.PROMOTION ? NATIVE_PIECE_TYPE[color][move.promotion] : null;
  return replayNode(new ChessPGNMove(from, to, promotion), undo, /[+#]$/.test(move.san));
}
