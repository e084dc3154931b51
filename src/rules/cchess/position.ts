import {
  AWAY_HALF,
  BOARD_SQUARES,
  COORD_XY,
  DST,
  FILE_LEFT,
  FILE_RIGHT,
  HOME_HALF,
  IN_BOARD,
  IN_FORT,
  IN_FORT_ADVISOR,
  IN_FORT_BISHOP,
  IN_PAWN_SELF,
  MIRROR_SQUARE,
  PIECE_ADVISOR,
  PIECE_BISHOP,
  PIECE_CANNON,
  PIECE_KING,
  PIECE_KNIGHT,
  PIECE_PAWN,
  PIECE_ROOK,
  RANK_BOTTOM,
  RANK_TOP,
  SIDE_TAG,
  SQUARE_FLIP,
  SRC,
} from './geometry.ts';
import { kingAttacked, MoveList, obeysPieceRule } from './moves.ts';
import { CHAR_TO_PIECE, FEN_PIECE } from './notation.ts';
import {
  ADVANCED_VALUE,
  BAN_VALUE,
  DRAW_VALUE,
  MATE_VALUE,
  NULL_OKAY_MARGIN,
  NULL_SAFE_MARGIN,
  PIECE_VALUE,
} from './values.ts';
import { PIECE_KEYS, PIECE_LOCKS, SIDE_KEY, SIDE_LOCK } from './zobrist.ts';

export const ADD_PIECE = false;
export const DEL_PIECE = true;

/** Bits of a repetition status. */
const REPEATED = 1;
export const OWN_PERPETUAL = 2;
export const OPPONENT_PERPETUAL = 4;

const PIECE_LIMIT = [1, 2, 2, 2, 2, 2, 5];

/** A Chinese chess position with the moves made on it. */
export class F_CCPos {
  /** 0 when red is to move, 1 when black is. */
  sdPlayer = 0;
  readonly squares = new Uint8Array(256);
  zobristKey = 0;
  zobristLock = 0;
  vlWhite = 0;
  vlBlack = 0;
  /** Per move, after one sentinel: the move, what it captured, the key before it, whether it gave check. */
  mvList = [0];
  pcList = [0];
  keyList = [0];
  chkList = [false];
  /** Moves made since the history was reset or a search began. */
  distance = 0;
  pieceNums: number[] = [];
  /** Where each king was last put; saves a scan in every check test. */
  private readonly kings = new Uint8Array(2);
  private readonly scratch = new MoveList(this.squares);

  constructor(fen = '') {
    this.fromFen(fen);
  }

  clearBoard(): void {
    this.squares.fill(0);
    this.sdPlayer = 0;
    this.zobristKey = 0;
    this.zobristLock = 0;
    this.vlWhite = 0;
    this.vlBlack = 0;
    this.pieceNums = [];
  }

  /** Forgets the history, and with it every earlier repetition. */
  setIrrev(): void {
    this.mvList = [0];
    this.pcList = [0];
    this.keyList = [0];
    this.chkList = [this.checked()];
    this.distance = 0;
  }

  /** Never fails: what cannot be read is skipped. */
  fromFen(fen: string): void {
    this.clearBoard();
    const [board = '', side = ''] = fen.split(' ', 2);
    board.split('/', 10).forEach((row, y) => {
      let file = FILE_LEFT;
      for (const char of row) {
        if (file > FILE_RIGHT) break;
        if (/[1-9]/.test(char)) file = Math.min(file + Number(char), FILE_RIGHT);
        if (!/[A-Za-z]/.test(char)) continue;
        const type = CHAR_TO_PIECE(char.toUpperCase());
        if (type >= 0) this.addPiece(COORD_XY(file, RANK_TOP + y), SIDE_TAG(char < 'a' ? 0 : 1) + type);
        file++;
      }
    });
    if (side.startsWith('b')) this.changeSide();
    this.setIrrev();
  }

  toFen(): string {
    const rows: string[] = [];
    for (let rank = RANK_TOP; rank <= RANK_BOTTOM; rank++) {
      const codes = this.squares.subarray(COORD_XY(FILE_LEFT, rank), COORD_XY(FILE_RIGHT + 1, rank));
      const letters = Array.from(codes, (code) => FEN_PIECE.charAt(code)).join('');
      rows.push(letters.replace(/ +/g, (run) => String(run.length)));
    }
    return `${rows.join('/')} ${this.sdPlayer === 0 ? 'w' : 'b'}`;
  }

