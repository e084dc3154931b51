/*
 * Draws the landscape behind one page of a level map as a single SVG. The level places become
 * stops, the stops become a curved road, and sights are set on the side of the page that the road
 * leaves free. The neighbouring pages' stops are included too, so that the road continues across
 * the page edges. Colours depend on the game, and the pass number shifts which sights appear.
 */
import { memo } from '#engine/memo.ts';
import type { Point } from '#engine/stage.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import css from './map.module.css';
import { type DEndgameComData, PAGE_WIDTH } from './model.ts';

/** From a place up to the middle of its plate. */
export const PLATE_RISE = 48;
/**
 * The least height for each sight; what is left over is shared out between them.
 */
const SIGHT_SPACING = 235;

interface Scenery {
  ground: string;
  far: string;
  near: string;
  leaf: string;
}

/**
 * The Record type makes the compiler ask for an entry when a playable game is added.
 */
export const SCENERY: Record<PlayableKind, Scenery> = {
  [GameKind.go]: { ground: '#dfe9d6', far: '#a9c6ad', near: '#6f9f86', leaf: '#35705a' },
  [GameKind.cchess]: { ground: '#f1e4c6', far: '#b9c7ae', near: '#7fa493', leaf: '#b5533a' },
  [GameKind.chess]: { ground: '#dfe6ea', far: '#b0bfd3', near: '#7d92b5', leaf: '#3f6a72' },
  [GameKind.checkers]: { ground: '#eedfc4', far: '#d6bb90', near: '#b58e5c', leaf: '#66793f' },
  [GameKind.gobang]: { ground: '#f3ead0', far: '#cbd0a0', near: '#9aab74', leaf: '#c08a2a' },
  [GameKind.sudoku]: { ground: '#d9eae8', far: '#a5cbcc', near: '#6ba5ae', leaf: '#1d6478' },
};

/**
 * The origin is the foot of the trunk, so x and y say where the tree stands.
 */
const tree = (x: number, y: number, leaf: string) => (
  <g transform={`translate(${x} ${y})`}>
    <path d="M0 0v-30" stroke="#6b4420" stroke-width="6" stroke-linecap="round" />
    <path d="M-30-20q20-14 30-40 10 26 30 40zM-22-44q14-12 22-38 8 26 22 38z" fill={leaf} />
  </g>
);

/**
 * Each is drawn around its own origin and moved into place later. The backdrop steps through the
 * list by two, which with five entries repeats none within five: pass 0 gives 0, 2, 4, 1, 3 and
 * pass 1 gives 1, 3, 0, 2, 4. Another number of entries may break that.
 */
const SIGHTS = [
  ({ far, near, ground }: Scenery) => (
    <>
      <path d="M-30 60Q20 40 48-40q14-32 28 0 22 76 74 100z" fill={far} />
      <path d="M-150 70Q-80 50-48-72q16-44 32 0Q12 44 84 70z" fill={near} />
      <path d="M-130 46h90m30 12h110" stroke={ground} stroke-width="9" stroke-linecap="round" />
    </>
  ),
  ({ far, leaf }: Scenery) => (
    <>
      <path d="M-120 56Q0-10 120 56z" fill={far} />
      {tree(-44, 40, leaf)}
      {tree(8, 28, leaf)}
      {tree(56, 48, leaf)}
    </>
  ),
  ({ far, near }: Scenery) => (
    <>
      <ellipse cy="20" rx="124" ry="46" fill={far} />
      <path d="M-86 22q12-12 24 0t24 0M30 38q12-12 24 0t24 0" fill="none" stroke="#fffdf8" stroke-width="4" />
      <path d="M-22 4h76q-10 18-38 18T-22 4z" fill="#6b4420" />
      <path d="M14 0v-66q34 26 30 66z" fill="#fffdf8" stroke={near} stroke-width="2" />
    </>
  ),
  ({ near, leaf }: Scenery) => (
    <>
      <path d="M-124 66Q-70 20-44 18h88q30 4 80 48z" fill={near} />
      <path d="M-26 18v-46M26 18v-46M-26 2h52" stroke="#a8402c" stroke-width="6" />
      <path d="M-62-36Q-22-36 0-76q22 40 62 40-10 14-30 12h-64q-20 2-30-12z" fill="#17585a" />
      {tree(84, 56, leaf)}
    </>
  ),
  () => (
    <path
      d="M-90 20a22 22 0 0 1 14-38 34 34 0 0 1 64-8 26 26 0 0 1 44 16 16 16 0 0 1 6 30zM20 52a12 12 0 0 1 8-22 20 20 0 0 1 38 0 12 12 0 0 1 8 22z"
      fill="#fffdf8"
    />
  ),
];

