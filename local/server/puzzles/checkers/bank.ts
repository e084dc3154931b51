/*
 * Builds the bank of draughts puzzles from its table, sharing one task per row and mode among all
 * answers to it.
 */
import { FCheckersPlayControl } from '#rules/checkers/play-control.ts';
import { writeRecord } from '#rules/pgn/writer.ts';
import { movesOfAnswer } from '../answer.ts';
import { bankOf } from '../table.ts';
import { judgeCheckers, taskOf } from './judge.ts';
import table from './table.json' with { type: 'json' };

export const checkersBank = bankOf(table, (row, mode) => {
  const task = taskOf(row, mode);
  // Clients see the limit as the table has it; for a daily puzzle `taskOf` allows one move more,
  // so 3 is judged as 4.
  const [stepLimit, reachLimit] = row.terms;
  const chessBook = new FCheckersPlayControl({ fen: row.start }).getPgnStr();
  return {
    title: row.title,
    fields: { playerColor: row.player, chessBook, stepLimit, reachLimit },
    solution: writeRecord([chessBook], row.line),
    moves: Math.ceil(row.line.length / 2),
    judge: (answer) => judgeCheckers(task, movesOfAnswer(answer)),
  };
});
