import { GoColor, type GoMove } from '#rules/go/model.ts';
import type { FSgf } from '#rules/sgf/reader.ts';
import { moveToSgf, propertiesToSgf, SGF_HEADER, type SgfProperties } from '#rules/sgf/writer.ts';
import { getFirstMove } from '#rules/stones/line.ts';

/** A number that the record does not give is left out, for the caller's own default. */
export interface GoCfg {
  ab: string;
  aw: string;
  boardsize?: number;
  komi?: number;
  color: GoColor;
  handicap?: number;
  level: number;
}

export function getCfg(record: FSgf): GoCfg {
  return {
    ...record.getAWAB(),
    boardsize: record.getWholeNumber('SZ'),
    komi: record.getDecimal('KM'),
    color: GoColor.EMPTY,
    handicap: record.getWholeNumber('HA'),
    level: 0,
  };
}

/** The line that ends with the move. */
export function save(move: GoMove | undefined, properties: SgfProperties = {}): string {
  return `${SGF_HEADER}${propertiesToSgf(properties)}${moveToSgf(getFirstMove(move), move?.index)})`;
}
