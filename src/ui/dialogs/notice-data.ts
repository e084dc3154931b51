import type { HallNotice, MaintenanceNotice } from '#protocol/replies/notices.ts';

export enum NoticeType {
  StopSeverNotice = 0,
  HallNotice = 1,
}

export type NoticeData =
  { type: NoticeType.StopSeverNotice; data: MaintenanceNotice } | { type: NoticeType.HallNotice; data: HallNotice };
