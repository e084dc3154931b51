import { isOnBoard } from '#rules/gobang/opening.ts';
import { endingOf, isOccupied } from '#rules/gobang/play.ts';
import { playsUpTo } from '#rules/sgf/plays.ts';
import { FSgf } from '#rules/sgf/reader.ts';
import type { GobangTask } from './position.ts';

/** The player's moves, if the answer's are legal and the last makes his five or is the computer's foul. */
export function judgeGobang(task: GobangTask, answer: string): number | undefined {
  const plays = playsUpTo(new FSgf(answer).analysisGame());
  const stones = [...task.stones];
  for (const [ply, stone] of plays.entries()) {
    const isInTurn = (stone.color === task.color) === (ply % 2 === 0);
    if (!isInTurn || !isOnBoard(stone.pt) || isOccupied(stones, stone)) return undefined;
    const ending = endingOf(stones, stone, task.rule);
    if (ending)
      return ending.winner === task.color && ply === plays.length - 1 ? Math.ceil(plays.length / 2) : undefined;
    stones.push(stone);
  }
  return undefined;
}
