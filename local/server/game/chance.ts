/*
 * Gives house players their randomness and clock, and draws choices, numbers and colours from
 * Math.random, so results differ between runs.
 */
import { ServerColor } from '#protocol/game.ts';
import type { ThinkEnv } from '#rules/opponent.ts';

/** What a house player thinks with. */
export const HOUSE_ENV: ThinkEnv = { random: () => Math.random(), now: () => performance.now() };

/**
 * An empty list gives undefined.
 */
export function pick<T>(choices: readonly T[]): T | undefined {
  return choices[Math.floor(Math.random() * choices.length)];
}

export function between(least: number, most: number): number {
  return least + Math.random() * (most - least);
}

export function drawColor(): ServerColor {
  return Math.random() < 0.5 ? ServerColor.White : ServerColor.Black;
}
