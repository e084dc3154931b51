import { ServerColor } from '#protocol/game.ts';
import { FCKGame } from '#rules/checkers/game.ts';
import { CK_COLOR } from '#rules/checkers/model.ts';
import type { PuzzleMode } from '../bank.ts';
import type { Row } from '../table.ts';

export interface CheckersTask {
  readonly fen: string;
  readonly player: CK_COLOR;
  /** The player, who then moves first, may decline a capture or break it off. */
  readonly isExam: boolean;
  /** How many pieces he must take, in how many moves. */
  readonly target: number;
  readonly allowance: number;
}

export function taskOf({ start, player, terms }: Omit<Row, 'title'>, mode: PuzzleMode): CheckersTask {
  const [stepLimit = 0, reachLimit = 0] = terms;
  return {
    fen: start,
    player: player === ServerColor.Black ? CK_COLOR.BLACK : CK_COLOR.WHITE,
    isExam: mode === 'level',
    target: reachLimit,
    // A daily try fails only once the limit has been passed.
    allowance: mode === 'level' ? stepLimit : stepLimit + 1,
  };
}

export function gameOf({ fen, isExam }: CheckersTask): FCKGame {
  const game = FCKGame.start({ fen });
  game.setIsExam(isExam);
  return game;
}

/** The player's moves, if these are legal and his last reaches the target in time or leaves the computer no move. */
export function judgeCheckers(task: CheckersTask, moves: readonly string[]): number | undefined {
  const game = gameOf(task);
  let own = 0;
  let taken = 0;
  for (const [ply, text] of moves.entries()) {
    const isOwn = game.playerColor === task.player;
    const move = game.play(text);
    if (!move) return undefined;
    if (!isOwn) continue;
    own++;
    taken += move.capturedpieces.length;
    if (taken >= task.target || game.getCKMoves().length === 0) return ply === moves.length - 1 ? own : undefined;
    if (own >= task.allowance) return undefined;
  }
  return undefined;
}
