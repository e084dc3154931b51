import { clamp } from '#core/util/clamp.ts';

export const SLOTS = 8;

/** Milliseconds to a tick. */
export const timeInterval = 50;

/** Ticks to a step of the light, by gear. */
const speedRoulette = [10, 7, 5, 3, 2, 1];
const TICKS_PER_GEAR = 10;
const RUNNING_TICKS = 100;

/** The light's way round the wheel: it gathers speed, runs, slows down and creeps on to the slot `overNum`. */
export class Spin {
  private tick = 0;
  private speedGears = 0;

  constructor(
    public currentNum: number,
    private readonly overNum: number,
  ) {}

  get ended(): boolean {
    return this.tick > RUNNING_TICKS && this.speedGears === 0 && this.currentNum === this.overNum;
  }

  /** Makes up for the ticks that a late call has missed: a throttled page might otherwise never change gear. */
  advanceTo(elapsedMs: number): void {
    while (!this.ended && this.tick < Math.floor(elapsedMs / timeInterval)) this.step();
  }

  private step(): void {
    this.tick++;
    if (this.tick % (speedRoulette[this.speedGears] ?? 1) === 0) this.currentNum = (this.currentNum + 1) % SLOTS;
    if (this.tick % TICKS_PER_GEAR !== 0) return;
    const gear = this.speedGears + (this.tick > RUNNING_TICKS ? -1 : 1);
    this.speedGears = clamp(gear, 0, speedRoulette.length - 1);
  }
}
