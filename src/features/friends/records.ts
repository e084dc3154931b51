/** What the friend requests return, with their loaders. A list that the server leaves out is empty. */
import { LHttpAPI } from '#net/http/api.ts';
import type { HttpResult } from '#net/http/result.ts';
import type { Id } from '#protocol/endpoints/endpoint.ts';
import type * as replies from '#protocol/replies/friends.ts';

export enum Answer {
  pending = 0,
  accepted = 1,
  refused = 2,
}

/** A friend request to the player. The server does not say how it was answered. */
export interface FriendsApply extends replies.FriendEntry {
  isAccept: Answer;
}

export type FriendsMsg = replies.FriendsMsg;
export type FriendsMsgUnRead = replies.FriendsMsgUnRead;

async function listed<Row, Shown>(request: Promise<HttpResult<readonly Row[] | null>>, show: (row: Row) => Shown) {
  const reply = await request;
  return reply.ok ? { ...reply, data: (reply.data ?? []).map(show) } : reply;
}

export const FriendsApply = {
  getFriendsApply: () =>
    listed(LHttpAPI.getFriendApplyList_API(), (entry): FriendsApply => ({ ...entry, isAccept: Answer.pending })),
};

export const FriendsMsg = {
  getFriendMsgList: () => listed(LHttpAPI.getFriendsMsgList(), (message) => message),
};

export const FriendsMsgUnRead = {
  getFriendMsgUnReadList: (friendId: Id) => listed(LHttpAPI.getFriendsMsgUnRead(friendId), (message) => message),
};

export const FriendsSearch = {
  getSearchFriends: (name: string, pageNum: number, size?: number) => LHttpAPI.getSearchFriends(name, pageNum, size),
};
