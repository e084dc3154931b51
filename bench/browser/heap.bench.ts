/*
 * Measures how far the page's heap grows, and how many DOM nodes it gains, when the same work is
 * done over and over: screens opened and closed in one test, games played and resigned in the
 * other. Each test first does a shorter round of that work unmeasured, so that what is loaded once
 * and kept does not count as growth. Memory is then read before and after the main round, and only
 * the relative growth has a budget.
 */
import { seededRandom } from '#rules/opponent.ts';
import { Games } from '#server/game/games.ts';
import { expect, type Player, test } from '../../e2e/fixtures.ts';
import { ONLINE_GAMES } from '../../e2e/support/network/games.ts';
import { print } from '../frame.ts';
import { backTo, goOnTour } from './support/tour.ts';

const BUDGET = 10;
const OPENINGS = 200;
const WARM_UP_OPENINGS = 40;
const GAMES = 20;
const WARM_UP_GAMES = 12;
const OWN_MOVES = 3;
const STEP_MS = 900;

// Waiting for every animation would take minutes.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

async function memoryOf({ page }: Player): Promise<{ bytes: number; nodes: number }> {
  const tools = await page.context().newCDPSession(page);
  // The browser keeps the log's lines for as long as it is being driven.
  await tools.send('Runtime.discardConsoleEntries');
  // What one pass lets go of can free more in the next, so a single pass might leave garbage that
  // would count as growth.
  for (let pass = 0; pass < 3; pass++) await tools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await tools.send('Runtime.getHeapUsage');
  const { nodes } = await tools.send('Memory.getDOMCounters');
  await tools.detach();
  return { bytes: usedSize, nodes };
}

async function printGrowth(what: string, player: Player, work: () => Promise<void>): Promise<void> {
  const before = await memoryOf(player);
  await work();
  const after = await memoryOf(player);
  print({ what: `${what}: heap before`, value: before.bytes / 1e6, unit: 'MB' });
  // From 40 MB to 43 MB is 100 * (43 / 40 - 1) = 7.5 %, within the budget.
  print({ what: `${what}: heap growth`, value: 100 * (after.bytes / before.bytes - 1), unit: '%', budget: BUDGET });
  print({ what: `${what}: DOM nodes gained`, value: after.nodes - before.nodes, unit: 'nodes' });
}

test('openings and closings', async ({ newPlayer, advance }) => {
  const me = await newPlayer();
  const open = async (times: number) => {
    // The count rises inside the tour but is checked only between tours, so tours are always
    // completed. With nine screens to a tour, 40 openings become 45 and 200 become 207.
    for (let opened = 0; opened < times; ) {
      await goOnTour(me, advance, (_screen, control) => {
        opened++;
        return control.click();
      });
    }
  };
  await open(WARM_UP_OPENINGS);
  await printGrowth(`${OPENINGS} openings`, me, () => open(OPENINGS));
});

test('games against the house player, the six in turn', async ({ newPlayer, server, advance }) => {
  const me = await newPlayer({ record: { goldCoin: 100_000 } });
  const random = seededRandom(1);
  const until = (holds: () => Promise<boolean>) =>
    expect(async () => {
      await advance(STEP_MS);
      expect(await holds()).toBe(true);
    }).toPass({ intervals: [0], timeout: 60_000 });
  const table = () => server.service(Games).playing(me.playerId);

  const play = async (first: number, count: number) => {
    for (let index = first; index < first + count; index++) {
      const game = ONLINE_GAMES[index % ONLINE_GAMES.length];
      if (!game) continue;
      // The index runs on from the warm-up into the measured round, so `enter` is used only the
      // first time a game comes up.
      await (index < ONLINE_GAMES.length ? game.enter(me) : me.tap(`btn_${game.name}`));
      for (const button of game.search) await me.tap(button);
      for (let move = 0; move < OWN_MOVES; move++) {
        await until(async () => (await game.shown(me)).canMove);
        await game.move(me, table()?.record(me.playerId) ?? {}, random);
      }
      await game.resign(me);
      // The server must have dropped this game first, or `table()` could hand the next one an old
      // record.
      await until(async () => !table());
      await backTo(me, 'HallScene', advance);
    }
  };
  await play(0, WARM_UP_GAMES);
  await printGrowth(`${GAMES} games`, me, () => play(WARM_UP_GAMES, GAMES));
});
