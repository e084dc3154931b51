// npm run book: writes the Chinese chess opening book from lines.ts.
import { writeFileSync } from 'node:fs';
import { MIRROR_MOVE } from '#rules/cchess/geometry.ts';
import { iccs2Move, START_FEN } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';
import { FIXED_CHOICES, OPENING_LINES } from './lines.ts';

const OUTPUT = new URL('../../src/rules/cchess/book-rows.json', import.meta.url);
/**
 * No key exceeds this one, because `>>> 1` leaves 31 bits, so the rows stay in ascending order
 * with it at the end.
 */
const CLOSING_ROW = [2 ** 31 - 1, 0, 1];

/** Weights by move, by key. */
const book = new Map<number, Map<number, number>>();

function positionAfter(line: readonly string[]): F_CCPos {
  const pos = new F_CCPos(START_FEN);
  for (const text of line) if (!pos.tryMove(iccs2Move(text))) throw new Error(`Illegal: ${text} in ${line.join(' ')}`);
  return pos;
}

/** The key a position is stored under, and a move as it is stored there: on both wings of a symmetric position. */
function stored(pos: F_CCPos, mv: number): { key: number; moves: Set<number> } {
  const own = pos.zobristLock >>> 1;
  const mirror = pos.mirror().zobristLock >>> 1;
  const moves = new Set<number>();
  // With keys 9 and 5 the mirrored move goes under 5. Equal keys take both moves, and the set
  // holds a move that mirrors onto itself once.
  if (own <= mirror) moves.add(mv);
  if (mirror <= own) moves.add(MIRROR_MOVE(mv));
  return { key: Math.min(own, mirror), moves };
}

function choicesAt(key: number): Map<number, number> {
  const choices = book.get(key) ?? new Map<number, number>();
  book.set(key, choices);
  return choices;
}

for (const [weight, text] of OPENING_LINES) {
  const line = text.split(' ');
  positionAfter(line);
  line.forEach((move, ply) => {
    // The key is that of the position before the move. The reply B9-C7 to H2-E2 thus gathers 10 +
    // 15 + 8 = 33.
    const { key, moves } = stored(positionAfter(line.slice(0, ply)), iccs2Move(move));
    const choices = choicesAt(key);
    for (const mv of moves) choices.set(mv, (choices.get(mv) ?? 0) + weight);
  });
}

for (const [text, choices] of Object.entries(FIXED_CHOICES)) {
  // Splitting '' yields one empty string, which would not parse as a move; without it the start
  // position remains.
  const pos = positionAfter(text.split(' ').filter(Boolean));
  // This has to follow the opening lines, whose weights here it discards. Only the key matters, so
  // the move 0 is arbitrary.
  book.delete(stored(pos, 0).key);
  for (const [move, weight] of Object.entries(choices)) {
    const { key, moves } = stored(pos, iccs2Move(move));
    // Weights are set, not added: in the symmetric start position C3-C4 and G3-G4 each write both
    // moves, so mirrored choices need equal weights, or the later one wins.
    for (const mv of moves) choicesAt(key).set(mv, weight);
  }
}

const ascending = <T>(map: Map<number, T>) => [...map].sort(([a], [b]) => a - b);
const rows = ascending(book).flatMap(([key, choices]) => ascending(choices).map(([mv, weight]) => [key, mv, weight]));
writeFileSync(OUTPUT, `[\n${[...rows, CLOSING_ROW].map((row) => `  [${row.join(', ')}]`).join(',\n')}\n]\n`);
console.log(`${rows.length} rows for ${book.size} positions`);
