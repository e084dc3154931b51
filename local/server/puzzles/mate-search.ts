/** What the search needs of chess or Chinese chess. Moves are the rules' packed numbers. */
export interface MateBoard {
  /** Whether a side that cannot move has lost even when it is not in check. */
  readonly stalemateLoses: boolean;
  /** May hold moves into check. */
  moves(): number[];
  /** False, with nothing changed, for a move into check. */
  make(move: number): boolean;
  undo(): void;
  inCheck(): boolean;
  /** For a move that has not been made yet. */
  isCapture(move: number): boolean;
  write(move: number): string;
}

/** Which moves the attacker tries. The defender always tries all, so a mate found either way is forced. */
export type Reach = 'checks' | 'all';

/** Searches for forced mates by the side to move. Lengths count the attacker's moves. */
export class MateSearch {
  /** The defence that last held, by length: it mostly holds against the next attack too. */
  private readonly lastDefence: number[] = [];

  constructor(private readonly board: MateBoard) {}

  matesWithin(length: number, reach: Reach): boolean {
    return length > 0 && this.board.moves().some((move) => this.forces(move, length, reach));
  }

  /** Every first move that mates within the length. */
  keys(length: number, reach: Reach): number[] {
    return this.board.moves().filter((move) => this.forces(move, length, reach));
  }

  /**
   * The line of a mate that takes exactly this length, against the longest defence.
   * With `isUnique`, none unless each attacking move before the last is the only one that mates as fast.
   */
  line(length: number, reach: Reach, isUnique: boolean): string[] | undefined {
    const [key, rival] = this.keys(length, reach);
    if (key === undefined || (isUnique && length > 1 && rival !== undefined)) return undefined;
    return this.lineAfter(key, () => {
      if (length === 1) return [];
      for (const defence of this.defences(length)) {
        const rest = this.lineAfter(defence, () =>
          this.matesWithin(length - 2, 'all') ? undefined : this.line(length - 1, reach, isUnique),
        );
        if (rest) return rest;
      }
      return undefined;
    });
  }

  private lineAfter(move: number, continuation: () => string[] | undefined): string[] | undefined {
    const { board } = this;
    if (!board.make(move)) return undefined;
    const rest = continuation();
    board.undo();
    return rest && [board.write(move), ...rest];
  }

  private forces(move: number, length: number, reach: Reach): boolean {
    const { board } = this;
    if (!board.make(move)) return false;
    const mayBeQuiet = reach === 'all' && (length > 1 || board.stalemateLoses);
    const isForced = (mayBeQuiet || board.inCheck()) && this.isLost(length - 1, reach);
    board.undo();
    return isForced;
  }

  private isLost(length: number, reach: Reach): boolean {
    const { board } = this;
    let isOver = board.stalemateLoses || board.inCheck();
    for (const move of this.defences(length)) {
      if (!board.make(move)) continue;
      const holds = !this.matesWithin(length, reach);
      board.undo();
      if (holds) {
        this.lastDefence[length] = move;
        return false;
      }
      isOver = true;
    }
    return isOver;
  }

  private defences(length: number): number[] {
    const moves = this.board.moves();
    if (length === 0) return moves;
    const promise = (move: number) =>
      2 * Number(this.board.isCapture(move)) + Number(move === this.lastDefence[length]);
    return moves.sort((a, b) => promise(b) - promise(a));
  }
}
