import { batch } from '@preact/signals';
import { observable } from '#engine/observable.ts';
import { type GameLine, isSameLine } from '#play/model/line.ts';
import { positionOf } from '#play/stones/position.ts';
import { StoneTable } from '#play/stones/stone-table.ts';
import { FGoBoard } from '#rules/go/board.ts';
import { handicapBoard } from '#rules/go/handicap.ts';
import type { GoBoardPoints, GoMove } from '#rules/go/model.ts';
import { DEFAULT_SIZE, type GoPlay, playOn, startBoard } from '#rules/go/replay.ts';
import { isPass, playsUpTo } from '#rules/sgf/plays.ts';
import { movesFrom } from '#rules/stones/line.ts';
import { LinePositions, readGoLine } from '../line.ts';

/** The go board: it follows a line or a record's moves, and keeps the position so that it can test a move. */
export class UIGoBoard extends StoneTable {
  /** The position shown. */
  @observable board: FGoBoard;
  /** The estimate laid over the position; the next position takes it off, unless `keepsInfluence`. */
  @observable influence: GoBoardPoints | undefined = undefined;
  keepsInfluence = false;
  /** For a line whose referee says what stands on the board after each move. */
  positionAfter: ((moveCount: number) => FGoBoard) | undefined;
  private ha = 0;
  private plays: readonly GoPlay[] = [];
  private line: GameLine | undefined;
  private readonly positions = new LinePositions();

  constructor(size = DEFAULT_SIZE) {
    super(size);
    this.board = FGoBoard.fromDimensions(size);
  }

  get captureInfo(): { readonly black: number; readonly white: number } {
    return this.board.captures;
  }

  get isShowInfluence(): boolean {
    return this.influence !== undefined;
  }

  /** An empty board, or one with its handicap stones. */
  reset(size: number, handicap = 0): void {
    this.ha = handicap;
    this.showBoard(handicapBoard(size, handicap));
  }

  showLine(line: GameLine): void {
    const given = this.positionAfter?.(line.moves.length);
    if (this.line && isSameLine(line, this.line) && (!given || given === this.board)) return;
    const { board, plays } = this.positions.of(line);
    this.showBoard(given ?? board, plays);
    this.line = line;
  }

  drawFromSgf(text: string): void {
    this.showLine(readGoLine(text, { bs: this.lineCnt }));
  }

  /** The position after `move`, over the handicap of the last `reset` and the record's set-up stones. */
  drawFromMove(move: GoMove | undefined): void {
    const start = startBoard({ size: this.lineCnt, handicap: this.ha, setUp: movesFrom(move?.init) });
    const plays = playsUpTo(move);
    this.showBoard(playOn(start, plays), plays);
  }

  move(play: GoPlay): void {
    this.showBoard(playOn(this.board, [play]), [...this.plays, play]);
  }

  /** A ko is left to the referee. */
  canMove(play: GoPlay): boolean {
    return !isPass(play) && this.board.canMove(play.pt.x, play.pt.y, play.color);
  }

  /** `plays` are the moves that led there, for the numbers and the last-move mark. */
  showBoard(board: FGoBoard, plays: readonly GoPlay[] = []): void {
    this.plays = plays;
    this.line = undefined;
    batch(() => {
      this.board = board;
      if (!this.keepsInfluence) this.hideInfluence();
      this.show(positionOf(board, plays));
    });
  }

  /** Until the next position, only the moves from number `step` on are numbered. */
  showStepBeforeByStep(step: number): void {
    const position = positionOf(this.board, this.plays);
    const stones = position.stones.map(({ number = 0, ...stone }) => (number >= step ? { ...stone, number } : stone));
    this.position = { ...position, stones };
  }

  showInfluence(points: GoBoardPoints): void {
    this.influence = points;
  }

  hideInfluence(): void {
    this.influence = undefined;
  }
}
