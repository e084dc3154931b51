import { readPgnRecord } from '#rules/pgn/parser.ts';
import { writeRecord } from '#rules/pgn/writer.ts';
import { playsToSgf, playsUpTo } from '#rules/sgf/plays.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { SGF_HEADER } from '#rules/sgf/writer.ts';
import { NO_POINT } from '#rules/stones/model.ts';

const NULL_MOVE = 'Z0';

export const ANSWER_LENGTH = 100_000;

/** The moves of an answer in PGN or PDN; none when it cannot be read. The position that it names is not trusted. */
export function movesOfAnswer(answer: string): readonly string[] {
  try {
    return readPgnRecord(answer).moves;
  } catch {
    return [];
  }
}

/** A record of as many moves as the answer has, which gives none of them away. */
export function veiled(answer: string, isSgf: boolean): string {
  if (!isSgf)
    return writeRecord(
      [],
      movesOfAnswer(answer).map(() => NULL_MOVE),
    );
  const plays = playsUpTo(new FSgf(answer).analysisGame());
  return `${SGF_HEADER}${playsToSgf(plays.map(({ color }) => ({ color, pt: NO_POINT })))})`;
}
