import { judge } from '#rules/cchess/judge.ts';
import { CCColor } from '#rules/cchess/model.ts';
import { iccs2Move } from '#rules/cchess/notation.ts';
import { F_CCPos } from '#rules/cchess/position.ts';

/** The player's moves, if these are legal and the last of them ends the game in his favour. He moves first. */
export function judgeCChess(fen: string, moves: readonly string[]): number | undefined {
  const pos = new F_CCPos(fen);
  const player = pos.sdPlayer === 0 ? CCColor.RED : CCColor.BLACK;
  for (const [ply, text] of moves.entries()) {
    if (!pos.tryMove(iccs2Move(text))) return undefined;
    const verdict = judge(pos);
    if (verdict) return verdict.winner === player && ply === moves.length - 1 ? Math.ceil(moves.length / 2) : undefined;
  }
  return undefined;
}
