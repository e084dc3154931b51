import { GameKind } from '#protocol/kinds.ts';
import { playableMoves } from '#rules/cchess/notation.ts';
import { playThrough, startOf } from '#rules/chess/record.ts';
import { type PgnRecord, readPgnRecord } from '#rules/pgn/parser.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The SGF reader passes over anything, so a text reads when it yields a move or a set-up stone. */
const readsAsSgf = (text: string) => new FSgf(text).analysisGame() !== undefined;

/** Both games write PGN, so what tells is whether the game's own reader finds a move in it. */
function readsAsPgn(text: string, movesOf: (record: PgnRecord) => readonly string[]): boolean {
  try {
    const record = readPgnRecord(text);
    return record.moves.length > 0 ? movesOf(record).length > 0 : record.fen !== undefined;
  } catch {
    return false;
  }
}

const READERS: Partial<Record<GameKind, (text: string) => boolean>> = {
  [GameKind.go]: readsAsSgf,
  [GameKind.cchess]: (text) => readsAsPgn(text, ({ moves }) => playableMoves(moves)),
  [GameKind.chess]: (text) => readsAsPgn(text, ({ fen, moves }) => playThrough(moves, startOf(fen)).pgnMoveHistory()),
};

/** Whether a game record reads. Tells the player when it does not. */
export function checkManual(text: string, kind: GameKind): boolean {
  const reads = READERS[kind];
  if (reads?.(text)) return true;
  uicenter.createWaitBox(reads ? '棋谱有误，请检查' : '敬请期待');
  return false;
}
