import { GameKind } from '#protocol/kinds.ts';
import { readPgnRecord } from '#rules/pgn/parser.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import { uicenter } from '#ui/uicenter.ts';

/** The SGF reader passes over anything, so a text reads when it yields a move or a set-up stone. */
const readsAsSgf = (text: string) => new FSgf(text).analysisGame() !== undefined;

function readsAsPgn(text: string): boolean {
  try {
    const { fen, moves } = readPgnRecord(text);
    return fen !== undefined || moves.length > 0;
  } catch {
    return false;
  }
}

const READERS: Partial<Record<GameKind, (text: string) => boolean>> = {
  [GameKind.go]: readsAsSgf,
  [GameKind.cchess]: readsAsPgn,
  [GameKind.chess]: readsAsPgn,
};

/** Whether a game record reads. Tells the player when it does not. */
export function checkManual(text: string, kind: GameKind): boolean {
  const reads = READERS[kind];
  if (reads?.(text)) return true;
  uicenter.createWaitBox(reads ? '棋谱有误，请检查' : '敬请期待');
  return false;
}
