/** In milliseconds, as the server's clock counts. */
export const HOUR = 3_600_000;
export const DAY = 24 * HOUR;

/** Days and months turn at midnight there. */
export const BEIJING_OFFSET_MS = 8 * HOUR;

/** The number of the day in Beijing. */
export function dayOf(time: number): number {
  return Math.floor((time + BEIJING_OFFSET_MS) / DAY);
}
