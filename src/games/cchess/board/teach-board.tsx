import { Annotator } from '#play/marks/annotator.ts';
import { MarkLayer } from '#play/marks/mark-layer.tsx';
import { CCColor } from '#rules/cchess/model.ts';
import { CChessBoard } from './board.tsx';
import { cchessPieceToFenStr } from './placement.ts';
import { UICNChessBoard } from './position-board.ts';

const FULL_SET = { p: 5, c: 2, r: 2, n: 2, b: 2, a: 2, k: 1 };

/** A side ("r" or "b") followed by a kind's letter. */
export const pieceKeys = (side: 'r' | 'b') => Object.keys(FULL_SET).map((kind) => side + kind);

export const letterOfKey = (key: string) => (key.startsWith('r') ? key.charAt(1).toUpperCase() : key.charAt(1));

/** The board of the editor and the daily puzzle, which can also be annotated. */
export class UITeachCnChessBoard extends UICNChessBoard {
  /** Marks stay where they are on the screen when the board turns. */
  readonly marks: Annotator = new Annotator(this, {
    fromShown: (shown) => shown,
    toShown: (point) => point,
    range: Number.POSITIVE_INFINITY,
    needsCanTouch: false,
  });

  constructor() {
    super('cnchess_teach');
    this.showCoordTag();
  }

  get mineColor(): CCColor {
    return this.ownColor;
  }

  /** The board turns only with `flipRefresh`. */
  set mineColor(color: CCColor) {
    this.ownColor = color;
  }

  override startFen(fen: string): void {
    super.startFen(fen);
    this.isBlackFirst = fen.split(' ')[1] === 'b';
    this.curColor = this.isBlackFirst ? CCColor.BLACK : CCColor.RED;
  }

  flipRefresh(): void {
    if (this.mineColor === CCColor.EMPTY) this.unSelectPiece();
    this.turn(this.mineColor === CCColor.BLACK);
  }

  unflipRefresh(): void {
    this.turn(false);
  }

  /** By piece key; negative where the position holds more than a full set. */
  getCountCanUsePieces(): Map<string, number> {
    const letters = this.pieces.map(({ kind }) => cchessPieceToFenStr(kind));
    const placed = (key: string) => letters.filter((letter) => letter === letterOfKey(key)).length;
    return new Map(
      ['r', 'b'].flatMap((side) =>
        Object.entries(FULL_SET).map(([kind, count]) => [side + kind, count - placed(side + kind)] as const),
      ),
    );
  }

  clearBoard(): void {
    this.resetBoard();
    this.marks.clearMarks();
    this.clearAni();
  }

  private turn(flip: boolean): void {
    if (flip !== this.flip) this.unSelectPiece();
    this.setFlip(flip);
  }
}

export function TeachBoard({ board, showsCheck }: { board: UITeachCnChessBoard; showsCheck?: boolean }) {
  return (
    <CChessBoard board={board} touches={board.marks} skinStyle="style0" showsCheck={showsCheck}>
      <MarkLayer annotator={board.marks} grid={board.grid} />
    </CChessBoard>
  );
}
