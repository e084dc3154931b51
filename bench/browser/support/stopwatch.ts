import type { Page } from '@playwright/test';

/** By a name of one's own: the elements whose coming, going or change of place or text answers a tap. */
type Answers = Record<string, string>;

interface Lap {
  answer: string;
  ms: number;
}

declare global {
  var stopwatch: { answers: Answers; laps: Lap[]; running: boolean };
}

const CPU_SLOWDOWN = 4;

/** Runs in the page. A lap lasts from the finger's touch until the frame that shows the answer has been painted. */
function install(): void {
  globalThis.stopwatch = { answers: {}, laps: [], running: false };
  // Plain attributes, and the text only when needed: the looking is part of every lap.
  const mark = (element: Element) =>
    element.getAttribute('data-at') ??
    element.getAttribute('data-screen') ??
    element.getAttribute('data-pending') ??
    element.getAttribute('data-cursor') ??
    `${element.getAttribute('data-name')}${element.textContent}`;
  const look = (selector: string) => [...document.querySelectorAll(selector)].map(mark).sort().join();
  // A journey moves `performance.now`; the stamps of events stay real.
  const now = () => new Event('now').timeStamp;
  let frame = 0;
  let touched = 0;
  const onTouch = ({ timeStamp }: Event) => {
    const before = Object.entries(stopwatch.answers).map(([name, selector]) => ({
      name,
      selector,
      was: look(selector),
    }));
    const check = () => {
      const answer = before.find(({ selector, was }) => ![was, ''].includes(look(selector)))?.name;
      if (answer === undefined) {
        frame = requestAnimationFrame(check);
        return;
      }
      // A message posted during a frame arrives after that frame's layout and paint.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => {
        stopwatch.laps.push({ answer, ms: now() - timeStamp });
        stopwatch.running = touched !== timeStamp;
      };
      port2.postMessage(null);
    };
    cancelAnimationFrame(frame);
    touched = timeStamp;
    stopwatch.running = before.length > 0;
    if (stopwatch.running) frame = requestAnimationFrame(check);
  };
  addEventListener('pointerdown', onTouch, true);
}

/** Times taps in a page whose CPU is slowed to that of a modest phone. */
export class Stopwatch {
  private readonly laps: Lap[] = [];

  private constructor(
    private readonly page: Page,
    private readonly slowDown: (rate: number) => Promise<unknown>,
  ) {}

  static async on(page: Page): Promise<Stopwatch> {
    await page.evaluate(install);
    const tools = await page.context().newCDPSession(page);
    return new Stopwatch(page, (rate) => tools.send('Emulation.setCPUThrottlingRate', { rate }));
  }

  /** Times each of the taps, and waits until the last has its answer. */
  async time(answers: Answers, tap: () => Promise<unknown>): Promise<void> {
    await this.page.evaluate((answers) => Object.assign(stopwatch, { answers, laps: [] }), answers);
    await this.slowDown(CPU_SLOWDOWN);
    await tap();
    await this.page.waitForFunction(() => !stopwatch.running, undefined, { polling: 50 });
    await this.slowDown(1);
    this.laps.push(...(await this.page.evaluate(() => stopwatch.laps)));
    await this.page.evaluate(() => Object.assign(stopwatch, { answers: {} }));
  }

  /** In the order in which they were taken. */
  times(answer: string): number[] {
    return this.laps.filter((lap) => lap.answer === answer).map(({ ms }) => ms);
  }
}
