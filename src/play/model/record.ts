import { Logger } from '#core/log/log.ts';
import { type PgnRecord, readPgnRecord, readPgnStart } from '#rules/pgn/parser.ts';

function attempt<Result>(read: (text: string) => Result, text: string): Result | undefined {
  try {
    return read(text);
  } catch (error) {
    Logger.warn('PGN', 'unreadable record', error);
    return undefined;
  }
}

/** Nothing for an unreadable text. */
export const tryReadRecord = (text: string): PgnRecord | undefined => attempt(readPgnRecord, text);

/** The start position alone: the moves need not be readable. */
export const readStart = (text: string): string | undefined => attempt(readPgnStart, text);

/** An unreadable text counts as a record without moves. */
export const readRecord = (text: string): PgnRecord => tryReadRecord(text) ?? { tags: [], fen: undefined, moves: [] };
