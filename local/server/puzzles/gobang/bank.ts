/*
 * Makes gobang puzzles from the table's rows, with both book and solution as SGF. The position is
 * written as set-up stones, so the order in which they were played is not kept.
 */
import { GobangColor } from '#rules/gobang/model.ts';
import { playsToSgf, setUpRun } from '#rules/sgf/plays.ts';
import { propertiesToSgf, SGF_HEADER } from '#rules/sgf/writer.ts';
import { bankOf } from '../table.ts';
import { judgeGobang } from './judge.ts';
import { alternating, taskOf } from './position.ts';
import table from './table.json' with { type: 'json' };

export const gobangBank = bankOf(table, (row) => {
  const task = taskOf(row);
  const setUp = { AB: setUpRun(task.stones, GobangColor.BLACK), AW: setUpRun(task.stones, GobangColor.WHITE) };
  // Left open on purpose: the book closes it at once, the solution only after its moves.
  const root = SGF_HEADER + propertiesToSgf(setUp);
  return {
    title: row.title,
    fields: { playerColor: row.player, chessBook: `${root})`, gobangRule: task.rule },
    solution: `${root}${playsToSgf(alternating(row.line, task.color))})`,
    moves: Math.ceil(row.line.length / 2),
    // The judge takes the answer's SGF as it came and counts its moves from the task's stones.
    judge: (answer) => judgeGobang(task, answer),
  };
});
