import { Review } from '#play/board/review.ts';
import { UICNChessBoard } from '../board/position-board.ts';
import { FCCReplay } from './replay.ts';
import { playStep, setUpBoard, undoStep } from './walk.ts';

export class CChessReview extends Review {
  /** A screen draws it in place of its own board while `reviewEnable` is set. */
  readonly board = new UICNChessBoard();
  readonly replay = new FCCReplay();

  protected get text(): string {
    return this.replay.pgn;
  }

  protected load(text: string): number {
    this.replay.pgn = text;
    return this.replay.moveCnt;
  }

  protected append(move: string): number {
    this.replay.addMove(move);
    return this.replay.moveCnt;
  }

  protected redraw(step: number): void {
    setUpBoard(this.board, this.replay, this.flip, step);
  }

  protected forward(step: number): void {
    playStep(this.board, this.replay, step, true);
  }

  protected back(step: number): void {
    undoStep(this.board, this.replay, step, true);
  }

  protected clearBoard(): void {
    this.board.resetBoard();
  }
}

/** Only one review runs at a time. */
export const cchessReview = new CChessReview();
