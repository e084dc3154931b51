/*
 * Turns a player's steps into calls on a driver, so that one journey can run in different
 * browsers. Questions about the page go through `run` as source text, and clicks go through
 * `press` as pointer actions at a point found that way. `until` repeats a question until the page
 * gives an answer. What `look` finds wrong is gathered in `faults` rather than thrown, and the
 * caller reads the list at the end.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Point } from '#engine/stage.ts';
import type { Driver } from './drivers.ts';
import { boardPoint, comeToRest, misplaced, reachable, takeErrors } from './in-page.ts';
import { until } from './until.ts';

export const named = (name: string) => `[data-name="${name}"]`;

/** A player's steps in any driver's browser. */
export class Visitor {
  readonly faults: string[] = [];
  private shots = 0;

  constructor(
    private readonly driver: Driver,
    private readonly folder: string,
  ) {}

  async open(url: string): Promise<void> {
    await this.driver.goto(url);
    await this.run(takeErrors);
  }

  /** Runs a function in the page. Arguments and answer travel as JSON. */
  async run<Args extends unknown[], T>(work: (...args: Args) => T, ...args: Args): Promise<Awaited<T>> {
    // The compiler wraps inner functions in `__name`.
    const call = `((__name) => (${work})(...${JSON.stringify(args)}))((inner) => inner)`;
    // An undefined answer still parses, since it is wrapped in an object first: `{}` comes back
    // and its `value` is undefined.
    const answer = await this.driver.evaluate(`Promise.resolve(${call}).then((value) => JSON.stringify({ value }))`);
    return JSON.parse(answer).value;
  }

  async see(selector: string): Promise<void> {
    await until(`${selector} is there`, () => this.run((wanted) => !!document.querySelector(wanted), selector));
  }

  reach(name: string): Promise<Point> {
    return until(`${name} can be tapped`, () => this.run(reachable, named(name)));
  }

  /**
   * The point is asked for twice: first to wait for the control, then again after the page has
   * come to rest, because an animation may have moved it.
   */
  async tap(...names: string[]): Promise<void> {
    for (const name of names) {
      await this.reach(name);
      await this.rest();
      await this.press(await this.reach(name));
    }
  }

  async tapPoints(...points: string[]): Promise<void> {
    for (const point of points) await this.press(await this.run(boardPoint, point));
  }

  /** Checks the boxes of what stands now, and saves a picture of it. */
  async look(name: string): Promise<void> {
    await this.rest();
    const found = [...(await this.run(misplaced)), ...(await this.run(takeErrors))];
    this.faults.push(...found.map((fault) => `${name}: ${fault}`));
    await this.shoot(name);
  }

  async shoot(name: string): Promise<void> {
    // Numbered in the order of taking, so a name may recur: the second picture, if called `lobby`,
    // is `02-lobby.png`.
    const file = `${String(++this.shots).padStart(2, '0')}-${name}.png`;
    writeFileSync(join(this.folder, file), await this.driver.screenshot(), 'base64');
  }

  private async rest(): Promise<void> {
    await until('the page is at rest', () => this.run(comeToRest));
  }

  private async press({ x, y }: Point): Promise<void> {
    const actions = [
      { type: 'pointerMove', x: Math.round(x), y: Math.round(y) },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ];
    await this.driver.perform([{ type: 'pointer', id: 'mouse', parameters: { pointerType: 'mouse' }, actions }]);
  }
}