  /** With DEL_PIECE, `code` must be the piece that stands on the square. */
  addPiece(sq: number, code: number, remove: boolean = ADD_PIECE): void {
    const type = code & 7;
    const side = code >> 4;
    const value = PIECE_VALUE[type]?.[side === 0 ? sq : SQUARE_FLIP(sq)] ?? 0;
    const change = remove ? 0 - value : value;
    this.squares[sq] = remove ? 0 : code;
    if (side === 0) this.vlWhite += change;
    else this.vlBlack += change;
    if (type === PIECE_KING && !remove) this.kings[side] = sq;
    const index = ((type + 7 * side) << 8) + sq;
    this.zobristKey ^= PIECE_KEYS[index] ?? 0;
    this.zobristLock ^= PIECE_LOCKS[index] ?? 0;
  }

  movePiece(mv: number): void {
    const captured = this.squares[DST(mv)] ?? 0;
    this.pcList.push(captured);
    if (captured) this.addPiece(DST(mv), captured, DEL_PIECE);
    this.shift(SRC(mv), DST(mv));
    this.mvList.push(mv);
  }

  undoMovePiece(): void {
    const mv = this.mvList.pop() ?? 0;
    this.shift(DST(mv), SRC(mv));
    const captured = this.pcList.pop();
    if (captured) this.addPiece(DST(mv), captured);
  }

  private shift(from: number, to: number): void {
    const piece = this.squares[from] ?? 0;
    this.addPiece(from, piece, DEL_PIECE);
    this.addPiece(to, piece);
  }

  changeSide(): void {
    this.sdPlayer = 1 - this.sdPlayer;
    this.zobristKey ^= SIDE_KEY;
    this.zobristLock ^= SIDE_LOCK;
  }

  /** Refuses only a move that leaves the mover in check; a move from outside goes through `tryMove`. */
  makeMove(mv: number): boolean {
    const key = this.zobristKey;
    this.movePiece(mv);
    if (this.checked()) {
      this.undoMovePiece();
      return false;
    }
    this.keyList.push(key);
    this.changeSide();
    this.chkList.push(this.checked());
    this.distance++;
    return true;
  }

  /** Makes the move if it is legal in every respect. */
  tryMove(mv: number): boolean {
    return this.legalMove(mv) && this.makeMove(mv);
  }

  undoMakeMove(): void {
    this.undoTurn();
    this.undoMovePiece();
  }

  nullMove(): void {
    this.mvList.push(0);
    this.pcList.push(0);
    this.keyList.push(this.zobristKey);
    this.changeSide();
    this.chkList.push(false);
    this.distance++;
  }

  undoNullMove(): void {
    this.undoTurn();
    this.pcList.pop();
    this.mvList.pop();
  }

  private undoTurn(): void {
    this.distance--;
    this.chkList.pop();
    this.changeSide();
    this.keyList.pop();
  }

  /** Whether the king of the side to move is attacked, facing kings included. */
  checked(): boolean {
    const code = SIDE_TAG(this.sdPlayer) + PIECE_KING;
    const last = this.kings[this.sdPlayer] ?? 0;
    const king = this.squares[last] === code ? last : this.squares.indexOf(code);
    return king >= 0 && kingAttacked(this.squares, king, this.sdPlayer);
  }

  inCheck(): boolean {
    return this.chkList[this.chkList.length - 1] === true;
  }

  captured(): boolean {
    return this.pcList[this.pcList.length - 1] !== 0;
  }

  /** Moves into check are listed too. Given `captureValues`, lists only captures and appends their worth to it. */
  generateMoves(captureValues?: number[], onlySquare?: number): number[] {
    const list = this.scratch;
    list.generate(this.sdPlayer, captureValues !== undefined, onlySquare === undefined ? BOARD_SQUARES : [onlySquare]);
    captureValues?.push(...list.vls.subarray(0, list.length));
    return Array.from(list.mvs.subarray(0, list.length));
  }

  /** Whether `makeMove` would accept a generated move. */
  keepsKingSafe(mv: number): boolean {
    const { squares } = this;
    const piece = squares[SRC(mv)] ?? 0;
    const captured = squares[DST(mv)] ?? 0;
    // The sums and hashes play no part in a check, so they are left alone.
    squares[SRC(mv)] = 0;
    squares[DST(mv)] = piece;
    const safe = !this.checked();
    squares[SRC(mv)] = piece;
    squares[DST(mv)] = captured;
    return safe;
  }

