/*
 * Holds what the Chinese chess boards have in common: their geometry, their check and capture
 * animations, and the reading and writing of positions. The pieces themselves are kept by
 * `PieceBoard`; `typePoints` is derived from them, and `fen` and `printBoard` are derived from
 * that in turn. A subclass chooses the point type `P`, and `ownColor` decides which pieces may be
 * picked up unless it overrides `canSelect`.
 */
import { Logger } from '#core/log/log.ts';
import { Sounds } from '#core/sound/sounds.ts';
import { observable } from '#engine/observable.ts';
import { MoveFlash } from '#play/board/flash.tsx';
import { Grid } from '#play/board/grid.ts';
import { PieceBoard } from '#play/board/piece-board.ts';
import { CCColor, CChessPIECE, getColorByCChessPiece, getPieceByCChessPiece } from '#rules/cchess/model.ts';
import { TimeLineEnum } from '#ui/anim/timeline.ts';
import { COLUMNS, ROWS, readPlacement, type TypePoints, writePlacement } from './placement.ts';

const CELL = 80;
const PLAIN = new Grid(COLUMNS, ROWS, CELL, 48);
const LABELLED = new Grid(COLUMNS, ROWS, CELL, 48, 76);

/** By piece type, then an empty point. */
const DUMP_CHARS = '帅士象马车炮兵一';

/** What the play board and the position boards share. `CChessBoard` draws any of them. */
export abstract class CChessBoardBase<P> extends PieceBoard<CChessPIECE, P> {
  readonly flash: MoveFlash;
  @observable hasCoordTags = false;
  protected ownColor = CCColor.RED;

  /**
   * The name is a prefix for two timelines: "cnchess" picks `cnchess_general` for a check and
   * `cnchess_eat` for a capture.
   */
  constructor(timelines: 'cnchess' | 'cnchess_endgame' | 'cnchess_teach') {
    super();
    this.flash = new MoveFlash({
      check: { sound: Sounds.tip.cchess_check, timeline: TimeLineEnum[`${timelines}_general`] },
      capture: { sound: Sounds.tip.cchess_eat, timeline: TimeLineEnum[`${timelines}_eat`] },
    });
  }

  get grid(): Grid {
    return this.hasCoordTags ? LABELLED : PLAIN;
  }

  /**
   * Built afresh on each read and indexed row first, as `typePoints[y][x]`, with `None` on empty
   * points.
   */
  get typePoints(): TypePoints {
    return Array.from({ length: ROWS }, (_, y) =>
      Array.from({ length: COLUMNS }, (_, x) => this.pieceAt({ x, y })?.kind ?? CChessPIECE.None),
    );
  }

  /** The placement alone, without a side to move. */
  get fen(): string {
    return writePlacement(this.typePoints);
  }

  generalShow(): void {
    this.flash.show('check');
  }

  eatShow(): void {
    this.flash.show('capture');
  }

  clearAni(): void {
    this.flash.clear();
  }

  printBoard(): void {
    const rows = this.typePoints.map(
      (row, y) => `${y}:${row.map((piece) => DUMP_CHARS[getPieceByCChessPiece(piece)]).join('')}`,
    );
    Logger.debug(this, ['渲染棋盘：', ...rows].join('\n'));
  }

  override onDestroy(): void {
    super.onDestroy();
    this.clearAni();
  }

  protected canSelect(piece: CChessPIECE): boolean {
    return getColorByCChessPiece(piece) === this.ownColor;
  }

  /**
   * Pieces already on the board are not cleared first, so a caller who wants the bare position
   * must empty it beforehand.
   */
  protected putAll(fen: string): void {
    for (const { point, piece } of readPlacement(fen)) this.put(point, piece);
  }
}