/** Down from the top of the page, with the neighbouring pages' places, so that they draw the same road where they meet. */
function stopsOf({ levelPosArr, bigPointBgH, itemRender }: DEndgameComData): Point[] {
  // Places are measured up from the bottom, SVG down from the top. On a page 1000 high, a bottom
  // of 100 gives y = 1000 - 100 - 48 = 852.
  const own = levelPosArr.map(({ left, bottom }) => ({
    x: left + itemRender.width / 2,
    y: bigPointBgH - bottom - PLATE_RISE,
  }));
  const moved = (stops: Point[], by: number) => stops.map(({ x, y }) => ({ x, y: y + by }));
  // The page below comes first and the page above last, so the places must be listed from the
  // bottom up, or the road would double back at the edges.
  return [...moved(own, bigPointBgH), ...own, ...moved(own, -bigPointBgH)];
}

/** A smooth curve through the stops. */
function roadThrough(stops: readonly Point[]): string {
  // Gives a control point for the curve at a stop: a fifth of the way from the stop before to the
  // stop after, added for the leg that leaves and subtracted for the leg that arrives. Both lie on
  // one line through the stop, so the road has no kink there. Between stops at y 900 and 500, a
  // stop at 700 gets 780 on arrival and 620 on leaving.
  const pull = (index: number, stop: Point, sign: number) => {
    // The first and last stops lack a neighbour and stand in for it themselves.
    const [before = stop, after = stop] = [stops[index - 1], stops[index + 1]];
    return `${stop.x + (sign * (after.x - before.x)) / 5} ${stop.y + (sign * (after.y - before.y)) / 5}`;
  };
  const legs = stops.map((stop, index) => {
    const from = stops[index - 1];
    // The first stop only moves the pen; each later one adds a cubic curve from the stop before
    // it.
    return `${from ? `C${pull(index - 1, from, 1)} ${pull(index, stop, -1)} ` : 'M'}${stop.x} ${stop.y}`;
  });
  return legs.join('');
}

/** Down the page, each on the side that the nearest stop leaves free. */
function sightPlaces(stops: readonly Point[], height: number): Point[] {
  // A height of 1000 gives 4 sights, centred at 125, 375, 625 and 875. Below 235 there are none.
  const count = Math.floor(height / SIGHT_SPACING);
  return Array.from({ length: count }, (_, index) => {
    const y = ((index + 0.5) * height) / count;
    // Without a start value reduce throws on an empty list, so a page needs at least one place. In
    // a tie the later stop wins.
    const nearest = stops.reduce((a, b) => (Math.abs(a.y - y) < Math.abs(b.y - y) ? a : b));
    // The distance from the edge runs through 95, 125 and 155, so the sights do not stand in a
    // column.
    const inset = 95 + 30 * (index % 3);
    return { x: nearest.x > PAGE_WIDTH / 2 ? inset : PAGE_WIDTH - inset, y };
  });
}

/** The landscape of one page, with a road through its places. */
export const Backdrop = memo(({ scene, pass }: { scene: DEndgameComData; pass: number }) => {
  const stops = stopsOf(scene);
  // One path is stroked three times: the 38 wide stroke over the 46 wide one leaves a rim of 4 on
  // each side, and the dashes run along the middle.
  const road = roadThrough(stops);
  const scenery = SCENERY[scene.type];
  return (
    <svg
      class={css.backdrop}
      viewBox={`0 0 ${PAGE_WIDTH} ${scene.bigPointBgH}`}
      preserveAspectRatio="none"
      aria-hidden="true"
    >
      {sightPlaces(stops, scene.bigPointBgH).map(({ x, y }, index) => (
        <g key={index} transform={`translate(${x} ${y})`}>
          {SIGHTS[(2 * index + pass) % SIGHTS.length]?.(scenery)}
        </g>
      ))}
      <g fill="none" stroke-linecap="round">
        <path d={road} stroke="#d3bd8e" stroke-width="46" />
        <path d={road} stroke="#fbf4e0" stroke-width="38" />
        <path d={road} stroke="#d9b36a" stroke-width="6" stroke-dasharray="1 22" />
      </g>
    </svg>
  );
});
