import {
  BITS,
  DEFAULT_POSITION,
  EMPTY,
  FCColor,
  type PieceRecord,
  type PrettyMove,
  type RawMove,
} from './constants.ts';
import { type FenVerdict, readFen, validateFen, writeFen } from './fen.ts';
import { legalMoves, MoveList } from './moves.ts';
import { colorOf, fromRaw, sideOf, toRaw } from './packed.ts';
import {
  color_of_piece,
  ICColor,
  Piece,
  piece_of_color_and_type,
  piece_type_from_char,
  piece_type_to_char,
  type_of_piece,
} from './piece.ts';
import { Position, rightOf } from './position.ts';
import { readSan, writeSan } from './san.ts';
import { CELLS, CX, CY, coord2str, SQUARES } from './squares.ts';
import { drawBoard, type PgnLayout, writePgn } from './text.ts';

export interface MoveOptions {
  /** Only the moves of the piece on this square. */
  readonly square?: string;
  /** False also lists moves into check. */
  readonly legal?: boolean;
}

export interface MoveBySquares {
  readonly from: string;
  readonly to: string;
  readonly promotion?: string;
}

function recordOf(piece: Piece): PieceRecord | null {
  if (piece === Piece.NO_PIECE) return null;
  return { type: piece_type_to_char(type_of_piece(piece)), color: colorOf(color_of_piece(piece)) };
}

const bySide = <T>(value: (side: ICColor) => T): Record<FCColor, T> => ({
  [FCColor.WHITE]: value(ICColor.WHITE),
  [FCColor.BLACK]: value(ICColor.BLACK),
});

/** A game of chess: its position, its moves and every rules question about them. */
export class FCGame {
  /** Replaced by every load. */
  position = new Position();
  /** PGN tags, in the order in which they were set. */
  header: Record<string, string> = {};

  /** A FEN that is refused leaves the empty board. */
  constructor(fen = DEFAULT_POSITION) {
    this.loadFen(fen);
  }

  get turn(): FCColor {
    return colorOf(this.position.side);
  }

  /** The piece on each of the 128 cells. */
  get board(): (PieceRecord | null)[] {
    return Array.from(this.position.cells, recordOf);
  }

  /** The cell of each side's king. */
  get kings(): Record<FCColor, number> {
    return bySide((side) => this.position.kingOf(side));
  }

  /** The flags of the castlings that each side may still make. */
  get castling(): Record<FCColor, number> {
    const { rights } = this.position;
    const held = (side: ICColor, wing: number) => (rights & rightOf(side, wing) ? wing : 0);
    return bySide((side) => held(side, BITS.KSIDE_CASTLE) | held(side, BITS.QSIDE_CASTLE));
  }

  get ep_square(): number {
    return this.position.epSquare;
  }

  get half_moves(): number {
    return this.position.halfMoves;
  }

  get move_number(): number {
    return this.position.moveNumber;
  }

  /** False, with nothing changed, when the text is refused. */
  loadFen(fen: string): boolean {
    const position = readFen(fen);
    if (position) this.startFrom(position);
    return position !== undefined;
  }

  load(fen: string): boolean {
    return this.loadFen(fen);
  }

  reset(): void {
    this.loadFen(DEFAULT_POSITION);
  }

  clear(): void {
    this.startFrom(new Position());
  }

  validate_fen(fen: string): FenVerdict {
    return validateFen(fen);
  }

  generate_fen(): string {
    return writeFen(this.position);
  }

  fen(): string {
    return this.generate_fen();
  }

  get(square: string): PieceRecord | null {
    return recordOf(this.position.at(SQUARES[square] ?? EMPTY));
  }

  put(piece: PieceRecord, square: string): boolean {
    const cell = SQUARES[square];
    const type = piece_type_from_char(piece.type);
    if (cell === undefined || !type) return false;
    this.position.set(cell, piece_of_color_and_type(sideOf(piece.color), type));
    this.refreshHeader();
    return true;
  }

  remove(square: string): PieceRecord | null {
    const cell = SQUARES[square];
    if (cell === undefined) return null;
    const piece = this.get(square);
    this.position.set(cell, Piece.NO_PIECE);
    this.refreshHeader();
    return piece;
  }

  /** Whether both kings are on the board. */
  checkKing(): boolean {
    return this.position.cells.includes(Piece.WK) && this.position.cells.includes(Piece.BK);
  }

  /** Takes name, value, name, value and so on. */
  set_header(pairs: readonly string[]): Readonly<Record<string, string>> {
    for (let i = 0; i < pairs.length; i += 2) {
      const [name, value] = pairs.slice(i);
      if (name !== undefined && value !== undefined) this.header[name] = value;
    }
    return this.header;
  }

