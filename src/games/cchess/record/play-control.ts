import { MoveCursor, type PointMove } from '#rules/cchess/cursor.ts';
import { PIECE_KING, SIDE_TAG } from '#rules/cchess/geometry.ts';
import { judge, refusalOf } from '#rules/cchess/judge.ts';
import { CCColor, type CChessPointPair, type ColumnFirstPoint, type PIECE } from '#rules/cchess/model.ts';
import { coordMv2EngineMv2, coordPosToMvpos2, teachStringWithBarToPointPair } from '#rules/cchess/notation.ts';
import { ADD_PIECE, DEL_PIECE, type F_CCPos } from '#rules/cchess/position.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { uicenter } from '#ui/uicenter.ts';
import type { UICNChessBoard } from '../board/position-board.ts';
import { cchessNotation } from '../line.ts';

const sideOf = (color: CCColor) => (color === CCColor.RED ? 0 : 1);

export enum MoveKind {
  mate = 0,
  check = 1,
  capture = 2,
  quiet = 3,
}

export function kindOfLastMove(pos: F_CCPos): MoveKind {
  if (pos.isMate()) return MoveKind.mate;
  if (pos.inCheck()) return MoveKind.check;
  return pos.captured() ? MoveKind.capture : MoveKind.quiet;
}

export function readMove(text: string): PointMove | undefined {
  const pair = teachStringWithBarToPointPair(text);
  return pair && { from: pair.first, to: pair.second };
}

/** Drives the board of a puzzle or of the editor from a record, and writes the record back. */
export class FCChessPlayControl extends MoveCursor {
  /** The number of moves on the board. */
  curStep = 0;
  /** Handed to the board with each record. */
  flip = false;
  /** Hears of every appended move that does not end the game. */
  moveEndCallFun: ((kind: MoveKind) => void) | undefined;

  constructor(readonly board: UICNChessBoard) {
    super();
  }

  get allMovesPoints(): PointMove[] {
    return this.moves.filter((move) => move !== undefined);
  }

  get maxStep(): number {
    return this.moves.length;
  }

  /** The position on the board. */
  private get shown(): F_CCPos {
    this.goto(this.curStep);
    return this.pos;
  }

  /** Puts the record's start on the board; `renderBoard` then shows its last move. */
  startData(text: string): void {
    const { start, moves } = cchessNotation.read(text.replaceAll('↵', ''), {});
    this.setUp(
      start,
      moves.flatMap((move) => readMove(move) ?? []),
    );
    this.board.resetBoard();
    this.board.setFlip(this.flip);
    this.board.startFen(this.fen);
  }

  /** Replaces the record without touching the board. */
  override setUp(fen: string, moves: readonly PointMove[] = []): void {
    super.setUp(fen, moves);
    this.curStep = moves.length;
  }

  renderBoard(): void {
    for (const { from, to } of this.allMovesPoints.slice(0, this.curStep)) this.board.pieceMove(from, to);
    this.checkColor();
  }

  getCanMovePoints(point: ColumnFirstPoint): CChessPointPair<ColumnFirstPoint>[] {
    this.goto(this.curStep);
    return this.canMoves(point);
  }

  /** Whether the move is legal at the shown step; the player is told why not. */
  testMove(from: ColumnFirstPoint, to: ColumnFirstPoint): boolean {
    const refusal = refusalOf(this.shown, coordMv2EngineMv2(from, to));
    if (refusal) uicenter.createWaitBox(refusal);
    return !refusal;
  }

  /** Plays a move at the end of the record. */
  chessMove(from: ColumnFirstPoint, to: ColumnFirstPoint): void {
    this.moveStep(this.maxStep, false);
    const kind = this.kindOf(from, to);
    this.moves = [...this.moves, { from, to }];
    this.moveStep(this.maxStep);
    if (kind === undefined) return;
    this.showEffect(kind);
    this.moveEndCallFun?.(kind);
  }

