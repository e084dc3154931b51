/*
 * Turns a stored game result into the text, status and winner for the list. Go goes through the
 * GTP decoder, other kinds are compared with three fixed scores, and the rest falls back to the
 * server's words or 未知.
 */
import { ServerColor } from '#protocol/game.ts';
import { GameKind, type PlayableKind } from '#protocol/kinds.ts';
import type { GameRow } from '#protocol/replies/game-lists.ts';
import { FGTP } from '#rules/go/gtp.ts';

export interface ShownResult {
  text: string;
  status: 'win' | 'peace' | 'other';
  winner?: ServerColor;
}

const DRAW: ShownResult = { text: '平局', status: 'peace' };
const UNKNOWN = '未知';

const win = (text: string, winner: ServerColor): ShownResult => ({ text, status: 'win', winner });

function goResult(rs: string): ShownResult | undefined {
  const command = new FGTP();
  command.cmd = 're';
  if (!command.decode(rs)?.succeed) return undefined;
  // The decoder answers in display text, so a draw is known by its word. If the two words
  // differed, "0" would fall through to a win for Black.
  if (command.result === DRAW.text) return DRAW;
  return win(command.result, /w\+/i.test(rs) ? ServerColor.White : ServerColor.Black);
}

function scoredResult(rs: string, kind: PlayableKind): ShownResult | undefined {
  const isSudoku = kind === GameKind.sudoku;
  // 1-0 is White's win in each kind and just the word differs: 红胜 for cchess, 白胜 for gobang.
  if (rs === '1-0') return win(isSudoku || kind === GameKind.cchess ? '红胜' : '白胜', ServerColor.White);
  if (rs === '0-1') return win(isSudoku ? '蓝胜' : '黑胜', ServerColor.Black);
  return rs === '1/2-1/2' ? DRAW : undefined;
}

/** How a finished game reads in the list. */
export function resultOf(kind: PlayableKind, { rs, rh, pp }: Pick<GameRow, 'rs' | 'rh' | 'pp'>): ShownResult {
  if (!rs) return { text: UNKNOWN, status: 'other' };
  const known = kind === GameKind.go ? goResult(rs) : scoredResult(rs, kind);
  if (rh && pp?.length === 1) return { ...known, text: rh, status: 'win' };
  return known ?? { text: rh || UNKNOWN, status: 'other' };
}
