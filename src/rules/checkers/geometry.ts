import { CK_COLOR } from './model.ts';

/**
 * Squares are numbered from 1, row by row from black's side. They lie in an array of cells with
 * border cells between the rows, so that a diagonal step is a fixed offset and never needs a bounds test.
 */
export class Geometry {
  /** Squares to a row. */
  readonly width: number;
  readonly squareCount: number;
  /** By square number less one. */
  readonly cells: Uint8Array;
  /** By cell: the square number less one, or -1 on the border. */
  readonly indexOfCell: Int8Array;
  /** By row and column: the square number, or 0 on a light square. */
  readonly grid: readonly (readonly number[])[];
  private readonly offsets: readonly [white: Int8Array, black: Int8Array];

  constructor(
    readonly size: number,
    readonly cellCount: number,
  ) {
    const width = size / 2;
    const short = width + 1;
    const long = width + 2;
    this.width = width;
    this.squareCount = size * width;
    this.cells = Uint8Array.from({ length: this.squareCount }, (_, i) => {
      const row = Math.floor(i / width);
      return 2 * long + (short + long) * (row >> 1) + short * (row & 1) + (i % width);
    });
    this.indexOfCell = Int8Array.from({ length: cellCount }, (_, cell) => this.cells.indexOf(cell));
    this.grid = Array.from({ length: size }, (_, row) =>
      Array.from({ length: size }, (_, column) => ((row + column) % 2 === 1 ? row * width + (column >> 1) + 1 : 0)),
    );
    this.offsets = [Int8Array.of(-long, -short, long, short), Int8Array.of(long, short, -long, -short)];
  }

  /** The cell offset of each `CK_DRIECTION`. */
  steps(color: CK_COLOR): Int8Array {
    return this.offsets[color === CK_COLOR.WHITE ? 0 : 1];
  }

  localSquareToBoard(square: number): number | undefined {
    return this.cells[square - 1];
  }

  boardToLocalSquare(cell: number): number | undefined {
    const index = this.indexOfCell[cell] ?? -1;
    return index < 0 ? undefined : index + 1;
  }

  /** Row 0 is black's back row. */
  placeOf(square: number): { row: number; column: number } {
    const row = Math.floor((square - 1) / this.width);
    return { row, column: 2 * ((square - 1) % this.width) + 1 - (row % 2) };
  }

  crowns(color: CK_COLOR, cell: number): boolean {
    const index = this.indexOfCell[cell] ?? -1;
    return color === CK_COLOR.WHITE ? index < this.width : index >= this.squareCount - this.width;
  }
}

export const BOARD100 = new Geometry(10, 93);
export const BOARD64 = new Geometry(8, 67);

/** @public */
export const defaultPos = BOARD100.grid;
/** @public */
export const defaultPos64 = BOARD64.grid;

/** The wire names of the small board's squares: 1 is "b8". */
export const LOCAL_TO_SERVER_POS64: ReadonlyMap<number, string> = new Map(
  Array.from({ length: BOARD64.squareCount }, (_, i) => {
    const { row, column } = BOARD64.placeOf(i + 1);
    return [i + 1, `${'abcdefgh'.charAt(column)}${8 - row}`];
  }),
);

/** @public */
export const SERVER_TO_LOCAL_POS64: ReadonlyMap<string, number> = new Map(
  [...LOCAL_TO_SERVER_POS64].map(([square, name]) => [name, square]),
);
