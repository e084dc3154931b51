import { ServerColor } from '#protocol/game.ts';

/** A game's own colours for the server's two sides, and for nobody. Shared code speaks `ServerColor` only. */
export interface ColorTable<Color> {
  readonly black: Color;
  readonly white: Color;
  readonly none: Color;
}

/** The drawn colour of a room request reads back as black. */
export function localColor<Color>(colors: ColorTable<Color>, color: number | undefined): Color {
  if (color === undefined) return colors.none;
  return color === ServerColor.White ? colors.white : colors.black;
}

export function svrColor<Color>(colors: ColorTable<Color>, color: Color): ServerColor | undefined {
  if (color === colors.none) return undefined;
  return color === colors.white ? ServerColor.White : ServerColor.Black;
}
