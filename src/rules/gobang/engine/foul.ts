import { FoulVerdict } from '../model.ts';
import { along, type Grid, R } from './grid.ts';

/** A window holds 13 cells of one line, with the point under test in cell 7. */
const WINDOW = 13;
const HERE = 7;
const NONE = -1;
/** Along x first: the order decides which lines have their completion points examined. */
const DIRECTIONS = Uint8Array.of(1, 0, 2, 3);
const NOT_SEEN = DIRECTIONS.length;

/** Judges black's forbidden moves. A shape does not count when the point that completes it is itself forbidden. */
export class FoulJudge {
  private readonly window = new Int8Array(WINDOW);

  constructor(
    private readonly grid: Grid,
    private readonly black: R,
  ) {}

  /** The point must be empty. */
  isFoul(point: number): FoulVerdict {
    let overline = false;
    let threes = 0;
    let fours = 0;
    // Completion points are gathered from the first line with a shape on, through all later lines.
    let firstThree = NOT_SEEN;
    let firstFour = NOT_SEEN;
    let firstOpenFour = NOT_SEEN;
    for (let line = 0; line < DIRECTIONS.length; line++) {
      if (this.look(point, line) < 3) continue;
      const run = this.longestRun();
      if (run === 5) return FoulVerdict.success;
      if (run > 5) {
        overline = true;
        continue;
      }
      if (this.threePoint() !== NONE) {
        threes++;
        firstThree = Math.min(firstThree, line);
      }
      const fills = this.fiveFills();
      if (fills === 0) continue;
      const open = fills > 1 && fiveApart(this.firstEmpty(-1), this.firstEmpty(1));
      fours += open || fills === 1 ? 1 : 2;
      if (open) firstOpenFour = Math.min(firstOpenFour, line);
      else firstFour = Math.min(firstFour, line);
    }
    if (overline) return FoulVerdict.cl;

    for (let line = firstFour; line < NOT_SEEN && fours > 1; line++) fours -= this.deadFours(point, line);
    for (let line = firstOpenFour; line < NOT_SEEN && fours > 1; line++) if (this.isDeadOpenFour(point, line)) fours--;
    if (fours > 1) return FoulVerdict.four_f;
    for (let line = firstThree; line < NOT_SEEN && threes > 1; line++) {
      this.look(point, line);
      if (this.isViolation(point, line, this.threePoint())) threes--;
    }
    return threes > 1 ? FoulVerdict.three_t : FoulVerdict.success;
  }

  private deadFours(point: number, line: number): number {
    this.look(point, line);
    const fills = this.fiveFills();
    const below = this.firstEmpty(-1);
    const above = this.firstEmpty(1);
    if (fills === 1) return Number(this.isViolation(point, line, above === NONE ? below : above));
    if (fills === 0 || below === NONE || above === NONE) return 0;
    return Number(this.isViolation(point, line, below)) + Number(this.isViolation(point, line, above));
  }

  private isDeadOpenFour(point: number, line: number): boolean {
    this.look(point, line);
    const below = this.firstEmpty(-1);
    const above = this.window.indexOf(R.empty, HERE);
    return fiveApart(below, above) && this.isViolation(point, line, below) && this.isViolation(point, line, above);
  }

  /** Whether a cell of the point's window is forbidden once the point is played. Overwrites the window. */
  private isViolation(point: number, line: number, cell: number): boolean {
    if (cell === NONE) return false;
    this.grid.cells[point] = this.black;
    const verdict = this.isFoul(along(point, DIRECTIONS[line] ?? 0, cell - HERE));
    this.grid.cells[point] = R.empty;
    return verdict !== FoulVerdict.success;
  }

  /** Fills the window, as if black had played the point, and counts its black stones. */
  private look(point: number, line: number): number {
    const direction = DIRECTIONS[line] ?? 0;
    let stones = 0;
    for (let cell = 0; cell < WINDOW; cell++) {
      const role = cell === HERE ? this.black : this.grid.at(along(point, direction, cell - HERE));
      this.window[cell] = role;
      if (role === this.black) stones++;
    }
    return stones;
  }

  private longestRun(): number {
    let longest = 0;
    for (let cell = 0, run = 0; cell < WINDOW; cell++) {
      run = this.window[cell] === this.black ? run + 1 : 0;
      longest = Math.max(longest, run);
    }
    return longest;
  }

  /** The last cell, in one sense, of the black run that starts at a cell. */
  private runEnd(cell: number, sense: number): number {
    let end = cell;
    while (end + sense >= 0 && end + sense < WINDOW && this.window[end + sense] === this.black) end += sense;
    return end;
  }

  /** The cell just past the point's own run, when it is empty. */
  private firstEmpty(sense: number): number {
    const cell = this.runEnd(HERE, sense) + sense;
    return cell > 0 && cell < WINDOW && this.window[cell] === R.empty ? cell : NONE;
  }

  /** The lowest cell that turns the point's line into an open four. */
  private threePoint(): number {
    const { window, black } = this;
    for (let sense = -1; sense <= 1; sense += 2) {
      const cell = this.firstEmpty(sense);
      if (cell === NONE) continue;
      const first = this.runEnd(Math.min(cell, HERE), -1);
      const last = this.runEnd(Math.max(cell, HERE), 1);
      if (last - first !== 3 || window[first - 1] !== R.empty || window[last + 1] !== R.empty) continue;
      if (window[sense < 0 ? last + 2 : first - 2] !== black) return cell;
    }
    return NONE;
  }

  /** How many cells make a run whose first five hold the point. */
  private fiveFills(): number {
    // With six stones on the board no four counts; in play black then has only three, too few for two fours.
    if (this.grid.count === 6) return 0;
    let fills = 0;
    for (let sense = -1; sense <= 1; sense += 2) {
      const cell = this.firstEmpty(sense);
      if (cell === NONE || cell === WINDOW - 1) continue;
      const first = this.runEnd(Math.min(cell, HERE), -1);
      if (this.runEnd(Math.max(cell, HERE), 1) - first >= 4 && first + 4 >= HERE) fills++;
    }
    return fills;
  }
}

function fiveApart(below: number, above: number): boolean {
  return below !== NONE && above - below === 5;
}
