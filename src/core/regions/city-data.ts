import { areaList } from '@vant/area-data';
import type { Region } from './regions.ts';

/** A code's first two digits name its province, and its first four its city. */
function within(list: Record<string, string>, prefix: string): [code: string, name: string][] {
  return Object.entries(list).filter(([code]) => code.startsWith(prefix));
}

/** In the order of the official codes. Stored forms hold indices into it, so its package stays pinned. */
export const CITY_DATA: readonly Region[] = within(areaList.province_list, '').map(([province, name]) => ({
  name,
  children: within(areaList.city_list, province.slice(0, 2)).map(([city, name]) => ({
    name,
    children: within(areaList.county_list, city.slice(0, 4)).map(([, name]) => ({ name, children: [] })),
  })),
}));
