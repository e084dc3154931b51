/*
 * Keeps each player's latest fresh chat message for a few seconds, so that a screen can draw it by
 * his head. `start` resets the state and watches for new messages of the current game, which
 * `showChat` filters into a map by player id. `textOf` reads that map and shortens the text.
 */
import { type ChatSwitch, switches } from '#core/storage/switches.ts';
import { FString } from '#core/text/text.ts';
import { serverNow } from '#core/time/time.ts';
import { DUser } from '#core/user.ts';
import { observable } from '#engine/observable.ts';
import type { Owner } from '#engine/owner.ts';
import { type PublicMsg, SocketListener } from '#net/messages/chat.ts';
import { ChatType, MsgType } from '#protocol/chat.ts';

const STALE_MS = 6000;
const SHOWN_MS = 5000;
const MAX_WIDTH = 36;

/** What the players have just said, shown beside their heads. */
export class Bubbles {
  /** Chat is blocked in the settings, and somebody has written. */
  @observable unread = false;
  @observable private said: ReadonlyMap<string, PublicMsg> = new Map();

  /** `gameId` gives nothing while the game has no bubbles. */
  start(owner: Owner, chatSwitch: ChatSwitch, gameId: () => string | undefined): void {
    this.unread = false;
    this.said = new Map();
    owner.watch(
      () => SocketListener.newPublicMsg,
      (message) => message && message.groupId === gameId() && this.showChat(owner, chatSwitch, message),
      { skipFirst: true },
    );
  }

  textOf(playerId: string | undefined): string | undefined {
    const message = this.said.get(playerId ?? '');
    return message && FString.omitLongStr(message.content, MAX_WIDTH);
  }

  private showChat(owner: Owner, chatSwitch: ChatSwitch, message: PublicMsg): void {
    const { id, chatType, msgType, createAt } = message;
    if (chatType === ChatType.GIFT || msgType === MsgType.IN_ROOM || serverNow() - createAt > STALE_MS) return;
    if (switches.chat[chatSwitch] && msgType === MsgType.TEXT) {
      // His own message, coming back while chat is blocked, is nothing unread to him.
      if (id !== DUser.playerId) this.unread = true;
      return;
    }
    this.said = new Map(this.said).set(id, message);
    owner.after(SHOWN_MS, () => {
      // Compares the message, not the player. If he writes at 0 s and again at 3 s, the first
      // timer at 5 s leaves the newer text, which goes at 8 s.
      this.said = new Map([...this.said].filter(([, shown]) => shown !== message));
    });
  }
}
