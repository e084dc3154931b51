/*
 * Draws one draughtsman in SVG around the origin, so the caller places it with a transform.
 * Shadows come first, then one disc or two, then the grooves and crown on the uppermost face. The
 * skin gives the face and edge colours, while groove and crown tints depend on the side.
 */
import { useId } from 'preact/hooks';
import type { PieceSkin } from '#core/skins.ts';
import { CK_COLOR, type CK_PIECE, CK_PIECE_TYPE, ck_color_of_piece, ck_type_of_piece } from '#rules/checkers/model.ts';

const RADIUS = 31;
const THICKNESS = 4;
const SHADOW = '#1c0f03';
const CROWN = 'M-13 7L-16 -8L-7 -1L0 -13L7 -1L16 -8L13 7ZM-13 9.5H13V13H-13Z';

/** A turned draughtsman around the origin. A king is two of them, crowned. */
export function PieceFace({ piece, skin }: { piece: CK_PIECE; skin: PieceSkin }) {
  // Gradient ids are looked up in the whole document, so each piece needs its own or it could take
  // another's colours.
  const id = useId();
  const isWhite = ck_color_of_piece(piece) === CK_COLOR.WHITE;
  const isKing = ck_type_of_piece(piece) === CK_PIECE_TYPE.KING;
  const { face, edge } = isWhite ? skin.light : skin.dark;
  // The pale ring lies 1.2 below the dark one, which makes the line look cut into the wood.
  const groove = (r: number) => (
    <g fill="none" stroke-width="1.4">
      <circle r={r} cy="1.2" stroke="#fff" stroke-opacity={isWhite ? 0.9 : 0.22} />
      <circle r={r} stroke={edge} stroke-opacity={isWhite ? 0.55 : 0.9} />
    </g>
  );
  // The edge-coloured circle sits `THICKNESS` lower and shows as the disc's side.
  const disc = (y: number) => (
    <>
      <circle cy={y + THICKNESS} r={RADIUS} fill={edge} />
      <circle cy={y} r={RADIUS - 0.5} fill={`url(#${id})`} stroke={edge} />
    </>
  );
  // A king's upper disc is raised to -6 over one at 0, which leaves the lower rim visible.
  const top = isKing ? -6 : -2;
  return (
    <>
      <radialGradient id={id} cx="0.36" cy="0.28" r="0.85">
        <stop offset="0" stop-color={face[0]} />
        <stop offset="1" stop-color={face[1]} />
      </radialGradient>
      <circle cx="1.5" cy="5" r={RADIUS + 1.5} fill={SHADOW} fill-opacity="0.14" />
      <circle cx="1" cy="4" r={RADIUS} fill={SHADOW} fill-opacity="0.22" />
      {isKing && disc(0)}
      {disc(top)}
      <g transform={`translate(0 ${top})`}>
        {groove(24)}
        {isKing ? (
          <path
            d={CROWN}
            fill={isWhite ? '#c8962e' : '#f0d089'}
            stroke={isWhite ? '#7a5412' : '#b98a2f'}
            stroke-width="1.2"
            stroke-linejoin="round"
          />
        ) : (
          <>
            {groove(17)}
            {groove(9)}
          </>
        )}
      </g>
    </>
  );
}
