import { batch } from '@preact/signals';
import { observable } from '#engine/observable.ts';
import type { EleBook } from '#protocol/game.ts';

/** Steps through a record, and follows it while it grows. A game supplies the record's reading and its board. */
export abstract class Review {
  @observable reviewEnable = false;
  /** The number of moves shown; -1 without a review. */
  @observable curStep = -1;
  @observable maxStep = -1;
  /** Handed to the board whenever it is set up. */
  flip = false;
  /** The game board under the review's own. */
  olderBoard: { resetBoard(): void } | undefined;
  /** An electronic board's game comes in segments, each with a start position of its own. */
  private elebooks: readonly EleBook[] | undefined;

  protected abstract get text(): string;
  /** Both answer the record's number of moves. */
  protected abstract load(text: string): number;
  protected abstract append(move: string): number;
  /** Sets the board up anew with the first `step` moves. */
  protected abstract redraw(step: number): void;
  /** Plays move number `step` on the board, or takes it back. */
  protected abstract forward(step: number): void;
  protected abstract back(step: number): void;
  protected abstract clearBoard(): void;

  startReview(text = ''): void {
    this.elebooks = undefined;
    const count = this.load(text);
    this.begin(count, () => this.redraw(count));
  }

  startEleChessReview(books: readonly EleBook[]): void {
    this.elebooks = books;
    const total = totalSteps(books);
    this.begin(total, () => this.showSegment(books, total, books.length - 1));
  }

  updateChessMoveByPgn(text: string): void {
    if (!this.reviewEnable || text === this.text) return;
    const count = text.includes(this.text) && !this.elebooks ? this.load(text) : 0;
    // A record that had no text may now name another start position.
    if (count === 0 || this.maxStep === 0) this.startReview(text);
    else this.grow(count);
  }

  updateEleChessMoveByPgn(books: readonly EleBook[]): void {
    if (!this.reviewEnable || !this.elebooks || books.at(-1)?.book === this.elebooks.at(-1)?.book) return;
    this.elebooks = books;
    this.grow(totalSteps(books));
  }

  /** Any move but the next is left to the next whole text. */
  updateChessMoveByMove({ cmd, s }: { cmd: string; s?: number }): void {
    if (this.reviewEnable && !this.elebooks && s === this.maxStep + 1) this.grow(this.append(cmd));
  }

  /** Why a step cannot be shown. */
  checkStep(step: number): string | undefined {
    if (step > this.maxStep) return '已经是最后一手了';
    return step < 0 ? '没有上一手了' : undefined;
  }

  moveStep(step: number): void {
    if (!this.reviewEnable || this.checkStep(step)) return;
    batch(() => {
      if (this.elebooks) this.showSegment(this.elebooks, step);
      else if (step === this.curStep + 1) this.forward(step);
      else if (step === this.curStep - 1) this.back(this.curStep);
      // Pieces that crossed many moves in one slide would only fly through each other.
      else if (step !== this.curStep) this.redraw(step);
      this.curStep = step;
    });
  }

  clear(): void {
    if (!this.reviewEnable) return;
    batch(() => {
      this.reviewEnable = false;
      this.curStep = -1;
      this.elebooks = undefined;
      this.clearBoard();
    });
  }

  private begin(maxStep: number, draw: () => void): void {
    batch(() => {
      this.olderBoard?.resetBoard();
      draw();
      this.maxStep = maxStep;
      this.curStep = maxStep;
      this.reviewEnable = true;
    });
  }

  /** A viewer on the last move follows the game; one who stepped back stays. */
  private grow(maxStep: number): void {
    const follows = this.curStep === this.maxStep || this.curStep > maxStep;
    batch(() => {
      this.maxStep = maxStep;
      if (follows) this.moveStep(maxStep);
    });
  }

  /** Step 0 lies in no segment, and shows the standard opening. */
  private showSegment(books: readonly EleBook[], step: number, index = segmentOf(books, step)): void {
    this.load(books[index]?.book ?? '');
    this.redraw(index < 0 ? 0 : step - totalSteps(books.slice(0, index)));
  }
}

const totalSteps = (books: readonly EleBook[]) => books.reduce((sum, { step }) => sum + step, 0);

const segmentOf = (books: readonly EleBook[], step: number) =>
  step > 0 ? books.findIndex((_, index) => step <= totalSteps(books.slice(0, index + 1))) : -1;
