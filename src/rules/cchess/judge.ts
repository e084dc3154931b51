import { CCColor, PIECE } from './model.ts';
import { type F_CCPos, OPPONENT_PERPETUAL, OWN_PERPETUAL } from './position.ts';

const QUIET_MOVE_LIMIT = 100;

export interface Verdict {
  reason: 'mate' | 'perpetualCheck' | 'repetition' | 'noAttackers' | 'moveLimit';
  /** `EMPTY` in a draw. */
  winner: CCColor;
}

/** Why a move cannot be made, in the words for its player. */
export function refusalOf(pos: F_CCPos, mv: number): string | undefined {
  if (!pos.legalMove(mv)) return '非法走棋';
  return pos.keepsKingSafe(mv) ? undefined : '落子会送将，请变招';
}

/** Whether the move just made has ended the game. */
export function judge(pos: F_CCPos): Verdict | undefined {
  const [toMove, mover] = pos.sdPlayer === 0 ? [CCColor.RED, CCColor.BLACK] : [CCColor.BLACK, CCColor.RED];
  if (pos.isMate()) return { reason: 'mate', winner: mover };
  const repetition = pos.repStatus(3);
  if (repetition) {
    // Not by the search's value of it, which shrinks to a draw's once a game is a hundred moves old.
    const perpetual = repetition & (OWN_PERPETUAL | OPPONENT_PERPETUAL);
    if (perpetual === OWN_PERPETUAL) return { reason: 'perpetualCheck', winner: mover };
    if (perpetual === OPPONENT_PERPETUAL) return { reason: 'perpetualCheck', winner: toMove };
    return { reason: 'repetition', winner: CCColor.EMPTY };
  }
  if (pos.captured()) {
    const hasAttacker = pos.squares.some((code) => (code & 7) > PIECE.BISHOP);
    return hasAttacker ? undefined : { reason: 'noAttackers', winner: CCColor.EMPTY };
  }
  const isStalled = pos.pcList.length > QUIET_MOVE_LIMIT && !pos.pcList.slice(-QUIET_MOVE_LIMIT).some(Boolean);
  return isStalled ? { reason: 'moveLimit', winner: CCColor.EMPTY } : undefined;
}
