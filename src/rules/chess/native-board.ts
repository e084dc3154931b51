import { calculateNode } from './native-move.ts';
import { color_of_piece, ICColor, Piece, piece_type_to_char, type_of_piece } from './piece.ts';

// The shell's engine reports a position as 64 piece codes, from a1 to h8.

const CASTLINGS = [
  { letter: 'K', king: 4, rook: 7 },
  { letter: 'Q', king: 4, rook: 0 },
  { letter: 'k', king: 60, rook: 63 },
  { letter: 'q', king: 60, rook: 56 },
];

const letterOf = (piece: Piece = Piece.EMPTY) =>
  piece === Piece.EMPTY ? ' ' : piece_type_to_char(type_of_piece(piece), color_of_piece(piece) === ICColor.WHITE);

/** The codes do not tell who may still castle, so whoever stands right may try: the engine has the last word. */
export function fenOfBoard(board: readonly Piece[], halfRound: number): string {
  const letters = board.map((piece) => letterOf(piece));
  const ranks = [7, 6, 5, 4, 3, 2, 1, 0].map((rank) => letters.slice(8 * rank, 8 * rank + 8).join(''));
  const placement = ranks.join('/').replace(/ +/g, (run) => String(run.length));
  const rights = CASTLINGS.filter(({ king, rook }) => `${letters[king]}${letters[rook]}` === (king < 8 ? 'KR' : 'kr'));
  const castling = rights.map(({ letter }) => letter).join('') || '-';
  return `${placement} ${halfRound % 2 ? 'b' : 'w'} ${castling} - 0 ${Math.floor(halfRound / 2) + 1}`;
}

/** The position before the move that an undo text describes. */
export function boardBefore(board: readonly Piece[], undoText: string): readonly Piece[] {
  const { move, ui } = calculateNode(undoText);
  if (!move) return board;
  const before = [...board];
  const moveBack = (from: number, to: number) => {
    before[from] = board[to] ?? Piece.EMPTY;
    before[to] = Piece.EMPTY;
  };
  moveBack(move.from, move.to);
  if (move.promoteTo) before[move.from] = color_of_piece(move.promoteTo) === ICColor.WHITE ? Piece.WP : Piece.BP;
  if (ui?.castleMask) moveBack(ui.castleMask.first, ui.castleMask.second);
  if (ui?.capturedPiece) before[move.to] = ui.capturedPiece;
  // A pawn taken in passing is named by its square alone.
  else if (ui?.epSquare) before[ui.epSquare] = before[move.from] === Piece.WP ? Piece.BP : Piece.WP;
  return before;
}
