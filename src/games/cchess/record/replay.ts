import { Logger } from '#core/log/log.ts';
import { MoveCursor, type PointMove } from '#rules/cchess/cursor.ts';
import { boardPicture } from '#rules/cchess/dump.ts';
import { judge, refusalOf, type Verdict } from '#rules/cchess/judge.ts';
import { CCColor, type ColumnFirstPoint, PIECE } from '#rules/cchess/model.ts';
import { coordMv2EngineMv2, coordPosToMvpos2, iccs2Points, move2Iccs, withBar } from '#rules/cchess/notation.ts';
import type { F_CCPos } from '#rules/cchess/position.ts';
import { uicenter } from '#ui/uicenter.ts';
import { cchessNotation, withCmd } from '../line.ts';

export enum MoveKind {
  mate = 0,
  check = 1,
  capture = 2,
  quiet = 3,
}

const ENDINGS: Partial<Record<Verdict['reason'], string>> = {
  mate: '棋局结束！',
  repetition: '双方不变作和！',
  perpetualCheck: '长打作负！',
};

export function kindOfLastMove(pos: F_CCPos): MoveKind {
  if (pos.isMate()) return MoveKind.mate;
  if (pos.inCheck()) return MoveKind.check;
  return pos.captured() ? MoveKind.capture : MoveKind.quiet;
}

/** Reads "H2-E2" or "H2E2". */
export function readMove(text: string): PointMove | undefined {
  const pair = iccs2Points(withBar(text));
  return pair && { from: { x: pair.first.y, y: pair.first.x }, to: { x: pair.second.y, y: pair.second.x } };
}

/** A cursor over a record, which is read and extended as a game's line is. */
export class FCCReplay extends MoveCursor {
  private line = cchessNotation.read('', {});

  get pgn(): string {
    return this.line.text;
  }

  set pgn(text: string) {
    this.line = cchessNotation.read(text, {});
    this.setUp(this.line.start, this.line.moves.map(readMove));
  }

  get moveCnt(): number {
    return this.moves.length;
  }

  get currentMove(): PointMove | undefined {
    return this.getStepMove(this.curIdx);
  }

  addMove(move: string): void {
    this.line = withCmd(this.line, move);
    this.moves = [...this.moves, readMove(move)];
  }

  /** Brings back the moves that `cut` dropped. */
  resetRever(step: number): void {
    this.pgn = this.line.text;
    this.goto(step);
  }

  getPieceAtPos(point: ColumnFirstPoint): { piece: PIECE; color: CCColor } {
    const code = this.pos.squares[coordPosToMvpos2(point)];
    return code ? { piece: code & 7, color: code >> 4 } : { piece: PIECE.EMPTY, color: CCColor.RED };
  }

  isEnd(): boolean {
    return this.pos.isMate();
  }

  checkMove(): MoveKind {
    return kindOfLastMove(this.pos);
  }

  /** Writes the position to the debug log, as that side sees it. */
  print(color: CCColor): void {
    Logger.debug(this, boardPicture(this.pos, color === CCColor.BLACK));
  }

  /** Adds a legal move to the end of the record, and tells the player of a refusal or of the game's end. */
  playFromMv(from: ColumnFirstPoint, to: ColumnFirstPoint): boolean {
    const mv = coordMv2EngineMv2(from, to);
    this.goto(this.moveCnt);
    const refusal = refusalOf(this.pos, mv);
    if (refusal) {
      uicenter.createWaitBox(refusal);
      return false;
    }
    this.addMove(move2Iccs(mv));
    this.play();
    const verdict = judge(this.pos);
    const ending = verdict && ENDINGS[verdict.reason];
    if (ending) uicenter.createWaitBox(ending);
    return true;
  }
}
