import type { ICColor, Piece, PieceType } from '#rules/chess/piece.ts';
import type { Bitboard } from './sets.ts';
import type { Square } from './square.ts';

/** All that the offset generator and the game tree read. */
export interface SquarePosition {
  side_to_move(): ICColor;
  /** Piece.EMPTY for an empty square. */
  piece_on(square: Square): Piece;
  /** SQ_NONE when there is none. */
  ep_square(): Square;
  can_castle_kingside(color: ICColor): boolean;
  can_castle_queenside(color: ICColor): boolean;
}

export type Officer = 'knight' | 'bishop' | 'rook' | 'queen';

type PieceSets = Record<
  'pieces_of_color' | 'pawns' | `${Officer}s` | 'kings' | 'bishops_and_queens' | 'rooks_and_queens',
  (color: ICColor) => Bitboard
>;
type PieceCounts = Record<`${Officer}_count`, (color: ICColor) => number>;
type PieceLists = Record<`${Officer}_list`, (color: ICColor, index: number) => Square>;
/** Under the present occupancy. */
type AttackSets = Record<`${Officer | 'king' | 'white_pawn' | 'black_pawn'}_attacks`, (square: Square) => Bitboard>;

/** What the staged generator and the move-text readers need of a position. */
export interface MovegenPosition extends SquarePosition, PieceSets, PieceCounts, PieceLists, AttackSets {
  color_of_piece_on(square: Square): ICColor;
  type_of_piece_on(square: Square): PieceType;
  /** Writes the legal moves of one piece into the list and gives their number. */
  moves_from(square: Square, list: number[]): number;
  can_castle(color: ICColor): boolean;
  initial_kr_square(color: ICColor): Square;
  initial_qr_square(color: ICColor): Square;
  is_check(): boolean;
  checkers(): Bitboard;
  sliders(): Bitboard;
  king_square(color: ICColor): Square;
  occupied_squares(): Bitboard;
  empty_squares(): Bitboard;
  pawn_attacks(color: ICColor, square: Square): Bitboard;
  pinned_pieces(color: ICColor): Bitboard;
  move_is_legal_b(move: number, pinned: Bitboard): boolean;
  square_is_occupied(square: Square): boolean;
  square_is_attacked(square: Square, by: ICColor): boolean;
}
