/*
 * Paints stones in the two materials of a skin. StonePaints defines a gradient for each colour
 * under ids that start with `id`, and stonePaint refers to them by that prefix, so both must be
 * given the same one. GoPiece does both for a single stone and adds its shadow.
 */
import { useId } from 'preact/hooks';
import type { Material, PieceSkin } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import { StoneColor } from '#rules/stones/model.ts';

export const STONE_EDGE = 0.7;

/**
 * Any colour but BLACK, EMPTY included, gets the light material.
 */
export const materialOf = (skin: PieceSkin, color: StoneColor): Material =>
  color === StoneColor.BLACK ? skin.dark : skin.light;

export const colorName = (color: StoneColor) => (color === StoneColor.BLACK ? 'black' : 'white');

/** The paints of one board's stones, defined once however many stones there are. */
export const StonePaints = memo(({ id, skin }: { id: string; skin: PieceSkin }) => {
  return (
    <>
      {[StoneColor.BLACK, StoneColor.WHITE].map((color) => {
        // Black starts to darken at the gradient's centre and is fully shaded at 0.75; white stays
        // lit up to 0.3 and darkens as far as the rim.
        const [lit, shaded] = materialOf(skin, color).face;
        return (
          <radialGradient key={color} id={`${id}-${color}`} cx="0.35" cy="0.28" r="0.78">
            <stop offset={color === StoneColor.BLACK ? 0 : 0.3} stop-color={lit} />
            <stop offset={color === StoneColor.BLACK ? 0.75 : 1} stop-color={shaded} />
          </radialGradient>
        );
      })}
    </>
  );
});

/** Attributes that make a circle a stone. */
export function stonePaint(id: string, skin: PieceSkin, color: StoneColor) {
  return { fill: `url(#${id}-${color})`, stroke: materialOf(skin, color).edge, 'stroke-width': STONE_EDGE };
}

/** A single stone, centred on (x, y) of the drawing around it. */
export function GoPiece(props: { x: number; y: number; radius: number; color: StoneColor; skin: PieceSkin }) {
  const { x, y, radius, color, skin } = props;
  const id = useId();
  return (
    <>
      <StonePaints id={id} skin={skin} />
      <circle cx={x + radius / 14} cy={y + radius / 8} r={radius} fill="#2a1604" opacity="0.25" />
      <circle cx={x} cy={y} r={radius} {...stonePaint(id, skin, color)} />
    </>
  );
}
