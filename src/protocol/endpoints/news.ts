import { get, type Id, ifSet } from './endpoint.ts';

export const newsEndpoints = {
  /** `older` is 0 for the newest entries; the recommended feed has no `type`. */
  reqNewsWithOlder: get('api/news/list', (older: Id, size: number, type: number) => ({
    older,
    size,
    type: ifSet(type),
  })),
  reqNewsBanner: get('api/news/newsBanner'),
};
