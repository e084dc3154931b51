import type { ComponentChildren } from 'preact';
import { observable } from '#engine/observable.ts';
import { Tray } from '#halls/books/tray.tsx';
import { ICColor } from '#rules/chess/piece.ts';

/** The codes by which an editor puts pieces on the board; a black piece's is the white one's plus 6. */
export enum ManualPiece {
  EMPTY = 0,
  WKING = 1,
  WQUEEN = 2,
  WROOK = 3,
  WBISHOP = 4,
  WKNIGHT = 5,
  WPAWN = 6,
  BKING = 7,
  BQUEEN = 8,
  BROOK = 9,
  BBISHOP = 10,
  BKNIGHT = 11,
  BPAWN = 12,
}

/** In the order of the codes. */
const KINDS = 'KQRBNP';

const buttonsOf = (side: string) => [...'PRNBQK'].map((letter) => side + letter);

export const CHESS_TRAYS = { top: buttonsOf('B'), bottom: buttonsOf('W') };

/** The code of a button's name, such as "WQ". */
export const manualPieceOf = (name: string): ManualPiece =>
  KINDS.indexOf(name.charAt(1)) + (name.startsWith('B') ? ManualPiece.BKING : ManualPiece.WKING);

/** The rules' letter for a code of either colour. */
export const letterOfManual = (piece: ManualPiece) => KINDS.charAt((piece - 1) % KINDS.length).toLowerCase();

/** A palette of both sides' chess pieces, from which only those that are left can be chosen. */
export class FChessSetManual {
  @observable countMap: ReadonlyMap<string, number> = new Map();
  @observable selected: string | undefined;
  selectCallback: (() => void) | undefined;

  get curPieceType(): ManualPiece {
    return this.selected ? manualPieceOf(this.selected) : ManualPiece.EMPTY;
  }

  get curColorType(): ICColor {
    if (!this.selected) return ICColor.COLOR_NONE;
    return this.selected.startsWith('B') ? ICColor.BLACK : ICColor.WHITE;
  }

  refreshManual(counts: ReadonlyMap<string, number>): void {
    this.countMap = counts;
    if (this.selected && !counts.get(this.selected)) this.hideAllSelect();
  }

  setSelect(name: string): void {
    this.selected = name;
    this.selectCallback?.();
  }

  hideAllSelect(): void {
    this.selected = undefined;
  }
}

/** Draws an `FChessSetManual`. @public */
export function ChessPalette({ manual, draw }: { manual: FChessSetManual; draw: (name: string) => ComponentChildren }) {
  const shared = {
    counts: manual.countMap,
    selected: manual.selected,
    draw,
    onSelect: (name: string) => manual.setSelect(name),
  };
  return (
    <>
      <Tray {...shared} name="box_top" pieces={CHESS_TRAYS.top} locksSpent />
      <Tray {...shared} name="box_btm" pieces={CHESS_TRAYS.bottom} locksSpent />
    </>
  );
}
