/*
 * Draws the small tag that shows which colour a player has. The game kind and the colour pick an
 * entry of SIDES, which gives the spoken name, the glyph if there is one, and for sudoku a fixed
 * material. The other kinds take their material from the piece skin, and either way it ends up in
 * the inline style of one span.
 */
import { CSkinMgr, type Material } from '#core/skins.ts';
import { memo } from '#engine/memo.ts';
import { ServerColor } from '#protocol/game.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import css from './head-tag.module.css';

interface Side {
  name: string;
  face?: string;
  /** For a game without pieces. */
  material?: Material;
}

const RED: Material = { face: ['#e0664f', '#a52a1a'], edge: '#7a1c10', ink: '#fffdf8' };
const BLUE: Material = { face: ['#4d9fc4', '#1d5478'], edge: '#143c57', ink: '#fffdf8' };

const sides = (face?: string) => ({ light: { name: '白方', face }, dark: { name: '黑方', face } });

const SIDES: Record<PlayableKind, { light: Side; dark: Side }> = {
  [GameKind.go]: sides(),
  [GameKind.gobang]: sides(),
  [GameKind.chess]: sides('♔'),
  [GameKind.checkers]: sides('◎'),
  [GameKind.cchess]: { light: { name: '红方', face: '帥' }, dark: { name: '黑方', face: '將' } },
  [GameKind.sudoku]: {
    light: { name: '红方', face: '红', material: RED },
    dark: { name: '蓝方', face: '蓝', material: BLUE },
  },
};

interface HeadGameTagProps {
  kind: PlayableKind;
  color: ServerColor;
  size?: number;
  /** By default the player's own pieces. */
  skinStyle?: string;
}

/** The colour that someone plays, shown beside his head. As SVG text, letters cost a list 20 ms on a modest phone. */
export const HeadGameTag = memo(({ kind, color, size = 44, skinStyle }: HeadGameTagProps) => {
  // Any colour other than White counts as dark.
  const shade = color === ServerColor.White ? 'light' : 'dark';
  // The default is evaluated only where the side has no material of its own, so sudoku never asks
  // the skin manager and ignores `skinStyle`.
  const { name, face, material = CSkinMgr.getPieceStyleSkin(kind, skinStyle)[shade] } = SIDES[kind][shade];
  const [lit, shaded] = material.face;
  // The glyph scales with the tag: the default size of 44 gives a font of about 24.4px.
  const look = {
    borderColor: material.edge,
    background: `radial-gradient(75% 75% at 36% 30%, ${lit}, ${shaded})`,
    color: material.ink,
    fontSize: `${size / 1.8}px`,
  };
  return (
    <span role="img" aria-label={name} class={css.tag} style={look}>
      {face && <span class={kind === GameKind.chess ? css.chessman : undefined}>{face}</span>}
    </span>
  );
});
