import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import type { BoardSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import { taps } from '#engine/taps.ts';
import css from './board.module.css';
import type { Grid } from './grid.ts';

/** Positions are in the grid's drawing units. */
export interface BoardTouches {
  onTouch(local: Point): void;
  /** Where a finger that has slid is taken to have tapped. Without it, where it lifts. */
  aim?(landed: Point, lifted: Point): Point;
  onTouchDown?(local: Point): void;
  onTouchMove?(local: Point): void;
  /** The pointer left the board; `pressed` if a press begun on it is still down. */
  onTouchOut?(local: Point, pressed: boolean): void;
}

interface SurfaceProps {
  grid: Grid;
  skin: BoardSkin;
  label: string;
  name?: string;
  class?: string;
  touches: BoardTouches;
  /** Names the point shown at a place of the grid. */
  pointName: (shown: Point) => string;
  /** What stays during a game: lines and lettering. It has a sheet of its own, which a move does not repaint. */
  ground: ComponentChildren;
  /** The same, over the pieces. */
  labels?: ComponentChildren;
  children: ComponentChildren;
}

const RIM = 5;

/** Measured on the page, so it holds at any scale of the stage and in a box of any shape. */
function toLocal(grid: Grid, box: DOMRect, { clientX, clientY }: PointerEvent): Point {
  const scale = Math.min(box.width / grid.width, box.height / grid.height);
  return {
    x: (clientX - box.left - box.width / 2) / scale + grid.width / 2,
    y: (clientY - box.top - box.height / 2) / scale + grid.height / 2,
  };
}

/** The browser arranges its layers anew whenever the extent of one changes, so an invisible ground holds it. */
function Sheet({ grid: { width, height }, children }: Pick<SurfaceProps, 'grid' | 'children'>) {
  return (
    <svg class={css.sheet} viewBox={`0 0 ${width} ${height}`} aria-hidden>
      <rect width={width} height={height} fill="transparent" />
      {children}
    </svg>
  );
}

/** It also tells where its points are: their names column by column, and the measures of the grid. */
const Slab = memo(({ grid, skin, pointName }: Pick<SurfaceProps, 'grid' | 'skin' | 'pointName'>) => {
  const id = useId();
  const slab = { x: RIM / 2, y: RIM / 2, width: grid.width - RIM, height: grid.height - RIM, rx: 16 };
  return (
    <g
      data-points={grid.points.map((point) => pointName(point) || '-').join(' ')}
      data-grid={[grid.rows, grid.cell, grid.marginX, grid.marginY].join(' ')}
    >
      <linearGradient id={id} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0" stop-color={skin.surface[0]} />
        <stop offset="1" stop-color={skin.surface[1]} />
      </linearGradient>
      <rect {...slab} y={slab.y + 7} fill="#000" fill-opacity="0.22" />
      <rect {...slab} fill={`url(#${id})`} stroke={skin.frame} stroke-width={RIM} />
    </g>
  );
});

/** The slab that every board is drawn on. It fills its parent's width, and shrinks to fit a set height. */
export function BoardSurface({ grid, skin, label, name = 'board', touches, pointName, ...props }: SurfaceProps) {
  const at = (event: PointerEvent & { currentTarget: Element }) =>
    toLocal(grid, event.currentTarget.getBoundingClientRect(), event);
  const tapAt = (event: PointerEvent & { currentTarget: Element }) => {
    const { currentTarget: board } = event;
    return (landing: PointerEvent) => {
      const box = board.getBoundingClientRect();
      const lifted = toLocal(grid, box, event);
      touches.onTouch(touches.aim?.(toLocal(grid, box, landing), lifted) ?? lifted);
    };
  };

  return (
    <div
      class={`${css.surface} ${props.class ?? ''}`}
      style={{ '--mark': skin.mark, aspectRatio: `${grid.width} / ${grid.height}` }}
      role="img"
      aria-label={label}
      data-name={name}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        taps.press(event, tapAt(event));
        touches.onTouchDown?.(at(event));
      }}
      onPointerMove={(event) => {
        taps.slide(event, tapAt(event));
        touches.onTouchMove?.(at(event));
      }}
      onPointerUp={(event) => {
        taps.slide(event, tapAt(event));
        if (!taps.lift(event)) touches.onTouchOut?.(at(event), false);
      }}
      onPointerLeave={(event) => {
        const pressed = taps.cancel(event);
        touches.onTouchOut?.(at(event), pressed);
      }}
      onPointerCancel={(event) => taps.cancel(event)}
      // The click that follows a touch would land on a dialog that the tap has just opened.
      onTouchEnd={(event) => event.cancelable && event.preventDefault()}
    >
      <Sheet grid={grid}>
        <Slab grid={grid} skin={skin} pointName={pointName} />
        {props.ground}
      </Sheet>
      <Sheet grid={grid}>{props.children}</Sheet>
      {props.labels && <Sheet grid={grid}>{props.labels}</Sheet>}
    </div>
  );
}
