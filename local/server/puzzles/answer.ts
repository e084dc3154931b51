import { readPgnRecord } from '#rules/pgn/parser.ts';

export const ANSWER_LENGTH = 100_000;

/** The moves of an answer in PGN or PDN; none when it cannot be read. The position that it names is not trusted. */
export function movesOfAnswer(answer: string): readonly string[] {
  try {
    return readPgnRecord(answer).moves;
  } catch {
    return [];
  }
}
