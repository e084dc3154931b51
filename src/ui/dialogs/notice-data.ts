/*
 * Types the data of the notice screen and keeps in the global cache, per `msgId`, the version of a
 * lobby notice that was last read.
 */
import { DCache, HallNoticeTimeStamp } from '#core/storage/cache.ts';
import type { HallNotice, MaintenanceNotice } from '#protocol/replies/notices.ts';

export enum NoticeType {
  StopSeverNotice = 0,
  HallNotice = 1,
}

export type NoticeData =
  { type: NoticeType.StopSeverNotice; data: MaintenanceNotice } | { type: NoticeType.HallNotice; data: HallNotice };

const markKey = ({ msgId }: HallNotice) => `${msgId}${HallNoticeTimeStamp}`;
/**
 * The later of the two times, a missing one counting as 0: 5 and 9 give 9.
 */
const versionOf = ({ createAt, updateAt }: HallNotice) => Math.max(createAt ?? 0, updateAt ?? 0);

/** An announcement that was rewritten is unread again. */
export function isUnread(notice: HallNotice): boolean {
  // A stored value that does not parse becomes 0. A notice without times has version 0 as well,
  // and so is never unread.
  return versionOf(notice) > (Number.parseInt(DCache.getGlobalDataByString(markKey(notice)), 10) || 0);
}

export function markRead(notice: HallNotice): void {
  // The check keeps an older copy of a notice from lowering the mark.
  if (isUnread(notice)) DCache.setGlobalDataByString(markKey(notice), String(versionOf(notice)));
}
