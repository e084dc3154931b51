import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { type CDPSession, type Locator, test } from '@playwright/test';
import type { Point } from '#engine/stage.ts';
import { Device } from '../../../e2e/support/stage.ts';
import { type Answers, type Lap, startLap } from './stopwatch.ts';

const CPU_SLOWDOWN = 4;
/** How long a tap rests on the glass, and the least time between two: a tap on what has just come up does not count. */
const HOLD_MS = 80;
const REST_MS = 500;
const TRACED = ['devtools.timeline', 'disabled-by-default-devtools.timeline', 'disabled-by-default-v8.cpu_profiler'];

export async function boxOf(control: Locator) {
  await control.scrollIntoViewIfNeeded();
  const box = await control.boundingBox();
  if (!box) throw new Error(`${control} is not shown`);
  return box;
}

/**
 * Touches a page whose CPU is slowed to that of a modest phone, and times each answer. The touches are raw input:
 * the driver's own click hovers first and runs its checks inside the page, which would be timed too.
 */
export class Finger extends Device {
  /** What answers the next touches. */
  answers: Answers = {};
  private readonly laps: Lap[] = [];

  private constructor(
    { page }: Device,
    private readonly tools: CDPSession,
  ) {
    super(page);
  }

  static async on(device: Device): Promise<Finger> {
    return new Finger(device, await device.page.context().newCDPSession(device.page));
  }

  override async press(control: Locator, position?: Point): Promise<void> {
    const { x, y, width, height } = await boxOf(control);
    const point = { x: x + (position?.x ?? width / 2), y: y + (position?.y ?? height / 2) };
    await this.time(async () => {
      await Promise.all([this.touch('touchStart', point), pause(HOLD_MS)]);
      await this.touch('touchEnd');
    });
  }

  /** Lands at the first share of the control's width, and times the move to each of the others. */
  async drag(control: Locator, [from = 0, ...shares]: readonly number[]): Promise<void> {
    const { x, y, width, height } = await boxOf(control);
    const pointAt = (share: number) => ({ x: x + width * share, y: y + height / 2 });
    await this.touch('touchStart', pointAt(from));
    await pause(REST_MS);
    for (const share of shares) await this.time(() => this.touch('touchMove', pointAt(share)));
    await this.touch('touchEnd');
  }

  /** In the order in which they were taken. */
  times(answer: string): number[] {
    return this.laps.filter((lap) => lap.answer === answer).map(({ ms }) => ms);
  }

  private async touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]): Promise<void> {
    await this.tools.send('Input.dispatchTouchEvent', { type, touchPoints });
  }

  private async time(act: () => Promise<void>): Promise<void> {
    await this.traced(async () => {
      await this.page.evaluate(startLap, this.answers);
      const answered = this.page.evaluate(() => lap);
      await this.tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
      await pause(REST_MS);
      await act();
      this.laps.push(await answered);
      await this.tools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    });
  }

  /** With `TRACES=folder`, saves a trace for the browser's performance panel. Tracing adds to the times. */
  private async traced(work: () => Promise<void>): Promise<void> {
    const folder = process.env.TRACES;
    const browser = this.page.context().browser();
    if (!folder || !browser) return work();
    const name = [test.info().title, this.laps.length, ...Object.keys(this.answers)].join(' ').replaceAll(' ', '-');
    await browser.startTracing(this.page, { path: join(folder, `${name}.json`), categories: TRACED });
    await work();
    await browser.stopTracing();
  }
}
