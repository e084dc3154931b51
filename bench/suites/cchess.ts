import { START_FEN } from '#rules/cchess/notation.ts';
import { perft } from '#rules/cchess/perft.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { type Figure, perftFigures } from '../frame.ts';

export const perfts = { cchess: (depth: number, fen = START_FEN) => perft(new F_CCPos(fen), depth) };

export function* figures(): Iterable<Figure> {
  yield* perftFigures(perfts.cchess, 4, 1000);
}
