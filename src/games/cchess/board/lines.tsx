/*
 * Draws the fixed markings of the board as SVG: the grid with its palaces, the corner marks at the
 * starting posts, the river text and the file numbers. Coordinates come from the `Grid` that is
 * passed in, so the drawing follows its margins. `BoardLines` does not depend on the flip;
 * `FileLabels` does.
 */
import type { BoardSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import type { Grid } from '#play/board/grid.ts';
import { range } from '#rules/range.ts';
import css from './board.module.css';
import { COLUMNS, ROWS } from './placement.ts';

/** Where the cannons and pawns start. */
const POSTS: Point[] = [
  ...[1, 7].flatMap((x) => [2, 7].map((y) => ({ x, y }))),
  ...[0, 2, 4, 6, 8].flatMap((x) => [3, 6].map((y) => ({ x, y }))),
];

/**
 * Each side gets an upper and a lower bracket around the point. For right and below, the path
 * starts at (x + 17, y + 6), runs 11 left and then 11 down, ending at (x + 6, y + 17).
 */
function postPath(grid: Grid, post: Point): string {
  const { x, y } = grid.coordToLocal(post);
  // A post on an edge file has a neighbour on one side only, so a pawn post at column 0 gets just
  // its right-hand brackets.
  const sides = [-1, 1].filter((dx) => grid.contains({ x: post.x + dx, y: post.y }));
  return sides.flatMap((dx) => [-1, 1].map((dy) => `M${x + 17 * dx} ${y + 6 * dy}h${-11 * dx}v${11 * dy}`)).join('');
}

function gridPath(grid: Grid): string {
  // Files stop at row 4 and resume at row 5 to leave the river open. The outer rectangle in
  // `BoardLines` closes the two edge files across it.
  const files = range(COLUMNS).flatMap((x) => [grid.column(x, 0, 4), grid.column(x, 5, 9)]);
  const diagonal = (x: number, y: number, across: number): [Point, Point] => [
    { x, y },
    { x: x + across, y: y + 2 },
  ];
  // Two crossing diagonals for each palace, for example (3, 0) to (5, 2) and (5, 0) to (3, 2).
  const palaces = [0, 7].flatMap((y) => [diagonal(3, y, 2), diagonal(5, y, -2)]);
  return grid.path(...range(ROWS).map((y) => grid.row(y)), ...files, ...palaces);
}

/** The grid, the palaces and the river: the same from either side. */
export const BoardLines = memo(({ grid, skin }: { grid: Grid; skin: BoardSkin }) => {
  const { marginX, marginY, width, height } = grid;
  return (
    <>
      <g fill="none" stroke={skin.line}>
        <path d={gridPath(grid)} stroke-width="1.8" />
        <path d={POSTS.map((post) => postPath(grid, post)).join('')} stroke-width="1.5" opacity="0.7" />
        <rect x={marginX} y={marginY} width={width - 2 * marginX} height={height - 2 * marginY} stroke-width="3.2" />
      </g>
      <g class={css.river} fill={skin.text}>
        <text {...grid.coordToLocal({ x: 2, y: 4.5 })}>楚 河</text>
        <text {...grid.coordToLocal({ x: 6, y: 4.5 })}>汉 界</text>
      </g>
    </>
  );
});

/** Each side counts the files from its own right. */
export const FileLabels = memo(({ grid, skin, flip }: { grid: Grid; skin: BoardSkin; flip: boolean }) => {
  // The position is turned but the text stays upright. Black's "1" is at the top left for red and
  // moves to the bottom right when the board is flipped.
  const label = (text: string, point: Point) => (
    <text key={text} {...grid.coordToLocal(flip ? grid.turned(point) : point)}>
      {text}
    </text>
  );
  return (
    <g class={css.files} fill={skin.text}>
      {[...'123456789'].map((text, x) => label(text, { x, y: -0.68 }))}
      {[...'九八七六五四三二一'].map((text, x) => label(text, { x, y: 9.7 }))}
    </g>
  );
});
