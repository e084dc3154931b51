/*
 * Asks which piece a pawn becomes. The board sets `promotion` when a pawn is sent to the last
 * rank, and this opens the dialog; a tap goes to `board.promoteTo`, which clears it and so closes
 * the dialog.
 */
import { PieceType, piece_of_color_and_type } from '#rules/chess/piece.ts';
import { Tap } from '#ui/kit/button.tsx';
import { Dialog } from '#ui/kit/dialog.tsx';
import css from './board.module.css';
import type { UIChessBoard } from './chess-board.ts';
import { PiecePicture, pieceName } from './piece-face.tsx';

/**
 * The keys name the buttons, and their order is the order shown.
 */
const CHOICES = {
  btn_queen: PieceType.QUEEN,
  btn_rook: PieceType.ROOK,
  btn_bishop: PieceType.BISHOP,
  btn_knight: PieceType.KNIGHT,
};

/** Lies over the whole screen while a pawn of the board waits for its new piece. */
export function PromotionPanel({ board, skinStyle }: { board: UIChessBoard; skinStyle?: string }) {
  const { promotion } = board;
  // While the board is closed to touches `promoteTo` would drop the choice, so none is offered.
  if (!promotion || !board.canTouch) return null;
  return (
    <Dialog title="兵升变为">
      <div class={css.choices} data-name="view_promote">
        {Object.entries(CHOICES).map(([name, type]) => {
          const piece = piece_of_color_and_type(promotion.color, type);
          return (
            <Tap key={name} name={name} class={css.choice} onTap={() => board.promoteTo(piece)}>
              <PiecePicture piece={piece} size={120} style={skinStyle} />
              {pieceName(piece)}
            </Tap>
          );
        })}
      </div>
    </Dialog>
  );
}
