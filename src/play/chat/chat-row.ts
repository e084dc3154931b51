/*
 * Brings history records into the shape of pushed messages, so that the panel can keep both in one
 * array and match them by msgId.
 */
import { asText, numberOf } from '#core/util/objects.ts';
import type { PublicMsg } from '#net/messages/chat.ts';
import type { ChatRecord } from '#protocol/chat.ts';

/** One line of the panel, pushed or from the history. */
export type ChatRow = Omit<PublicMsg, 'chatType' | 'msgType'>;

/**
 * The record's own id becomes msgId, while id is the player who spoke. The time loses any
 * fraction.
 */
export function rowOfRecord(record: ChatRecord): ChatRow {
  return {
    id: asText(record.playerId),
    msgId: asText(record.id),
    groupId: record.gameId,
    name: asText(record.nickname),
    avatar: asText(record.avatar),
    content: asText(record.content),
    sysType: '',
    url: asText(record.url),
    step: asText(record.step),
    createAt: Math.trunc(numberOf(record.datetime)),
  };
}

/**
 * Compares with the text '1'; every other value makes it a player's line.
 */
export function isSystemRow({ sysType }: ChatRow): boolean {
  return sysType === '1';
}
