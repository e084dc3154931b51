import { Logger } from '#core/log/log.ts';
import type { Point } from '#engine/stage.ts';
import { cchessNotation } from '#games/cchess/line.ts';
import { kindOfLastMove, MoveKind, readMove } from '#games/cchess/record/play-control.ts';
import { MoveCursor, type PointMove } from '#rules/cchess/cursor.ts';
import { boardPicture } from '#rules/cchess/dump.ts';
import { judge, refusalOf, type Verdict } from '#rules/cchess/judge.ts';
import { CCColor, CChessPIECE, type CChessPointPair, PIECE } from '#rules/cchess/model.ts';
import { coordMv2EngineMv2, coordPosToMvpos2, move2Iccs } from '#rules/cchess/notation.ts';
import { withMove, withMoves } from '#rules/pgn/writer.ts';
import { uicenter } from '#ui/uicenter.ts';

const ENDINGS: Partial<Record<Verdict['reason'], string>> = {
  mate: '棋局结束！',
  repetition: '双方不变作和！',
  perpetualCheck: '长打作负！',
};

/** A cursor over a record, which is read and extended as a game's is. */
export class FCCReplay extends MoveCursor {
  /** Points go in and out column-first; else row-first. */
  leftTop = false;
  private text = '';

  get pgn(): string {
    return this.text;
  }

  set pgn(text: string) {
    const { start, moves } = cchessNotation.read(text, {});
    this.text = text;
    this.setUp(start, moves.map(readMove));
  }

  get moveCnt(): number {
    return this.moves.length;
  }

  get currentMove(): PointMove | undefined {
    return this.getStepMove(this.curIdx);
  }

  /** Moves are numbered from 1. */
  getStepMove(step: number): PointMove | undefined {
    const move = this.moves[step - 1];
    return move && { from: this.turned(move.from), to: this.turned(move.to) };
  }

  addMove(move: string): void {
    this.text = withMove(this.text, this.moveCnt, move);
    this.moves = [...this.moves, readMove(move)];
  }

  /** Brings back the moves that `reset2` dropped. */
  resetRever(step: number): void {
    this.pgn = this.text;
    this.goto(step);
  }

  getPieceAtPos(point: Point): { point: Point; piece: PIECE; color: CCColor } {
    const code = this.pos.squares[coordPosToMvpos2(this.turned(point))];
    return code ? { point, piece: code & 7, color: code >> 4 } : { point, piece: PIECE.EMPTY, color: CCColor.RED };
  }

  getAllCanMove(point: Point): CChessPointPair<Point>[] {
    return this.canMoves(this.turned(point)).map(({ second }) => ({ first: point, second: this.turned(second) }));
  }

  isEnd(): boolean {
    return this.pos.isMate();
  }

  /** `p` tells only whether there is anything to announce. */
  checkMove(): { t: MoveKind; p: CChessPIECE } {
    const t = kindOfLastMove(this.pos);
    return { t, p: t === MoveKind.quiet ? CChessPIECE.None : CChessPIECE.B_ADVISOR1 };
  }

  /** Writes the position to the debug log, as that side sees it. */
  print(color: CCColor): void {
    Logger.debug(this, boardPicture(this.pos, color === CCColor.BLACK));
  }

  /**
   * Adds a legal move to the end of the record, and tells the player of a refusal or of the game's end.
   * `rebuild` first writes the record anew, under tags of our own.
   */
  playFromMv(from: Point, to: Point, rebuild = false): boolean {
    const mv = coordMv2EngineMv2(this.turned(from), this.turned(to));
    this.goto(this.moveCnt);
    const refusal = refusalOf(this.pos, mv);
    if (refusal) {
      uicenter.createWaitBox(refusal);
      return false;
    }
    const tags = ['[Game "Chinese Chess"]', `[FEN "${this.fen}"]`, '[Result "*"]'];
    if (rebuild) this.text = withMoves(tags.join('\n'), this.texts);
    this.addMove(move2Iccs(mv));
    this.play();
    const verdict = judge(this.pos);
    const ending = verdict && ENDINGS[verdict.reason];
    if (ending) uicenter.createWaitBox(ending);
    return true;
  }

  /** From the chosen kind of point to a column-first one, and back. */
  private turned({ x, y }: Point): Point {
    return this.leftTop ? { x, y } : { x: y, y: x };
  }
}
