import { BOARD64, BOARD100, type Geometry, LOCAL_TO_SERVER_POS64 } from './geometry.ts';
import {
  CheckersResult,
  type CheckersResultText,
  CK_COLOR,
  CK_PIECE,
  CK_PIECE_TYPE,
  type ck_move,
  ck_type_of_piece,
  DEFAULT_POSITION,
  DEFAULT_POSITION64,
  type PieceOnSquare,
} from './model.ts';
import { MoveGenerator } from './moves.ts';
import { MOVEL, PLAIN, Position } from './position.ts';

const { WP, BP, WK, BK } = CK_PIECE;

/** Moves by each side after which kings alone are a draw. */
const KING_MOVES = 25;
const ENDING_MOVES = { twoKings: 5, threeKings: 5, threeAgainstFewer: 16 };
const REPETITIONS = 3;

type Ending = keyof typeof ENDING_MOVES;

interface Ply {
  readonly quietKingMove: boolean;
  readonly ending: Ending | undefined;
  readonly key: string;
}

/** One game of draughts: its position, the moves on offer and the draw rules. To start again, make a new one. */
export class FCKGame {
  readonly generator: MoveGenerator;
  /** Who moved first. */
  readonly gamerColor: CK_COLOR;
  private readonly history: Ply[] = [];

  private constructor(readonly position: Position) {
    this.generator = new MoveGenerator(position);
    this.gamerColor = position.playerColor;
  }

  /** None for a text that is no position. */
  static loadFen(fen: string, is64 = false): FCKGame | undefined {
    const position = Position.fromFen(fen, is64 ? BOARD64 : BOARD100);
    return position && new FCKGame(position);
  }

  /** The usual start unless a position is given. Throws on a text that is no position. */
  static start({ is64 = false, fen = is64 ? DEFAULT_POSITION64 : DEFAULT_POSITION }: GameStart = {}): FCKGame {
    const game = FCKGame.loadFen(fen, is64);
    if (!game) throw new Error(`Not a draughts position: ${fen}`);
    return game;
  }

  get geometry(): Geometry {
    return this.position.geometry;
  }

  get is64(): boolean {
    return this.geometry === BOARD64;
  }

  get playerColor(): CK_COLOR {
    return this.position.playerColor;
  }

  get isExam(): boolean {
    return this.generator.examinee !== CK_COLOR.COLOR_NONE;
  }

  /** In an exam the first mover may decline a capture or break it off. Set it before replaying such moves. */
  setIsExam(isExam: boolean): void {
    this.generator.examinee = isExam ? this.gamerColor : CK_COLOR.COLOR_NONE;
  }

  /** Every piece on the board, by rising square. */
  getPieces(): PieceOnSquare[] {
    const { board } = this.position;
    return [...this.geometry.cells]
      .map((cell) => this.pieceOn(cell, board[cell]))
      .filter(({ piece }) => piece !== CK_PIECE.EMPTY);
  }

  getCKMoves(color = this.playerColor): ck_move[] {
    const { records, count } = this.generator.move_list(0, color);
    const moves: ck_move[] = [];
    for (let at = 0; at < count * MOVEL; at += MOVEL) {
      const record = records.slice(at, at + MOVEL);
      for (let last = 6; this.isExam && last < (record[0] ?? 0); last += 3) {
        const partial = this.describe(brokenOff(record, last), true);
        if (!moves.some(({ cmd }) => cmd === partial.cmd)) moves.push(partial);
      }
      moves.push(this.describe(record));
    }
    return moves;
  }

  /** Plays the move of that text. None, and no change, when it is not on offer. */
  play(cmd: string): ck_move | undefined {
    const move = this.getCKMoves().find((offered) => offered.cmd === cmd);
    if (move) this.do_move(move.ckmove);
    return move;
  }

  do_move(record: Uint8Array): void {
    this.position.apply(record);
    const quiet = record[0] === PLAIN;
    this.history.push({
      quietKingMove: quiet && ck_type_of_piece(record[2] ?? 0) === CK_PIECE_TYPE.KING,
      ending: quiet ? this.ending() : undefined,
      key: this.fkvalue(),
    });
  }

  /** The record must be the one last done. */
  undo_move(record: Uint8Array): void {
    this.position.revert(record);
    this.history.pop();
  }

  /** Equal only for the same pieces on the same squares with the same side to move. */
  fkvalue(): string {
    return String.fromCharCode(this.playerColor, ...this.position.board);
  }

  draw(): CheckersResult.DRAW | -1 {
    const { history } = this;
    const last = history.at(-1);
    if (!last) return -1;
    const lastedFor = (moves: number, holds: (ply: Ply) => boolean) =>
      history.length > 2 * moves && history.slice(-2 * moves - 1).every(holds);
    const drawn =
      lastedFor(KING_MOVES, (ply) => ply.quietKingMove) ||
      (last.ending && lastedFor(ENDING_MOVES[last.ending], (ply) => ply.ending === last.ending)) ||
      history.filter(({ key }) => key === last.key).length >= REPETITIONS;
    return drawn ? CheckersResult.DRAW : -1;
  }

  /** Does not judge a side that has pieces but no move. */
  check_over(): CheckersResultText | undefined {
    const { position } = this;
    if (position.count(WP) + position.count(WK) === 0) return '0-1';
    if (position.count(BP) + position.count(BK) === 0) return '1-0';
    return this.draw() === CheckersResult.DRAW ? '1/2-1/2' : undefined;
  }

  /** The offered form of a move record. */
  describe(ckmove: Uint8Array, isExam = false): ck_move {
    const last = ckmove[0] ?? PLAIN;
    const from = this.pieceOn(ckmove[1], ckmove[2]);
    const to = this.pieceOn(ckmove[last - 1], ckmove[last]);
    const capturedpieces: PieceOnSquare[] = [];
    const road: number[] = [];
    for (let i = 3; i < last - 1; i += 3) {
      capturedpieces.push(this.pieceOn(ckmove[i], ckmove[i + 1]));
      road.push(this.pieceOn(ckmove[i + 2]).square);
    }
    const captured = road.length > 0;
    const cmd = [from.square, ...(captured ? road : [to.square])]
      .map((square) => (this.is64 ? LOCAL_TO_SERVER_POS64.get(square) : square))
      .join(captured ? 'x' : '-');
    return { from, to, promotion: from.piece !== to.piece, captured, capturedpieces, road, cmd, ckmove, isExam };
  }

  private pieceOn(cell = 0, piece: CK_PIECE = CK_PIECE.EMPTY): PieceOnSquare {
    return { square: this.geometry.boardToLocalSquare(cell) ?? 0, piece };
  }

  private ending(): Ending | undefined {
    const { position } = this;
    if (position.count(WP) + position.count(BP) > 0) return undefined;
    const most = Math.max(position.count(WK), position.count(BK));
    const kings = position.count(WK) + position.count(BK);
    if (kings === 2) return 'twoKings';
    if (kings === 3) return 'threeKings';
    return most === 3 && (kings === 4 || kings === 5) ? 'threeAgainstFewer' : undefined;
  }
}

interface GameStart {
  readonly is64?: boolean;
  readonly fen?: string;
}

/** The capture stopped early. The piece stays what it was, even on its crowning row. */
function brokenOff(record: Uint8Array, last: number): Uint8Array {
  const partial = record.slice();
  partial[0] = last;
  partial[last] = record[2] ?? 0;
  return partial;
}
