import type { FCGame } from './game.ts';
import { ICColor, opposite_color } from './piece.ts';

export interface Verdict {
  /** COLOR_NONE for a draw. */
  readonly winner: ICColor;
  readonly reason: 'mate' | 'stalemate' | 'repetition' | 'material' | 'moveLimit';
}

/** How the game has ended, if it has. No draw needs a claim. */
export function judge(game: FCGame): Verdict | undefined {
  if (game.in_checkmate()) return { winner: opposite_color(game.position.side), reason: 'mate' };
  if (!game.in_draw()) return undefined;
  const winner = ICColor.COLOR_NONE;
  if (game.in_stalemate()) return { winner, reason: 'stalemate' };
  if (game.insufficient_material()) return { winner, reason: 'material' };
  return { winner, reason: game.in_threefold_repetition() ? 'repetition' : 'moveLimit' };
}
