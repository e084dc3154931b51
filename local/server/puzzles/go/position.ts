/*
 * Converts go problems between three forms: the table's compact text, the task used in play, and
 * an SGF record. Points are two SGF letters in all the text, and black's stones come before
 * white's.
 */
import { ServerColor } from '#protocol/game.ts';
import { GoColor } from '#rules/go/model.ts';
import type { GoPlay } from '#rules/go/replay.ts';
import { pointToSgfCoord, sgfCoordToPoint } from '#rules/sgf/coords.ts';
import { playsToSgf, setUpRun } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { otherColor } from '#rules/stones/model.ts';
import type { Row } from '../table.ts';

export interface GoTask {
  readonly size: number;
  readonly setUp: readonly GoPlay[];
  /** The player, who begins. */
  readonly color: GoColor;
  /** Both sides' moves up to the win. */
  readonly line: readonly GoPlay[];
}

/**
 * The order of the two runs in a row's start; writing and reading both depend on it.
 */
const COLORS = [GoColor.BLACK, GoColor.WHITE];

/** A row's position: the size, black's points and white's. */
export function startOf({ size, setUp }: Pick<GoTask, 'size' | 'setUp'>): string {
  const points = (color: GoColor) =>
    setUp.filter((stone) => stone.color === color).map(({ pt }) => pointToSgfCoord(pt));
  // Black on aa and bb and white on cc, size 9, give "9 aabb cc". A colour without stones leaves
  // an empty run but keeps its space, so the other run stays in place.
  return [size, ...COLORS.map((color) => points(color).join(''))].join(' ');
}

export function taskOf({ start, player, line }: Row): GoTask {
  const [size, ...runs] = start.split(' ');
  const color = player === ServerColor.Black ? GoColor.BLACK : GoColor.WHITE;
  const stone = (at: string, color: GoColor) => ({ pt: sgfCoordToPoint(at), color });
  // An empty or absent run gives no stones. The line's even indexes belong to the player, the odd
  // ones to his opponent.
  return {
    size: Number(size),
    setUp: COLORS.flatMap((color, index) => (runs[index]?.match(/../g) ?? []).map((at) => stone(at, color))),
    color,
    line: line.map((at, index) => stone(at, index % 2 ? otherColor(color) : color)),
  };
}

/**
 * Without plays the record holds the bare position. The bracket at the end closes the game after
 * the last play.
 */
export function sgfOf({ size, setUp }: Pick<GoTask, 'size' | 'setUp'>, plays: readonly GoPlay[] = []): string {
  const root = { SZ: size, AB: setUpRun(setUp, GoColor.BLACK), AW: setUpRun(setUp, GoColor.WHITE) };
  return `${SGF_HEADER}${propertiesToSgf(root)}${playsToSgf(plays)})`;
}
