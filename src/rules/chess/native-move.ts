// The shell's engine reports a move as fields separated by ";", with "-1" for none.
import type { ChessSquarePair } from './model.ts';
import { Piece } from './piece.ts';
import { ChessPGNMove, ChessPGNNode, replayNode } from './replay.ts';

const NONE = '-1';

const readNumber = (field = NONE) => (field === NONE ? null : Number.parseInt(field, 10));

function readPiece(field: string | undefined): Piece | null {
  const code = readNumber(field);
  return code === Piece.EMPTY ? null : code;
}

/** The engine writes a record's line feeds as "#" and its double quotes as "&". */
export const decodePgn = (text: string) => text.replaceAll('#', '\n').replaceAll('&', '"');
export const encodePgn = (text: string) => text.replaceAll('\n', '#').replaceAll('"', '&');

/** Reads "12,28". */
export function calculateMove(text = NONE): ChessSquarePair | null {
  const [first, second] = text.split(',').map((field) => Number.parseInt(field, 10));
  return first === undefined || second === undefined ? null : { first, second };
}

export class ChessMove {
  /** In native square order. */
  readonly board: readonly Piece[];
  /** Plies played so far. */
  readonly halfRound: number;
  readonly move: ChessSquarePair | null;
  /** The castling rook's move. */
  readonly carMove: ChessSquarePair | null;
  readonly capturedPiece: Piece | null;
  readonly eatLocation: number | null;
  readonly promotion: Piece | null;
  /** As sent: see `decodePgn`. */
  readonly pgn: string;
  readonly isGeneral: boolean;
  readonly result: string;

  constructor(text: string) {
    const [
      board = '',
      halfRound,
      move,
      carMove,
      captured,
      eatLocation,
      promotion,
      pgn = NONE,
      check = NONE,
      result = '',
    ] = text.split(';');
    this.board = board.split(',').map(Number);
    this.halfRound = readNumber(halfRound) ?? -1;
    this.move = calculateMove(move);
    this.carMove = calculateMove(carMove);
    this.capturedPiece = readPiece(captured);
    this.eatLocation = readNumber(eatLocation);
    this.promotion = readPiece(promotion);
    this.pgn = pgn === NONE ? '' : pgn;
    this.isGeneral = check !== NONE;
    this.result = result;
  }
}

function nodeOf([move, carMove, captured, eatLocation, promotion, check = NONE]: readonly (
  | string
  | undefined
)[]): ChessPGNNode {
  const squares = calculateMove(move);
  if (!squares) return new ChessPGNNode();
  const undo = {
    capturedPiece: readPiece(captured),
    epSquare: readNumber(eatLocation),
    castleMask: calculateMove(carMove),
  };
  return replayNode(new ChessPGNMove(squares.first, squares.second, readPiece(promotion)), undo, check !== NONE);
}

/** The node of a six-field undo text. */
export const calculateNode = (text: string) => nodeOf(text.split(';'));

/** The node of a full move record. */
export function calculateNodeByMoveStr(text: string): ChessPGNNode {
  const fields = text.split(';');
  return nodeOf([...fields.slice(2, 7), fields[8]]);
}
