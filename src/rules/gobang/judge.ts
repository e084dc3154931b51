import { FoulJudge } from './engine/foul.ts';
import { Grid, getIndex, R } from './engine/grid.ts';
import { type FoulVerdict, GobangColor, type GobangPoint, type GobangStone } from './model.ts';

function gridOf(stones: readonly GobangStone[]): Grid {
  const grid = new Grid();
  for (const { pt, color } of stones) {
    const index = getIndex(pt.x, pt.y);
    if (index >= 0 && color !== GobangColor.EMPTY) grid.place(index, color === GobangColor.BLACK ? R.com : R.hum);
  }
  return grid;
}

/** What the competition rule says to a black stone on the empty point `pt`. */
export function judgeFoul(stones: readonly GobangStone[], pt: GobangPoint): FoulVerdict {
  return new FoulJudge(gridOf(stones), R.com).isFoul(getIndex(pt.x, pt.y));
}

/** The first five stones in a row, of either colour. */
export function findFive(stones: readonly GobangStone[]): GobangPoint[] | undefined {
  return gridOf(stones).getResult();
}
