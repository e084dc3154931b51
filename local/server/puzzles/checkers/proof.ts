import type { FCKGame } from '#rules/checkers/game.ts';
import { CheckersAILevel, type ck_move } from '#rules/checkers/model.ts';
import { MOVEL } from '#rules/checkers/position.ts';
import { aiPlay } from '#rules/checkers/search.ts';
import { type CheckersTask, gameOf } from './judge.ts';

/** The puzzles' opponent uses no chance, so one reply is all there is to try. */
export function computerMove(game: FCKGame): ck_move | undefined {
  const cmd = aiPlay(game, CheckersAILevel.Level_Simple);
  return game.getCKMoves().find((move) => move.cmd === cmd);
}

export function after<T>(game: FCKGame, move: ck_move, look: () => T): T {
  game.do_move(move.ckmove);
  const seen = look();
  game.undo_move(move.ckmove);
  return seen;
}

/** A move record holds three entries for each piece that it takes. */
export const takenBy = (records: Uint8Array, at: number): number => Math.floor((records[at] ?? 0) / 3) - 1;

/** The longest capture of the side to move. */
export function mostTaken({ generator, playerColor }: FCKGame): number {
  const { records, count } = generator.move_list(0, playerColor);
  let most = 0;
  for (let at = 0; at < count * MOVEL; at += MOVEL) most = Math.max(most, takenBy(records, at));
  return most;
}

/** A line that begins with this move and takes `target` pieces from the computer within `length` own moves. */
export function lineFrom(game: FCKGame, move: ck_move, target: number, length: number): string[] | undefined {
  const left = target - move.capturedpieces.length;
  if (left <= 0) return [move.cmd];
  if (length <= 1) return undefined;
  return after(game, move, () => {
    const replies = game.getCKMoves();
    // Asking the computer is slow, and needless when no reply at all would leave enough to take.
    const isHopeless = (reply: ck_move) => after(game, reply, () => mostTaken(game) < left);
    if (length === 2 && replies.length > 0 && replies.every(isHopeless)) return undefined;
    const reply = computerMove(game);
    if (!reply) return [move.cmd];
    return after(game, reply, () => {
      for (const next of game.getCKMoves()) {
        const rest = lineFrom(game, next, left, length - 1);
        if (rest) return [move.cmd, reply.cmd, ...rest];
      }
      return undefined;
    });
  });
}

/** Whether every move of the line that is not the player's is the one that the computer makes. */
export function isComputersLine(task: CheckersTask, line: readonly string[]): boolean {
  const game = gameOf(task);
  return line.every(
    (text) => (game.playerColor === task.player || computerMove(game)?.cmd === text) && game.play(text),
  );
}
