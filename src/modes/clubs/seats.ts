/*
 * Answers questions about the two seats of a club table. The server's record has separate fields
 * for left and right, and SEAT_KEYS maps a side to its field names so that the other functions
 * need not tell the sides apart. The functions that change a seat return a copy and leave the
 * given table as it was.
 */
import type { ClubSeat, DClubTableInfo } from '#protocol/replies/clubs.ts';

const SEAT_KEYS = {
  LEFT: {
    playerId: 'playerIdLeft',
    nickName: 'nickNameLeft',
    avatar: 'avatarLeft',
    rank: 'rankLeft',
    since: 'leftSeatTime',
    ready: 'playerLeftStatus',
  },
  RIGHT: {
    playerId: 'playerIdRight',
    nickName: 'nickNameRight',
    avatar: 'avatarRight',
    rank: 'rankRight',
    since: 'rightSeatTime',
    ready: 'playerRightStatus',
  },
} as const;

const SIDES = ['LEFT', 'RIGHT'] as const;

export const otherSide = (side: ClubSeat): ClubSeat => (side === 'LEFT' ? 'RIGHT' : 'LEFT');

/**
 * Missing texts become empty strings, while since stays undefined so that isFirstSeated can tell
 * that there is no time.
 */
export function seatAt(table: DClubTableInfo, side: ClubSeat) {
  const keys = SEAT_KEYS[side];
  return {
    playerId: table[keys.playerId] ?? '',
    nickName: table[keys.nickName] ?? '',
    avatar: table[keys.avatar] ?? '',
    rank: table[keys.rank] ?? '',
    since: table[keys.since],
    ready: !!table[keys.ready],
  };
}

/**
 * The avatar decides whether a seat is taken, not the player's id.
 */
export const isTaken = (table: DClubTableInfo, side: ClubSeat): boolean => !!seatAt(table, side).avatar;
export const isFull = (table: DClubTableInfo): boolean => SIDES.every((side) => isTaken(table, side));
export const isEmpty = (table: DClubTableInfo): boolean => !SIDES.some((side) => isTaken(table, side));
export const areBothReady = (table: DClubTableInfo): boolean => SIDES.every((side) => seatAt(table, side).ready);
export const isLocked = ({ hasPassword, password }: DClubTableInfo): boolean => !!(hasPassword || password);

export function sideOf(table: DClubTableInfo, playerId: string | undefined): ClubSeat | undefined {
  // An empty seat has '' as its playerId, so without this check an empty id would match it.
  return playerId ? SIDES.find((side) => seatAt(table, side).playerId === playerId) : undefined;
}

/**
 * Two empty seats count as the same, since both ids are ''.
 */
export const haveSameSitters = (table: DClubTableInfo, other: DClubTableInfo): boolean =>
  SIDES.every((side) => seatAt(table, side).playerId === seatAt(other, side).playerId);

/** With equal seat times neither is. */
export function isFirstSeated(table: DClubTableInfo, side: ClubSeat): boolean {
  const other = seatAt(table, otherSide(side)).since;
  // With left at 100 and right at 200, left is first and right is not. If the other side has no
  // time, this side counts as first; if only this side has none, Infinity makes it lose.
  return !other || (seatAt(table, side).since ?? Number.POSITIVE_INFINITY) < other;
}

export function withReady(table: DClubTableInfo, side: ClubSeat): DClubTableInfo {
  return { ...table, [SEAT_KEYS[side].ready]: 1 };
}

export function withoutSeat(table: DClubTableInfo, side: ClubSeat): DClubTableInfo {
  const rest = { ...table };
  for (const key of Object.values(SEAT_KEYS[side])) delete rest[key];
  return rest;
}
