import { movesFrom } from '../stones/line.ts';
import type { StoneMove } from '../stones/model.ts';
import { stonesToSgf } from './plays.ts';

export const SGF_HEADER = '(;GM[1]FF[4]CA[UTF-8]';

/** Written in the order given, leaving out what is undefined. AB and AW take ready-made runs such as "[dd][pp]". */
export type SgfProperties = Readonly<Record<string, string | number | boolean | undefined>>;

export function propertiesToSgf(properties: SgfProperties): string {
  return Object.entries(properties)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) =>
      key === 'AB' || key === 'AW' ? `${key}${value}` : `${key}[${String(value).replace(/[\]\\]/g, '\\$&')}]`,
    )
    .join('');
}

/** The move nodes from `first` on. Passes are not written. */
export function moveToSgf(first: StoneMove | undefined, lastIndex = Number.POSITIVE_INFINITY): string {
  return stonesToSgf(movesFrom(first).filter(({ index }) => index <= lastIndex));
}
