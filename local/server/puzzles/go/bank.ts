import { createHash } from 'node:crypto';
import type { ServerColor } from '#protocol/game.ts';
import type { GoPlay } from '#rules/go/replay.ts';
import { readRow } from '../table.ts';
import { type GoTask, taskOf } from './position.ts';
import table from './table.json' with { type: 'json' };

/** A life-and-death problem. Each of the player's moves in its line is the only one that works. */
export interface Problem extends GoTask {
  /** Follows from the position, so it outlives a new table. */
  readonly id: number;
  readonly title: string;
  readonly player: ServerColor;
}

function problemOf(text: string): Problem {
  const row = readRow(text);
  const id = createHash('sha256').update(`${row.player}${row.start}`).digest().readUInt32BE() >>> 1;
  return { ...taskOf(row), id, title: row.title, player: row.player };
}

export const goChapters = table.chapters.map(({ title, levels }) => ({ title, levels: levels.map(problemOf) }));

/** None of them is a level too. */
export const contestProblems: readonly Problem[] = table.daily.map(problemOf);

/** `plays` are both sides' moves so far, the player's last. A right answer that goes on has a `reply`. */
export function judgeAnswer({ line }: Problem, plays: readonly GoPlay[]): { isRight: boolean; reply?: GoPlay } {
  const isInLine = ({ pt, color }: GoPlay, index: number) => {
    const wanted = line[index];
    return wanted?.color === color && wanted.pt.x === pt.x && wanted.pt.y === pt.y;
  };
  const isRight = plays.length % 2 === 1 && plays.every(isInLine);
  return { isRight, reply: isRight ? line[plays.length] : undefined };
}
