import type { Id } from '../endpoints/endpoint.ts';

export const RECOMMENDED_NEWS = 0;

export interface NewsEntry {
  title: string;
  /** `RECOMMENDED_NEWS`, or a `GameKind`. */
  type: number;
  createAt: number | string;
  link?: string;
  /** The paging key `older`. */
  orderNumber: number;
}

export interface NewsBanner {
  imgUrl: string;
  newUrl: string;
  title: string;
}

export interface DActivity {
  id: Id;
  activityId: Id;
  type: number;
  title: string;
  shortTitle?: string;
  /** A web address, or the start of one that ends in the player's id. */
  link: string;
  image?: string;
  startTime: number | string;
  endTime: number | string;
  /** 0 until the player has read it. */
  state: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqNewsWithOlder: { list?: NewsEntry[] } | undefined;
    reqNewsBanner: NewsBanner[] | undefined;
    getActivityList: DActivity[] | undefined;
  }
}
