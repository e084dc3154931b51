/*
 * Turns each row of the chess table into a puzzle: the fields to send, the solution and a judge
 * for answers. One task feeds both the book and the judge, so the moves a player is shown are
 * those he is held to. The mode and the basic-ending mark decide how strict that task is.
 */
import { ServerColor } from '#protocol/game.ts';
import { ICColor } from '#rules/chess/piece.ts';
import { writeBook } from '#rules/pgn/writer.ts';
import { movesOfAnswer } from '../answer.ts';
import { bankOf } from '../table.ts';
import { judgeChess } from './judge.ts';
import table from './table.json' with { type: 'json' };

const GAME_TAG = ' Chess';

export const chessBank = bankOf(table, ({ title, player, start, line, terms: [isBasicEnding] }, mode) => {
  const task = {
    fen: start,
    player: player === ServerColor.Black ? ICColor.BLACK : ICColor.WHITE,
    // Moves in a daily puzzle's book would be played out as its set-up.
    line: mode === 'level' && !isBasicEnding ? line : [],
    stalemateWins: mode === 'level',
  };
  // The solution has the whole line even where the book has none. Five plies count as 3 moves,
  // four as 2, since the line ends with the player's.
  return {
    title,
    fields: { playerColor: player, chessBook: writeBook(GAME_TAG, start, task.line) },
    solution: writeBook(GAME_TAG, start, line),
    moves: Math.ceil(line.length / 2),
    judge: (answer) => judgeChess(task, movesOfAnswer(answer)),
  };
});
