import { DCache, UserCacheType } from '#core/storage/cache.ts';
import { DUser } from '#core/user.ts';
import { type PrivateMsg, SocketListener } from '#net/messages/chat.ts';
import { FriendsMsgUnRead } from './records.ts';

export function otherParty({ sendPlayerid, receiveFriendsid }: FriendsMsgUnRead): string {
  return String(String(receiveFriendsid) === DUser.playerId ? sendPlayerid : receiveFriendsid);
}

/** The conversation as this device has kept it, oldest first. */
export function historyWith(friendId: string): readonly PrivateMsg[] {
  const stored = DCache.getLocalDataByJson<PrivateMsg[]>(UserCacheType.chatLocalData + friendId);
  return Array.isArray(stored) ? stored.filter((message) => typeof message?.content === 'string') : [];
}

/** A message may come both as a push and as unread; it is kept once. */
export function remember(message: PrivateMsg): void {
  const known = message.msgId && historyWith(message.keyId).some(({ msgId }) => String(msgId) === message.msgId);
  if (!known) SocketListener.saveChatLocal(message.keyId, message);
}

/** A server may hand each unread message out once only, so they are stored even if the chat has closed meanwhile. */
export async function collectUnread(friendId: string) {
  const { uid } = DUser;
  const reply = await FriendsMsgUnRead.getFriendMsgUnReadList(friendId);
  if (!reply.ok || uid !== DUser.uid) return reply;
  for (const record of reply.data) {
    const { id, sendPlayerid, avatar, nickName, content, createTime: sendTime } = record;
    remember({
      id: String(sendPlayerid),
      keyId: otherParty(record),
      msgId: String(id),
      avatar,
      nickName,
      content,
      sendTime,
    });
  }
  return reply;
}
