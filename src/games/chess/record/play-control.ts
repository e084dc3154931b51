import { observable } from '#engine/observable.ts';
import { localColor } from '#play/model/colors.ts';
import { type GameLine, lineUpTo } from '#play/model/line.ts';
import { readRecord } from '#play/model/record.ts';
import { Review } from '#play/screen/review.ts';
import type { PrettyMove, RawMove } from '#rules/chess/constants.ts';
import type { FCGame, MoveOptions } from '#rules/chess/game.ts';
import { judge } from '#rules/chess/judge.ts';
import { FEN_DEFAULT } from '#rules/chess/model.ts';
import { colorOf } from '#rules/chess/packed.ts';
import type { ICColor } from '#rules/chess/piece.ts';
import type { ChessPoint } from '#rules/chess/squares.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UIChessBoard } from '../board/chess-board.ts';
import { SIZE, squareName } from '../board/placement.ts';
import { ChessComputer } from '../computer.ts';
import { letterOfManual, type ManualPiece } from '../editor/set-manual.tsx';
import { CHESS_COLORS, gameOf, playSan, readLine } from '../line.ts';

/** The server's books have the blank. */
const GAME_TAG = ' Chess';

/** Drives the board of a puzzle or of the editor from a record, and writes the record back. */
export class FChessPlayControl {
  @observable line: GameLine = readLine('');
  /** The record's start position, as its tag gives it. */
  fen = FEN_DEFAULT;
  /** Hears of every move of `chessMove`. */
  moveEndCallFun: (() => void) | undefined;
  /** The shown step. Move it with `moveStep`, which takes the board along. */
  private readonly cursor = new Review(() => [this.line]);
  private readonly computer = new ChessComputer();

  constructor(readonly board?: UIChessBoard) {}

  /** A fresh copy of the game after its last move. */
  get game(): FCGame {
    return gameOf(this.line);
  }

  get curStep(): number {
    return this.cursor.curStep;
  }

  get maxStep(): number {
    return this.cursor.maxStep;
  }

  /** Reads a record without touching the board. */
  setPgn(text: string): void {
    this.line = readLine(text);
    this.fen = readRecord(text).fen ?? FEN_DEFAULT;
    this.cursor.clear();
  }

  /** Reads a record and shows its last position. */
  startData(text: string): void {
    this.setPgn(text);
    this.board?.startFen(this.line.start);
    this.renderBoard();
  }

  startFen(fen: string): void {
    this.startData(writeBook(GAME_TAG, fen, []));
  }

  getStartData(): { pgn: string; board: string; step: number } {
    return { pgn: this.line.text, board: '', step: this.maxStep };
  }

  getPgnStr(): string {
    return writeBook(GAME_TAG, this.fen, this.line.moves);
  }

  allMoves(): PrettyMove[] {
    return this.game.moveHistory();
  }

  /** False, with nothing changed, for a text that is no move here. */
  addMove(san: string): boolean {
    const played = playSan(this.line, san);
    if (played) this.line = played.line;
    return played !== undefined;
  }

  /** Plays a move at the end of the record and shows it. */
  chessMove(san: string): boolean {
    if (!this.addMove(san)) return false;
    this.moveStep(this.maxStep);
    if (this.game.in_check()) this.board?.generalShow();
    this.moveEndCallFun?.();
    return true;
  }

  clearAllMoves(): void {
    this.line = lineUpTo(this.line, 0);
  }

  renderBoard(): void {
    const { board } = this;
    const { line } = this.cursor;
    if (!board) return;
    board.showLine(line);
    board.curColor = localColor(CHESS_COLORS, line.turn);
    board.checkTurn();
  }

  /** Why the board cannot go to that step. */
  checkStep(step: number): string | undefined {
    return this.cursor.checkStep(step);
  }

  moveStep(step: number): void {
    if (this.checkStep(step)) return;
    this.cursor.transStep(step);
    this.renderBoard();
  }

  getMovies(options: MoveOptions): RawMove[] {
    return this.game.generate_moves(options);
  }

  getCmdByMove(move: RawMove | undefined): string | undefined {
    return move && this.game.move_to_san(move);
  }

  /** Puts the piece there, or only takes off what stands there. The edited position starts a record without moves. */
  setManualAddPiece(point: ChessPoint, color: ICColor, piece: ManualPiece, add: boolean): void {
    const { game } = this;
    const square = squareName(point);
    if (add) game.put({ type: letterOfManual(piece), color: colorOf(color) }, square);
    else game.remove(square);
    this.startFen(game.fen());
  }

  checkHasPiece(point: ChessPoint): boolean {
    return this.game.get(squareName(point)) !== null;
  }

  /** The player is told of the rule that forbids it. */
  checkCanAddPiece(point: ChessPoint, _color: ICColor, piece: ManualPiece): boolean {
    const isTaken = this.checkHasPiece(point);
    const isOffside = letterOfManual(piece) === 'p' && (point.x === 0 || point.x === SIZE - 1);
    if (isTaken || isOffside) uicenter.createWaitBox(isTaken ? '该位置上已经有棋子了' : '落子位置错误');
    return !isTaken && !isOffside;
  }

  checkKing(): boolean {
    return this.game.checkKing();
  }

  gameOver(): 'Checkmate' | 'Stalement' | 'Draw' | undefined {
    const reason = judge(this.game)?.reason;
    if (reason === 'mate') return 'Checkmate';
    return reason && (reason === 'stalemate' ? 'Stalement' : 'Draw');
  }

  /** In an endgame level a side that cannot move has lost. */
  endGameOver(): 'Checkmate' | 'GenerateDeath' | 'Draw' | undefined {
    const end = this.gameOver();
    return end === 'Stalement' ? 'GenerateDeath' : end;
  }

  /** The computer's choice for the side to move; `chessMove` plays its `san`. */
  makeBestMove(depth: number): Promise<PrettyMove | null> {
    return this.computer.makeBestMove(this.line, depth);
  }

  /** The screen calls it when it closes. The control can be used again. */
  onDestroy(): void {
    this.computer.stop();
    this.board?.onDestroy();
  }
}
