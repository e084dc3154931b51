import { type DGameResp, GameResponse } from './envelope.ts';

/**
 * A recorded game is the Base64 of its messages, one after another, with plain bodies. Each has a header of three
 * little-endian 32-bit integers, of which only the last is used: the length of the `GameResponse` that follows.
 */
const HEADER_BYTES = 12;
const LENGTH_OFFSET = 8;

export function encodeRecording(messages: readonly DGameResp[]): string {
  const frames = messages.map(({ request_id, from_id, to_id, group_id, room_id: _, ...fields }) => {
    const ids = { requestId: request_id, fromId: from_id, toId: to_id, groupId: group_id };
    const message = GameResponse.encode({ ...fields, ...ids });
    const frame = new Uint8Array(HEADER_BYTES + message.length);
    new DataView(frame.buffer).setInt32(LENGTH_OFFSET, message.length, true);
    frame.set(message, HEADER_BYTES);
    return Array.from(frame, (byte) => String.fromCharCode(byte)).join('');
  });
  return btoa(frames.join(''));
}

function readMessage(bytes: Uint8Array): DGameResp {
  const { op, code, msg, requestId, fromId, toId, groupId, body, timestamp } = GameResponse.decode(bytes);
  return {
    op,
    code,
    msg: msg || undefined,
    request_id: requestId || undefined,
    from_id: fromId || undefined,
    to_id: toId.length > 0 ? toId : undefined,
    group_id: groupId || undefined,
    body: body || undefined,
    timestamp,
  };
}

/** Nothing for a damaged recording: a game cut short would be shown with a wrong end. Bytes too few for a header are ignored. */
export function decodeRecording(text: string): DGameResp[] | undefined {
  try {
    const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
    const view = new DataView(bytes.buffer);
    const messages: DGameResp[] = [];
    let end = 0;
    while (bytes.length - end >= HEADER_BYTES) {
      const start = end + HEADER_BYTES;
      end = start + view.getInt32(end + LENGTH_OFFSET, true);
      if (end < start || end > bytes.length) return undefined;
      messages.push(readMessage(bytes.subarray(start, end)));
    }
    return messages;
  } catch {
    return undefined;
  }
}

declare module '#protocol/replies.ts' {
  interface Replies {
    /** `operations` holds the answers of a match of several puzzles. */
    getGameRecord: { record?: string; operations?: readonly unknown[] } | null;
  }
}
