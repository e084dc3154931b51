import { movesUpTo } from '../stones/line.ts';
import type { StoneColor, StoneMove, StonePoint } from '../stones/model.ts';
import { colorToSgf, pointToSgfCoord, sgfCoordToPoint, sgfToColor } from './coords.ts';

/** A stone put on the board, or a pass. */
export interface StonePlay {
  readonly color: StoneColor;
  readonly pt: StonePoint;
}

export const isPass = ({ pt }: StonePlay) => pt.x < 0;

/** The move that only carries a record's set-up stones is no play. */
export const playsUpTo = (last: StoneMove | undefined): StoneMove[] => movesUpTo(last).filter(({ index }) => index > 0);

/** Passes are written too, so that the moves keep their numbers. */
export function playsToSgf(plays: readonly StonePlay[]): string {
  return plays.map(({ color, pt }) => `;${colorToSgf(color)}[${pointToSgfCoord(pt)}]`).join('');
}

/** An answer travels as move nodes, without the first semicolon. */
export const writeNodes = (plays: readonly StonePlay[]): string => playsToSgf(plays).slice(1);

export function readNodes(text: string): StonePlay[] {
  const nodes = [...text.matchAll(/\b([BW])\[(\w*)]/g)];
  return nodes.map(([, color = '', at]) => ({ color: sgfToColor(color), pt: sgfCoordToPoint(at) }));
}

/** The form in which a record is sent or stored: its passes are left out. */
export const stonesToSgf = (plays: readonly StonePlay[]): string => playsToSgf(plays.filter((play) => !isPass(play)));

/** The value of AB or AW. */
export function setUpRun(setUp: readonly StonePlay[], color: StoneColor): string | undefined {
  const stones = setUp.filter((stone) => stone.color === color);
  return stones.map(({ pt }) => `[${pointToSgfCoord(pt)}]`).join('') || undefined;
}