  generate_moves({ square, legal = true }: MoveOptions = {}): RawMove[] {
    const sources = square === undefined ? CELLS : CELLS.filter((cell) => cell === SQUARES[square]);
    return new MoveList(this.position)
      .generate(legal, sources)
      .toArray()
      .map((move) => toRaw(move, this.position.side));
  }

  ugly_moves(options?: MoveOptions): RawMove[] {
    return this.generate_moves(options);
  }

  moves(options: MoveOptions & { readonly verbose: true }): PrettyMove[];
  moves(options?: MoveOptions): string[];
  moves(options: MoveOptions & { readonly verbose?: boolean } = {}): PrettyMove[] | string[] {
    const pretty = this.generate_moves(options).map((move) => this.make_pretty(move));
    return options.verbose ? pretty : pretty.map(({ san }) => san);
  }

  /** Makes the legal move with exactly this SAN (check mark included) or these squares; null if there is none. */
  move(wanted: string | MoveBySquares): PrettyMove | null {
    const move = this.generate_moves().find((each) =>
      typeof wanted === 'string'
        ? wanted === this.move_to_san(each)
        : each.from === SQUARES[wanted.from] &&
          each.to === SQUARES[wanted.to] &&
          each.promotion === (wanted.promotion ?? ''),
    );
    return move ? this.ugly_move(move) : null;
  }

  /** Tests nothing. */
  make_move(move: RawMove): void {
    this.position.make(fromRaw(move));
  }

  ugly_move(move: RawMove): PrettyMove {
    const pretty = this.make_pretty(move);
    this.make_move(move);
    return pretty;
  }

  undo_move(): RawMove | null {
    const move = this.position.undo();
    return move === undefined ? null : toRaw(move, this.position.side);
  }

  undo(): PrettyMove | null {
    const move = this.undo_move();
    return move && this.make_pretty(move);
  }

  /** For a move that has not been made yet. */
  make_pretty(move: RawMove): PrettyMove {
    return { ...move, from: coord2str(move.from), to: coord2str(move.to), san: this.move_to_san(move) };
  }

  move_to_san(move: RawMove): string {
    return writeSan(this.position, fromRaw(move));
  }

  /** The lenient reader for recorded games; what it gives need not be legal. */
  move_from_san(text: string): RawMove | undefined {
    const move = readSan(this.position, text);
    return move === undefined ? undefined : toRaw(move, this.position.side);
  }

  get_move_obj(text: string): RawMove | undefined {
    return this.move_from_san(text.trim());
  }

  moveHistory(): PrettyMove[] {
    const undone: RawMove[] = [];
    for (let move = this.undo_move(); move; move = this.undo_move()) undone.push(move);
    return undone.reverse().map((move) => this.ugly_move(move));
  }

  pgnMoveHistory(): string[] {
    return this.moveHistory().map(({ san }) => san);
  }

  attacked(by: FCColor, cell: number): boolean {
    return this.position.attacked(sideOf(by), cell);
  }

  king_attacked(color: FCColor): boolean {
    return this.position.inCheck(sideOf(color));
  }

  in_check(): boolean {
    return this.position.inCheck();
  }

  in_checkmate(): boolean {
    return this.in_check() && legalMoves(this.position).length === 0;
  }

  in_stalemate(): boolean {
    return !this.in_check() && legalMoves(this.position).length === 0;
  }

  in_draw(): boolean {
    return this.position.drawnByRule() || this.in_stalemate();
  }

  insufficient_material(): boolean {
    return this.position.insufficientMaterial();
  }

  /** True from the third occurrence of any position to the end of the game. */
  in_threefold_repetition(): boolean {
    return this.position.repeated;
  }

  game_over(): boolean {
    return this.in_draw() || this.in_checkmate();
  }

  pgn(layout: PgnLayout = {}): string {
    return writePgn(this.header, this.moveHistory(), layout);
  }

  boardDes(): string {
    return drawBoard(this.position);
  }

  square_color(square: string): 'light' | 'dark' | null {
    const cell = SQUARES[square];
    if (cell === undefined) return null;
    return (CX(cell) + CY(cell)) % 2 === 0 ? 'light' : 'dark';
  }

  private startFrom(position: Position): void {
    this.position = position;
    this.header = {};
    this.refreshHeader();
  }

  /** A game that does not begin at the start position says so in its tags. */
  private refreshHeader(): void {
    if (this.position.history.length > 0) return;
    const fen = this.fen();
    if (fen !== DEFAULT_POSITION) this.set_header(['SetUp', '1', 'FEN', fen]);
    else {
      delete this.header.SetUp;
      delete this.header.FEN;
    }
  }
}
