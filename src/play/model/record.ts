import { Logger } from '#core/log/log.ts';
import { type PgnRecord, readPgnRecord } from '#rules/pgn/parser.ts';

/** An unreadable text counts as a record without moves. */
export function readRecord(text: string): PgnRecord {
  try {
    return readPgnRecord(text);
  } catch (error) {
    Logger.warn('PGN', 'unreadable record', error);
    return { tags: [], fen: undefined, moves: [] };
  }
}
