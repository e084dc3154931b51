/*
 * Finds the longest task that holds up the page's main thread while the player moves and the
 * computer opponent replies. Each game is set up through the hall before tracing starts, so only
 * the moves and the replies are measured.
 */
import type { Browser } from '@playwright/test';
import { type Player, test } from '../../e2e/fixtures.ts';
import { enterHall, expectOwnTurn, expectStep } from '../../e2e/support/board-game.ts';
import { playStone } from '../../e2e/support/go.ts';
import { move } from '../../e2e/support/pieces.ts';
import { print } from '../frame.ts';

/**
 * Browsers call a main-thread task long once it passes 50 ms.
 */
const BUDGET = 50;

interface Opponent {
  game: string;
  hall: string;
  /** From the hall to a game at the top level. */
  taps?: readonly string[];
  /** The half of the lot's range that gives the player the first move. */
  lot: number;
  play(player: Player, move: string): Promise<void>;
  /** Out of any book, and allowed whatever the replies are. */
  moves: readonly string[];
}

const OPPONENTS: readonly Opponent[] = [
  { game: 'cchess', hall: 'HallCChess', lot: 0, play: move, moves: ['A0-A1', 'A1-A2'] },
  { game: 'chess', hall: 'ChessHall', lot: 0, play: move, moves: ['a2-a3', 'h2-h3'] },
  {
    game: 'go',
    hall: 'HallGo',
    taps: ['btn_ai_fight', 'check_high', 'check_19', 'check_black', 'btn_start_game'],
    lot: 0,
    play: playStone,
    moves: ['K10', 'A1'],
  },
  { game: 'gobang', hall: 'GoBangHall', lot: 0.5, play: playStone, moves: ['H8', 'D4', 'M12'] },
  { game: 'checkers', hall: 'CheckersHall', lot: 0, play: move, moves: ['31-26', '36-31'] },
];

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** In microseconds. */
  dur?: number;
  args?: { name?: string };
}

/**
 * Traces the work, finds the main threads by the name their metadata events carry, and takes the
 * longest `RunTask` on them. Durations are in microseconds, so a `dur` of 62500 comes back as 62.5
 * ms.
 */
async function longestTask(browser: Browser, { page }: Player, work: () => Promise<void>): Promise<number> {
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline'] });
  await work();
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()));
  // A thread's number is only sure to be its own together with its process.
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid}/${tid}`;
  const mainThreads = traceEvents.filter(({ args }) => args?.name === 'CrRendererMain').map(threadOf);
  const tasks = traceEvents.filter((event) => event.name === 'RunTask' && mainThreads.includes(threadOf(event)));
  // Without this, a trace with no matching task would give 0 and pass as a perfect result.
  if (tasks.length === 0) throw new Error('The trace holds no task');
  return tasks.reduce((longest, { dur = 0 }) => Math.max(longest, dur), 0) / 1000;
}

for (const { game, hall, taps = ['btn_ai_fight', 'btn_high'], lot, play, moves } of OPPONENTS) {
  test(game, async ({ browser, newPlayer }) => {
    const me = await newPlayer();
    await enterHall(me, game, hall);
    await me.page.evaluate((floor) => {
      // Keeps the real function, which the replacement still calls: a lot of 0 gives numbers from
      // 0 up to 0.5, and 0.5 gives 0.5 up to 1. This has to be in place before the taps that start
      // the game.
      const { random } = Math;
      Math.random = () => floor + random() / 2;
    }, lot);
    for (const control of taps) await me.tap(control);
    await expectOwnTurn(me);
    const value = await longestTask(browser, me, async () => {
      for (const [index, each] of moves.entries()) {
        await play(me, each);
        // Each round adds the player's move and the reply, so the count goes 2, 4, 6. Waiting for
        // the reply keeps the opponent's thinking inside the trace.
        await expectStep(me, 2 * index + 2);
      }
    });
    print({ what: `${game}: longest main-thread task`, value, unit: 'ms', budget: BUDGET });
  });
}
