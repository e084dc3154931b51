import { parseJsonObject } from './envelope.ts';

export enum ChatType {
  PRIVATE = 0,
  PUBLIC = 1,
  COMMENT = 2,
  GIFT = 3,
}

export enum MsgType {
  TEXT = 0,
  URL = 1,
  INVITE = 2,
  FRIENDS = 3,
  IN_ROOM = 4,
  GIF = 6,
}

/** The body of a chat message, as its sender writes it: only the keys that he needs. */
export type DMsg = {
  tp?: number;
  c?: ChatType;
  t?: MsgType;
  n?: string;
  ct?: string;
  /** What a link points to, and the move that its position starts from. */
  u?: string;
  s?: number | string;
  a?: string;
  /** A short tag of the sender's purpose. */
  r?: string;
  na?: string;
  rk?: string;
  apt?: boolean;
  /** Seconds when sent, milliseconds when pushed. */
  d?: number | string;
  tid?: string;
  cl?: number;
};

export const DMsg = {
  /** Reads a message's JSON text into long names. */
  getMsg(text: string) {
    const body: DMsg = parseJsonObject(text) ?? {};
    return {
      type: body.tp,
      chatType: body.c,
      msgType: body.t,
      nickName: body.n,
      content: body.ct,
      url: body.u,
      avatar: body.a,
      step: body.s,
      requestId: body.r,
      name: body.na,
      rank: body.rk,
      accept: body.apt,
      dateTime: body.d,
      targetId: body.tid,
      gameType: body.cl,
    };
  },
};

export const MAX_CHAT_LENGTH = 500;

/** The `type` of a report about a line of a game's chat. */
export const GAME_CHAT_REPORT = 1;

/** One line of a game's chat history. */
export interface ChatRecord {
  id: number | string;
  gameId: string;
  playerId?: string;
  nickname?: string;
  avatar?: string;
  content: string;
  url?: string;
  step?: number | string;
  /** Milliseconds. */
  datetime: number | string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    /** Newest first. */
    reqGameChat: readonly ChatRecord[] | null;
  }
}
