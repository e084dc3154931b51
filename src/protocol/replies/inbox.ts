/*
 * Adds the system messages to `Replies`; the answer may be null, not only empty.
 */
import type { ESystemMessage } from '../message-kinds.ts';

export interface SystemMessage {
  type: ESystemMessage;
  /** JSON text. */
  data: string;
}

declare module '#protocol/replies.ts' {
  interface Replies {
    getSystemMessage_API: readonly SystemMessage[] | null;
  }
}
