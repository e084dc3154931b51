import { otherColor, type ServerColor } from '#protocol/game.ts';

/** The moves of a game as a value. It is never changed, only replaced, so boards and reviews can simply follow it. */
export interface GameLine {
  /** The start position, in the game's own notation. */
  readonly start: string;
  /** As they travel on the wire; move number n is `moves[n - 1]`. The sides alternate, so a pass is a move too. */
  readonly moves: readonly string[];
  /** Whose move it would be now. */
  readonly turn: ServerColor;
  /** The whole record as text, for reviews and saving. */
  readonly text: string;
}

/** Whether `line` is `earlier` with any number of moves added, none included. */
export function continues(line: GameLine, earlier: GameLine): boolean {
  if (line === earlier) return true;
  return line.start === earlier.start && earlier.moves.every((move, index) => move === line.moves[index]);
}

export function isSameLine(a: GameLine, b: GameLine): boolean {
  return a.moves.length === b.moves.length && a.turn === b.turn && continues(a, b);
}

/** The first `count` moves, for a board to draw. Its `text` is still that of the whole record. */
export function lineUpTo(line: GameLine, count: number): GameLine {
  const later = line.moves.length - count;
  if (later <= 0) return line;
  return { ...line, moves: line.moves.slice(0, count), turn: later % 2 ? otherColor(line.turn) : line.turn };
}
