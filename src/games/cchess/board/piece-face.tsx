/*
 * Draws a single Chinese chess piece as SVG, either inside a board or as a picture of its own.
 * Colour and type are taken from the piece's identity; the colour picks both the skin's palette
 * and the set of characters. `PiecePicture` wraps `PieceFace` in its own `svg`, so both look the
 * same.
 */
import { useId } from 'preact/hooks';
import { CSkinMgr, type PieceSkin } from '#core/skins.ts';
import { GameKind } from '#protocol/kinds.ts';
import { CCColor, type CChessPIECE, getColorByCChessPiece, getPieceByCChessPiece } from '#rules/cchess/model.ts';
import css from './board.module.css';

const RADIUS = 36;

const isRed = (piece: CChessPIECE) => getColorByCChessPiece(piece) === CCColor.RED;

/**
 * The piece type is the index into the string, so both strings must keep the order of the types.
 * An index past the end gives an empty text.
 */
const pieceGlyph = (piece: CChessPIECE) =>
  (isRed(piece) ? '帥仕相馬車炮兵' : '將士象馬車砲卒').charAt(getPieceByCChessPiece(piece));

/** A turned disc with its carved character, drawn around the origin. */
export function PieceFace({ piece, skin }: { piece: CChessPIECE; skin: PieceSkin }) {
  // Gradient ids are shared by the whole page, so each piece needs its own or it could be filled
  // with another's colours.
  const id = useId();
  const { face, edge, ink } = isRed(piece) ? skin.light : skin.dark;
  return (
    <>
      <radialGradient id={id} cx="0.36" cy="0.28" r="0.85">
        <stop offset="0" stop-color={face[0]} />
        <stop offset="1" stop-color={face[1]} />
      </radialGradient>
      <circle cx="1.5" cy="5" r={RADIUS + 1.5} fill="#2a1604" fill-opacity="0.12" />
      <circle cx="1" cy="4" r={RADIUS} fill="#2a1604" fill-opacity="0.2" />
      <circle cy="2" r={RADIUS} fill={edge} />
      <circle cy="-1" r={RADIUS - 0.5} fill={`url(#${id})`} stroke={edge} />
      <circle cy="-1" r={RADIUS - 6} fill="none" stroke={ink} stroke-width="1.3" stroke-opacity="0.75" />
      <text class={css.glyph} y="-2.5" fill={ink}>
        {pieceGlyph(piece)}
      </text>
    </>
  );
}

/** A piece off the board. Without a style it is in the player's own. */
export function PiecePicture({ piece, size, style }: { piece: CChessPIECE; size: number; style?: string }) {
  // The box leaves room for the shadow: radius 37.5 centred at y 5 reaches 42.5, and the box ends
  // at 43.
  return (
    <svg viewBox="-42 -41 84 84" width={size} height={size} role="img" aria-label={pieceGlyph(piece)}>
      <PieceFace piece={piece} skin={CSkinMgr.getPieceStyleSkin(GameKind.cchess, style)} />
    </svg>
  );
}
