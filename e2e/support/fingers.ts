import type { CDPSession, Locator } from '@playwright/test';
import type { Point } from '#engine/stage.ts';
import type { Device } from './stage.ts';

/** The page is told that the player has looked at it first, as it takes no tap on what has just come up. */
const LOOK_MS = 1000;
/** How soon the second tap of a double one follows the first. */
const DOUBLE_TAP_MS = 150;

const afterLook = () => Date.now() + LOOK_MS;

/** Raw touches of a device, which may overlap. They need `test.use({ hasTouch: true, isMobile: true })`. */
export class Fingers {
  private readonly down = new Map<number, Point>();

  private constructor(
    private readonly device: Device,
    private readonly tools: CDPSession,
  ) {}

  static async on(device: Device): Promise<Fingers> {
    return new Fingers(device, await device.page.context().newCDPSession(device.page));
  }

  /** `at` is when the page is told that it happened. */
  async land(finger: number, point: Point, at = afterLook()): Promise<void> {
    this.down.set(finger, point);
    await this.send('touchStart', at);
  }

  async slide(finger: number, point: Point): Promise<void> {
    this.down.set(finger, point);
    await this.send('touchMove', afterLook());
  }

  async lift(finger: number, at = afterLook()): Promise<void> {
    this.down.delete(finger);
    await this.send(this.down.size > 0 ? 'touchMove' : 'touchEnd', at);
  }

  async tap(point: Point, at = afterLook()): Promise<void> {
    await this.land(0, point, at);
    await this.lift(0, at + 1);
  }

  async swipe(from: Point, to: Point): Promise<void> {
    await this.land(0, from);
    for (const share of [0.25, 0.5, 0.75, 1]) {
      await this.slide(0, { x: from.x + share * (to.x - from.x), y: from.y + share * (to.y - from.y) });
    }
    await this.lift(0);
  }

  /**
   * The first tap is the mouse's, which is taken at once also by a screen that has just opened. The second waits for
   * what the first one leads to, but tells the page that it came promptly.
   */
  async doubleTap(control: Locator, until: () => Promise<void>): Promise<void> {
    const point = await middleOf(control);
    const at = Date.now();
    await this.device.page.mouse.click(point.x, point.y);
    await until();
    await this.tap(point, at + DOUBLE_TAP_MS);
    await this.device.settle();
  }

  private async send(type: 'touchStart' | 'touchMove' | 'touchEnd', at: number): Promise<void> {
    const touchPoints = [...this.down].map(([id, point]) => ({ id, ...point }));
    await this.tools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: at / 1000 });
  }
}

export async function middleOf(control: Locator): Promise<Point> {
  const box = await control.boundingBox();
  if (!box) throw new Error(`${control} is not shown`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}
