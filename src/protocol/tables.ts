import type { Id } from './endpoints/endpoint.ts';
import type { GameGt, GameKind } from './kinds.ts';
import type { GameOp } from './operations.ts';

/** The rule that a room of seat tables belongs to. */
export interface SeatRule {
  id: Id;
  type: GameKind;
  /** The tier, 0 to 3. */
  si?: number;
}

export interface SeatedPlayer {
  playerId: string;
  nickName: string;
  avatar?: string;
  avatarBox?: string;
  /** The index of his rank, from 0. */
  level?: number;
  goldCoin?: number;
  /** 1 when ready. */
  status?: number;
}

/** The `state` of a desk, and the `status` of a player of the room, during a game. */
export const PLAYING = 2;

export interface Desk {
  deskId: Id;
  ruleId: Id;
  /** 2 while `gameId` is being played. */
  state?: number;
  gameId?: string;
  gt?: GameGt;
  si?: number;
  /** At most two. */
  playerDTOList?: readonly SeatedPlayer[];
}

export interface TableRoom {
  ruleId: Id;
  type: GameKind;
  deskDtoList?: readonly Desk[];
}

export const LEFT_ROOM = 1;

export interface RoomPlayer {
  playerId: string;
  uid?: string;
  nickName: string;
  avatar?: string;
  goldCoin?: number;
  /** 2 while playing. */
  status?: number;
  /** In a change: `LEFT_ROOM` when he has gone. */
  online?: number;
}

/** Names the inviter. */
export interface TableInvite {
  playerId: string;
  nickName: string;
  deskId?: Id;
}

export interface TableInviteAnswer {
  playerId: string;
  nickName: string;
  /** 0 refused. */
  code: number;
}

declare module '#protocol/game.ts' {
  interface GameBodies {
    [GameOp.JOIN_ROOM]: TableRoom;
    [GameOp.DESK_LIST_REFRESH]: TableRoom;
    [GameOp.JOIN_TABLE]: Desk;
    [GameOp.DESK_CHANGE]: Desk;
    [GameOp.DESK_INFO]: Desk;
    [GameOp.TABLE_FAST_START]: Desk;
    [GameOp.PLAYER_READY]: { isReady: 0 | 1 };
    [GameOp.GAME_START]: GameRecord;
    [GameOp.ROOM_ONLIE]: readonly RoomPlayer[];
    [GameOp.ROOM_CHANGE]: RoomPlayer;
    [GameOp.ROOM_INVITE]: TableInvite;
    [GameOp.ROOM_INVITE_CNF]: TableInviteAnswer;
  }
}
