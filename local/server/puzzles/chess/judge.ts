import { FCGame } from '#rules/chess/game.ts';
import { judge } from '#rules/chess/judge.ts';
import type { ICColor } from '#rules/chess/piece.ts';

export interface ChessTask {
  readonly fen: string;
  readonly player: ICColor;
  /** The moves that both sides must keep to, short of a move that wins at once. Empty for free play. */
  readonly line: readonly string[];
  readonly stalemateWins: boolean;
}

const bare = (san: string) => san.replace(/[+#]$/, '');

/** The player's moves, if these are legal and the last of them is his and wins. */
export function judgeChess(task: ChessTask, moves: readonly string[]): number | undefined {
  const game = new FCGame(task.fen);
  let own = 0;
  for (const [ply, text] of moves.entries()) {
    const isOwn = game.position.side === task.player;
    const move = game.generate_moves().find((each) => bare(game.move_to_san(each)) === bare(text));
    if (!move) return undefined;
    game.make_move(move);
    if (isOwn) own++;
    const reason = judge(game)?.reason;
    if (reason) {
      const wins = reason === 'mate' || (reason === 'stalemate' && task.stalemateWins);
      return wins && isOwn && ply === moves.length - 1 ? own : undefined;
    }
    if (bare(task.line[ply] ?? text) !== bare(text)) return undefined;
  }
  return undefined;
}
