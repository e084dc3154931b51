import { sgfCoordToPoint } from '../../sgf/coords.ts';
import { GobangColor, type GobangStone } from '../model.ts';

/** Stones from two lists of point texts such as "hh hi". */
export function stonesOf(black: string, white = ''): GobangStone[] {
  const read = (texts: string, color: GobangColor) =>
    (texts.match(/\w\w/g) ?? []).map((text) => ({ pt: sgfCoordToPoint(text), color }));
  return [...read(black, GobangColor.BLACK), ...read(white, GobangColor.WHITE)];
}
