import { batch } from '@preact/signals';
import { continues, type GameLine } from '../model/line.ts';

/** One move of each side. */
const ROUND = 2;

/** `Step` is what a board must remember of a move to take it back. */
export interface LineStage<Step> {
  setUp(start: string): void;
  /** Nothing for a move that cannot be played. */
  play(move: string, slide: boolean): Step | undefined;
  takeBack(step: Step): void;
  markLast(step: Step | undefined): void;
}

/** Keeps a board of moving pieces on a line. */
export class LineFollower<Step> {
  private line: GameLine | undefined;
  private played: (Step | undefined)[] = [];

  constructor(private readonly stage: LineStage<Step>) {}

  /** The next line is drawn from its start. */
  forget(): void {
    this.line = undefined;
    this.played = [];
  }

  /** Slides the pieces when the line is the shown one a move on, or up to a round back; else redraws at once. */
  show(line: GameLine): void {
    const { line: shown, stage } = this;
    const gain = line.moves.length - this.played.length;
    batch(() => {
      if (shown && continues(line, shown)) this.playOn(line, gain === 1);
      else if (shown && continues(shown, line) && gain >= -ROUND) this.takeBackTo(line.moves.length);
      else {
        this.forget();
        stage.setUp(line.start);
        this.playOn(line, false);
      }
    });
    this.line = line;
  }

  private playOn({ moves }: GameLine, slide: boolean): void {
    for (const move of moves.slice(this.played.length)) {
      this.played.push(this.stage.play(move, slide));
      this.stage.markLast(this.played.at(-1));
    }
  }

  private takeBackTo(count: number): void {
    for (const step of this.played.splice(count).reverse()) if (step) this.stage.takeBack(step);
    this.stage.markLast(this.played.at(-1));
  }
}
