import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { LHttpAPI } from '#net/http/api.ts';
import type { HttpResult } from '#net/http/result.ts';
import { type PrivateMsg, SocketListener } from '#net/messages/chat.ts';
import { FriendsMsg, FriendsMsgUnRead } from './records.ts';

export function otherParty({ sendPlayerid, receiveFriendsid }: FriendsMsgUnRead): string {
  return receiveFriendsid === DUser.playerId ? sendPlayerid : receiveFriendsid;
}

/** The conversation as this device has kept it, oldest first. */
export function historyWith(friendId: string): readonly PrivateMsg[] {
  const stored = DCache.getLocalDataByJson<PrivateMsg[]>(UserCacheType.chatLocalData + friendId);
  return Array.isArray(stored) ? stored.filter((message) => typeof message?.content === 'string') : [];
}

function isKnown({ keyId, msgId }: PrivateMsg): boolean {
  return msgId !== '' && historyWith(keyId).some((known) => String(known.msgId) === msgId);
}

/** A message may come both as a push and as unread; it is kept once. */
export function remember(message: PrivateMsg): void {
  if (!isKnown(message)) SocketListener.saveChatLocal(message.keyId, message);
}

function messageOf(record: FriendsMsgUnRead): PrivateMsg {
  const { id, sendPlayerid, avatar, nickName, content, createTime: sendTime } = record;
  const keyId = otherParty(record);
  return { id: sendPlayerid, keyId, msgId: String(id), avatar, nickName, content, sendTime };
}

/** The conversation's last message, if it has not come by its push. */
export async function findLast(friendId: string): Promise<PrivateMsg | undefined> {
  const reply = await FriendsMsg.getFriendMsgList();
  const last = reply.ok && reply.data.find((conversation) => otherParty(conversation) === friendId);
  if (!last) return undefined;
  // A conversation bears the other party's name and picture.
  const own = last.sendPlayerid === DUser.playerId && { nickName: DUser.nickName, avatar: DUser.avatar };
  const message = { ...messageOf(last), ...own };
  return isKnown(message) ? undefined : message;
}

/** Sends a message and sees to it that it is kept: its push may go down with the socket. */
export async function sendTo(friendId: string, text: string): Promise<HttpResult> {
  const { length } = historyWith(friendId);
  const { uid } = DUser;
  const reply = await LHttpAPI.sendMessage(friendId, text);
  const isHeard = () =>
    historyWith(friendId)
      .slice(length)
      .some(({ id, content }) => id === DUser.playerId && content === text);
  const message = reply.ok && !isHeard() && (await findLast(friendId));
  if (message && uid === DUser.uid) remember(message);
  return reply;
}

/** A server may hand each unread message out once only, so they are stored even if the chat has closed meanwhile. */
export async function collectUnread(friendId: string) {
  const { uid } = DUser;
  const reply = await FriendsMsgUnRead.getFriendMsgUnReadList(friendId);
  if (!reply.ok || uid !== DUser.uid) return reply;
  for (const record of reply.data) remember(messageOf(record));
  return reply;
}
