/*
 * Draws chess pieces as SVG. `PieceFace` gives the bare figure for use inside another drawing such
 * as the board, and `PiecePicture` puts the same figure on a coloured tile as a picture of its
 * own. Both go from the piece code to its type for the figure and to its colour for the paint.
 */
import { CSkinMgr, type PieceSkin } from '#core/skins.ts';
import { GameKind } from '#protocol/kinds.ts';
import { color_of_piece, ICColor, type Piece, PieceType, type_of_piece } from '#rules/chess/piece.ts';
import { CHESS_FIGURES, type ChessFigure, Chessman } from '#ui/art/chessmen.tsx';

/**
 * Partial, as a code without a piece has no figure; it then draws nothing and its name is ''.
 */
const FIGURES: Partial<Record<PieceType, ChessFigure>> = {
  [PieceType.PAWN]: CHESS_FIGURES.pawn,
  [PieceType.KNIGHT]: CHESS_FIGURES.knight,
  [PieceType.BISHOP]: CHESS_FIGURES.bishop,
  [PieceType.ROOK]: CHESS_FIGURES.rook,
  [PieceType.QUEEN]: CHESS_FIGURES.queen,
  [PieceType.KING]: CHESS_FIGURES.king,
};

const isWhite = (piece: Piece) => color_of_piece(piece) === ICColor.WHITE;

export const pieceName = (piece: Piece) => FIGURES[type_of_piece(piece)]?.name ?? '';

export function PieceFace({ piece, skin }: { piece: Piece; skin: PieceSkin }) {
  const figure = FIGURES[type_of_piece(piece)];
  return figure ? <Chessman figure={figure} white={isWhite(piece)} skin={skin} /> : null;
}

/** A piece off the board. Without a style it is in the player's own. */
export function PiecePicture({ piece, size, style }: { piece: Piece; size: number; style?: string }) {
  const label = (isWhite(piece) ? '白' : '黑') + pieceName(piece);
  // The tile takes the opposite shade, dark under a white piece, so that the figure stands out.
  const board = CSkinMgr.getBoardStyleSkin(GameKind.chess, style);
  return (
    <svg viewBox="-45 -45 90 90" width={size} height={size} role="img" aria-label={label}>
      <rect x="-45" y="-45" width="90" height="90" rx="14" fill={isWhite(piece) ? board.dark : board.light} />
      <PieceFace piece={piece} skin={CSkinMgr.getPieceStyleSkin(GameKind.chess, style)} />
    </svg>
  );
}
