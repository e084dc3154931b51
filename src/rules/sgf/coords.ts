/*
 * Translates points and colours to and from SGF text. A letter's place in `COORD_LETTERS` is its
 * coordinate: "a" is 0, "h" is 7 and "A" is 26.
 */
import { NO_POINT, StoneColor, type StonePoint } from '../stones/model.ts';

export const COORD_LETTERS = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** Two letters, or the empty text for a pass. */
export function pointToSgfCoord({ x, y }: StonePoint): string {
  const column = COORD_LETTERS[x];
  const row = COORD_LETTERS[y];
  return column && row ? column + row : '';
}

export function sgfCoordToPoint(text: string | undefined): StonePoint {
  // Any other length gives `NO_POINT`, whereas an unknown character in a two-character text gives
  // -1 on its own axis only.
  if (text?.length !== 2) return NO_POINT;
  return { x: COORD_LETTERS.indexOf(text.charAt(0)), y: COORD_LETTERS.indexOf(text.charAt(1)) };
}

export function sgfToColor(text: string): StoneColor {
  if (text === 'B') return StoneColor.BLACK;
  return text === 'W' ? StoneColor.WHITE : StoneColor.EMPTY;
}

export function colorToSgf(color: StoneColor): string {
  return color === StoneColor.BLACK ? 'B' : 'W';
}
