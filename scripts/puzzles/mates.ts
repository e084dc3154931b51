// What the searches for mates in chess and in Chinese chess share. Both write a position as a FEN.
import { ServerColor } from '#protocol/game.ts';
import { type Random, shuffled } from '#rules/opponent.ts';
import type { MateSearch, Reach } from '#server/puzzles/mate-search.ts';

export interface MateGame {
  /** By lower-case letter. A piece without a worth is never taken off. */
  readonly worth: Readonly<Record<string, number>>;
  /** How far the attacker may be ahead: with more, any move would win. */
  readonly maxLead: number;
  readonly maxPieces: number;
  mates(fen: string): MateSearch;
  /** Neither king is attacked. */
  isCalm(fen: string): boolean;
}

/** Looking for quiet moves in every position of a game is affordable in short mates only. */
export const reachFor = (length: number): Reach => (length <= 2 ? 'all' : 'checks');

export const moverOf = (fen: string) => (fen.split(' ')[1] === 'b' ? ServerColor.Black : ServerColor.White);

/** The placement with a dot for each empty square. */
export const cellsOf = (fen: string) => (fen.split(' ')[0] ?? '').replace(/\d/g, (run) => '.'.repeat(Number(run)));

export const withCells = (fen: string, cells: string) =>
  fen.replace(
    /^\S+/,
    cells.replace(/\.+/g, (run) => String(run.length)),
  );

export const pieceCount = (fen: string) => cellsOf(fen).replace(/[./]/g, '').length;

const ownerOf = (letter: string) => (letter < 'a' ? ServerColor.White : ServerColor.Black);

/** The same position with the colours exchanged. */
export function swapColors(fen: string): string {
  const swapCase = (letter: string) => (letter < 'a' ? letter.toLowerCase() : letter.toUpperCase());
  const cells = cellsOf(fen).split('/').reverse().join('/').replace(/[a-z]/gi, swapCase);
  return withCells(fen, cells).replace(/ [wb] /, (side) => (side === ' w ' ? ' b ' : ' w '));
}

export function identityOf(fen: string): string {
  const cells = cellsOf(moverOf(fen) === ServerColor.White ? fen : swapColors(fen));
  const mirrored = cells.replace(/[^/]+/g, (row) => [...row].reverse().join(''));
  return [cells, mirrored].sort().join(' ');
}

export function mateLength(game: MateGame, fen: string, longest: number): number | undefined {
  const search = game.mates(fen);
  for (let length = 1; length <= longest; length++) if (search.matesWithin(length, reachFor(length))) return length;
  return undefined;
}

function leadOf(game: MateGame, fen: string): number {
  const mover = moverOf(fen);
  const worthOf = (letter: string) => (game.worth[letter.toLowerCase()] ?? 0) * (ownerOf(letter) === mover ? 1 : -1);
  return [...cellsOf(fen)].reduce((lead, letter) => lead + worthOf(letter), 0);
}

/**
 * Takes off pieces that play no part in the mate: the attacker's while he is ahead, and either side's while the board
 * is crowded. None unless a balanced position with one first move is left.
 */
export function thin(game: MateGame, played: string, length: number, random: Random): string | undefined {
  let fen = played;
  for (const at of shuffled([...[...cellsOf(fen)].keys()], random)) {
    const cells = cellsOf(fen);
    const letter = cells.charAt(at);
    const worth = game.worth[letter.toLowerCase()];
    if (!worth) continue;
    const lead = leadOf(game, fen);
    const isCrowded = pieceCount(fen) > game.maxPieces;
    const isSpare =
      ownerOf(letter) === moverOf(fen) ? (lead > 0 && worth > 1) || (isCrowded && lead >= 0) : isCrowded && lead < 0;
    if (!isSpare) continue;
    const thinner = withCells(fen, `${cells.slice(0, at)}.${cells.slice(at + 1)}`);
    if (game.isCalm(thinner) && mateLength(game, thinner, length) === length) fen = thinner;
  }
  const isFair = leadOf(game, fen) <= game.maxLead && game.mates(fen).keys(length, reachFor(length)).length === 1;
  return isFair ? fen : undefined;
}
