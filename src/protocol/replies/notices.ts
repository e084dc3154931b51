export enum MaintenanceStatus {
  none = 0,
  coming = 1,
  stopped = 2,
}

/** The maintenance announcement, as both the HTTP reply and the push carry it. */
export interface MaintenanceNotice {
  status: MaintenanceStatus;
  /** Shown while it is coming. */
  preTip?: string;
  title?: string;
  /** Markup, shown while the server is stopped. */
  appTip?: string;
}

/** The lobby announcement. Its times are in milliseconds. */
export interface HallNotice {
  msgId?: string | number;
  title?: string;
  /** Markup. */
  content?: string;
  createAt?: number;
  updateAt?: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getAnnouncement: MaintenanceNotice | null;
    getHallAnnouncement: HallNotice | null;
  }
}
