/*
 * Draws a sudoku board from its model, as buttons for play or as a plain picture. BoardView lays
 * out the grid and makes one Cell per playable point; Cell handles place, ground and taps, and
 * Content what is written inside. Both are memoised and read the board through useDerived, so a
 * change in selection or pending digit need not redraw the whole board. Taps go to board.input,
 * and the view itself keeps no state.
 */
import { memo, useDerived } from '#engine/memo.ts';
import { ESpecialMode } from '#protocol/sudoku-kinds.ts';
import { range } from '#rules/range.ts';
import { type Grid, type Point, sudokusAt } from '#rules/sudoku/grid.ts';
import { CELL_COLOR } from '#rules/sudoku/model.ts';
import { linesOf, placeInBox } from '#rules/sudoku/variants.ts';
import { cx } from '#ui/kit/classes.ts';
import { quickTap } from '#ui/kit/quick-tap.ts';
import css from './board.module.css';
import type { UISudokuBoard } from './board.ts';
import { inkOf, type UICellItem } from './cell.ts';
import { GridLines } from './grid-lines.tsx';
import { skinVariables } from './skin.ts';

const BACKGROUNDS = {
  [CELL_COLOR.NORMAL]: undefined,
  [CELL_COLOR.SELECT]: css.select,
  [CELL_COLOR.RANGE]: css.range,
  [CELL_COLOR.EQUAL]: css.equal,
  [CELL_COLOR.ERROR]: css.error,
};

/**
 * Indexed by placeInBox, so cells at the same place in different boxes share a tint.
 */
const PLACE_TINTS = ['#f4a79b', '#f5d56e', '#8fd0a0', '#8fc3f0', '#c9a9ec', '#ffffff'];

/** The ground of the cells that a variant ties together. */
function tintOf(grid: Grid, point: Point): string | undefined {
  // This mode ties every cell to others by its place in the box, so it returns before lines and
  // overlaps are looked at.
  if (grid.mode === ESpecialMode.SixApposition) {
    return `color-mix(in srgb, ${PLACE_TINTS[placeInBox(grid, point)]} 38%, var(--plain))`;
  }
  // A cell is tinted if it lies on one of the variant's lines or belongs to more than one sudoku
  // of a joined grid. A plain cell gives undefined, which leaves the tint unset.
  const onLine = linesOf(grid).some((line) => line.some(({ x, y }) => x === point.x && y === point.y));
  return onLine || sudokusAt(grid, point) > 1 ? 'var(--tinted)' : undefined;
}

interface CellProps {
  board: UISudokuBoard;
  cell: UICellItem;
  still?: boolean;
}

/**
 * Shows the first thing that applies: a digit awaiting confirmation, a placed digit, the
 * candidates, then the notes. A cell with a number therefore hides any notes it still has.
 */
const Content = memo(({ board, cell }: CellProps) => {
  // Only the cell being confirmed gets the pending digit. For the others this stays false, so they
  // have no reason to redraw when the digit changes.
  const pending = useDerived(() => board.input.confirmCell === cell && board.input.pending, [board, cell]);
  if (pending) {
    return (
      <span class={cx(css.digit, css.pending)} data-ink={inkOf(board.playerColor)}>
        {pending.digit}
      </span>
    );
  }
  if (cell.number)
    return (
      <span class={css.digit} data-name="num" data-ink={cell.color}>
        {cell.number}
      </span>
    );
  // More than three candidates take the extra "many" class.
  if (cell.cacheStr) {
    return (
      <span
        class={cx(css.candidates, cell.cacheStr.length > 3 && css.many)}
        data-name="label_cache"
        data-ink={cell.color}
      >
        {cell.cacheStr}
      </span>
    );
  }
  // A note is marked by 1 at the digit's index less one, so with no 1 in the array there is
  // nothing to draw.
  if (!cell.noteArray.includes(1)) return null;
  // Each place gets a span, even an empty one, so that a digit keeps its spot. noteArray[4] set
  // shows 5 in the fifth span, whichever other notes exist.
  return (
    <span class={css.notes} data-name="box_note">
      {range(board.grid.digits).map((place) => (
        <span key={place}>{cell.noteArray[place] ? place + 1 : ''}</span>
      ))}
    </span>
  );
});

const Cell = memo(({ board, cell, still }: CellProps) => {
  const { x, y } = cell.cellPoint;
  // A new selection redraws only the cells whose look it changes.
  const background = useDerived(() => board.backgroundOf(cell), [board, cell]);
  const selected = useDerived(() => cell === board.input.selectCell, [board, cell]);
  // Grid lines count from 1 and points from 0, with the row first: the cell at x 4, y 0 gets "1 /
  // 5". Both the button and the still picture use this look.
  const look = {
    class: cx(css.cell, BACKGROUNDS[background]),
    style: { gridArea: `${y + 1} / ${x + 1}`, '--tint': tintOf(board.grid, cell.cellPoint) },
    'data-name': `cell_${x}_${y}`,
    children: <Content board={board} cell={cell} />,
  };
  // Returns after the hooks above, which must run in the same order on every render.
  if (still) return <span {...look} />;
  const onTap = () => board.input.onTouch(cell);
  return (
    <button
      type="button"
      aria-label={`第${y + 1}行第${x + 1}列 ${cell.number || '空'}`}
      aria-pressed={selected}
      onClick={onTap}
      {...quickTap(onTap)}
      {...look}
    />
  );
});

interface BoardViewProps {
  board: UISudokuBoard;
  /** A board style in place of the player's own. */
  skin?: string;
  /** Only a picture: its cells are no buttons. */
  still?: boolean;
  /** It is square, and as wide as its container unless this says otherwise. */
  class?: string;
}

export function BoardView({ board, skin, still, class: className }: BoardViewProps) {
  const { grid, cellArray } = board;
  // CSS lays out the board from these. The notes take the shape of a box, so a box 3 wide and 2
  // high gives three columns and two rows of notes.
  const shape = { '--width': grid.width, '--note-columns': grid.boxWidth, '--note-rows': grid.boxHeight };
  // Points that belong to no sudoku are left out. The gaps remain open, because each cell is
  // placed by its own coordinates and not by its order.
  return (
    <div class={cx(css.board, className)} style={{ ...skinVariables(skin), ...shape }} data-name="img_board">
      <div class={css.cells}>
        <GridLines grid={grid} />
        {cellArray
          .filter((cell) => sudokusAt(grid, cell.cellPoint) > 0)
          .map((cell) => (
            <Cell key={cell.index} board={board} cell={cell} still={still} />
          ))}
      </div>
    </div>
  );
}
