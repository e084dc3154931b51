import type { Region } from './regions.ts';

/** The table is large, so it is fetched only when a form needs it. */
export async function loadCityData(): Promise<readonly Region[]> {
  return (await import('./city-data.ts')).CITY_DATA;
}
