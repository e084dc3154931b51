import { DST, SRC } from './geometry.ts';
import type { CChessPointPair, ColumnFirstPoint } from './model.ts';
import { coordMv2EngineMv2, coordPosToMvpos2, move2Iccs, mvpos2CoordPos2, START_FEN } from './notation.ts';
import { F_CCPos } from './position.ts';

export interface PointMove {
  readonly from: ColumnFirstPoint;
  readonly to: ColumnFirstPoint;
}

/** A position that walks up and down a list of moves. A move that could not be read is a gap in the list. */
export class MoveCursor {
  readonly pos = new F_CCPos(START_FEN);
  fen = START_FEN;
  moves: readonly (PointMove | undefined)[] = [];
  /** For each move made on `pos`, the way to take it back. */
  private undos: (() => void)[] = [];

  /** The moves that could be read, as "H2-E2". */
  get texts(): string[] {
    return this.moves.flatMap((move) => (move ? move2Iccs(coordMv2EngineMv2(move.from, move.to)) : []));
  }

  get curIdx(): number {
    return this.undos.length;
  }

  setUp(fen: string, moves: readonly (PointMove | undefined)[] = []): void {
    this.fen = fen;
    this.moves = moves;
    this.resetData();
  }

  resetData(): void {
    this.undos = [];
    this.pos.fromFen(this.fen);
  }

  play(): void {
    this.undos.push(this.make(this.moves[this.curIdx]));
  }

  undoMove(): void {
    this.undos.pop()?.();
  }

  goto(step: number): void {
    if (step < 0 || step > this.moves.length) return;
    while (this.curIdx < step) this.play();
    while (this.curIdx > step) this.undoMove();
  }

  /** Drops the moves after a step, and stands there. */
  reset2(step: number): void {
    if (step < 0) return;
    this.goto(step);
    this.moves = this.moves.slice(0, step);
  }

  getPieceCnt(step: number): number {
    this.goto(step);
    return this.pos.squares.filter(Boolean).length;
  }

  hasPieceEat(a: number, b: number): boolean {
    return this.getPieceCnt(a) !== this.getPieceCnt(b);
  }

  /** The moves of the side to move from a point, those into check included. */
  canMoves(point: ColumnFirstPoint): CChessPointPair<ColumnFirstPoint>[] {
    const square = coordPosToMvpos2(point);
    if (square < 0) return [];
    return this.pos.generateMoves(undefined, square).map((mv) => ({ first: point, second: mvpos2CoordPos2(DST(mv)) }));
  }

  /** A record may break the rules, and the position must still agree with the board that shows it. */
  private make(move: PointMove | undefined): () => void {
    const { pos } = this;
    const mv = move ? coordMv2EngineMv2(move.from, move.to) : 0;
    if (!pos.squares[SRC(mv)] || SRC(mv) === DST(mv)) return () => undefined;
    if (pos.makeMove(mv)) return () => pos.undoMakeMove();
    pos.movePiece(mv);
    pos.changeSide();
    return () => {
      pos.changeSide();
      pos.undoMovePiece();
    };
  }
}
