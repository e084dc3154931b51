/*
 * Stores private messages between friends, pushes each new one through the chat, and derives the
 * unread lists and the conversation overview from the stored records. Nothing is kept per
 * conversation: the partner, the last message and the unread count are worked out again on each
 * call. A message starts unread and changes only through markRead.
 */
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Chat } from '../socket/chat.ts';
import { Friends } from './friends.ts';

export interface PrivateMessage {
  id: number;
  from: string;
  to: string;
  content: string;
  createTime: number;
  read: boolean;
}

export interface Conversation {
  partnerId: string;
  last: PrivateMessage;
  unread: number;
}

/** What friends write to each other. */
export class PrivateMessages extends Service {
  private readonly messages = this.db.collection<PrivateMessage>('private_messages');

  find(id: number): PrivateMessage | undefined {
    return this.messages.get(id);
  }

  /**
   * Either of the two bans is enough to stop a message, and is checked before the friendship.
   * Nothing is stored or pushed after a refusal.
   */
  send(from: string, to: string, content: string): void {
    const players = this.ctx.service(Players);
    if (players.isBanned(from, 'noComment') || players.isBanned(from, 'noMessage')) refuse('您已被禁言');
    if (!this.ctx.service(Friends).are(from, to)) refuse('对方不是您的好友');
    const { id } = this.messages.add((id) => ({ id, from, to, content, createTime: this.clock.now(), read: false }));
    this.ctx.service(Chat).pushPrivate(from, to, { id, content });
  }

  unread(playerId: string): PrivateMessage[] {
    return this.messages.where('to', playerId).filter(({ read }) => !read);
  }

  /** One sender's, oldest first. They stay unread until the receiver says that he has them. */
  unreadFrom(playerId: string, senderId: string): PrivateMessage[] {
    return this.unread(playerId).filter(({ from }) => from === senderId);
  }

  /**
   * Only messages to this player are touched, so reading never alters the state of what he wrote
   * himself.
   */
  markRead(playerId: string, senderId: string): void {
    this.db.transaction(() => {
      for (const message of this.unreadFrom(playerId, senderId)) {
        this.messages.put(message.id, { ...message, read: true });
      }
    });
  }

  forget(playerId: string): void {
    this.messages.removeWhere('from', playerId);
    this.messages.removeWhere('to', playerId);
  }

  /** The most recent first. */
  conversations(playerId: string): Conversation[] {
    const all = [...this.messages.where('from', playerId), ...this.messages.where('to', playerId)];
    const byPartner = new Map<string, Conversation>();
    // Ids stand in for time here. With the newest first, the first message met for a partner
    // becomes the last of that conversation, and the map keeps the partners in that order. Ids 5
    // from A, 4 from B and 3 from A, all unread, give A with last 5 and unread 2, then B with last
    // 4 and unread 1.
    for (const message of all.sort((a, b) => b.id - a.id)) {
      const received = message.to === playerId;
      const partnerId = received ? message.from : message.to;
      const conversation = byPartner.get(partnerId) ?? { partnerId, last: message, unread: 0 };
      if (received && !message.read) conversation.unread++;
      byPartner.set(partnerId, conversation);
    }
    return [...byPartner.values()];
  }
}
