import type { StoneBoard } from '#rules/stones/board.ts';
import { type StoneColor, type StonePoint, signToColor } from '#rules/stones/model.ts';

export interface Stone extends StonePoint {
  readonly color: StoneColor;
  /** The move that put it there; none for handicap and set-up stones. */
  readonly number?: number;
}

/** What a stone board draws. */
export interface StonePosition {
  readonly size: number;
  readonly stones: readonly Stone[];
  /** None after a pass. */
  readonly last?: StonePoint;
}

const COLUMNS = 'ABCDEFGHJKLMNOPQRSTUVWXYZ';

export const columnName = (x: number) => COLUMNS.charAt(x);

/** As printed around the board: "D4". */
export const pointName = ({ x, y }: StonePoint, size: number) => `${columnName(x)}${size - y}`;

/** A point that was played on more than once carries its latest number. */
export function positionOf(board: StoneBoard, plays: readonly { readonly pt: StonePoint }[] = []): StonePosition {
  const size = board.width;
  const numbers: number[] = [];
  for (const [i, { pt }] of plays.entries()) if (pt.x >= 0) numbers[pt.y * size + pt.x] = i + 1;
  const stones: Stone[] = [];
  for (const [y, row] of board.signMap.entries()) {
    for (const [x, sign] of row.entries()) {
      if (sign) stones.push({ x, y, color: signToColor(sign), number: numbers[y * size + x] });
    }
  }
  const last = plays.at(-1)?.pt;
  return { size, stones, last: last && board.get([last.x, last.y]) ? last : undefined };
}
