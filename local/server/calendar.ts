/** In milliseconds, as the server's clock counts. */
export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** Days and months turn at midnight there. */
export const BEIJING_OFFSET_MS = 8 * HOUR;

/** The number of the day in Beijing. */
export function dayOf(time: number): number {
  return Math.floor((time + BEIJING_OFFSET_MS) / DAY);
}

export function startOfDay(time: number): number {
  return dayOf(time) * DAY - BEIJING_OFFSET_MS;
}

/** The number of the month in Beijing, counted from the year 0. */
export function monthOf(time: number): number {
  const date = new Date(time + BEIJING_OFFSET_MS);
  return date.getUTCFullYear() * 12 + date.getUTCMonth();
}

/** When the month with this number begins. */
export function monthStart(month: number): number {
  return Date.UTC(Math.floor(month / 12), month % 12) - BEIJING_OFFSET_MS;
}

/** "2024-03-09", for the number of a day. */
export function dayText(day: number): string {
  return new Date(day * DAY).toISOString().slice(0, 10);
}

/** "2024-03-09 14:05:00", in Beijing. */
export function timeText(time: number): string {
  return new Date(time + BEIJING_OFFSET_MS).toISOString().slice(0, 19).replace('T', ' ');
}
