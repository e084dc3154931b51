/*
 * Decides whether the move just played ended the game and who won, trying the endings in a fixed
 * order: mate, then repetition, then the two draws for lack of progress. An earlier ending hides a
 * later one.
 */
import { BOARD_SQUARES, PIECE_BISHOP } from './geometry.ts';
import { CCColor } from './model.ts';
import { type F_CCPos, OPPONENT_PERPETUAL, OWN_PERPETUAL } from './position.ts';

const QUIET_MOVE_LIMIT = 100;

export interface CChessVerdict {
  /** `EMPTY` in a draw. */
  winner: CCColor;
  reason: 'mate' | 'perpetual' | 'repetition' | 'noAttackers' | 'moveLimit';
}

/** How the last move ended the game, if it did. */
export function judge(pos: F_CCPos): CChessVerdict | undefined {
  const [toMove, mover] = pos.sdPlayer === 0 ? [CCColor.RED, CCColor.BLACK] : [CCColor.BLACK, CCColor.RED];
  if (pos.isMate()) return { winner: mover, reason: 'mate' };

  const repetition = pos.repStatus(3);
  const perpetual = repetition & (OWN_PERPETUAL | OPPONENT_PERPETUAL);
  if (perpetual === OWN_PERPETUAL) return { winner: mover, reason: 'perpetual' };
  if (perpetual === OPPONENT_PERPETUAL) return { winner: toMove, reason: 'perpetual' };
  // When both perpetual bits are set, neither test above matches, so the game is drawn.
  if (repetition) return { winner: CCColor.EMPTY, reason: 'repetition' };

  const hasAttackers = BOARD_SQUARES.some((sq) => ((pos.squares[sq] ?? 0) & 7) > PIECE_BISHOP);
  if (pos.captured() && !hasAttackers) return { winner: CCColor.EMPTY, reason: 'noAttackers' };
  // The list must hold at least 101 entries and its last 100 must all be falsy; one truthy entry
  // puts the draw off until it has left that window.
  const isIdle = pos.pcList.length > QUIET_MOVE_LIMIT && !pos.pcList.slice(-QUIET_MOVE_LIMIT).some(Boolean);
  return isIdle ? { winner: CCColor.EMPTY, reason: 'moveLimit' } : undefined;
}
