// Finds the exams' board questions anew: npx tsx scripts/exams/build.ts && npm run format
import { writeFileSync } from 'node:fs';
import { seededRandom } from '#rules/opponent.ts';
import { checkersPositions } from './checkers.ts';
import { gobangPositions } from './gobang.ts';

const SEED = 2026;

/**
 * `field` becomes the property name in the written type, so it must match the key that the
 * positions carry: `fen` for checkers, `moves` for gobang.
 */
function write(game: string, field: string, positions: object): void {
  const text = `// Written by scripts/exams/build.ts.
import type { Task } from './tasks.ts';

export const POSITIONS: Record<number, readonly { task: Task; ${field}: string }[]> = ${JSON.stringify(positions)};
`;
  writeFileSync(new URL(`../../local/server/exams/${game}/positions.ts`, import.meta.url), text);
}

// Each search gets a generator of its own. With a shared one, a search that drew more numbers
// would change the other game's positions.
write('checkers', 'fen', checkersPositions(seededRandom(SEED)));
write('gobang', 'moves', gobangPositions(seededRandom(SEED)));
