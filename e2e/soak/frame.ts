/*
 * Repeats random outings against the app for as long as asked and reports which seeds failed. soak
 * registers one Playwright test for a roamer and calls runRound once per seed, with a server, data
 * folder and stage that are thrown away afterwards. The roamer draws its choices from the round's
 * random source, so a seed can be run again. A failure is logged and remembered, and the test
 * itself fails only at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, expect, test } from '@playwright/test';
import { type Random, seededRandom } from '#rules/opponent.ts';
import { Harness } from '#server/testing/harness.ts';
import { openPlayer, type Player, type PlayerOptions } from '../fixtures.ts';
import { APP_DIR } from '../support/app-dir.ts';
import { Stage } from '../support/stage.ts';

/**
 * Keeps the seeds of repeated runs apart: starting from 1, the first has 1 onwards and the second
 * 100001 onwards. They would meet only after 100000 rounds.
 */
const SEEDS_PER_LANE = 100_000;

/** One seeded outing, with a server and devices of its own. It fails on whatever fails a journey. */
export interface Round<Figure extends string = string> {
  seed: number;
  random: Random;
  /** On loopback, with a data file, so that it can be restarted. */
  server: Harness;
  stage: Stage;
  newPlayer(options?: PlayerOptions): Promise<Player>;
  /** Adds one to a figure of the summary. */
  count(figure: Figure): void;
}

export interface Roamer<Figure extends string> {
  /** That of its file, `<name>.roamer.ts`. */
  name: string;
  /**
   * Counted from 0 and printed in this order, so a figure that was never raised still shows.
   */
  figures: readonly Figure[];
  roam(round: Round<Figure>): Promise<void>;
}

/** Runs round after round until the time is up, and one at least. Each round has the next seed. */
export function soak<Figure extends string>(roamer: Roamer<Figure>): void {
  test(roamer.name, async ({ browser }) => {
    // Without SOAK_MINUTES the time is up at once, and the loop below still runs a single round.
    const until = Date.now() + Number(process.env.SOAK_MINUTES ?? 0) * 60_000;
    const firstSeed = Number(process.env.SOAK_SEED ?? 1) + test.info().repeatEachIndex * SEEDS_PER_LANE;
    const figures = new Map(roamer.figures.map((figure) => [figure, 0]));
    const count = (figure: Figure) => void figures.set(figure, (figures.get(figure) ?? 0) + 1);
    const failedSeeds: number[] = [];
    let seed = firstSeed;
    do {
      try {
        await runRound(browser, roamer, seed, count);
      } catch (error) {
        // One bad round does not end the soak; the seeds gathered here fail the test once the time
        // is up.
        failedSeeds.push(seed);
        console.error(
          `Seed ${seed} failed. Again: npm run soak -- 0 --only ${roamer.name} --seed ${seed}\n`,
          ...stacksOf(error),
        );
      }
      seed++;
    } while (Date.now() < until);

    const summary = [...figures, ['failures', failedSeeds.length]].map(([figure, total]) => `${total} ${figure}`);
    // By now seed has moved past the last round, hence the 1 taken off.
    console.log(`${roamer.name}, seeds ${firstSeed} to ${seed - 1}: ${summary.join(', ')}`);
    expect(failedSeeds, 'seeds that failed').toEqual([]);
  });
}

/**
 * Follows the chain of causes, outermost first, since a roamer may wrap the real error in one that
 * tells its story. Anything thrown that is not an Error is given as it is.
 */
function stacksOf(error: unknown): unknown[] {
  if (!(error instanceof Error)) return [error];
  return [error.stack, ...(error.cause ? stacksOf(error.cause) : [])];
}

async function runRound<Figure extends string>(
  browser: Browser,
  { name, roam }: Roamer<Figure>,
  seed: number,
  count: Round<Figure>['count'],
): Promise<void> {
  const dataDir = mkdtempSync(join(tmpdir(), 'pinglan-'));
  const server = await Harness.start({ appDir: APP_DIR, dataDir });
  const stage = new Stage(browser, server);
  const newPlayer = (options?: PlayerOptions) => openPlayer(stage, server, options);
  try {
    await roam({ seed, random: seededRandom(seed), server, stage, newPlayer, count });
    // A roamer that got through its steps still fails if the pages or the server have reported
    // something unexpected.
    expect(stage.problems.unexpected(server.ctx.faults), 'errors, failed assets and server faults').toEqual([]);
  } catch (error) {
    const pathOf = (index: number) => test.info().outputPath(`${name}-${seed}-${index}.png`);
    // The pages must be photographed before they are closed below. A page that can no longer be
    // photographed must not hide the error that led here.
    await Promise.allSettled(stage.pages.map((page, index) => page.screenshot({ path: pathOf(index) })));
    throw error;
  } finally {
    // The pages close before the server they talk to, and the server before its data files are
    // deleted.
    await stage.close();
    await server.close();
    rmSync(dataDir, { recursive: true });
  }
}
