/*
 * Checks, reads and writes FEN text. Reading runs the check first and gives up on any error, so
 * the parsing after it can rely on well-formed fields. Writing goes the other way, from a
 * position's cells, side, rights and counters back to six fields, and shares the order of the
 * castling letters with the reader.
 */
import { EMPTY, SYMBOLS } from './constants.ts';
import { colorOf } from './packed.ts';
import {
  color_of_piece,
  ICColor,
  type Piece,
  piece_of_color_and_type,
  piece_type_from_char,
  piece_type_to_char,
  type_of_piece,
} from './piece.ts';
import { Position } from './position.ts';
import { coord2str, SQUARES } from './squares.ts';

/**
 * A letter's place is its bit in the position's rights, K being bit 0 and q bit 3. Reader and
 * writer both depend on this order.
 */
const RIGHT_LETTERS = [...'KQkq'];

/** By error number. */
const ERRORS = [
  'No errors.',
  'FEN string must contain six space-delimited fields.',
  '6th field (move number) must be a positive integer.',
  '5th field (half move counter) must be a non-negative integer.',
  '4th field (en-passant square) is invalid.',
  '3rd field (castling availability) is invalid.',
  '2nd field (side to move) is invalid.',
  "1st field (piece positions) does not contain 8 '/'-delimited rows.",
  '1st field (piece positions) is invalid [consecutive numbers].',
  '1st field (piece positions) is invalid [invalid piece].',
  '1st field (piece positions) is invalid [row too large].',
];

export interface FenVerdict {
  readonly valid: boolean;
  readonly error_number: number;
  readonly error: string;
}

const is_digit = (char: string) => /\d/.test(char);
/**
 * Number refuses trailing junk such as `1x`, which parseInt alone would read as 1. An empty or
 * missing field passes Number as 0 but becomes NaN in parseInt, and NaN fails every comparison in
 * validateFen.
 */
const counter = (field = '') => (Number.isNaN(Number(field)) ? Number.NaN : Number.parseInt(field, 10));

function rowError(row: string): number {
  let width = 0;
  let previous = '';
  for (const char of row) {
    if (is_digit(char) && is_digit(previous)) return 8;
    if (!is_digit(char) && !SYMBOLS.includes(char)) return 9;
    width += is_digit(char) ? Number(char) : 1;
    previous = char;
  }
  return width === 8 ? 0 : 10;
}

/** Checks the form only, not whether the position makes sense. */
export function validateFen(fen: string): FenVerdict {
  const fields = fen.split(/\s+/);
  const [placement = '', side, rights = '', ep = '', halfMoves, moveNumber] = fields;
  const rows = placement.split('/');
  // The order is the error number: the first false at index 6 means error 7. Later failures go
  // unreported.
  const passed = [
    fields.length === 6,
    counter(moveNumber) > 0,
    counter(halfMoves) >= 0,
    /^(-|[a-h][36])$/.test(ep),
    /^(-|K?Q?k?q?)$/.test(rights),
    side === 'w' || side === 'b',
    rows.length === 8,
  ];
  // With nothing false, indexOf gives -1 and the sum is 0, so only then are the rows examined, and
  // the first bad row decides.
  const error_number = passed.indexOf(false) + 1 || (rows.map(rowError).find(Boolean) ?? 0);
  return { valid: error_number === 0, error_number, error: ERRORS[error_number] ?? '' };
}

export function readFen(fen: string): Position | undefined {
  if (!validateFen(fen).valid) return undefined;
  const [placement = '', side, rights = '', ep = '', halfMoves, moveNumber] = fen.split(/\s+/);
  const pos = new Position();
  let cell = 0;
  for (const char of placement) {
    // A row takes 16 cells, of which 8 are on the board. After rank 8 the index is 8, and the
    // slash moves it to 16, which is a7.
    if (char === '/') cell += 8;
    else if (is_digit(char)) cell += Number(char);
    else
      pos.set(cell++, piece_of_color_and_type(char < 'a' ? ICColor.WHITE : ICColor.BLACK, piece_type_from_char(char)));
  }
  pos.side = side === 'w' ? ICColor.WHITE : ICColor.BLACK;
  for (const [bit, letter] of RIGHT_LETTERS.entries()) if (rights.includes(letter)) pos.rights |= 1 << bit;
  pos.epSquare = SQUARES[ep] ?? EMPTY;
  pos.halfMoves = counter(halfMoves);
  pos.moveNumber = counter(moveNumber);
  return pos;
}

/** Eight rows of eight FEN letters from rank 8 down, with a blank for an empty square. */
export function letterRows(pos: Position): string[] {
  const letter = (piece: Piece) => piece_type_to_char(type_of_piece(piece), color_of_piece(piece) === ICColor.WHITE);
  return Array.from({ length: 8 }, (_, row) => Array.from(pos.cells.subarray(16 * row, 16 * row + 8), letter).join(''));
}

/**
 * Blanks are counted after the rows are joined, so the slashes keep a run from crossing into the
 * next rank. A row with four blanks, P and three blanks becomes 4P3.
 */
export function writeFen(pos: Position): string {
  return [
    letterRows(pos)
      .join('/')
      .replace(/ +/g, (run) => String(run.length)),
    colorOf(pos.side),
    RIGHT_LETTERS.filter((_, bit) => pos.rights & (1 << bit)).join('') || '-',
    pos.epSquare === EMPTY ? '-' : coord2str(pos.epSquare),
    pos.halfMoves,
    pos.moveNumber,
  ].join(' ');
}
