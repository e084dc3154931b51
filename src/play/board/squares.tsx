import type { BoardSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import type { Grid } from './grid.ts';

/** The attributes of an SVG rect that covers the square around a position in drawing units. */
export const squareAround = ({ x, y }: Point, cell: number) => ({
  x: x - cell / 2,
  y: y - cell / 2,
  width: cell,
  height: cell,
});

/** A chequered field with a light square in the top left corner: the same from either side. */
export const Squares = memo(({ grid, skin }: { grid: Grid; skin: BoardSkin }) => {
  const { cell } = grid;
  const field = {
    ...squareAround(grid.coordToLocal({ x: 0, y: 0 }), cell),
    width: grid.columns * cell,
    height: grid.rows * cell,
  };
  const dark = grid.points
    .filter(({ x, y }) => (x + y) % 2)
    .map((point) => squareAround(grid.coordToLocal(point), cell))
    .map(({ x, y }) => `M${x} ${y}h${cell}v${cell}h${-cell}z`);
  return (
    <>
      <rect {...field} fill={skin.light} />
      <path d={dark.join('')} fill={skin.dark} />
      <rect {...field} fill="none" stroke={skin.line} stroke-width="2.5" />
    </>
  );
});
