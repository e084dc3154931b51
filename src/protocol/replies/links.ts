import type { Id } from '../endpoints/endpoint.ts';
import type {} from '../replies.ts';

export type ClubSeat = 'LEFT' | 'RIGHT';

export interface ClubTable {
  /** The club's id. */
  roomId: Id;
  tableId: Id;
  /** The seated players; empty for a free seat. */
  avatarLeft?: string;
  avatarRight?: string;
  password?: string;
  /** 0 until the table has rules. */
  status: number;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    reqFindClubTable: ClubTable | null;
    reqClubRole: { role: number };
  }
}
