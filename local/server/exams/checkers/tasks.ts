import { FCKGame } from '#rules/checkers/game.ts';
import type { ck_move } from '#rules/checkers/model.ts';

export type Task = 'capture' | 'rescue' | 'shot';

export const TASK_TEXTS: Record<Task, string> = {
  capture: '白先，请按规则吃子，有多吃多',
  rescue: '白先，走一步棋，使黑方无子可吃',
  shot: '白先，先弃后取，吃回更多的棋子',
};

/** What `read` finds after the move, which is then taken back. */
function after<T>(game: FCKGame, { ckmove }: ck_move, read: (replies: ck_move[]) => T): T {
  game.do_move(ckmove);
  const found = read(game.getCKMoves());
  game.undo_move(ckmove);
  return found;
}

/** The pieces that the side to move wins, less those that it loses, once all forced captures are over. */
function exchangeGain(game: FCKGame, moves: readonly ck_move[]): number {
  if (!moves[0]?.captured) return 0;
  return Math.max(
    ...moves.map((move) => move.capturedpieces.length - after(game, move, (replies) => exchangeGain(game, replies))),
  );
}

/** Every move that does what the task asks. All are legal under the ordinary rules. */
export function rightMoves(task: Task, fen: string): ck_move[] {
  const game = FCKGame.start({ fen });
  const meets = {
    capture: (move: ck_move) => move.captured,
    rescue: (move: ck_move) => after(game, move, ([reply]) => !reply?.captured),
    shot: (move: ck_move) => after(game, move, (replies) => exchangeGain(game, replies) < 0),
  };
  return game.getCKMoves().filter(meets[task]);
}
