import { Logger } from '#core/log/log.ts';
import { type PgnRecord, readPgnRecord } from '#rules/pgn/parser.ts';

/** Nothing for an unreadable text. */
export function tryReadRecord(text: string): PgnRecord | undefined {
  try {
    return readPgnRecord(text);
  } catch (error) {
    Logger.warn('PGN', 'unreadable record', error);
    return undefined;
  }
}

/** An unreadable text counts as a record without moves. */
export const readRecord = (text: string): PgnRecord => tryReadRecord(text) ?? { tags: [], fen: undefined, moves: [] };
