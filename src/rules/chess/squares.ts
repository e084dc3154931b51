// A square has three numberings:
// - the cell of the rules, 16 × row + file, with a8 = 0; a cell with a bit of 0x88 set is off the board;
// - the native number of the shell's engine, replay nodes and bitboards, with a1 = 0 and h8 = 63;
// - the point of a board view, whose x is the row from the top and whose y is the file.

export interface ChessPoint {
  readonly x: number;
  readonly y: number;
}

export const COLUMNS: readonly string[] = [...'abcdefgh'];

export const CY = (cell: number) => cell >> 4;
export const CX = (cell: number) => cell & 15;
export const onBoard = (cell: number) => (cell & 0x88) === 0;
export const coord2str = (cell: number) => `${COLUMNS[CX(cell)]}${8 - CY(cell)}`;
/** Unlike a board point, this has the file in x. @public */
export const mv2xy = (cell: number) => ({ x: CX(cell), y: CY(cell) });

export const transSquareToChessPoint = (native: number): ChessPoint => ({ x: 7 - (native >> 3), y: native & 7 });
export const transPointToSquare = (x: number, y: number) => 8 * (7 - x) + y;
export const transSquareToChessPointByTs = (cell: number): ChessPoint => ({ x: CY(cell), y: CX(cell) });
export const transPointToSquareByTs = (x: number, y: number) => 16 * x + y;
export const squareToString = (native: number) => `${COLUMNS[native & 7]}${(native >> 3) + 1}`;

/** The 64 cells, from a8 to h1. */
export const CELLS: readonly number[] = Array.from({ length: 128 }, (_, cell) => cell).filter(onBoard);

/** Without a prototype, so that no name from outside finds anything but a square. */
function byName(value: (cell: number) => number): Readonly<Record<string, number>> {
  return Object.setPrototypeOf(Object.fromEntries(CELLS.map((cell) => [coord2str(cell), value(cell)])), null);
}

export const SQUARES = byName((cell) => cell);
export const NATIVE_SQUARES = byName((cell) => transPointToSquare(CY(cell), CX(cell)));
