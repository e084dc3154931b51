/*
 * Draws the tags and arrows of a board that is being annotated as SVG. `MarkLayer` takes the tags
 * from the shared `teachMark` pool and the arrows from its annotator. Each tag is moved to its
 * shown point and scaled from 100 units to the grid's cell, so `TagPicture` can draw at a fixed
 * size around the origin.
 */
import type { Grid } from '../board/grid.ts';
import { translate } from '../board/piece-layer.tsx';
import { type Annotator, arrowCorners } from './annotator.ts';
import { MarkType, type TeachTag } from './model.ts';
import { teachMark } from './teach-mark.ts';

/** Drawn in a cell of 100 units around the origin. */
const SHAPES: Partial<Record<MarkType, { d: string; stroke: string }>> = {
  [MarkType.CHECKMARK]: { d: 'M-28 2l20 22l38 -46', stroke: '#1c8a4a' },
  [MarkType.FORK]: { d: 'M-24 -24l48 48m0 -48l-48 48', stroke: '#c81200' },
  [MarkType.SQUARE]: { d: 'M-25 -25h50v50h-50z', stroke: '#1d5fb8' },
  [MarkType.TRIANGLE]: { d: 'M0 -30l30 52h-60z', stroke: '#d2690a' },
};

const INKS: Partial<Record<MarkType, string>> = {
  [MarkType.NUMBER]: '#d300f7',
  [MarkType.LETTER]: '#c81200',
  [MarkType.ERROR_PIECE]: '#8A2CB5',
};

/**
 * A shape is drawn twice: the white stroke of 17 under the coloured one of 10 leaves a rim of 3.5
 * units on either side. The disc of an error piece comes first so that its name lies on top.
 */
function TagPicture({ tag: { type, markName, black } }: { tag: TeachTag }) {
  const shape = SHAPES[type];
  return (
    <g stroke-linecap="round" stroke-linejoin="round">
      {type === MarkType.ERROR_PIECE && (
        <circle r="44" fill={black ? '#22302f' : '#fff'} stroke="#c81200" stroke-width="5" />
      )}
      {shape && <path d={shape.d} fill="none" stroke="#fff" stroke-width="17" />}
      {shape && <path {...shape} fill="none" stroke-width="10" />}
      <text fill={INKS[type]} font-size="66" font-weight="700" stroke="#fff" stroke-width="9" paint-order="stroke">
        {markName}
      </text>
    </g>
  );
}

/** A board's tags and arrows, to be drawn over its pieces. */
export function MarkLayer({ annotator, grid }: { annotator: Annotator; grid: Grid }) {
  // A missing selected arrow becomes an empty list, which `flat` removes. A present one comes last
  // and so is painted over the others.
  const arrows = [...annotator.arrowList, annotator.selectArrow ?? []].flat();
  return (
    <>
      {[...teachMark.teachTagPool].map(([key, tag]) => (
        <g
          key={key}
          transform={`${translate(grid.coordToLocal(annotator.ways.toShown(tag)))} scale(${grid.cell / 100})`}
        >
          <TagPicture tag={tag} />
        </g>
      ))}
      {arrows.map((arrow, index) => (
        <polygon key={index} points={arrowCorners(arrow).join(' ')} fill="#ff1400" opacity="0.85" />
      ))}
    </>
  );
}
