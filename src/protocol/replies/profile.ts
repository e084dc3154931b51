import type { BackpackItem } from './backpack.ts';
import type { PlayerRecord } from './player.ts';

/** The state of the real-name review. */
export enum AuthStatus {
  NONE = -1,
  VERIFY = 0,
  SUCCESS = 1,
  REJUCT = 2,
  /** A verified identity was changed, and is under review again. */
  ALTER = 3,
}

export enum CardType {
  mainland = 0,
  other = 2,
}

export interface AuthInfo {
  auth: number;
  authStatus: AuthStatus;
  name: string;
  idCard: string;
  remark?: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getHallPlayerInfo: Pick<
      PlayerRecord,
      'auth' | 'authStatus' | 'sex' | 'birthday' | 'mobile' | 'province' | 'city'
    > | null;
    getAuthInfo: AuthInfo;
    getSelectHeads_API: readonly string[] | null;
    getSelectHeadBoxs: readonly BackpackItem[] | null;
  }
}
