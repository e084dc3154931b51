// npx tsx bench/perft.ts GAME DEPTH [FEN]: prints the leaf count and the milliseconds.
import { timed } from './frame.ts';
import { loadSuites } from './suites.ts';

const suites = await loadSuites();
/**
 * Should two suites use the same name, the later one wins.
 */
const perfts = new Map([...suites.values()].flatMap((suite) => Object.entries(suite.perfts ?? {})));
/**
 * A FEN contains spaces, so unquoted it arrives as several arguments; they are joined again below,
 * and none at all means the start position.
 */
const [game = '', depth = '', ...fen] = process.argv.slice(2);
const perft = perfts.get(game);
if (!perft || !/^\d+$/.test(depth)) {
  console.error(`Usage: npx tsx bench/perft.ts ${[...perfts.keys()].join('|')} DEPTH [FEN]`);
  process.exit(2);
}
try {
  const { result, ms } = timed(() => perft(Number(depth), fen.join(' ') || undefined));
  console.log(`${result} ${Math.round(ms)} ms`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
