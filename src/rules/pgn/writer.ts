const BLANK_TAGS = ['Event', 'Round', 'Date', 'Site', 'RedTeam', 'Red', 'BlackTeam', 'Black', 'Result', 'ECCO'];

/** A record of `count` moves with one more. It only grows, so that a review sees the next record as a continuation. */
export function withMove(text: string, count: number, move: string): string {
  return text + (count % 2 ? ` ${move}` : `\n${count / 2 + 1}. ${move}`);
}

export const withMoves = (tags: string, moves: readonly string[]): string =>
  moves.reduce((text, move, count) => withMove(text, count, move), tags);

export const withStart = (tags: string, fen: string | undefined): string => (fen ? `${tags}\n[FEN "${fen}"]` : tags);

/** The tags a line each, and the numbered moves right after the last of them. */
export function writeRecord(tags: readonly string[], moves: readonly string[]): string {
  return tags.join('\n') + moves.map((move, i) => `${i % 2 ? '' : ` ${i / 2 + 1}.`} ${move}`).join('');
}

/** The numbered moves, without tags or a result. */
export function writeMoves(moves: readonly string[]): string {
  return `\n${moves.map((move, i) => (i % 2 === 0 ? ` ${i / 2 + 1}. ${move} ` : `${move}\n`)).join('')}`;
}

/** The form in which the server keeps edited positions and answers to puzzles. */
export function writeBook(game: string, fen: string, moves: readonly string[]): string {
  const tags = [`[Game "${game}"]`, ...BLANK_TAGS.map((name) => `[${name} ""]`), `[FEN "${fen}"]`];
  return writeRecord(tags, moves);
}
