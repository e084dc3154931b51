import { ChatType, MAX_CHAT_LENGTH, MsgType } from '#protocol/chat.ts';
import { GameOp } from '#protocol/operations.ts';
import { Service } from '../context.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import { Hub } from './hub.ts';
import type { SocketRequest } from './message.ts';

/** One thing said in a game. */
export interface ChatLine {
  id: number;
  gameId: string;
  playerId: string;
  nickname: string;
  avatar: string;
  content: string;
  chatType: ChatType;
  msgType: MsgType;
  /** What a link points to, and the move it starts from. */
  url?: string;
  step?: string;
  datetime: number;
}

/** Carries chat between players. Names, pictures and times are the server's own, never the sender's word. */
export class Chat extends Service {
  private readonly hub = this.ctx.service(Hub);
  private readonly players = this.ctx.service(Players);
  private readonly lines = this.db.collection<ChatLine>('game_chat');

  /** Oldest first. */
  history(gameId: string): ChatLine[] {
    return this.lines.where('gameId', gameId);
  }

  find(id: number): ChatLine | undefined {
    return this.lines.get(id);
  }

  /** Puts a player's present name and picture on all that he has said. */
  rename(playerId: string): void {
    const { nickName: nickname, avatar } = this.players.get(playerId);
    for (const line of this.lines.where('playerId', playerId)) this.lines.put(line.id, { ...line, nickname, avatar });
  }

  sayInGame({ playerId, groupId, params, answer }: SocketRequest): void {
    if (!this.hub.groups.has(groupId, playerId)) refuse('您不在该对局中');
    if (this.players.isBanned(playerId, 'noComment')) refuse('您已被禁言');
    const { nickName: nickname, avatar } = this.players.get(playerId);
    const said = {
      content: params.text('ct', MAX_CHAT_LENGTH),
      chatType: params.oneOf('c', [ChatType.PUBLIC, ChatType.GIFT]),
      msgType: params.optionalInt('t') ?? MsgType.TEXT,
      url: params.optionalText('u'),
      step: params.optionalText('s'),
    };
    const datetime = this.clock.now();
    const { id } = this.lines.add((id) => ({ ...said, id, gameId: groupId, playerId, nickname, avatar, datetime }));
    const { chatType: c, msgType: t, content: ct, url, step } = said;
    this.hub.pushGroup(groupId, answer({ id, c, t, ct, url, step, n: nickname, a: avatar, d: String(datetime) }));
  }

  /** Private messages are sent over HTTP; this delivers one, to its sender as well. */
  pushPrivate(fromId: string, toId: string, message: { id: number; content: string }): void {
    const { nickName, avatar } = this.players.get(fromId);
    const body = { ...message, nickName, avatar, sendTime: this.clock.now() };
    this.hub.push([toId, fromId], { op: GameOp.PRIVATE_MSG, fromId, toId: [toId], body });
  }
}
