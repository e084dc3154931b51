import { Sounds } from '#core/sound/sounds.ts';
import { MoveFlash } from '#play/board/flash.tsx';
import { Annotator } from '#play/marks/annotator.ts';
import { MarkLayer } from '#play/marks/mark-layer.tsx';
import { ICColor } from '#rules/chess/piece.ts';
import { TimeLineEnum } from '#ui/anim/timeline.ts';
import { ChessBoard } from './board.tsx';
import { UIChessBoard } from './chess-board.ts';
import { letterOf, transposed } from './placement.ts';

const PAWNS = 8;
const OFFICERS = Object.entries({ R: 2, N: 2, B: 2, Q: 1 });

/** The FEN letter of a piece key, which is "W" or "B" followed by the kind's letter. */
export const letterOfKey = (key: string) => (key.startsWith('W') ? key.charAt(1) : key.charAt(1).toLowerCase());

/** The board of the editor and the puzzles, which can also be annotated. */
export class UITeachChessBoard extends UIChessBoard {
  /** A check sounds as in Chinese chess. */
  override readonly flash = new MoveFlash({
    check: { sound: Sounds.tip.cchess_check, timeline: TimeLineEnum.cnchess_general },
  });
  /** Marks lie on chess points, so they turn with the board. */
  readonly marks: Annotator = new Annotator(this, {
    fromShown: (shown) => transposed(this.coord(shown)),
    toShown: (point) => this.coord(transposed(point)),
    range: this.grid.cell / 2,
    needsCanTouch: true,
  });

  override get mineColor(): ICColor {
    return this.ownColor;
  }

  /** The board turns only with `flipRefresh`. */
  override set mineColor(color: ICColor) {
    this.ownColor = color;
  }

  flipRefresh(): void {
    if (this.mineColor === ICColor.COLOR_NONE) this.unSelectPiece();
    this.refreshCoordPoints(this.mineColor === ICColor.BLACK);
  }

  unflipRefresh(): void {
    this.refreshCoordPoints(false);
  }

  refreshCoordPoints(blackAtBottom: boolean): void {
    if (blackAtBottom !== this.flip) this.unSelectPiece();
    this.flip = blackAtBottom;
  }

  /** By piece key. Every officer beyond a full set stands for a promoted pawn. */
  getCountCanUsePieces(): Map<string, number> {
    const placed = (key: string) => this.pieces.filter(({ kind }) => letterOf(kind) === letterOfKey(key)).length;
    const counts = new Map<string, number>();
    for (const side of 'WB') {
      const promoted = OFFICERS.reduce((sum, [kind, full]) => sum + Math.max(0, placed(side + kind) - full), 0);
      const spare = PAWNS - placed(`${side}P`) - promoted;
      counts.set(`${side}P`, spare).set(`${side}K`, 1 - placed(`${side}K`));
      for (const [kind, full] of OFFICERS) counts.set(side + kind, spare + Math.max(0, full - placed(side + kind)));
    }
    return counts;
  }
}

interface TeachBoardProps {
  board: UITeachChessBoard;
  skinStyle?: string;
  showsCheck?: boolean;
}

export function TeachBoard({ board, ...look }: TeachBoardProps) {
  return (
    <ChessBoard {...look} board={board} touches={board.marks}>
      <MarkLayer annotator={board.marks} grid={board.grid} />
    </ChessBoard>
  );
}