  /** Judges a move at the shown step without playing it. */
  checkChessMove(from: ColumnFirstPoint, to: ColumnFirstPoint, callback?: (kind: MoveKind) => void): void {
    const kind = this.kindOf(from, to);
    if (kind === undefined) return;
    if (callback) callback(kind);
    else this.showEffect(kind);
  }

  moveStep(step: number, slide = true): void {
    const { board } = this;
    const moves = this.allMovesPoints;
    if (step < 0 || step > moves.length) return;
    for (const { from, to } of moves.slice(this.curStep, step)) board.pieceMove(from, to, slide);
    for (let k = this.curStep; k > step; k--) {
      const move = moves[k - 1];
      if (move) board.undoMove(move.from, move.to, slide, this.hasPieceEat(k, k - 1), moves[k - 2]);
    }
    this.curStep = step;
    this.checkColor();
  }

  /** Goes back to an earlier step and drops the moves after it. */
  undoMove2(step: number, slide = true): void {
    if (step < 0 || step >= this.curStep) return;
    this.moveStep(step, slide);
    this.chessBackMove();
  }

  /** Drops the moves after the shown step. */
  chessBackMove(): void {
    this.reset2(this.curStep);
  }

  getPgnStr(): string {
    return writeBook('Chinese Chess', this.fen, this.texts);
  }

  /** Checks no rule, and replaces what stands there; DEL_PIECE only removes it. `toFen` keeps the edit. */
  setManualAddPiece(point: ColumnFirstPoint, color: CCColor, type: PIECE, mode: boolean = ADD_PIECE): void {
    const square = coordPosToMvpos2(point);
    const code = this.shown.squares[square];
    if (code) this.pos.addPiece(square, code, DEL_PIECE);
    if (mode === ADD_PIECE) this.pos.addPiece(square, SIDE_TAG(sideOf(color)) + type);
  }

  /** The player is told of the first rule that forbids it. */
  checkCanAddPiece(point: ColumnFirstPoint, color: CCColor, type: PIECE): boolean {
    const refusal = this.placementRefusal(point, sideOf(color), type);
    if (refusal) uicenter.createWaitBox(refusal);
    return !refusal;
  }

  checkHasPiece(point: ColumnFirstPoint): boolean {
    return this.shown.checkHasPeice(coordPosToMvpos2(point));
  }

  checkKing(): boolean {
    return this.kingIsDie() === 0;
  }

  /** 2 without the red king, else 1 without the black one, else 0. */
  kingIsDie(): 0 | 1 | 2 {
    const hasKing = (side: number) => this.shown.squares.includes(SIDE_TAG(side) + PIECE_KING);
    if (!hasKing(0)) return 2;
    return hasKing(1) ? 0 : 1;
  }

  /** Makes the shown position, with red to move, the start of a record without moves. */
  toFen(): string {
    this.setUp(this.shown.toFen().replace(/b$/, 'w'));
    return this.fen;
  }

  private placementRefusal(point: ColumnFirstPoint, side: number, type: PIECE): string | undefined {
    const pos = this.shown;
    pos.checkPieceNum();
    if (!pos.comparePieceNum(SIDE_TAG(side) + type, type)) return '该类型棋子数量已达上限';
    if (this.checkHasPiece(point)) return '该位置上已经有棋子了';
    return pos.checkPosCanAddPiece(coordPosToMvpos2(point), side, type) ? undefined : '落子位置错误';
  }

  /** Nothing for a move that ends the game. */
  private kindOf(from: ColumnFirstPoint, to: ColumnFirstPoint): MoveKind | undefined {
    const pos = this.shown;
    if (!pos.tryMove(coordMv2EngineMv2(from, to))) return MoveKind.quiet;
    const kind = judge(pos) ? undefined : kindOfLastMove(pos);
    pos.undoMakeMove();
    return kind;
  }

  private showEffect(kind: MoveKind): void {
    if (kind === MoveKind.check) this.board.generalShow();
    else if (kind === MoveKind.capture) this.board.eatShow();
  }

  private checkColor(): void {
    const { board } = this;
    board.curColor = (this.curStep % 2 === 1) === board.isBlackFirst ? CCColor.RED : CCColor.BLACK;
    board.checkTurn();
  }
}
