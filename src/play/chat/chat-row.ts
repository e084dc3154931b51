import type { PublicMsg } from '#net/chat.ts';
import { numberOf, textOf } from '#net/socket/body.ts';
import type { ChatRecord } from '#protocol/chat.ts';

/** One line of the panel, pushed or from the history. */
export type ChatRow = Omit<PublicMsg, 'chatType' | 'msgType'>;

export function rowOfRecord(record: ChatRecord): ChatRow {
  return {
    id: textOf(record.playerId),
    msgId: textOf(record.id),
    groupId: record.gameId,
    name: textOf(record.nickname),
    avatar: textOf(record.avatar),
    content: textOf(record.content),
    sysType: '',
    url: textOf(record.url),
    step: textOf(record.step),
    createAt: Math.trunc(numberOf(record.datetime)),
  };
}

export function isSystemRow({ sysType }: ChatRow): boolean {
  return sysType === '1';
}
