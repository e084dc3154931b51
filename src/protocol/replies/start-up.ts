/*
 * Types the replies for an app update and an opening advert, and merges them into `Replies` by
 * method name. Either may be null, so check before reading a field.
 */
import type {} from '../replies.ts';

export interface VersionUpdate {
  id: number;
  osType: number;
  deviceType: number;
  version: string;
  versionCode: number;
  /** The Android package. */
  downloadUrl: string;
  /** Release notes, as markup. */
  features?: string;
  channel?: string;
  createAt?: number;
  forceUpdate: boolean;
  updateTo?: string;
}

export interface OpeningAdvert {
  id: number;
  cover: string;
  title?: string;
  link?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getUpdateVersion: VersionUpdate | null;
    screenDetail_API: OpeningAdvert | null;
  }
}