  /** The moves that can really be made. */
  playableMoves(): number[] {
    return this.generateMoves().filter((mv) => this.keepsKingSafe(mv));
  }

  /** Whether the move obeys its piece's rule, without regard to the mover's king. */
  legalMove(mv: number): boolean {
    return obeysPieceRule(this.squares, this.sdPlayer, mv);
  }

  /** Having no move loses, in check or not. */
  isMate(): boolean {
    return this.playableMoves().length === 0;
  }

  mateValue(): number {
    return this.distance - MATE_VALUE;
  }

  banValue(): number {
    return this.distance - BAN_VALUE;
  }

  drawValue(): number {
    return (this.distance & 1) === 0 ? -DRAW_VALUE : DRAW_VALUE;
  }

  evaluate(): number {
    const value = (this.sdPlayer === 0 ? this.vlWhite - this.vlBlack : this.vlBlack - this.vlWhite) + ADVANCED_VALUE;
    // The search knows a draw by its exact score.
    return value === this.drawValue() ? value - 1 : value;
  }

  nullOkay(): boolean {
    return this.ownValue() > NULL_OKAY_MARGIN;
  }

  nullSafe(): boolean {
    return this.ownValue() > NULL_SAFE_MARGIN;
  }

  private ownValue(): number {
    return this.sdPlayer === 0 ? this.vlWhite : this.vlBlack;
  }

  /** Non-zero when this position has occurred `count` times before, since the last capture. */
  repStatus(count: number): number {
    let left = count;
    let status = REPEATED | OWN_PERPETUAL | OPPONENT_PERPETUAL;
    let own = false;
    for (let i = this.mvList.length - 1; this.mvList[i] !== 0 && this.pcList[i] === 0; i--) {
      if (!this.chkList[i]) status &= own ? ~OWN_PERPETUAL : ~OPPONENT_PERPETUAL;
      if (own && this.keyList[i] === this.zobristKey && --left === 0) return status;
      own = !own;
    }
    return 0;
  }

  /** The side that alone checked all along loses; any other repetition is a draw. */
  repValue(status: number): number {
    const value = (status & OWN_PERPETUAL ? this.banValue() : 0) - (status & OPPONENT_PERPETUAL ? this.banValue() : 0);
    return value === 0 ? this.drawValue() : value;
  }

  mirror(): F_CCPos {
    const image = new F_CCPos();
    this.squares.forEach((code, sq) => {
      if (code) image.addPiece(MIRROR_SQUARE(sq), code);
    });
    if (this.sdPlayer === 1) image.changeSide();
    return image;
  }

  historyIndex(mv: number): number {
    return (((this.squares[SRC(mv)] ?? 0) - 8) << 8) + DST(mv);
  }

  /** Counts the pieces for the two queries below; moves do not keep the counts up to date. */
  checkPieceNum(): void {
    this.pieceNums = new Array<number>(23).fill(0);
    for (const code of this.squares) if (code) this.pieceNums[code] = this.getPieceNum(code) + 1;
  }

  getPieceNum(code: number): number {
    return this.pieceNums[code] ?? 0;
  }

  /** Whether one more such piece may be put on the board. */
  comparePieceNum(code: number, type: number): boolean {
    return this.getPieceNum(code) < (PIECE_LIMIT[type] ?? 0);
  }

  checkPosCanAddPiece(sq: number, side: number, type: number): boolean {
    switch (type) {
      case PIECE_KING:
        return HOME_HALF(sq, side) && IN_FORT(sq);
      case PIECE_ADVISOR:
        return HOME_HALF(sq, side) && IN_FORT_ADVISOR[sq] === 1;
      case PIECE_BISHOP:
        return HOME_HALF(sq, side) && IN_FORT_BISHOP[sq] === 1;
      case PIECE_KNIGHT:
      case PIECE_ROOK:
      case PIECE_CANNON:
        return IN_BOARD(sq);
      case PIECE_PAWN:
        return IN_BOARD(sq) && (AWAY_HALF(sq, side) || IN_PAWN_SELF[sq] !== 0);
      default:
        return false;
    }
  }

  checkHasPeice(sq: number): boolean {
    return Boolean(this.squares[sq]);
  }
}
